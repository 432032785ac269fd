using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Progression.Careers;
using Orvo.Game.Progression.EventPasses;
using Orvo.Game.Progression.RacePasses;
using Orvo.Game.Shell.Training;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Progression;

/// <summary>Career, race pass and event on the garage's first screen: how far the player is, and a light where something can be taken now.</summary>
[OnScreens(ScreenId.Main)]
public sealed class PassButtons : Component, IEventPreview
{
    /// <summary>The hint is no longer shown once the player has followed it this many times.</summary>
    private const int MostHints = 3;
    private const string HintsKey = "careerHints";

    private readonly LearningPointer hint = LearningPointer.Make("Career", "careerHint", new AdvicePlace(IsBeside: true));
    private CareerRank medal = null!;
    private PassButton career = null!, racePass = null!, eventPass = null!;

    protected override void OnWake()
    {
        this.Holds(Column(12, name: "Passes").Width(MainScreen.DoorsWidth).Pin(Place.TopLeft, 0, -12).Holds(
            career = PassButton.Make(ScreenId.Career, "Career", medal = CareerRank.Make(64)),
            racePass = PassButton.Make(ScreenId.RacePass, "Race pass", Sign(Icon.Flag, Theme.Title)),
            eventPass = PassButton.Make(ScreenId.EventPass, "Event pass", Sign(Icon.Calendar, Theme.Title))));
        foreach (var news in new[] { Passes.CareerChanged, Passes.RacePassChanged, Passes.EventPassChanged, LocalizationService.Instance.OnChangeLocalization })
            news.RefreshWhileShown(this, Refresh);
        // The race pass's points are a currency, which can also be bought.
        Purse.Changed.RefreshWhileShown(this, ShowRacePass);
        hint.Pressed = static () => Store.Main.Set(HintsKey, Store.Main.GetInt(HintsKey) + 1);
        (UiController.instance as Component ?? this).Holds(hint.Hidden());
        Current<IEventPreview>.It = this;
        // The first letter of this method's name is Cyrillic.
        SpecialMode.Instance?.СheckSpecialGameEvent();
    }

    /// <summary>The invitation to the event. The garage shows it in the place that an experiment has chosen.</summary>
    public Component MakePreview() => EventInvitation.Make();

    protected override void OnStart() => RoomListController.instance?.SearchChanged.RefreshWhileShown(this, ShowCareer);

    protected override void OnEnabled() => StartRoutine(ShowTimes());

    protected override void OnDestroyed() => hint.Alive()?.Object.Destroy();

    private void Refresh()
    {
        ShowCareer();
        ShowRacePass();
        ShowEvent();
    }

    private void ShowCareer()
    {
        var now = CareerManager.Now;
        medal.SetRankSprite(CareerManager.GetMedalSprite(now.Medal), now.Level);
        career.Object.Active = Passes.Now.Career is not null;
        var ready = CareerManager.CalculateAvailableRewardsCount();
        career.Show($"{Text("level")} {now.Level}", OrvoSettings.Instance.careerIndicatorColor, now.Progress, ready);
        // The hint is for beginners. While a match is searched for, the notice about it would lie over it.
        hint.Object.Active = now.Level is > 1 and < 5 && ready > 0 && LearningController.CurrentStep == LearningStep.None && Store.Main.GetInt(HintsKey) < MostHints
            && RoomListController.instance is not { search: true };
    }

    private void ShowRacePass()
    {
        var track = BattlePassManager.Track;
        racePass.Object.Active = track is not null || BattlePassManager.NextSeason is not null;
        if (track is not { } now)
        {
            racePass.Show(Text("screenRacePass"), Theme.Muted, 0, 0);
            return;
        }
        var ready = Enumerable.Range(0, now.Season.targetEP.Count).Sum(step =>
            (now.StateOf(free: true, step) == AwardState.Ready ? 1 : 0) + (now.StateOf(free: false, step) == AwardState.Ready ? 1 : 0));
        racePass.Show($"{Text("season")} {now.Season.number}", OrvoSettings.Instance.EventViewConfig.OfSeason(now.Season.number).Main,
            Math.Clamp(now.Points / (float)now.Season.targetEP.LastOrDefault(1), 0, 1), ready);
    }

    private void ShowEvent()
    {
        eventPass.Object.Active = EventService.TryGetCurrentEventDetail(out var running);
        if (eventPass.Object.Active)
            eventPass.Show(Text(running.Event.ToString()), OrvoSettings.Instance.EventViewConfig.Of(running.Event).Main,
                Math.Clamp(EventService.CurrentPoints / (float)running.LastLevelPoints, 0, 1), EventService.UnclaimedRewardsCount);
    }

    private IEnumerator ShowTimes()
    {
        while (true)
        {
            racePass.Time = IsoDate.Read(BattlePassManager.Track?.Season.endDate)?.ToTimerText() ?? Text("soon");
            eventPass.Time = EventService.TimeToEnd.ToTimerText(useOnlyHour: false);
            yield return Wait.RealSeconds(1);
        }
    }

    private static string Text(string key) => LocalizationService.Instance.GetTextByKey(key);
}

/// <summary>The button that opens one track.</summary>
internal sealed class PassButton : Component
{
    private Label title = null!, time = null!;
    private Progress progress = null!;
    private Badge waiting = null!;
    private Image back = null!;

    public string Time { set => time.Text = value; }

    public static PassButton Make(int screen, string name, Component sign)
    {
        var button = CardButton(() => UiController.instance?.SwitchScreen(screen), name, padding: 0).Height(92);
        var made = button.Object.Add<PassButton>();
        made.back = button.Object.Get<Image>()!;
        (made.back.Color, made.back.Edge, made.back.Border) = (Theme.Panel, Theme.GlassEdge, 1.5f);
        return made.Holds(
            Row(16, (16, 0), name: "What").Fill().Holds(
                Row(0, along: Align.Middle).Size(64, 64).Holds(sign),
                Column(8, along: Align.Middle).Grow().Holds(
                    Row().Holds(
                        made.title = Text().Grow().With(static text => text.Overflow = Overflow.Shrink),
                        made.time = Text(size: Theme.Small, color: Theme.Muted, align: Align.End)),
                    made.progress = Progress(0, height: 12))),
            made.waiting = Badge(0));
    }

    /// <param name="ready">How many rewards can be taken.</param>
    public void Show(string text, Color color, float reached, int ready)
    {
        (title.Text, progress.Color, progress.Value, waiting.Count) = (text, color, reached, ready);
        (back.Edge, back.Border) = ready > 0 ? (color, 3) : (Theme.GlassEdge, 1.5f);
    }
}
