using Orvo.Contract.Social;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using Orvo.Game.Society.Clans;

namespace Orvo.Game.Match.Skills;

// What a drift earns beside sliding: pickups on the road and tricks.
public sealed partial class DriftCalculator
{
    private const float ProgressOfBonus = 0.25f;
    private const int PointsOfBoosterV2 = 1000;

    private readonly Dictionary<SkillType, int> countSkills = [];

    /// <summary>Nothing in the game listens to it.</summary>
    public event Action? ComleteSkill;

    /// <summary>A pickup whose points are multiplied.</summary>
    public void DriftBoosterV1PickupHandler() => Collect(() =>
    {
        var bonus = OrvoSettings.Instance.driftPointsBonus * Multiplier;
        Notify(bonus, CalculatorSettings.DriftBoosterV1NotificationIcon);
        _currentPoints += bonus;
        MultiplierProgress += ProgressOfBonus;
    });

    /// <summary>A thousand points and the next multiplier at once.</summary>
    public void DriftBoosterV2PickupHandler() => Collect(() =>
    {
        Notify(PointsOfBoosterV2, CalculatorSettings.DriftBoosterV2NotificationIcon);
        _currentPoints += PointsOfBoosterV2;
        SetMultiplier(_multiplier + 1);
    });

    public void ChallengeBoosterPickupHandler(float pointsToAdd) => Collect(() =>
    {
        var bonus = (int)(Multiplier * pointsToAdd);
        Notify(bonus, CalculatorSettings.DriftBoosterV2NotificationIcon);
        _currentPoints += bonus;
        MultiplierProgress += ProgressOfBonus;
    });

    public void DriveSkillCompletionHandler(float pointsToAdd) => Reward(pointsToAdd);

    public void DriftDonutCompletionHandler(float pointsToAdd) => Reward(pointsToAdd);

    /// <param name="points">The points of a slide along walls, or the number of broken things. Tricks of other types count one each.</param>
    public void AddCountComletedSkills(SkillType type, int points)
    {
        if (type == SkillType.Crash) ClanActivitiesService.Now.TryAddVersusPoints(ClanVersusTask.DriftPointsDestructor, points);
        countSkills[type] = GetCountComletedSkills(type) + (type is SkillType.KissTheWall or SkillType.Crash ? points : 1);
        ComleteSkill?.Invoke();
    }

    public int GetCountComletedSkills(SkillType type) => countSkills.GetValueOrDefault(type);

    public void ResetCompletedSkills() => countSkills.Clear();

    private void Collect(Action take)
    {
        var settings = OrvoSettings.Instance;
        UIObject.instance?.PlayClip(IsDrifting ? settings.goodDriftClip : settings.badDriftClip);
        if (!IsDrifting) return;
        take();
        _driftUI.Alive()?.PlayDriftPointsAnimation();
    }

    // A trick counts like a slide, even if the car does not slide: the drift goes on, or a new one begins.
    private void Reward(float points)
    {
        IsDrifting = true;
        _driftUI.Alive()?.PlayDriftPointsAnimation();
        _currentPoints += points;
        MultiplierProgress += ProgressOfBonus;
    }

    private void Notify(int bonus, string icon) =>
        UIObject.instance?.NotificationPanel.ShowNotification($"+{bonus}", CalculatorSettings.DriftBoosterNotificationTime, icon);
}
