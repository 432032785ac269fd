namespace Orvo.Game.Match.Hud;

/// <summary>How a kind of match writes down what its players have reached. Captions are keys of texts; an empty one hides what it belongs to.</summary>
public sealed record EndTexts
{
    /// <summary>Names the player's best so far.</summary>
    public string Record { get; init; } = "";

    /// <summary>Names what is compared.</summary>
    public string Value { get; init; } = "time";

    /// <summary>Writes the player's own value and his record; none where the table says enough.</summary>
    public Func<float, string>? Write { get; init; } = Tenths;

    /// <summary>Names the table's second column.</summary>
    public string Second { get; init; } = "";

    /// <summary>What a player has reached, for the table's last column.</summary>
    public Func<EndPlayer, string> Reached { get; init; } = static row => Tenths(TimeOf(row));

    /// <summary>What the table's second column says of a player.</summary>
    public Func<EndPlayer, string> More { get; init; } = static _ => "";

    /// <summary>A player's side, 0 for the red one; none where everybody plays for himself.</summary>
    public Func<EndPlayer, int?> Side { get; init; } = static row => row.endData.TryGet<int>("team", out var side) ? side : null;

    /// <summary>A time in whole seconds.</summary>
    public static string Whole(float seconds) => UIObject.NiceTime(seconds, decimals: false);
    public static string WholeTime(EndPlayer row) => Whole(TimeOf(row));

    /// <summary>A time, or a dash for a player who has none.</summary>
    public static string Tried(float seconds) => seconds == 0 ? "-" : Tenths(seconds);

    /// <summary>How often the player was put back, or caught by the doll: despite its name, that is what this key holds.</summary>
    public static string TimesPutBack(EndPlayer row) => row.endData.TryGet<int>("endZone", out var times) ? times.ToString() : "";

    // Counted in bytes by some modes and in whole numbers by others.
    public static string Count(EndPlayer row, string key) => row.endData.TryGetValue(key, out var count) && count is not null ? $"{count}" : "-";

    private static string Tenths(float seconds) => UIObject.ResultTime(seconds);
    private static float TimeOf(EndPlayer row) => row.endData.Get<float>("time");
}
