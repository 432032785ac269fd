using Orvo.Contract;
using Orvo.Engine.Ui;

namespace Orvo.Game.Match.Hud;

/// <summary>How a kind of match writes down what its players have reached. Captions are keys of texts; an empty one hides what it belongs to.</summary>
public sealed record EndTexts
{
    /// <summary>One for each kind of match. Later floors add theirs.</summary>
    public static readonly Dictionary<GameType, EndTexts> Of = new()
    {
        [GameType.Race] = new() { Record = "personalRecord" },
        [GameType.Drift] = new()
        {
            Record = "personalRecord",
            Value = "score",
            Write = static points => RollingNumber.Grouped((long)points),
            Reached = static row => RollingNumber.Grouped(row.player.GetScore()),
        },
        [GameType.Crown] = new() { Write = Whole, Reached = WholeTime, Second = "gaveCrown", More = static row => Count(row, "crownLoses") },
        [GameType.Bomb] = new() { Write = Whole, Reached = WholeTime, Second = "pickedBomb", More = static row => Count(row, "bombGets") },
        [GameType.Hunt] = new()
        {
            Value = "pickedGears",
            Write = null,
            Reached = static row => Count(row, "gears"),
            Second = "embossed",
            More = static row => Count(row, "knockedGears"),
        },
        [GameType.SkillsTest] = new() { Record = "personalRecord", Write = Tried, Second = "respawnsNumber", More = Zone },
        [GameType.RedLightGreenLight] = new() { Record = "personalRecord", Write = Tried, Second = "gotcha", More = Zone },
    };

    /// <summary>Names the player's best so far.</summary>
    public string Record { get; init; } = "";

    /// <summary>Names what is compared.</summary>
    public string Value { get; init; } = "time";

    /// <summary>Writes the player's own value and his record; none where the table tells enough.</summary>
    public Func<float, string>? Write { get; init; } = Tenths;

    /// <summary>Names the table's second column.</summary>
    public string Second { get; init; } = "";

    public Func<EndPlayer, string> Reached { get; init; } = static row => Tenths(TimeOf(row));
    public Func<EndPlayer, string> More { get; init; } = static _ => "";

    private static string Tenths(float seconds) => UIObject.NiceTime(seconds, decimals: true);
    private static string Whole(float seconds) => UIObject.NiceTime(seconds, decimals: false);
    private static string Tried(float seconds) => seconds == 0 ? "-" : Tenths(seconds);
    private static string WholeTime(EndPlayer row) => Whole(TimeOf(row));
    private static string Zone(EndPlayer row) => row.endData.TryGet<int>("endZone", out var zone) ? zone.ToString() : "";
    private static float TimeOf(EndPlayer row) => row.endData.Get<float>("time");

    // Counted in bytes by some modes and in whole numbers by others.
    private static string Count(EndPlayer row, string key) => row.endData.TryGetValue(key, out var count) && count is not null ? $"{count}" : "-";
}
