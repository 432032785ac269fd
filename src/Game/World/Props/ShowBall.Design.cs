/*
 * Assembles a ball on show from a solid stand, a ball, a halo and a particle emitter, on and under
 * one map object. The style picks the ball's shape and the one colour that halo and sparkles
 * share, and is passed on to BallIdleAnimation. That component then moves the ball alone, while
 * BallFXController on the parent drives the halo and the sparkles, which stay at the ball's
 * resting place.
 */
using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;

namespace Orvo.Game.World.Props;

/// <summary>A ball of the arena on its stand, with a glow of its own.</summary>
[OnMaps("show ball", GameType.FreeRoam)]
public sealed class ShowBallDesign : MapThing
{
    /// <summary>Metres from the ground to the top of the stand, and from there to the ball's middle.</summary>
    private const float Top = 1.5f, Over = 1.25f;

    /// <summary>Decides the ball's picture, the colour of its glow and how it moves.</summary>
    public BallMotionStyle Style;

    protected override void Build(SceneObject thing)
    {
        PartyLooks.Put(thing, "BallStand").Levels = [new DetailLevel(260, null)];
        thing.Add<BoxCollider>(static stand => (stand.Size, stand.Center) = (new Vector3(2, Top, 2), new Vector3(0, Top / 2, 0)));
        var (shape, light) = Style switch
        {
            BallMotionStyle.NitroEngine => ("PlayBall0", Color.Hex("#FF8A2E")),
            BallMotionStyle.Ice => ("PlayBall1", Color.Hex("#5AC8FF")),
            _ => ("PlayBall2", Color.Hex("#F9BE3C")),
        };
        var ball = new SceneObject("Ball", thing);
        // This is 2.75 metres up. It has to be set before BallIdleAnimation is added, as that
        // takes the position it finds on waking as the middle of its floating.
        ball.Transform.LocalPosition = new Vector3(0, Top + Over, 0);
        PartyLooks.Put(ball, shape).Levels = [new DetailLevel(50, Assets.Load<Mesh>("Party/PlayBallFar")), new DetailLevel(260, null)];
        ball.Add<BallIdleAnimation>(idle => (idle.MotionStyle, idle.FloatHeight) = (Style, 0.16f));

        var shell = new SceneObject("Glow", thing);
        shell.Transform.LocalPosition = ball.Transform.LocalPosition;
        // Of the tint given below only the colour lasts, as BallFXController sets the alpha anew
        // while the halo is seen.
        var glow = PartyLooks.Put(shell, "Halo");
        (glow.Material, glow.Tint, glow.Shadows, glow.Levels) = (new Material("Unlit/Additive"), light, Shadows.Off, [new DetailLevel(160, null)]);
        var sparkles = new SceneObject("Sparkles", thing).Add<Particles>(sparks =>
        {
            (sparks.Material, sparks.Color) = (new Material("Particles/Additive"), light);
            (sparks.Rate, sparks.Most, sparks.Life) = (9, 24, new Spread(0.8f, 1.8f));
            (sparks.Shape, sparks.ShapeSize) = (EmitterShape.Sphere, new Vector3(1.2f));
            (sparks.Speed, sparks.Size, sparks.Gravity) = (new Spread(0.1f, 0.4f), new Spread(0.05f, 0.14f), -0.02f);
            sparks.ColorOverLife = new Gradient(new(0, Color.White.WithAlpha(0)), new(0.3f, Color.White), new(1, Color.White.WithAlpha(0)));
        });
        sparkles.Transform.LocalPosition = ball.Transform.LocalPosition;
        // Both are handed over in the initialiser because the controller's OnWake already reads
        // the glow's scale.
        thing.Add<BallFXController>(fx => (fx.Glow, fx.Sparkles) = (glow, sparkles));
    }
}
