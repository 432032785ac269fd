using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Society.Clans;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Contests;

/// <summary>What a contest counts, how much of it counts in a day, and what the player's clan can win.</summary>
internal sealed class VersusTaskCard : Component
{
    private readonly Label sign = Sign("", Theme.Big, Theme.Accent), title = Title("", 44, align: Align.Middle, name: "Task").Wrapped();
    private readonly Label help = Text(color: Theme.Muted, align: Align.Middle, name: "Help").Wrapped(), limit = Text(size: Theme.Small, color: Theme.Muted, align: Align.Middle).Wrapped();
    private readonly Label reward = Title("", Theme.Title, Theme.Gold, Align.Middle, "Reward").WithClanSigns(), time = Text(align: Align.Middle, name: "Time").WithClanSigns();
    private Versus contest = null!;

    private static IVersusService Contests => SocialServices.Now.Versus;

    public static VersusTaskCard Make()
    {
        var made = Column(16, 28, Align.Middle, name: "Task").OnPanel().Object.Add<VersusTaskCard>();
        EachSecond.On(made.time, () => ClanViewConfig.GetWillEndFormatted(TimeTo(made.contest.Period.EndDate)));
        return made.Holds(made.sign, made.title, made.help, made.limit, Line(), Text(size: Theme.Small, color: Theme.Muted, align: Align.Middle).Says("versusReward"), made.reward, Line(), made.time);
    }

    /// <summary>The time left in hours and minutes, even if it is more than a day.</summary>
    public static string TimeTo(DateTime end)
    {
        var left = end - Online.OnlineServices.Now;
        return (left > TimeSpan.Zero ? left : TimeSpan.Zero).ToTimerText(useOnlyHour: true);
    }

    /// <summary>What a contest counts, in words.</summary>
    public static string TitleOf(ClanVersusTask task) =>
        ClanViewConfig.GetVersusTaskTitle(task, Contests.Config.TryGetTaskConfig(task, out var config) ? config.Target : 1);

    public void Show(Versus shown)
    {
        contest = shown;
        var isKnown = Contests.Config.TryGetTaskConfig(shown.Task, out var config);
        (sign.Text, title.Text) = (SignOf(shown.Task), TitleOf(shown.Task));
        help.Text = ClanLabels.Say($"{shown.Task}_help").Replace("{0}", ClanViewConfig.GetTargetFormatted(shown.Task, config?.Target ?? 1));
        limit.Text = shown.Task is ClanVersusTask.SpeedRecord or ClanVersusTask.DriftPointsRecord ? ClanLabels.Say("maxRecordValue")
            : isKnown ? string.Format(ClanLabels.Say("versusLimit"), NumberFormatter.NiceNumber(config!.DayLimit)) : "";
        limit.Object.Active = limit.Text.Length > 0;
        reward.Text = ClanViewConfig.GetPointsFormatted(Contests.GetLocalRewardFromCurrentVersus());
    }

    private static string SignOf(ClanVersusTask task) => task switch
    {
        ClanVersusTask.TimeOnSpeed or ClanVersusTask.SpeedRecord or ClanVersusTask.Camera => Icon.Speed,
        ClanVersusTask.SpentNitro => Icon.Fire,
        ClanVersusTask.CollectedBoosters => Icon.Gift,
        ClanVersusTask.CrownTime => Icon.Timer,
        ClanVersusTask.WinsCrown or ClanVersusTask.WinsRace or ClanVersusTask.WinsDrift or ClanVersusTask.WinsBomb or ClanVersusTask.WinsInGameMode or ClanVersusTask.DragWin => Icon.Flag,
        ClanVersusTask.AnyMedal or ClanVersusTask.OnlyGoldMedal or ClanVersusTask.OnlySilverMedal or ClanVersusTask.OnlyBronzeMedal or ClanVersusTask.GoldMedalInAnyMode
            or ClanVersusTask.SilverMedalInAnyMode or ClanVersusTask.AnyMedalInAnyMode => Icon.Star,
        _ => Icon.Turn,
    };
}
