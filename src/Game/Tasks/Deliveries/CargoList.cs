namespace Orvo.Game.Tasks.Deliveries;

/// <summary>What has been delivered, and what is still wanted.</summary>
internal sealed class CargoList(IReadOnlyList<Cargo> cargos)
{
    /// <summary>How many of each cargo have been delivered, in the order of the cargos.</summary>
    private readonly int[] delivered = new int[cargos.Count];

    public bool IsAllCargoDelivered => Enumerable.Range(0, cargos.Count).All(kind => delivered[kind] >= cargos[kind].Target);

    public int CountOf(Cargo cargo) => delivered[IndexOf(cargo)];

    /// <summary>Draws a cargo that is still wanted; null when nothing is.</summary>
    public Cargo? RequestCargo(Random dice)
    {
        Cargo[] wanted = [.. cargos.Where((cargo, kind) => delivered[kind] < cargo.Target)];
        return wanted.Length == 0 ? null : wanted[dice.Next(wanted.Length)];
    }

    /// <summary>Counts a cargo of this kind, up to the number wanted.</summary>
    public void OnCargoDelivered(Cargo cargo)
    {
        var kind = IndexOf(cargo);
        if (kind >= 0 && delivered[kind] < cargo.Target) delivered[kind]++;
    }

    private int IndexOf(Cargo cargo)
    {
        for (var kind = 0; kind < cargos.Count; kind++)
            if (cargos[kind] == cargo) return kind;
        return -1;
    }
}
