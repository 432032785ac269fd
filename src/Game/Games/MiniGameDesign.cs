using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Online.Rooms;

namespace Orvo.Game.Games;

/// <summary>
/// Where a game is played on a map, and with what: an entry in content/world, named like the game. It is built only in rooms that play this game.
/// </summary>
public abstract class MiniGameDesign : MapThing
{
    /// <summary>The starts by their numbers. The first half is for one side, the second half for the other.</summary>
    public List<TRS> Starts = [];

    /// <summary>Where pickups appear; if empty, at the map's own places for them.</summary>
    public List<Vector3> Pickups = [];

    /// <summary>Where bombs fall; if empty, on the map's own places for them.</summary>
    public List<Vector3> Bombs = [];

    protected sealed override void Build(SceneObject thing)
    {
        if (RoomClient.Current.Room?.Properties.Get<string>(RoomPropsKey.MINI_GAME_KEY) != Name) return;
        Furnish(thing);
        thing.Add<NetworkView>(view => view.Id = ViewId);
        AddRules(thing).Design = this;
    }

    /// <summary>Builds what is seen there.</summary>
    protected virtual void Furnish(SceneObject thing) { }

    protected abstract BaseMiniGame AddRules(SceneObject thing);
}
