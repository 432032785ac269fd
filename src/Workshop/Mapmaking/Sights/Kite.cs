/*
 * Draws a line from the object's origin up to a kite with a tail, all in one piece. OnFrame only
 * rotates the object, so everything swings about the lower end of the line.
 */
using Orvo.Game.Match;

namespace Orvo.Workshop.Mapmaking.Sights;

/// <summary>A kite on its line, with nobody holding it.</summary>
internal sealed class Kite : Component
{
    private const float Length = 30;
    private static readonly string[] Cloths = ["#E8452F", "#F7B51E", "#1E9FD6", "#EF6FA0", "#2FB58A"];

    /// <summary>
    /// Set it before OnWake, which takes colours and line length from it, and never below zero, as
    /// it indexes Cloths.
    /// </summary>
    public int Variant { get; set; }

    protected override void OnWake()
    {
        Aloft.Draw(Object, Make());
        OnFrame();
    }

    protected override void OnFrame()
    {
        // Sway and nod have different periods, which also grow with Variant, so neighbouring kites
        // don't move in step.
        var (sway, nod) = (MapClock.Share(7 + Variant) * MathF.Tau, MapClock.Share(4.6 + Variant * 0.7) * MathF.Tau);
        Transform.LocalRotation = Maths.FromAngles(4 * MathF.Sin(nod), 24 + Variant * 7 + 9 * MathF.Sin(sway), 3 * MathF.Sin(sway * 2));
    }

    private Clay Make()
    {
        var (clay, top) = (new Clay(), new Vector3(0, 0.78f, 0.62f) * (Length + Variant * 3));
        var (one, other) = (Cloths[Variant % 5], Cloths[(Variant + 2) % 5]);
        clay.Twig("#F4F1E8", Vector3.Zero, top, 0.03f, 0.03f);
        // Four triangles meet at the line's end; those diagonally opposite share a colour.
        Vector3 head = top + new Vector3(0, 2, 0.9f), foot = top - new Vector3(0, 2.9f, 0.3f), left = top + new Vector3(-1.8f, 0.5f, 0.2f), right = left with { X = 1.8f };
        Sheet(one, head, top, left);
        Sheet(other, head, right, top);
        Sheet(other, left, top, foot);
        Sheet(one, top, right, foot);
        for (var i = 0; i < 7; i++)
        {
            var knot = foot + new Vector3(MathF.Sin(i * 0.9f) * 0.5f, -0.9f * (i + 1), 0.35f * i);
            Sheet(i % 2 == 0 ? one : "#FFF8EC", knot + new Vector3(-0.4f, 0.2f, 0), knot + new Vector3(0.4f, 0.2f, 0), knot - Vector3.UnitY * 0.35f);
        }
        return clay;

        // The triangle is listed in both windings so that the cloth shows from either side.
        void Sheet(string color, Vector3 a, Vector3 b, Vector3 c) =>
            clay.Add(Clay.Faceted(new Mesh { Positions = [a, b, c], Triangles = [[0, 1, 2, 2, 1, 0]] }), Matrix4x4.Identity, color);
    }
}
