using Orvo.Engine.Animation;
using Orvo.Engine.Physics;
using Orvo.Game.Base;

namespace Orvo.Game.World.Seasonal;

/// <summary>A snowman falls apart: his balls roll ahead of the car that hit him, his hat flies, and snow hangs in the air.</summary>
public static class SnowBurst
{
    private const float SecondsOfMess = 3, SecondsToMelt = 0.8f;

    /// <summary>From the ground up: the shape, where it sat, and how heavy it is.</summary>
    private static readonly (string Shape, float Height, float Radius, float Mass)[] Parts =
        [("SnowBall0", 0.6f, 0.72f, 60), ("SnowBall1", 1.35f, 0.52f, 30), ("SnowBall2", 1.95f, 0.36f, 12), ("SnowHat", 2.4f, 0.25f, 1)];

    /// <param name="blow">The speed of the car.</param>
    public static void Play(SnowMan man, Vector3 blow)
    {
        var (place, turn) = (man.Transform.Position, man.Transform.Rotation);
        var mess = new SceneObject("Snow");
        mess.Transform.SetPose(place, turn);
        SeasonLooks.Powder(mess, 1.9f).Emit(60);
        foreach (var (shape, height, radius, mass) in Parts)
        {
            var part = new SceneObject(shape, mess) { Layer = GameLayers.OpenToCars };
            part.Transform.Position = place + height * Vector3.UnitY;
            SeasonLooks.Put(part, shape == "SnowHat" ? $"SnowHat{man.Look}" : shape);
            part.Add<SphereCollider>(round => round.Radius = radius);
            var body = part.Add<Body>(made => (made.Mass, made.LinearDamping, made.AngularDamping, made.MaxAngularSpeed) = (mass, 0.3f, 0.4f, 30));
            // What sits higher flies farther.
            body.Velocity = blow * (0.55f + 0.3f * height / 2) + new Vector3(Draw.Float(-1.5f, 1.5f), 1.5f + 1.6f * height, Draw.Float(-1.5f, 1.5f));
            body.AngularVelocity = Vector3.Cross(Vector3.UnitY, blow) * (0.5f / radius);
            Tween.Run(SecondsToMelt, t => part.Transform.LocalScale = new Vector3(1 - t), part).After(SecondsOfMess);
        }
        Loop.Delay(SecondsOfMess + SecondsToMelt, mess.Destroy, mess);
    }
}
