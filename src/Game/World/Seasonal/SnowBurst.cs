using Orvo.Engine.Animation;
using Orvo.Engine.Physics;
using Orvo.Game.Base;

namespace Orvo.Game.World.Seasonal;

/// <summary>A snowman falls apart: lumps fly ahead of the car that hit him, his head and his hat farthest, and snow hangs in the air.</summary>
public static class SnowBurst
{
    private const int Lumps = 9;
    private const float SecondsOfMess = 3, SecondsToMelt = 0.8f;

    /// <summary>Metres above the ground from which his head and his hat fly.</summary>
    private const float Head = 2, Top = 2.4f;

    /// <param name="blow">The car's velocity.</param>
    public static void Play(HoppingSnowman man, Vector3 blow)
    {
        var mess = new SceneObject("Snow");
        mess.Transform.SetPose(man.Transform.Position, man.Transform.Rotation);
        SeasonLooks.Powder(mess, 1.9f).Emit(60);
        for (var i = 0; i < Lumps; i++) Throw(mess, "SnowLump", Maths.Lerp(0.3f, 1.7f, i / (Lumps - 1f)), Draw.Float(0.14f, 0.34f), blow);
        Throw(mess, "SnowLump", Head, 0.4f, blow);
        Throw(mess, $"SnowHat{man.Look}", Top, 0.25f, blow, scale: 1);
        Loop.Delay(SecondsOfMess + SecondsToMelt, mess.Destroy, mess);
    }

    /// <param name="scale">The scale at which the shape is drawn; null for a lump, which is as large as its radius.</param>
    private static void Throw(SceneObject mess, string shape, float height, float radius, Vector3 blow, float? scale = null)
    {
        var size = scale ?? radius;
        var part = new SceneObject(shape, mess) { Layer = GameLayers.OpenToCars };
        part.Transform.LocalPosition = new Vector3(Draw.Float(-0.4f, 0.4f), height, Draw.Float(-0.4f, 0.4f));
        part.Transform.LocalScale = new Vector3(size);
        SeasonLooks.Put(part, shape);
        part.Add<SphereCollider>(round => round.Radius = radius / size);
        var body = part.Add<Body>(static made => (made.Mass, made.LinearDamping, made.AngularDamping, made.MaxAngularSpeed) = (2, 0.35f, 0.4f, 30));
        // All lumps fly ahead of the car, and the higher ones farther.
        body.Velocity = blow * (1.05f + 0.2f * height) + new Vector3(Draw.Float(-2.5f, 2.5f), 1 + 1.8f * height, Draw.Float(-2.5f, 2.5f));
        body.AngularVelocity = Vector3.Cross(Vector3.UnitY, blow) * 0.6f;
        Tween.Run(SecondsToMelt, t => part.Transform.LocalScale = new Vector3(size * (1 - 0.98f * t)), part).After(SecondsOfMess);
    }
}
