using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Widgets.Animates;
using Orvo.Game.Widgets.Sounds;
using Orvo.Online.Rooms;

namespace Orvo.Game.Progression.Careers;

/// <summary>
/// What a match has brought for the career, counted before the player's eyes: bonus by bonus into the bar of his level, with the tasks of the day
/// above it. Then come the results.
/// </summary>
public sealed partial class CareerFinishPanel : Component, ICareerRewards
{
    private const float SecondsToCount = 3, SecondsToLevel = 0.6f, SecondsToWayOut = 2.2f, SecondsBetweenBonuses = 2, SecondsBetweenCards = 0.2f;

    /// <summary>By the task's id.</summary>
    private readonly Dictionary<string, float> progressBefore = [];
    private IReadOnlyList<Bonus> bonuses = [];
    private CareerBar career = null!;
    private Routine? counting;
    private int shownLevel;
    private bool isShown;

    private static CareerBar MakeBar() => new(Passes.Now.Career?.totalExperience ?? 0, Passes.Now.CareerLevels?.freeRewards);

    /// <summary>Seconds that the player has played.</summary>
    public float EndTime { private get; set; }

    /// <summary>Adds the panel to the screen of the present match.</summary>
    public static void Create() => UIObject.instance!.Holds(Make());

    public void Credit(int place, Medal medal)
    {
        // A player who is not signed in has no career.
        if (Passes.Now.Career is null) return;
        // The bar begins where the career was before the match.
        career = MakeBar();
        var (mode, settings) = (GameManager.Instance!.currentGameMode, OrvoSettings.Instance);
        var share = MatchAward.Share(mode.Company, settings);
        bonuses = MatchExperience.Of(place, medal, EndTime, share, mode.WorthOfWay, Passes.Now.ExperienceMultiplier, settings);
        foreach (var bonus in bonuses) Log.Info($"{bonus.Text} +{bonus.Experience}");
        Earnings.Now.AddExperience(bonuses.Sum(static bonus => bonus.Experience));
    }

    public void CountRewards()
    {
        if (counting is null) counting = StartRoutine(Count());
    }

    /// <summary>Opens with what the match has brought.</summary>
    public void Open(IReadOnlyList<Bonus> bonuses)
    {
        (this.bonuses, isShown) = (bonuses, true);
        // The bonuses that fly in below are added to the career that is current, and so to this bar.
        Current<ICareer>.It = career ??= MakeBar();
        UIObject.instance?.EndWaiting();
        finishPanel.FadeIn();
        indicatorPanel.Object.GetOrAdd<Group>().Alpha = 0;
        StartRoutine(ShowTasks());
        StartRoutine(ShowLevel());
        After(SecondsToLevel + SecondsToWayOut, () => furtherButton.FadeIn());
    }

    protected override void OnWake()
    {
        Current<ICareerRewards>.It = this;
        Probes.Add("match.experience", static () => (Current<ICareerRewards>.It as CareerFinishPanel)?.bonuses.Sum(static bonus => bonus.Experience));
    }

    protected override void OnStart()
    {
        foreach (var task in Journal.Now.Tasks.Values) progressBefore[task.Id] = task.Progress ?? 0;
    }

    protected override void OnFrame()
    {
        if (isShown && career.Now.Level != shownLevel) ShowLevelUp();
    }

    private IEnumerator Count()
    {
        yield return Wait.Seconds(SecondsToCount);
        // A player who is writing in the chat may finish his sentence.
        yield return Wait.Until(static () => Current<IMatchChat>.It is not { IsWriting: true });
        if (Passes.Now.Career is null) UIObject.instance?.StartTableFinishPanel();
        else Open(bonuses);
    }

    private IEnumerator ShowTasks()
    {
        foreach (var (difficulty, task) in Journal.Now.Tasks.ToArray())
        {
            var card = MissionCard.Make();
            daily.Holds(card.Appears());
            card.Show(difficulty, task, progressBefore.GetValueOrDefault(task.Id));
            yield return Wait.RealSeconds(SecondsBetweenCards);
        }
    }

    private IEnumerator ShowLevel()
    {
        WriteLevel();
        var isLast = career.Now.Level >= ICareer.LastLevel;
        levelPrice.Text = $"<color=#769EE8>{NumberFormatter.NiceNumber(career.TotalExperience)}</color>{(isLast ? "" : $" / {NumberFormatter.NiceNumber(career.Now.TotalOfNext)}")}";
        yield return Wait.RealSeconds(SecondsToLevel);
        indicatorPanel.FadeIn();
        yield return Fill(shadowScale, 0.5f);
        Fill(generalScale, 0.6f);
        for (var i = 0; i < bonuses.Count; i++)
        {
            var line = AnimationBonusFinish.Make(bonusPlace);
            gamePoints.Holds(line);
            line.Transform.LocalPosition = new Vector3(-700, 45, 0);
            line.StartAnimationBonus(gamePoints.Transform, $"+{bonuses[i].Experience} {LocalizationService.Instance.GetTextByKey(bonuses[i].Text)}",
                Theme.Info, levelPrice.Rect, bonuses[i].Experience, shadowScale.Rect, levelPrice);
            yield return Wait.Seconds(SecondsBetweenBonuses);
        }
        yield return Wait.Seconds(1);
        Fill(generalScale, 1);
    }

    private Tween Fill(Image bar, float seconds)
    {
        var (from, to) = (bar.Rect.Width, career.Now.Progress * AnimationBonusFinish.FullBar);
        return Tween.Run(seconds, t => bar.Rect.Width = Maths.Lerp(from, to, t), this).With(Ease.OutCubic);
    }

    private void WriteLevel()
    {
        shownLevel = career.Now.Level;
        currentLevel.Text = $"{LocalizationService.Instance.GetTextByKey("careerLv")} {shownLevel}";
        medal.SetRankSprite(CareerManager.GetMedalSprite(career.Now.Medal), shownLevel);
    }

    private void ShowLevelUp()
    {
        WriteLevel();
        generalScale.Rect.Width = 0;
        currentLevel.Pulse(1.1f);
        medal.Pulse(1.4f);
        sparks.Burst();
        SoundManager.instance?.PlayClip(OrvoSettings.Instance.taskComplete);
    }

    private void Leave()
    {
        StopRoutines();
        Tween.StopAll(this);
        foreach (var line in gamePoints.Object.GetInChildren<AnimationBonusFinish>()) line.StopAnim();
        finishPanel.Object.Active = false;
        UIObject.instance?.StartTableFinishPanel();
    }
}
