using System.Text.Json.Serialization;
using Orvo.Contract.Social;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using Orvo.Game.Society.Clans;

namespace Orvo.Game.Match.Skills;

/// <summary>
/// A trick that a car can do in a drift. The public fields are content; a car works with a copy, whose routine watches from the moment at which the trick
/// may have begun.
/// </summary>
[JsonPolymorphic(TypeDiscriminatorPropertyName = "skill")]
[JsonDerivedType(typeof(BigAngle), nameof(BigAngle))]
[JsonDerivedType(typeof(Crash), nameof(Crash))]
[JsonDerivedType(typeof(DriftJump), nameof(DriftJump))]
[JsonDerivedType(typeof(ObstacleAvoidance), nameof(ObstacleAvoidance))]
[JsonDerivedType(typeof(SpeedTransition), nameof(SpeedTransition))]
public abstract class DriveSkill
{
    /// <summary>A sign of the icon font.</summary>
    public string Icon = "";
    public string LocalKey = "";
    public int PointsForCompletion;
    public float CompletionNotificationTime = 1.5f;
    /// <summary>Seconds after which it may begin again.</summary>
    public float CooldownTime = 1;
    /// <summary>Kilometres an hour.</summary>
    public float SpeedThreshold = 1;

    private bool _isCooledDown = true;
    private bool isRetired;

    /// <summary>Which trick it was the last time: some skills know several.</summary>
    protected SkillType CurrentType { get; set; }
    protected Tarvo_CarControllerV3 CarController { get; private set; } = null!;
    protected DriftCalculator DriftCalculator { get; private set; } = null!;
    protected DriveSkillsHandler Handler { get; private set; } = null!;
    protected bool IsCalculating { get; private set; }

    /// <summary>A challenge or a task asks for this very trick.</summary>
    protected bool IsAsked => DriftCalculator.currentDriveSkill == CurrentType;
    protected bool IsFast => CarController.Speed > SpeedThreshold;

    private bool AnySkillCounts => DriftCalculator.currentDriveSkill == SkillType.Default;

    /// <summary>A copy of the skill that watches this car.</summary>
    public DriveSkill For(DriveSkillsHandler handler, Tarvo_CarControllerV3 car, DriftCalculator drift)
    {
        var copy = (DriveSkill)MemberwiseClone();
        (copy.Handler, copy.CarController, copy.DriftCalculator) = (handler, car, drift);
        copy.Init();
        return copy;
    }

    public virtual bool IsNeedToStartCalculations() => !IsCalculating && _isCooledDown;

    /// <summary>Shows in the panel of a challenge that asks for this trick how near the car is to it, also before the trick begins.</summary>
    public virtual void ShowNearness() { }

    public void StartCalculations() => Handler.StartRoutine(Watch());

    /// <summary>The task is over: what the trick of the moment has brought counts now.</summary>
    public virtual void CompleteForced() { }

    /// <summary>The car is no longer watched for this trick; one that is under way may end and still counts.</summary>
    public void Retire()
    {
        isRetired = true;
        if (!IsCalculating) Release();
    }

    protected virtual void Init() { }

    /// <summary>Removes the skill's listeners.</summary>
    protected virtual void Release() { }

    protected abstract IEnumerator Calculations();

    protected static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);

    protected void StartCooldown(float time)
    {
        _isCooledDown = false;
        Handler.StartRoutine(CoolDown());

        IEnumerator CoolDown()
        {
            yield return time > 0 ? Wait.Seconds(time) : null;
            _isCooledDown = true;
        }
    }

    /// <summary>The trick is done: the player reads it, and his drift gains.</summary>
    protected void OnComplete(string textKey, int points, string icon)
    {
        // A player who practises one trick may repeat it at once.
        StartCooldown(AnySkillCounts ? CooldownTime : 0);
        if (!IsAsked && !AnySkillCounts) return;
        var text = Say(textKey);
        UIObject.instance?.NotificationPanel.ShowNotification(IsAsked ? text : $"{text} +{points}", CompletionNotificationTime, icon, withFlash: true,
            clip: OrvoSettings.Instance.driveSkillCompletion);
        if (CurrentType == SkillType.DriftJump) CountForClan(ClanVersusTask.DriftPointsJump, 1);
        DriftCalculator.DriveSkillCompletionHandler(points);
        // Counts one more trick of this type. Crash has counted its broken things already, and gets nothing more from 0 points.
        if (IsAsked) DriftCalculator.AddCountComletedSkills(CurrentType, points: 0);
    }

    protected static void CountForClan(ClanVersusTask task, int points) => ClanActivitiesService.Now.TryAddVersusPoints(task, points);

    private IEnumerator Watch()
    {
        IsCalculating = true;
        try
        {
            yield return Calculations();
        }
        finally
        {
            IsCalculating = false;
            if (isRetired) Release();
        }
    }
}

/// <summary>The tricks of a kind of match, or of a task, in the order in which they are looked for.</summary>
public sealed class DriveSkillsSet
{
    public DriveSkill[] DriveSkills = [];

    /// <summary>Null for a match or a task without tricks.</summary>
    public static DriveSkillsSet? Of(string name) => Assets.Load<DriveSkillsSet>($"DriveSkillSets/{name}");
}
