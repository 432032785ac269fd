using System.Runtime.CompilerServices;

namespace Orvo.Game.Data;

/// <summary>
/// What the game knows about the signed-in player, in small classes, one for each owner: <c>Purse.Now.Gold</c>. When another player signs in
/// or the world restarts, new objects take the place of all. Main loop only.
/// </summary>
public abstract class PlayerState
{
    private static readonly List<Func<PlayerState>> Kinds = [];
    private static bool allAreKnown;

    static PlayerState() => Loop.Restarted += static () => RenewAll();

    /// <summary>Tells those who follow this state that all of it has changed with the player.</summary>
    protected virtual void Announce()
    {
    }

    /// <summary>Closes what this state has opened, such as a line to the server. A new state takes its place.</summary>
    protected virtual void End()
    {
    }

    protected static void Enlist(Func<PlayerState> renew) => Kinds.Add(renew);

    protected static PlayerState[] RenewAll()
    {
        // Also the states that nobody has read yet: somebody may listen to their signals already.
        if (!allAreKnown)
            foreach (var kind in typeof(PlayerState).Assembly.GetTypes()
                .Where(static kind => kind is { IsAbstract: false, BaseType.IsGenericType: true } && kind.IsSubclassOf(typeof(PlayerState))))
                RuntimeHelpers.RunClassConstructor(kind.BaseType!.TypeHandle);
        allAreKnown = true;
        return [.. Kinds.Select(static renew => renew())];
    }

    /// <summary>Called after all states are new, so that no listener sees two players at once.</summary>
    protected static void AnnounceAll(PlayerState[] states)
    {
        foreach (var state in states) state.Announce();
    }
}

/// <summary>Derive from this to keep something for as long as one player plays; there is nothing to register.</summary>
public abstract class PlayerState<T> : PlayerState where T : PlayerState<T>, new()
{
    static PlayerState() => Enlist(Renew);

    /// <summary>
    /// The state of the player who plays now. A request takes it before it asks and fills it with the answer: a late answer then reaches
    /// the player it was asked for, and not the next.
    /// </summary>
    public static T Now { get; private set; } = new();

    /// <summary>Begins this state anew, also while the same player plays on.</summary>
    protected static T Renew()
    {
        Now.End();
        return Now = new T();
    }
}
