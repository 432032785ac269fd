using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Online.Rooms;

namespace Orvo.Game.World.Seasonal;

/// <summary>
/// What the season's event does on a map: the same for all players of the room, whoever comes and goes. It stands on the map from the beginning, and its
/// object is active while it runs. Its network view is the room's, so the master decides what happens.
/// </summary>
public abstract class BaseEventActivity : NetworkComponent
{
    public abstract EventActivityType Type { get; }

    /// <summary>Whether the activity runs from the start of the map, and not only when it is called.</summary>
    public virtual bool ActivateOnStart => true;

    /// <summary>The map that is played, by which the activity finds its settings.</summary>
    protected static Maps Map => EventActivitiesManager.Map;

    /// <summary>Whether a player was near enough to take what was there. A game without a car yet has not watched the others, and believes them.</summary>
    protected static bool WasThere(Vector3 place, in CallInfo info) =>
        GameManager.Instance is not { currentGameMode.localPlayerCar: not null } game || game.currentGameMode.Judges.WasAt(game.GetPlayerCar(info.Sender), place, info);

    protected static bool IsCarWithin(float metres, Vector3 place) =>
        GameManager.Instance?.currentGameMode.listOfCars.Exists(car => !car.IsDestroyed && Vector3.Distance(car.Position, place) < metres) == true;
}

/// <summary>An activity's places on a map. Its name is that of its variant in the season's settings.</summary>
public abstract class EventActivityDesign<T> : MapThing where T : BaseEventActivity, new()
{
    protected override void Build(SceneObject thing)
    {
        thing.Active = false;
        thing.Add<NetworkView>().Id = ViewId;
        var activity = thing.Add<T>(SetUp);
        // A map can hold several variants, of which only the one that the settings choose stays.
        if (EventActivitiesConfig.Instance.GetFirstAvailableActivityNameOfMap(EventActivitiesManager.Map, activity.Type) == Name) EventActivitiesManager.Here.Add(activity);
        else thing.Destroy();
    }

    protected abstract void SetUp(T activity);
}
