using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;

namespace Orvo.Game.World.Props;

/// <summary>Something that passes high above from one place to another: an airship, an aeroplane with a banner.</summary>
[OnMaps("passing")]
public sealed class PassingDesign : MapThing
{
    /// <summary>"Airship" or "BannerPlane".</summary>
    public string Shape = "Airship";

    /// <summary>Metres a second, and the seconds that it stands at its place before it sets out again.</summary>
    public float Speed = 9, Pause = 40;

    /// <summary>Where it flies to. From there it is back at its place at once.</summary>
    public TRS To = new();

    protected override void Build(SceneObject thing)
    {
        var way = (Vector3)To.position - thing.Transform.Position;
        thing.Transform.Rotation = Maths.LookRotation(way with { Y = 0 });
        PartyLooks.Put(thing, Shape).Shadows = Shadows.Off;
        thing.Add<SimpleBackgroundMover>(mover => (mover.Way, mover.Speed, mover.RepeatDelay) = (way, Speed, Pause));
    }
}

/// <summary>A sign that turns on its mast, so that it can be read from every side.</summary>
[OnMaps("turning sign", GameType.FreeRoam)]
public sealed class TurningSignDesign : MapThing
{
    /// <summary>"Doughnut" or "Burger".</summary>
    public string Shape = "Doughnut";

    protected override void Build(SceneObject thing)
    {
        PartyLooks.Put(thing, "SignMast").Levels = [new DetailLevel(300, null)];
        thing.Add<Engine.Physics.BoxCollider>(static mast => (mast.Size, mast.Center) = (new Vector3(0.4f, 6, 0.4f), new Vector3(0, 3, 0)));
        var sign = new SceneObject(Shape, thing);
        sign.Transform.LocalPosition = new Vector3(0, 8.2f, 0);
        PartyLooks.Put(sign, Shape).Levels = [new DetailLevel(420, null)];
        sign.Add<Spinner>(static turning => turning.Speed = new Vector3(0, 40, 0));
    }
}
