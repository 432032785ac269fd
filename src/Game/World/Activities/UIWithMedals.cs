using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Tasks;
using Orvo.Game.Tasks.Panels;
using Orvo.Game.Tasks.Records;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.World.Activities;

/// <summary>
/// The panel of the map's activities. It tells what the activity nearby asks for and pays, and afterwards how it went. It shows one activity at a
/// time, and keeps a result on the screen until the player has had time to read it.
/// </summary>
public sealed class UIWithMedals : Component
{
    private const float Width = MedalList.PanelWidth, SecondsOfResult = 3, SecondsBetween = 0.25f, SecondsOfBar = 1.2f;
    private const int Coins = 26;

    /// <summary>Metres by which another activity has to be nearer to take over the panel, so that it does not flicker between two.</summary>
    private const float Sill = 8;

    private readonly MedalElement[] medals = new MedalElement[3];
    private Activity? shown;
    // Until when a result stays, whatever else comes near.
    private double keptUntil;
    private int shownCooldown = -1;
    // Whether the panel shows a result that has it to itself.
    private bool isFinish;

    // Starts the result that waits until the player sees the road.
    private Action? unseen;

    private Label header = null!, icon = null!, description = null!, cooldownText = null!, result = null!, record = null!, recordHeader = null!, nextMedal = null!;
    // A result below the rules, while the player drives on. The finish panel has its own text and bar.
    private Component resultRow = null!;
    private Label resultText = null!;
    private ProgressbarElement resultBar = null!;
    private Component InfoPanel = null!, FinishPanel = null!, CooldownPanel = null!, recordRow = null!;
    private MedalList list = null!;
    private ProgressbarElement ResultProgressbar = null!;
    private Particles coins = null!;

    /// <summary>The panel of this match's screen, made when it is first needed.</summary>
    public static UIWithMedals? Now
    {
        get
        {
            if (Current<UIWithMedals>.It is { } made) return made;
            if (UIObject.instance.Alive() is not { } hud) return null;
            hud.activityUI.Holds(Current<UIWithMedals>.It = Make());
            return Current<UIWithMedals>.It;
        }
    }

    /// <summary>
    /// Shows an activity that the player has come near, unless a result or a task is on the screen. Of several activities the nearest is shown;
    /// the one for which he has come to the map goes before all others.
    /// </summary>
    public void Offer(Activity activity)
    {
        if (isFinish) return;
        var takesPanel = shown.Alive() is not { } other || (activity != other && Clock.Time >= keptUntil && GoesBefore(activity, other));
        if (takesPanel && TaskManager.Instance?.TaskSystemUI.CurrentTaskInfoPanel is null) ShowInfo(activity);
        if (shown == activity) ShowCooldown(activity.Config.CooldownLeft);
    }

    private static bool GoesBefore(Activity activity, Activity other) => activity.IsAim || (!other.IsAim && activity.Away + Sill < other.Away);

    /// <summary>Whether the panel shows this activity.</summary>
    public bool Shows(Activity activity) => shown == activity;

    /// <summary>Closes the panel if it shows this activity. A result stays for some seconds.</summary>
    public void Leave(Activity activity)
    {
        if (shown == activity && !isFinish && Clock.Time >= keptUntil) Hide();
    }

    /// <summary>Shows the rules with the new records while the player drives on, and below them a result that has won a medal.</summary>
    public void ShowResult(Activity activity, Medal medal, float score)
    {
        if (isFinish) return;
        ShowInfo(activity);
        keptUntil = Clock.Time + SecondsOfResult;
        resultRow.Object.Active = medal != Medal.None;
        if (medal == Medal.None) return;
        resultText.Text = activity.Config.PointsFormatter(score);
        resultBar.StartAnimation(activity.Config.RewardTable, medal, score, SecondsOfBar);
    }

    /// <summary>Shows the result for some seconds, once the road is in sight.</summary>
    /// <param name="best">The player's best result before this one.</param>
    /// <param name="brought">What the medal has paid, or would have.</param>
    public void ShowFinish(Activity activity, Medal medal, float score, float best, RewardTableElement brought)
    {
        var config = activity.Config;
        Show(activity, finish: true);
        var isRecord = RecordsManager.IsBetter(score, best, config.MoreIsBetter);
        result.Text = config.PointsFormatter(score);
        recordHeader.Text = LocalizationService.Instance.GetTextByKey(isRecord ? "taskNewRecord" : "taskOwnRecord");
        record.Text = config.PointsFormatter(isRecord ? score : best);
        recordHeader.Color = record.Color = isRecord ? Theme.Gold : Theme.Text;
        nextMedal.Text = MedalElement.TellNext(config.RewardTable, medal, config.GoalFormatter);
        nextMedal.Object.Active = nextMedal.Text.Length > 0;
        for (var i = 0; i < medals.Length; i++) medals[i].Object.Active = Medal.InRow(i) == medal;
        // Without a medal, the panel shows what bronze would have paid.
        var shownMedal = medals[medal.OrBronze.FromBronze];
        shownMedal.Object.Active = true;
        shownMedal.SetCheckmarkEnabled(false);
        shownMedal.UpdateElement(brought, 0, isCompleteMedal: medal != Medal.None);
        Component[] parts = [result, shownMedal, recordRow];
        foreach (var part in parts) part.Object.GetOrAdd<Group>().Alpha = 0;
        ResultProgressbar.SetFillAmountForced(0);
        unseen = () =>
        {
            keptUntil = Clock.Time + config.DisplayedFinishTime;
            // With half a point more, the bar passes the mark of a medal that was only just won.
            ResultProgressbar.StartAnimation(config.RewardTable, medal, config.MoreIsBetter ? score + 0.5f : score, SecondsOfBar);
            StartRoutine(Appear(parts, shownMedal, medal != Medal.None));
        };
    }

    protected override void OnWake() => LocalizationService.Instance.OnChangeLocalization.Add(this, () =>
    {
        if (!isFinish && shown.Alive() is { } offered) ShowInfo(offered);
    });

    /// <summary>
    /// Starts a result once the player sees the road, as frames only run then. Hides the panel when its time is over, because the activity may be
    /// hidden by then and can't do so itself; and when a task is offered, whose panel has the same place.
    /// </summary>
    protected override void OnFrame()
    {
        unseen?.Invoke();
        unseen = null;
        var isTaskOffered = TaskManager.Instance?.TaskSystemUI.CurrentTaskInfoPanel is not null;
        var isTimeOver = Clock.Time >= keptUntil;
        var isDone = isFinish
            ? isTimeOver || isTaskOffered
            : isTimeOver && (isTaskOffered || shown.Alive() is not { Running: true });
        if (isDone) Hide();
    }

    private void ShowInfo(Activity activity)
    {
        Show(activity, finish: false);
        resultRow.Object.Active = false;
        description.Text = activity.Config.Description;
        list.Show(activity.Config.RewardTable, activity.Config.RecordKey, activity.Config.GoalFormatter, activity.Config.PointsFormatter);
    }

    private void Show(Activity activity, bool finish)
    {
        (shown, isFinish, unseen, shownCooldown) = (activity, finish, null, -1);
        (header.Text, icon.Text) = (activity.Config.FullName, activity.Config.NotificationIcon);
        (InfoPanel.Object.Active, FinishPanel.Object.Active, Object.Active) = (!finish, finish, true);
        CooldownPanel.Object.Active = false;
    }

    private void Hide() => (shown, isFinish, Object.Active) = (null, false, false);

    private void ShowCooldown(int seconds)
    {
        if (shownCooldown == seconds) return;
        shownCooldown = seconds;
        CooldownPanel.Object.Active = seconds > 0;
        cooldownText.Text = UIObject.CachedNiceTime(seconds);
    }

    private IEnumerator Appear(Component[] parts, MedalElement medal, bool isWon)
    {
        foreach (var part in parts)
        {
            part.Object.Get<Group>()!.FadeTo(1, Theme.Calm);
            if (part == medal && isWon)
            {
                medal.RunCheckmarkAnimation();
                coins.Emit(Coins);
            }
            yield return Wait.Seconds(SecondsBetween);
        }
    }

    private static UIWithMedals Make()
    {
        var made = Column(14, (22, 14), name: "Activity").OnPanel().Width(Width).Hidden().Object.Add<UIWithMedals>();
        for (var i = 0; i < made.medals.Length; i++) made.medals[i] = MedalElement.Make(Medal.InRow(i));
        var card = made.Object.Add<RoadsideCard>();
        return made.Holds(
            Row(14).Holds(
                made.icon = Sign("", Theme.Title, Theme.Info),
                made.header = Title("", Theme.Caption).With(static label => label.Overflow = Overflow.Shrink).Width(200).Grow(),
                card.Opener()),
            made.InfoPanel = Column(12, name: "Info").Holds(
                card.Body(Column(12).Holds(made.description = Text("", Theme.Small, Theme.Muted, name: "Description").Wrapped(), made.list = MedalList.Make())),
                made.resultRow = Column(6, across: Align.Middle, name: "Result").Hidden().Holds(
                    made.resultText = Title("", Theme.Title, align: Align.Middle), made.resultBar = ProgressbarElement.Make().Width(Width - 60)),
                made.CooldownPanel = Row(10, name: "Cooldown").Holds(
                    Sign(Icon.Clock, Theme.Normal, Theme.Muted), Text("", Theme.Small, Theme.Muted).Says("activityCooldown").Grow(), made.cooldownText = Title("", Theme.Caption)).Hidden()),
            // The rows stand close, as there must be room above for the panel of the snowfall, and below for the rev counter.
            made.FinishPanel = Column(7, across: Align.Middle, name: "Finish").Holds(
                made.result = Title("", Theme.Title, align: Align.Middle, name: "Score"),
                made.ResultProgressbar = ProgressbarElement.Make().Width(Width - 60),
                Column(0, across: Align.Middle).Holds([.. made.medals, Shower(out made.coins)]),
                made.recordRow = Row(12, name: "Record").Holds(made.recordHeader = Text("", Theme.Small), made.record = Title("", Theme.Caption)),
                made.nextMedal = Text("", Theme.Small, Theme.Muted, Align.Middle, "Next medal")).Hidden());
    }

    /// <summary>Coins that fly up, turn, and fall out of the picture.</summary>
    private static Component Shower(out Particles coins)
    {
        var place = Area(10, 10, "Coins").Pin(Place.Middle);
        coins = place.Object.Add<Particles>(static coins =>
        {
            (coins.Emits, coins.PlaysAtStart, coins.Most, coins.InWorld) = (false, false, 2 * Coins, false);
            (coins.ShapeAngles, coins.ShapeAngle, coins.ShapeSize) = (new Vector3(-90, 0, 0), 34, new Vector3(60, 0, 0));
            (coins.Life, coins.Speed, coins.Size, coins.Force) = (new Spread(1.1f, 1.8f), new Spread(500, 1000), new Spread(26, 44), new Vector3(0, -1500, 0));
            (coins.Angle, coins.Spin) = (new Spread(-30, 30), new Spread(-160, 160));
            (coins.Tiles, coins.TilesOverLife) = ((8, 1), 30);
            coins.ColorOverLife = new Gradient(new(0, Color.White), new(0.8f, Color.White), new(1, Color.White.WithAlpha(0)));
        });
        return place.And<Rect, ParticleGraphic>(static drawn => drawn.ParticleImage = Assets.Load<Texture>("Screens/Coins"));
    }
}
