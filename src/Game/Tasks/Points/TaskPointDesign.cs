using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Match;

namespace Orvo.Game.Tasks.Points;

/// <summary>A place of the free ride at which one of several tasks is offered.</summary>
[OnMaps("task point", GameType.FreeRoam)]
public sealed class TaskPointDesign : MapThing
{
    public List<MapThing> Tasks = [];

    /// <summary>Metres within which others are called when somebody takes a task here.</summary>
    public float PartyGatheringInformRadius = 200;
    /// <summary>Metres within which they have to stand when it begins.</summary>
    public float PartyGatheringRadius = 30;

    public override object FindRules() => Tasks.ConvertAll(static task => task.FindRules());

    protected override void Build(SceneObject thing)
    {
        if (TaskManager.Instance is not { } manager) return;
        var tasks = new List<TaskConfig>();
        foreach (var places in Tasks.Cast<TaskPlaces>())
        {
            var task = places.FindRules();
            task.Places = places;
            tasks.Add(task);
            // A player who enters the match for this task starts at the place that offers it.
            MatchMap.Instance!.TaskStarts[places.Name] = thing.Transform;
        }
        if (tasks.Exists(static task => task.maxPlayers == 1)) MatchMap.Instance!.SoloTasks.Add(thing.Transform);
        manager.Add(thing.Add<TaskPoint>(point => (point.Design, point.TaskConfigs) = (this, tasks)));
    }
}
