using System.Text.RegularExpressions;
using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;

namespace Orvo.Game.Clans;

/// <summary>How clans look, sound and read: <c>ClanViewConfig.Instance.GetLogoSprite(3)</c>. An unknown number gives no picture.</summary>
public sealed partial class ClanViewConfig
{
    private static readonly Lazy<ClanViewConfig> Read = new(static () => DataFile.Read<ClanViewConfig>("clans/look.json"));
    private static readonly Lazy<EmblemParts> Parts = new(static () => DataFile.Read<EmblemParts>("clans/emblems.json"));
    private static readonly Lazy<IconSheet> Signs = new(static () => IconSheet.Read("icons/clan.json"));

    public static ClanViewConfig Instance => Read.Value;

    /// <summary>What emblems are put together from.</summary>
    public static EmblemParts Emblems => Parts.Value;

    /// <summary>The icons that texts of clans call by number; see <see cref="ClanLabels.WithClanSigns"/>.</summary>
    public static IconSheet Icons => Signs.Value;

    /// <summary>Seconds after the last typed letter until the server is asked whether a clan's name is free.</summary>
    public required float ThrottleValidationTime { get; init; }
    public required ClanSoundsConfig Sounds { get; init; }
    public required Dictionary<RankRarity, Color> RankColors { get; init; }

    /// <summary>The colours of the first places of a table.</summary>
    public required Color[] ActivePlaces { get; init; }

    public static string LogoPath(int id) => $"ClanLogos/{id}";

    public static string LogoBackPath(int id) => $"ClanBackgrounds/{id}";

    public static Sprite? GetLogoSprite(int id) => Assets.LoadIfAny<Sprite>(LogoPath(id));

    public static Sprite? GetLogoBackSprite(int id) => Assets.LoadIfAny<Sprite>(LogoBackPath(id));

    public static Color GetLogoColor(int id) => Emblems.Colors.ElementAtOrDefault(id);

    public static Sprite? GetRankBackground(RankRarity rarity) => Assets.Load<Sprite>($"ClanRanks/{rarity}");

    public Color GetMainColorRarity(RankRarity rarity) => RankColors[rarity];

    /// <param name="place">From 0.</param>
    public Color GetPlaceColor(int place) => place >= 0 && place < ActivePlaces.Length ? ActivePlaces[place] : Theme.Line;

    /// <summary>The name with the mark of a leader or moderator. Players choose their names: no tag in them counts.</summary>
    public static string GetNameWithRole(string originalName, ClanRole role) =>
        RichText.Escape(originalName) + (SocialServices.Now.MetaData.RoleConfig.IsLeaderRole(role.Id) ? " <sprite=35/>" : ClanRoleConfig.IsModeratorRole(role.Id) ? " <sprite=42/>" : "");

    public static string GetTagFormatted(string value) => $"[ {value} ]";

    public static string GetPointsFormatted(long value) => "<sprite=33/>" + NumberFormatter.NiceNumber(value);

    public static string GetWillEndFormatted(string timerValue) => $"<sprite=37/> {ClanLabels.Say("willEnd")} {timerValue}";

    public static string GetWillStartFormatted(string timerValue) => $"<sprite=37/> {ClanLabels.Say("willStartIn")} {timerValue}";

    public static string GetMembersFormatted(Counter members) => $"<sprite=36/>{members.Current}<alpha=#66>/{members.Max}<alpha=#FF>";

    /// <summary>Seasons are numbered at the end of their ids: "season_007". Others have a text of their own.</summary>
    public static string GetSeasonName(string season) =>
        season.LastIndexOf('_') is >= 0 and var mark ? $"{ClanLabels.Say("season")} {season[(mark + 1)..].TrimStart('0')}"
            : LocalizationService.Instance.GetTextOr(season, season);

    /// <summary>What a contest counts: "Crown wins", or with the target in it, "Hold 100 km/h".</summary>
    public static string GetVersusTaskTitle(ClanVersusTask task, int target) =>
        ClanLabels.Say(task.ToString()).Replace("{0}", IsGameWinTask(task, out var mode) ? mode : GetTargetFormatted(task, target));

    public static string GetTargetFormatted(ClanVersusTask task, int target) =>
        task == ClanVersusTask.TimeOnSpeed ? Speeds.TellGoal(target) : NumberFormatter.NiceNumber(target);

    /// <summary>Whether the contest counts wins in one kind of match.</summary>
    /// <param name="localizedTarget">The name of that kind; otherwise empty.</param>
    public static bool IsGameWinTask(ClanVersusTask task, out string localizedTarget)
    {
        var isWin = task is >= ClanVersusTask.WinsCrown and <= ClanVersusTask.WinsBomb;
        localizedTarget = isWin ? ClanLabels.Say(SecondWord().Match(task.ToString()).Groups[1].Value) : "";
        return isWin;
    }

    public static string GetRankTitleFormatted(SeasonRank rank) => rank.Rarity switch
    {
        RankRarity.Empty => ClanLabels.Say("firstRank"),
        RankRarity.Top => $"{ClanLabels.Say("TopRank")} {GetRankNumber(rank)}",
        _ => $"{ClanLabels.Say(rank.Rarity.ToString())} {GetRankNumber(rank)}",
    };

    /// <summary>The step within the rarity, from 1. At the top, the last place that still earns the rank: 5, 3 or 1.</summary>
    public static int GetRankNumber(SeasonRank rank) => rank.Rarity == RankRarity.Top ? 5 - 2 * rank.Index : rank.Index + 1;

    public static string[] GetVisibilityOptionSetting() => [ClanLabels.Say("clanOpen"), ClanLabels.Say("clanClosed")];

    [GeneratedRegex("^[A-Z][a-z0-9]*([A-Z].*)$")]
    private static partial Regex SecondWord();
}

/// <summary>Emblems are made of a logo on a shape in a colour. The number of each is its place here.</summary>
public sealed record EmblemParts(EmblemLogo[] Logos, EmblemShape[] Backgrounds, Color[] Colors)
{
    public Avatar Random() => new(System.Random.Shared.Next(Logos.Length), System.Random.Shared.Next(Backgrounds.Length), System.Random.Shared.Next(Colors.Length));
}

/// <param name="Path">The logo's outline on a field of 100 by 100.</param>
public sealed record EmblemLogo(string Name, string Path);

/// <param name="Pattern">The outline of a darker part of the shape.</param>
public sealed record EmblemShape(string Path, string? Pattern);

/// <summary>Clips by their path below Sounds/.</summary>
public sealed class ClanSoundsConfig
{
    public required string LvlUp { get; init; }
    public required string BuyCar { get; init; }
    /// <summary>For cars with a clip of their own, by the car's pack. All others have <see cref="BuyCar"/>.</summary>
    public required Dictionary<string, string> BuyCars { get; init; }
    public required string BuyMechanic { get; init; }
    public required string Enter { get; init; }
    public required string Leave { get; init; }
    public required string VersusStart { get; init; }
}
