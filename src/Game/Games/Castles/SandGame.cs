using Orvo.Game.Data.EventGames;
using Orvo.Online.Rooms;

namespace Orvo.Game.Games.Castles;

/// <summary>
/// How high the castles are, who carries sand and where more of it lies. The master keeps this in the room's table, and decides about each load, so that no
/// load is there twice. A move that is not allowed returns null.
/// </summary>
/// <param name="Levels">The levels of both castles.</param>
/// <param name="SafeUntil">Room time until which each castle can't be robbed again.</param>
/// <param name="Heap">The number of the place where the heap lies.</param>
/// <param name="Taken">Loads that were taken from the heap since it last moved.</param>
/// <param name="Carriers">The numbers of the players who carry sand.</param>
public sealed record SandGame((int First, int Second) Levels, (double First, double Second) SafeUntil, int Heap, int Taken, int[] Carriers)
{
    private const string Key = "castles";
    /// <summary>The place in the room's table at which the carriers begin.</summary>
    private const int FirstCarrier = 6;

    public static readonly SandGame New = new((0, 0), (0, 0), 0, 0, []);

    /// <summary>The side of the higher castle; none at a draw.</summary>
    public int? Winner => Levels.First == Levels.Second ? null : Levels.First > Levels.Second ? 0 : 1;

    public int LevelOf(int side) => side == 0 ? Levels.First : Levels.Second;
    public double SafetyOf(int side) => side == 0 ? SafeUntil.First : SafeUntil.Second;
    public bool HasSand(int player) => Carriers.Contains(player);

    /// <param name="places">How many places there are for the next heap.</param>
    public SandGame? Take(int player, SandyCastleMiniGameConfig rules, int places) => HasSand(player) ? null : this with
    {
        Carriers = [.. Carriers, player],
        Taken = (Taken + 1) % rules.MoveHeapAfterPiecesTaken,
        Heap = Taken + 1 < rules.MoveHeapAfterPiecesTaken || places < 2 ? Heap : (Heap + Draw.Int(1, places)) % places,
    };

    public SandGame? Build(int player, int side) => HasSand(player) ? Raise(side, 1) with { Carriers = [.. Carriers.Where(other => other != player)] } : null;

    /// <param name="side">Whose castle it is.</param>
    public SandGame? Rob(int player, int side, double now, SandyCastleMiniGameConfig rules) => HasSand(player) || LevelOf(side) == 0 || now < SafetyOf(side)
        ? null
        : Raise(side, -1) with
        {
            Carriers = [.. Carriers, player],
            SafeUntil = side == 0 ? SafeUntil with { First = now + rules.SandboxShieldDurationAfterSteal } : SafeUntil with { Second = now + rules.SandboxShieldDurationAfterSteal },
        };

    public SandGame? Ram(int player, int victim) =>
        HasSand(player) || !HasSand(victim) ? null : this with { Carriers = [.. Carriers.Where(other => other != victim), player] };

    public void Write(Room room) =>
        room.SetProperty(Key, (double[])[Levels.First, Levels.Second, SafeUntil.First, SafeUntil.Second, Heap, Taken, .. Carriers.Select(static player => (double)player)]);

    public static SandGame? Read(Room? room) => room?.Properties.Get<double[]>(Key) is { Length: >= FirstCarrier } told
        ? new(((int)told[0], (int)told[1]), (told[2], told[3]), (int)told[4], (int)told[5], [.. told.Skip(FirstCarrier).Select(static number => (int)number)])
        : null;

    private SandGame Raise(int side, int levels) =>
        this with { Levels = side == 0 ? Levels with { First = Levels.First + levels } : Levels with { Second = Levels.Second + levels } };
}
