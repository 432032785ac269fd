using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Tasks.Panels;
using Orvo.Online.Rooms;

namespace Orvo.Game.Tasks.Parties;

/// <summary>What a driver's result in a race is.</summary>
public enum RaceScore
{
    Time,
    DriftPoints,
}

/// <summary>A race or a drift for several players, against each other or together.</summary>
public sealed class RaceTaskConfig : TaskConfig
{
    public RaceScore scoreType;

    /// <summary>Whether each place has its own reward. Otherwise all results together earn one for everybody.</summary>
    public bool isCompetitive = true;

    /// <summary>A drag race, straight on.</summary>
    public bool isDragRacing;

    /// <summary>Two slide side by side, as close as they dare.</summary>
    public bool isDriftTandem;

    /// <summary>Seconds for which the results stay.</summary>
    public int finishPanelDisableTime = 10;

    public RaceTaskConfig() => (pays, minPlayers, maxTaskTime) = ("race", 2, 120);

    public override string TaskIcon => isDragRacing ? Icon.Speed : isDriftTandem ? Icon.People : scoreType == RaceScore.DriftPoints ? Icon.Turn : Icon.Flag;

    public override IEnumerable<(string Icon, string Text)> Facts =>
        [(Icon.Road, Distances.TellRoad(Places.Path.length / 1000f)), (Icon.Clock, Match.Hud.UIObject.CachedNiceTime(maxTaskTime))];

    public override bool IsForSliding => scoreType == RaceScore.DriftPoints;

    /// <summary>Where the room's COLLISION_KEY is true, cars pass through each other, and cannot drift close together.</summary>
    public override string? Refusal => isDriftTandem && RoomClient.Current.Room?.Properties.Get<bool>(RoomPropsKey.COLLISION_KEY) == true
        ? "taskSystem_canceledCollisionOff" : base.Refusal;

    protected override string NameKey => isDriftTandem ? "DriftTandem" : isDragRacing ? "DragRacing" : isCompetitive ? "taskName_" + scoreType : "taskName_Team";
    protected override string DescriptionKey => isDriftTandem ? "taskDescription_DriftTandem" : isCompetitive ? "taskDescription_" + scoreType : "taskDescription_Team";

    public override Color GetTaskPointRayColor() => Theme.Accent;
    public override TaskHandler AddHandler(SceneObject manager) => manager.Add<RaceHandler>();
    public override TaskInfoPanel MakeInfoPanel() => PartyInfoPanel.Make();

    /// <summary>The row of the table that the player has earned, or -1.</summary>
    /// <param name="results">In the order of their places.</param>
    /// <param name="own">The player's place, counted from 0; below 0 without one.</param>
    internal int CalculatePlaceInRewardTable(IReadOnlyList<float> results, int own)
    {
        if (own < 0) return -1;
        // A place beyond the table pays nothing.
        if (isCompetitive) return own < rewardTable.Length ? own : -1;
        // Together it counts how many have arrived, or all their points.
        return rewardTable.GetElementIndexByScore(scoreType == RaceScore.Time ? results.Count : results.Sum(), moreIsBetter: true);
    }
}
