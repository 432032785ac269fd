using Orvo.Game.Match;
using Orvo.Workshop.Mapmaking.Props;

namespace Orvo.Workshop.Mapmaking.Sights;

/// <summary>Three aeroplanes that draw wide circles of coloured smoke into the sky, all day long.</summary>
internal sealed class AirShow : Component
{
    /// <summary>"Tilt" is in degrees. "Apart" is how far the outer planes fly behind the middle one, in radians of their circle.</summary>
    private const float Radius = 165, Height = 92, Tilt = 9, Apart = 0.11f, SecondsPerTurn = 26, PlaneSize = 2.1f;

    /// <summary>How much of the circle a trail of smoke fills, in radians.</summary>
    private const float Trail = 3.4f;
    /// <summary>Half its width at its new end, and at its old one.</summary>
    private const float Young = 1.1f, Old = 8;
    private static readonly string[] Smokes = ["#FF7A1A", "#FFF6E8", "#35B4FF"];
    private static readonly Material Smoke = new("Unlit/Transparent") { Name = "Coloured smoke" };
    private Transform pivot = null!;

    protected override void OnWake()
    {
        var ring = new SceneObject("Ring", Object);
        ring.Transform.SetLocalPose(new Vector3(0, Height, 0), Maths.FromAngles(Tilt, 0, 0));
        pivot = new SceneObject("Round", ring).Transform;
        for (var i = 0; i < Smokes.Length; i++)
        {
            var plane = new SceneObject("Plane", pivot.Object);
            // The planes lean into their turn.
            plane.Transform.SetLocalPose(On(i), Maths.LookRotation(Along(i), new Vector3(0, 1, 0) - On(i) / Radius * 0.8f));
            var clay = new Clay();
            // Each is another variant, with paint of its own. So high up, the simple shape will do.
            foreach (var (material, mesh) in PropShop.Find("light plane")[i * 2].Far) clay.Of(material).Add(mesh, Matrix4x4.CreateScale(PlaneSize), "#FFFFFF");
            Aloft.Draw(plane, clay);
        }
        var trails = Trails(1 - 0.55f * Sky.Current.Night);
        pivot.Object.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material, drawn.Shadows) = (trails, Smoke, Shadows.Off));
        OnFrame();
    }

    protected override void OnFrame() => pivot.LocalRotation = Maths.FromAngles(0, MapClock.Share(SecondsPerTurn) * 360, 0);

    /// <summary>A plane's place on its circle: the middle one flies ahead, the others to both sides behind it.</summary>
    private static Vector3 On(int plane, float behind = 0)
    {
        var (sin, cos) = MathF.SinCos(-behind - (plane == 1 ? 0 : Apart));
        return new Vector3(sin, 0, cos) * (Radius + (plane - 1) * 13);
    }

    private static Vector3 Along(int plane)
    {
        var outwards = Vector3.Normalize(On(plane));
        return new Vector3(outwards.Z, 0, -outwards.X);
    }

    /// <summary>Each trail of smoke is a flat and an upright sheet that get wider and paler towards the end.</summary>
    private static Mesh Trails(float light)
    {
        const int Pieces = 30;
        var page = new MeshPage();
        for (var plane = 0; plane < Smokes.Length; plane++)
            for (var piece = 0; piece < Pieces; piece++)
                foreach (var isStanding in (ReadOnlySpan<bool>)[false, true])
                {
                    foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                        page.Quad(Corner(piece, 0), Corner(piece + 1, 0), Corner(piece + 1, side), Corner(piece, side));

                    int Corner(int at, int edge)
                    {
                        var share = at / (float)Pieces;
                        var middle = On(plane, 0.04f + share * Trail);
                        var across = (isStanding ? Vector3.UnitY : Vector3.Normalize(middle)) * (edge * Maths.LerpFree(Young, Old, share));
                        var color = Color.Hex(Smokes[plane]) * light;
                        return page.Corner(middle + across, Vector3.UnitY, Vector2.Zero, color.WithAlpha(edge == 0 ? 0.95f * (1 - share) : 0));
                    }
                }
        return page.ToMesh();
    }
}
