using Orvo.Game.Match;
using Orvo.Game.Tasks;
using Orvo.Game.World.Activities;

namespace Orvo.Places.Roads;

/// <summary>
/// Knocks over the skittle that he was sent to, and gets whatever it asks for. With --all he goes on to the next one of its kind, and so tells how long
/// each of them takes.
/// </summary>
internal sealed class SkittleDriver : Component
{
    private const float LongestTry = 240;

    private string task = App.Options["task"];
    private PartyDriver? hands;
    private Activity? played;
    private float time;
    private bool hasBegun;

    protected override void OnStart() => StartRoutine(Play());

    private IEnumerator Play()
    {
        yield return Wait.Until(static () => GameManager.Instance?.currentGameMode.localPlayerCar.Alive() is { IsInitialized: true });
        while ((played = Scenes.All<Activity>().FirstOrDefault(activity => activity.Config.Name == task)) is not null)
        {
            yield return Wait.Seconds(3);
            hands ??= MatchCarSpawner.Instance!.PlayerCarObj!.Add<PartyDriver>(driver => driver.Errand = () => Goal);
            (time, hasBegun) = (0, false);
            while (time < LongestTry && !(hasBegun && !played.IsActive))
            {
                hasBegun |= played.IsActive;
                time += Clock.FrameTime;
                yield return null;
            }
            Log.Info($"Played {task}: {Probes.Read("activity.result")}");
            played = null;
            if (!App.Options.ContainsKey("all")) yield break;
            yield return Wait.Until(TaskManager.IsLocalPlayerFree);
            task = $"{task[..^2]}{int.Parse(task[^2..]) + 1:00}";
            if (MatchMap.Instance!.TaskStarts.TryGetValue(task, out var start)) MatchCarSpawner.Instance!.PlayerCarController!.Respawn(new(start.Position, start.Rotation));
        }
    }

    private Vector3? Goal => played switch
    {
        CollectObjectStart { IsActive: true } collecting => collecting.Nearest,
        ChaseStart { IsActive: true } chase => chase.Prey?.Position,
        CollectObjectStart { Starter: var skittle } => Beyond(skittle),
        ChaseStart { Starter: var skittle } => Beyond(skittle),
        _ => null,
    };

    // Who aims at it slows down before it.
    private static Vector3 Beyond(Skittle skittle) => skittle.Transform.Position;
}
