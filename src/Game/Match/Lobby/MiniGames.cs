using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Match.Lobby;

/// <summary>A game of the season's event that can be played on a map.</summary>
/// <param name="Weight">How often it is drawn beside the others.</param>
public sealed record MiniGame(string Name, int Weight, bool Available = true);

/// <summary>Knows what the season's event plays on which map.</summary>
public interface IMiniGames
{
    IReadOnlyList<MiniGame> On(Maps map);
}

/// <summary>Chooses what a new event room plays: first what the player has not played yet.</summary>
public static class MiniGameChoice
{
    /// <summary>The names of the games that the player has played, kept by the event's matches.</summary>
    public const string PlayedKey = "PlayedMiniGame";

    public static string GetRandomMiniGame(Maps map)
    {
        if (Current<IMiniGames>.It?.On(map) is not { Count: > 0 } games) throw new InvalidOperationException($"The event plays nothing on {map}.");
        return Draw(games, Store.Main.Get<string[]>(PlayedKey) ?? [], Random.Shared.NextSingle());
    }

    /// <param name="dice">From 0 to less than 1.</param>
    internal static string Draw(IReadOnlyList<MiniGame> games, string[] played, float dice)
    {
        var open = games.Where(static game => game.Available).ToArray();
        var fresh = open.Where(game => !played.Contains(game.Name)).ToArray();
        var drawn = fresh.Length > 0 ? fresh : open;
        var left = dice * drawn.Sum(static game => game.Weight);
        foreach (var game in drawn)
            if ((left -= game.Weight) < 0) return game.Name;
        return drawn.LastOrDefault()?.Name ?? "";
    }
}
