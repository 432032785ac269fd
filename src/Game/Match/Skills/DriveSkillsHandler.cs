using Orvo.Game.Car.Driving;

namespace Orvo.Game.Match.Skills;

/// <summary>Watches the player's car for tricks.</summary>
public sealed class DriveSkillsHandler : Component
{
    private DriveSkill[] _driveSkills = [];

    // Written by the one trick that a challenge asks for, and shown by its panel.
    public string CurrentSkillPoints { get; set; } = "0";
    public float CurrentProgressFill { get; set; }
    /// <summary>The trick that is asked for is being done right now.</summary>
    public bool isDone { get; set; }
    /// <summary>Only the last stage of the trick is left, so the panel's text pulses once.</summary>
    public bool NeededStartAnimation { get; set; }

    public void Init(Tarvo_CarControllerV3 carController, DriftCalculator driftCalculator, DriveSkillsSet? skillsSet)
    {
        Enabled = skillsSet is not null;
        if (skillsSet is null) return;
        foreach (var old in _driveSkills) old.Retire();
        _driveSkills = [.. skillsSet.DriveSkills.Select(skill => skill.For(this, carController, driftCalculator))];
    }

    public void CompleteAll()
    {
        foreach (var skill in _driveSkills) skill.CompleteForced();
    }

    public void ResetSkillsProgress(string? value = null) => (CurrentSkillPoints, CurrentProgressFill) = (value ?? "0", 0);

    protected override void OnPhysicsStep()
    {
        foreach (var skill in _driveSkills)
        {
            skill.ShowNearness();
            if (skill.IsNeedToStartCalculations()) skill.StartCalculations();
        }
    }

    protected override void OnDestroyed()
    {
        foreach (var skill in _driveSkills) skill.Retire();
        _driveSkills = [];
    }
}
