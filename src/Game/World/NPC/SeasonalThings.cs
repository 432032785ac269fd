using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Car.VFXControllers;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;

namespace Orvo.Game.World.NPC;

/// <summary>Things of a season that stand in many places on a map. Everybody in the room sees the same ones standing.</summary>
public abstract class SeasonalThings<T>(GameEventType season) : MapThing where T : NetworkComponent, new()
{
    public List<TRS> Places = [];

    protected override void Build(SceneObject thing)
    {
        if (EventMaps.SeasonHere != season) return;
        thing.Add<NetworkView>().Id = ViewId;
        foreach (var place in Places)
        {
            var item = new SceneObject(Kind, thing);
            (item.Transform.Position, item.Transform.Rotation) = (place.position, place.rotation);
            Make(item);
        }
        thing.Add<T>();
    }

    /// <summary>Makes a thing out of an object that stands at one of the places.</summary>
    protected abstract void Make(SceneObject item);
}

/// <summary>Snowmen that stand still. Those that hop about are a <see cref="Seasonal.SnowMenDesign"/>.</summary>
[OnMaps("still snowmen", GameType.FreeRoam)]
public sealed class SnowmenDesign() : SeasonalThings<SnowmanManager>(GameEventType.Winter)
{
    protected override void Make(SceneObject item) => item.Add<Snowman>();
}

[OnMaps("halloween ghosts", GameType.FreeRoam)]
public sealed class GhostsDesign() : SeasonalThings<GhostsManager>(GameEventType.Halloween)
{
    protected override void Make(SceneObject item) => item.Add<NPCGhost>();
}

/// <summary>What a player gets for driving into a snowman or a ghost, and whether he was near enough.</summary>
internal static class SeasonalTreat
{
    /// <summary>How near a car has to have been to a thing to have touched it, in metres.</summary>
    private const float Reach = 4;

    /// <summary>Pays the player for having driven into one of the season's things.</summary>
    public static void Pay(LerpCar car)
    {
        car.CarVFX?.EnableVFX<GetCoin>();
        // Ghosts pay as much as snowmen.
        GameManager.Instance?.currentGameMode.AddCurrency(Currency.SP, OrvoSettings.Instance.snowmanGiftReward, showNotification: true);
    }

    /// <summary>Whether the caller's car was near enough to have touched the thing at this place.</summary>
    public static bool MayTouch(in CallInfo info, Vector3 place) =>
        GameManager.Instance is { } game && game.currentGameMode.Judges.WasAt(game.GetPlayerCar(info.Sender), place, info, Reach);
}
