using System.Globalization;

namespace Orvo.Game.Match.Party;

public enum GearPlace
{
    OnGround,
    InCar,
    /// <summary>Nobody came for the gear, so it waits for the well to throw it out again.</summary>
    Waiting,
}

/// <summary>Where one gear is.</summary>
/// <param name="Spot">Where it lies, or lay last.</param>
/// <param name="Car">The number of the player whose car has it.</param>
/// <param name="Thrown">Room time at which it was last thrown onto the ground.</param>
/// <param name="Taken">Room time at which the car took it from there.</param>
public readonly record struct Gear(GearPlace Where, Vector3 Spot, int Car, double Thrown, double Taken)
{
    private const char Between = ':';

    /// <summary>
    /// Whether this replaces what was known of the gear. A later throw does; after the same throw, the car that took it first counts.
    /// </summary>
    public bool Outdates(in Gear known) =>
        Thrown != known.Thrown ? Thrown > known.Thrown
        : Where != known.Where ? Rank(Where) > Rank(known.Where)
        : Where == GearPlace.InCar && (Taken, Car).CompareTo((known.Taken, known.Car)) < 0;

    public string Write() => string.Create(CultureInfo.InvariantCulture, $"{Spot.X}:{Spot.Y}:{Spot.Z}:{(int)Where}:{Car}:{Thrown:R}:{Taken:R}");

    /// <summary>Reads what another client has written; false when it makes no sense.</summary>
    public static bool TryRead(string? text, out Gear gear)
    {
        gear = default;
        var parts = (text ?? "").Split(Between);
        var numbers = new double[7];
        if (parts.Length != numbers.Length) return false;
        for (var i = 0; i < numbers.Length; i++)
            if (!double.TryParse(parts[i], CultureInfo.InvariantCulture, out numbers[i]) || !double.IsFinite(numbers[i])) return false;
        if (!Enum.IsDefined((GearPlace)(int)numbers[3])) return false;
        gear = new((GearPlace)(int)numbers[3], new Vector3((float)numbers[0], (float)numbers[1], (float)numbers[2]), (int)numbers[4], numbers[5], numbers[6]);
        return true;
    }

    private static int Rank(GearPlace where) => where switch { GearPlace.OnGround => 0, GearPlace.Waiting => 1, _ => 2 };
}

/// <summary>
/// Where all gears of a hunt are. Each client keeps a book and writes down what it hears. As each gear has one place, and the order of hearing does
/// not matter, no gear is lost or doubled, and all books come to agree.
/// </summary>
public sealed class GearBook
{
    private readonly Dictionary<int, Gear> gears = [];

    // Gears of which this book may know something that reached nobody else. What another client says about them counts in any case.
    private readonly HashSet<int> doubted = [];

    /// <summary>The number of gears that were ever made.</summary>
    public int Count => gears.Count;
    public IReadOnlyDictionary<int, Gear> All => gears;

    /// <summary>The smallest number that no gear has.</summary>
    public int FreeId
    {
        get
        {
            var id = 1;
            while (gears.ContainsKey(id)) id++;
            return id;
        }
    }

    public bool IsIn(int id, int car) => gears.TryGetValue(id, out var gear) && gear.Where == GearPlace.InCar && gear.Car == car;

    public int CountIn(GearPlace where)
    {
        var count = 0;
        foreach (var (_, gear) in gears)
            if (gear.Where == where) count++;
        return count;
    }

    /// <summary>Finds all gears that have been lying on the ground since before a moment.</summary>
    public void FindLyingSince(double moment, List<int> found)
    {
        foreach (var (id, gear) in gears)
            if (gear.Where == GearPlace.OnGround && gear.Thrown < moment) found.Add(id);
    }

    /// <summary>The gear falls to the ground, out of the well or out of a car.</summary>
    /// <returns>Whether that is news. The methods below answer the same.</returns>
    public bool Throw(int id, Vector3 spot, double at) => Learn(id, new Gear(GearPlace.OnGround, spot, 0, at, 0));

    /// <summary>A car takes the gear from where it lies.</summary>
    public bool Take(int id, int car, double at) =>
        gears.TryGetValue(id, out var gear) && at > gear.Thrown && Learn(id, gear with { Where = GearPlace.InCar, Car = car, Taken = at });

    /// <summary>The gear has lain on the ground for too long, and goes back to the well.</summary>
    public bool PutBack(int id, double at) =>
        gears.TryGetValue(id, out var gear) && at > gear.Thrown && Learn(id, gear with { Where = GearPlace.Waiting, Car = 0, Taken = 0 });

    /// <summary>Writes down what was heard of a gear, unless something newer is known.</summary>
    public bool Learn(int id, in Gear news)
    {
        var isDoubted = doubted.Remove(id);
        if (gears.TryGetValue(id, out var known) && (isDoubted ? news == known : !news.Outdates(known))) return false;
        gears[id] = news;
        return true;
    }

    /// <summary>This client was cut off, and does not know which of its own messages the others have heard.</summary>
    public void Doubt() => doubted.UnionWith(gears.Keys);

    /// <summary>The others have told this client everything. A gear that they have not named was never there.</summary>
    /// <returns>The gears that were never there.</returns>
    public int[] Settle()
    {
        int[] gone = [.. doubted];
        foreach (var id in gone) gears.Remove(id);
        doubted.Clear();
        return gone;
    }
}
