/*
 * Builds all the gulls as one drawing, spread over an arc round the centre, and moves only the
 * object that holds it. Turning that object flies the flock in a circle, and scaling its height
 * beats all the wings together.
 */
using Orvo.Game.Match;

namespace Orvo.Workshop.Mapmaking.Sights;

/// <summary>A flock that glides round over the shore, and beats its wings now and then.</summary>
internal sealed class Gulls : Component
{
    private const float Radius = 22, SecondsPerTurn = 19, SecondsPerBeat = 0.7f;
    private const int Birds = 9;
    private Transform birds = null!;

    protected override void OnWake()
    {
        birds = new SceneObject("Flock", Object).Transform;
        Aloft.Draw(birds.Object, Make());
        OnFrame();
    }

    protected override void OnFrame()
    {
        var turn = MapClock.Share(SecondsPerTurn);
        // The gulls beat their wings for a third of the circle, then glide.
        var beat = Maths.Smooth((MathF.Sin(turn * MathF.Tau) - 0.3f) * 4);
        birds.SetLocalPose(new Vector3(0, 17 + 3 * MathF.Sin(turn * MathF.Tau), 0), Maths.FromAngles(0, turn * 360, 0));
        // At full beat the height scale swings between 1 and -0.8, and below zero the wings point
        // down. The birds lie at height 0 of the flock, so scaling doesn't shift them.
        birds.LocalScale = new Vector3(1, 1 - beat * (0.9f + 0.9f * MathF.Sin(MapClock.Share(SecondsPerBeat) * MathF.Tau)), 1);
    }

    private static Clay Make()
    {
        var (clay, random) = (new Clay(), new Random(4));
        for (var i = 0; i < Birds; i++)
        {
            var (sin, cos) = MathF.SinCos(random.NextSingle() * 1.7f);
            // The angle faces each gull along the circle, the way OnFrame turns: one at +Z looks
            // towards +X.
            clay.At(new Vector3(sin, 0, cos) * (Radius + random.NextSingle() * 12 - 6), MathF.Atan2(cos, -sin) * Maths.ToDegrees)
                .Ball("#FFFFFF", Vector3.Zero, new Vector3(0.13f, 0.11f, 0.42f), 6);
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                clay.Blade("#F4F6F8", new Vector3(side * 0.06f, 0, 0), new Vector3(side * 0.75f, 0.28f, 0.08f), 0.42f)
                    .Blade("#C6CED6", new Vector3(side * 0.62f, 0.24f, 0.05f), new Vector3(side * 1.35f, 0.16f, -0.18f), 0.26f);
        }
        return clay;
    }
}
