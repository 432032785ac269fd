/*
 * Checks which patches of a mesh a following camera draws. The test cuts two boxes into many small
 * triangles, orders both meshes, and lets FollowedSides.Find give their patches a bit mask of
 * sides. It then walks the eye around the body and compares FollowedSides.At for that eye with the
 * mask of each patch. Find must come after Split and Order, because patches are runs in the final
 * triangle list.
 */
using Orvo.Engine.Graphics;

namespace Orvo.Tests.Engine.Graphics;

public class FollowedSidesTests
{
    /// <summary>A closed body around a seat: a camera that follows it sees each panel that faces the camera, from every angle, and never the seat.</summary>
    [Fact]
    public void A_camera_that_follows_a_thing_draws_all_that_it_sees_and_little_else()
    {
        var (body, seat) = (Shapes.Box(new Vector3(1.8f, 1.2f, 4.2f)), Shapes.Box(new Vector3(0.6f)));
        Split(body, 4);
        Split(seat, 3);
        body.Order();
        seat.Order();
        FollowedSides.Find([body, seat]);

        var seats = 0;
        // Turns run from -59 to 53 and tilts from 1 to 29, which with three distances makes 17 * 8
        // * 3 = 408 eyes, each with a side of its own to answer for.
        for (var turn = -59; turn < 60; turn += 7)
            for (var tilt = 1; tilt < 30; tilt += 4)
                foreach (var away in new[] { 4, 6, 8.5f })
                {
                    var eye = Vector3.Transform(new Vector3(0, 0, -away), Maths.FromAngles(tilt, turn, 0));
                    var side = FollowedSides.At(eye);
                    Assert.NotEqual(0u, side);
                    // Patches lie one after another in the triangle list and hold only a length,
                    // so the running sum of lengths gives the first corner of each.
                    var start = 0;
                    foreach (var patch in body.PatchesOf(0))
                    {
                        for (var i = start; i < start + patch.Length; i += 3)
                        {
                            var (a, b, c) = (At(body, i), At(body, i + 1), At(body, i + 2));
                            // The small margin leaves out panels seen almost edge-on, where
                            // rounding could decide either way.
                            if (Vector3.Dot(Patch.Normal(a, b, c), eye - a) > 0.05f) Assert.NotEqual(0u, patch.Sides & side);
                        }
                        start += patch.Length;
                    }
                    seats += seat.PatchesOf(0).Count(patch => (patch.Sides & side) != 0);
                    var drawn = body.PatchesOf(0).Where(patch => (patch.Sides & side) != 0).Sum(static patch => patch.Length);
                    // The upper limit keeps the test honest: marking each patch for all sides
                    // would pass the checks above but draw everything.
                    Assert.InRange(drawn, 1, body.Triangles[0].Length * 3 / 4);
                }
        Assert.Equal(0, seats);
        // A camera in front of the thing, beside it, above it or far away is on none of the sides, and everything is drawn.
        foreach (var eye in new Vector3[] { new(0, 1, 6), new(6, 1, 0), new(0, 1, -40), new(0, 9, -1) }) Assert.Equal(0u, FollowedSides.At(eye));
    }

    private static Vector3 At(Mesh mesh, int index) => mesh.Positions[mesh.Triangles[0][index]];

    /// <summary>Makes four triangles of each, so many times.</summary>
    private static void Split(Mesh mesh, int times)
    {
        // Each round replaces the triangle a, b, c by three at its corners and one in the middle,
        // all wound the same way, so 12 triangles become 3072 after four rounds. Corners are not
        // shared here.
        for (; times > 0; times--)
        {
            var (places, triangles) = (new List<Vector3>(), new List<int>());
            for (var i = 0; i < mesh.Triangles[0].Length; i += 3)
            {
                var (a, b, c) = (At(mesh, i), At(mesh, i + 1), At(mesh, i + 2));
                var (ab, bc, ca) = ((a + b) / 2, (b + c) / 2, (c + a) / 2);
                foreach (var corner in (ReadOnlySpan<Vector3>)[a, ab, ca, ab, b, bc, ca, bc, c, ab, bc, ca])
                {
                    triangles.Add(places.Count);
                    places.Add(corner);
                }
            }
            (mesh.Positions, mesh.Normals, mesh.Tangents, mesh.Uv, mesh.Colors, mesh.Triangles) = ([.. places], [], [], [], [], [[.. triangles]]);
        }
        mesh.Changed();
    }
}
