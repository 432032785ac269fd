using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using Orvo.Game.Tasks.Panels;

namespace Orvo.Game.Tasks.Parties;

/// <summary>An escort: one player drives a way at a given speed, and the others stay close.</summary>
public sealed class EscortTaskConfig : TaskConfig
{
    /// <summary>Metres within which the others have to stay.</summary>
    public float escortRadius = 30;
    /// <summary>Seconds for which they may be farther away.</summary>
    public int radiusFailDelay = 5;

    /// <summary>The lower limit, in kilometres an hour.</summary>
    public int speedMin = 40;
    /// <summary>The upper limit.</summary>
    public int speedMax = 100;
    /// <summary>Seconds outside the limits that end the task. In as many seconds at its beginning the speed does not matter.</summary>
    public int speedFailDelay = 5;
    /// <summary>Points that each such second costs.</summary>
    public int speedPenaltyAmount = 20;

    /// <summary>More collisions than this end the task; with 0 none do, and they only cost points.</summary>
    public int collisionCountLimit;
    /// <summary>Points that each collision costs.</summary>
    public int collisionPenaltyAmount = 20;

    /// <summary>Seconds for which the results stay.</summary>
    public int endTimeout = 8;

    public EscortTaskConfig() => (pays, minPlayers, maxTaskTime) = ("escort", 2, 120);

    public override string TaskIcon => Icon.Shield;

    public override IEnumerable<(string Icon, string Text)> Facts =>
        [(Icon.Clock, UIObject.CachedNiceTime(maxTaskTime)), (Icon.Speed, SpeedLimit), (Icon.Move, Distances.Tell(escortRadius))];

    /// <summary>As the player's own speedometer shows it.</summary>
    public string SpeedLimit => $"{Speeds.ShownGoal(speedMin)}–{Speeds.Tell(speedMax)}";

    protected override string NameKey => "escortTaskName";
    protected override string DescriptionKey => "escortTaskDescription";

    /// <param name="isHolder">Whether this is the escorted player.</param>
    public string GetOrders(bool isHolder) => string.Format(Say(isHolder ? "escortOrdersVip" : "escortOrders"), SpeedLimit);

    public override Color GetTaskPointRayColor() => Theme.Good;
    public override TaskHandler AddHandler(SceneObject manager) => manager.Add<EscortHandler>();
    public override TaskInfoPanel MakeInfoPanel() => PartyInfoPanel.Make();

    /// <summary>Silver for each member: more for more of them and for time that is left, less for every fault.</summary>
    public int CalculateReward(int membersCount, int timeLeft, int speedLimitViolations, int collisions)
    {
        // A second that is left brings four points for each member.
        var score = Math.Max(0, 4 * timeLeft * membersCount - speedLimitViolations * speedPenaltyAmount - collisions * collisionPenaltyAmount);
        var row = rewardTable.GetElementIndexByScore(score, moreIsBetter: true);
        return row < 0 ? 0 : rewardTable[row].rewards[0].rewardAmount;
    }
}
