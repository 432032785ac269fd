using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

// The live numbers and messages of a match. Modes, tasks and activities show and write them.
public sealed partial class UIObject
{
    private static readonly CacheIntString Times = new(Math.Abs, static seconds => $"{seconds / 60}:{seconds % 60:00}", initMin: 0, initMax: 2000, initStep: 1);
    private static readonly CacheIntString Percents = new(static share => share, static share => share + "%", initMin: 0, initMax: 100, initStep: 1);

    private const float SecondsOfGo = 2, BelowNumbers = -120;
    private const int LastSeconds = 10, HeardSeconds = 3;

    private int shownLap, shownSeconds = -1;
    private Component topMessages = null!, respawnWarning = null!, roomForRace = null!, numbers = null!, buttonRow = null!;
    private Label respawnWarningText = null!, InfoMoneyText = null!;
    private VersusPointsPanel versusPoints = null!;

    /// <summary>The time, the part of the way that is done, and the lap. Some matches show something else in the last two, such as lives or points.</summary>
    public TextPanelTMP[] infoLabels { get; private set; } = [];

    // The time left for a task on the road. Races share theirs with chases, escorts and deliveries, drifts with drift matches.
    public TextPanelTMP driftTimer { get; private set; } = null!;
    public TextPanelTMP raceTimer { get; private set; } = null!;
    public TextPanelTMP skillsTimer { get; private set; } = null!;
    /// <summary>For challenges in which the car shoots at targets.</summary>
    public TextPanelTMP attractionTimer { get; private set; } = null!;

    public DriftPanel DriftPanel { get; private set; } = null!;
    /// <summary>The same for drift matches and for street tasks about drifting: it stays on the screen between the drifts.</summary>
    public DriftPanel DriftPanelChallenge { get; private set; } = null!;
    /// <summary>Not for drifts alone: the trick that a street task asks for, or in a chase the distance.</summary>
    public SkillsDriftPanel DriftPanelSkills { get; private set; } = null!;
    public RacePanel RacePanel { get; private set; } = null!;
    public CollectObjectPanel CollectObjectPanel { get; private set; } = null!;
    public Counter Counter { get; private set; } = null!;
    public NotificationPanel NotificationPanel { get; private set; } = null!;

    /// <summary>Lets what a player has gained or lost fly into his row.</summary>
    public AnimationBonus AnimationBonus { get; private set; } = null!;

    /// <summary>Asks the player to wait for the others.</summary>
    public SceneObject waitingLabel { get; private set; } = null!;

    /// <summary>The silver of this match, where it is earned on the way and not with the results.</summary>
    public SceneObject InfoMoney { get; private set; } = null!;

    /// <summary>The text of whole seconds, made once.</summary>
    public static string CachedNiceTime(int seconds) => Times[seconds];
    public static string CachedPercent(int percent) => Percents[percent];

    /// <summary>Seconds to the end of the match. The last ones pulse in red, and the very last ones are heard like those before the start.</summary>
    public void ShowTimeLeft(int seconds)
    {
        if (seconds == shownSeconds) return;
        shownSeconds = seconds;
        infoLabels[0].SetText(CachedNiceTime(seconds));
        finishChatTimer.SetText(CachedNiceTime(seconds));
        if (seconds > LastSeconds)
        {
            infoLabels[0].IsUrgent = false;
            return;
        }
        infoLabels[0].Warn();
        if (seconds is > 0 and <= HeardSeconds) PlayClip("Interface/Countdown");
    }

    public void ShowLap(int lap, int laps)
    {
        if (shownLap == lap) return;
        shownLap = lap;
        infoLabels[2].SetText($"{lap}/{laps}");
    }

    public void ShowSilver(int silver) => InfoMoneyText.Text = NumberFormatter.NiceNumber(silver);

    /// <summary>Shows or hides the dashboard. It is hidden until the match starts, while the camera flies to the car.</summary>
    public void ShowDashboard(bool shown) => speedometr.GetOrAdd<Group>().FadeTo(shown ? 1 : 0, shown ? Theme.Calm : 0);

    /// <summary>3, 2, 1, and 0 for "go"; anything else hides it.</summary>
    public void ShowTimer(int value)
    {
        if (value != 0)
        {
            var counts = value is >= 1 and <= 3;
            Counter.SetValue(counts ? value : -1);
            if (counts) PlayClip("Interface/Countdown");
            return;
        }
        Counter.ShowGo(SecondsOfGo);
        PlayClip("Interface/Go");
        ShowDashboard(true);
    }

    /// <summary>Shows the panel of a race; the messages below make room for it.</summary>
    public void ShowRacePanel(bool shown)
    {
        RacePanel.SetActive(shown);
        roomForRace.Object.Active = shown;
    }

    public void ShowCollectObjectPanel(bool shown)
    {
        CollectObjectPanel.SetActive(shown);
        roomForRace.Object.Active = shown;
    }

    /// <summary>Seconds until the player is put back on the road; null when all is well.</summary>
    /// <param name="fault">The key of the text that tells what the player does wrong.</param>
    public void WarnOfWay(int? seconds, string fault = "wrongWay")
    {
        respawnWarning.Object.Active = seconds is not null;
        if (seconds is not null) respawnWarningText.Text = $"{LocalizationService.Instance.GetTextByKey(fault)} {seconds}...";
    }

    /// <summary>Minutes and seconds; hours from 59 minutes on.</summary>
    public static string NiceTime(float t, bool decimals)
    {
        var rest = MathF.Abs(t);
        var minutes = (int)(rest / 60);
        rest -= minutes * 60;
        if (minutes >= 59) return FormattableString.Invariant($"{minutes / 60}:{minutes % 60:00}:{(int)rest:00}");
        var seconds = decimals ? MathF.Floor(rest * 10) / 10 : MathF.Floor(rest);
        return FormattableString.Invariant(
            $"{(t < 0 ? "-" : "")}{minutes}:{seconds.ToString(decimals ? "00.0" : "00", LocalizationService.Instance.Culture)}");
    }

    /// <summary>A result, rounded up to the next tenth: a time that has just missed a medal never reads like the medal's own.</summary>
    // NiceTime rounds down. The half tenth keeps it from losing a whole one when the division ends just below it.
    public static string ResultTime(float seconds) => NiceTime((MathF.Ceiling(seconds * 10) + 0.5f) / 10, decimals: true);

    /// <summary>
    /// The numbers stand in the middle, or farther left where the row of buttons needs the room. In matches in which the player watches something ahead,
    /// they stand right beside the buttons.
    /// </summary>
    private void PlaceNumbers()
    {
        var (row, rightEdge) = (numbers.RectOf(), gameUI.Get<Rect>()!.Width / 2 - 40 - buttonRow.RectOf().Width - 24);
        var x = rightEdge - row.Width / 2;
        if (GameManager.Instance is not { Card.WatchesAhead: true }) x = MathF.Min(0, x);
        if (row.Position.X != x) row.Position = row.Position with { X = x };
    }

    private Component Numbers() => Area(name: "Numbers").Fill().Holds(
        numbers = Row(14, name: "Info").Height(64).Pin(Place.Top, 0, -40).Holds([
            redTeamSlider = TeamBar.Make("Red team", PlayerLabel.Red, isLeft: true),
            .. infoLabels = [TextPanelTMP.Make("Time", Icon.Clock), TextPanelTMP.Make("Way", Icon.Flag), TextPanelTMP.Make("Lap", Icon.Refresh)],
            blueTeamSlider = TeamBar.Make("Blue team", PlayerLabel.Blue, isLeft: false),
            driftTimer = TextPanelTMP.Make("Drift time", Icon.Timer),
            raceTimer = TextPanelTMP.Make("Race time", Icon.Timer),
            skillsTimer = TextPanelTMP.Make("Skills time", Icon.Timer),
            attractionTimer = TextPanelTMP.Make("Attraction time", Icon.Timer),
            versusPoints = VersusPointsPanel.Make()]),
        DriftPanel = DriftPanel.Make("Drift").Pin(Place.Bottom, 0, 60),
        DriftPanelChallenge = DriftPanel.Make("Drift of a contest").Pin(Place.Bottom, 0, 60),
        DriftPanelSkills = SkillsDriftPanel.Make().Pin(Place.Bottom, 0, 60),
        RacePanel = RacePanel.Make<RacePanel>("Race").Pin(Place.Top, 0, -120),
        CollectObjectPanel = RacePanel.Make<CollectObjectPanel>("Collecting").Pin(Place.Top, 0, -120));

    /// <summary>Moves the hint and the notes to the foot of the screen, for matches in which the player watches something ahead.</summary>
    private void LowerMessages() =>
        topMessages.Transform.Parent!.Object.Get<Rect>()!.Holds(Column(12, across: Align.Middle, name: "Low messages").Pin(Place.Bottom, 0, 40).Holds(infoGame, NotificationPanel));

    private Component Messages() => Area(name: "Messages").Fill().Holds(
        AnimationBonus = AnimationBonus.Make(),
        // Above the keys that a newcomer reads.
        popUps = ChatPopUps.Make().Pin(Place.BottomLeft, 40, 308),
        Title("", Theme.Title, Theme.Text, Align.Middle, "Waiting").Shadowed().Says("waitingForPlayers").Size(1200, 80).Pin(Place.Bottom, 0, 120).Hidden()
            .With(label => waitingLabel = label.Object),
        // One below the other, and all above the player's car.
        topMessages = Column(12, across: Align.Middle, name: "Top messages").Pin(Place.Top, 0, BelowNumbers).Holds(
            roomForRace = Area(name: "Race").Size(1, 110).Hidden(),
            Hint(),
            respawnWarning = Row(0, (44, 14), Align.Middle, name: "Wrong way").On(Theme.Bad.WithAlpha(0.85f), Theme.CardRadius).Hidden()
                .With(static plate => plate.Object.Get<Image>()!.Lean = Theme.Lean)
                .Holds(respawnWarningText = Title("", Theme.Caption, Theme.Text, Align.Middle)),
            NotificationPanel = NotificationPanel.Make().QuietOnRoad(0.9f, 0.85f),
            Counter = Counter.Make()));
}
