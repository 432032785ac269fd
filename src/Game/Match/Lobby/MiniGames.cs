using Orvo.Contract;
using Orvo.Game.Data;

namespace Orvo.Game.Match.Lobby;

/// <summary>Chooses what a new event room plays: first what the player has not played yet.</summary>
public static class MiniGameChoice
{
    /// <summary>The names of the games that the player has played, kept by the event's matches.</summary>
    public const string PlayedKey = "PlayedMiniGame";

    public static string GetRandomMiniGame(Maps map)
    {
        if (!EventActivitiesConfig.Instance.miniGames.TryGetValue(map, out var games))
            throw new InvalidOperationException($"The event plays nothing on {map}.");
        return Draw(games, Store.Main.Get<string[]>(PlayedKey) ?? [], Random.Shared.NextSingle());
    }

    /// <summary>The games that may be played on a map now.</summary>
    public static IEnumerable<string> OpenOn(Maps map) =>
        (EventActivitiesConfig.Instance.miniGames.GetValueOrDefault(map) ?? []).Where(static game => game.Value.Available).Select(static game => game.Key);

    /// <param name="dice">From 0 to less than 1.</param>
    internal static string Draw(IReadOnlyDictionary<string, BaseMiniGameConfig> games, string[] played, float dice)
    {
        var open = games.Where(static game => game.Value.Available).ToArray();
        var fresh = open.Where(game => !played.Contains(game.Key)).ToArray();
        var drawn = fresh.Length > 0 ? fresh : open;
        var left = dice * drawn.Sum(static game => game.Value.Weight);
        foreach (var (name, game) in drawn)
            if ((left -= game.Weight) < 0) return name;
        throw new InvalidOperationException("None of the event's games is open.");
    }
}
