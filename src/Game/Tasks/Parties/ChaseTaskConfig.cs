using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using Orvo.Game.Tasks.Panels;

namespace Orvo.Game.Tasks.Parties;

/// <summary>A chase: one player flees from the others.</summary>
public sealed class ChaseTaskConfig : TaskConfig
{
    /// <summary>Seconds of the countdown.</summary>
    public int startTimeout = 5;
    /// <summary>Seconds for which the results stay.</summary>
    public int endTimeout = 8;

    /// <summary>The square of the distance in metres that the fleeing player has to put between himself and all others.</summary>
    public int escapeDistance = 10000;

    /// <summary>Seconds for which he has to stay that far away.</summary>
    public int escapeTime = 10;

    /// <summary>Seconds for which the cars pass through each other, counted from before the countdown.</summary>
    public int StartIgnoreCollisionTime = 8;

    public ChaseTaskConfig() => (pays, minPlayers, maxTaskTime) = ("chase", 2, 120);

    public override string TaskIcon => Icon.Bolt;

    public override IEnumerable<(string Icon, string Text)> Facts => [(Icon.Clock, UIObject.CachedNiceTime(maxTaskTime)), (Icon.Move, Distances.Tell(MathF.Sqrt(escapeDistance)))];

    protected override string NameKey => "chaseTaskName";
    protected override string DescriptionKey => "chaseTaskDescription";

    /// <param name="isHolder">Whether this is the player who flees.</param>
    public string GetTaskDescriptionNotification(bool isHolder) => Say(DescriptionKey + (isHolder ? "Racer" : "Cop"));

    public override Color GetTaskPointRayColor() => Theme.Info;
    public override TaskHandler AddHandler(SceneObject manager) => manager.Add<ChaseHandler>();
    public override TaskInfoPanel MakeInfoPanel() => PartyInfoPanel.Make();
}
