using Orvo.Contract.Rooms;

namespace Orvo.Game.Match;

/// <summary>
/// The ids of all network views that belong to scenes. All players of a room must know a thing by the same id, so each stands here once and for good.
/// </summary>
public static class SceneViews
{
    /// <summary>The manager of a match.</summary>
    public const int Match = 1;

    /// <summary>The way from the garage into rooms.</summary>
    public const int Garage = 2;

    // What else stands in scenes once and for all players takes its id here, from 10 to 999.

    /// <summary>The things that a map's designs put there are numbered from here on, in their order.</summary>
    private const int FirstOfDesigns = 1000;

    /// <param name="number">Of the thing among all that designs put on its map.</param>
    public static int OfDesign(int number) => FirstOfDesigns + number is var id && id < ViewIds.PerPlayer
        ? id
        : throw new ArgumentOutOfRangeException(nameof(number), number, "So many things are on no map.");
}
