/*
 * Builds a timber house on a lot from boxes and textured walls, adding the geometry to the pages
 * of the mesh book. The entry method works out the wall height and passes it to the roof, while
 * each balcony gets the height of its own floor. Pages come in pairs: the near one takes the
 * details, the far one fewer and coarser shapes. Random choices come from one shared generator in
 * the order of the calls, so an added or moved draw changes the later ones.
 */
namespace Orvo.Workshop.Mapmaking.Houses;

internal sealed partial class HouseMason
{
    private const float StoneFloor = 3.1f, TimberFloor = Floor * 0.86f;
    private static readonly string[] Shingles = ["#6B5547", "#5F5A58", "#7A4E3C", "#646A70"], Blossoms = ["#E23B4E", "#F06A92", "#FFB03A"];

    /// <summary>White walls below, timber above, balconies full of flowers, and a broad roof that keeps the snow off all of them.</summary>
    /// <param name="floors">How many floors of timber there are.</param>
    private void Chalet(HouseKind kind, Lot lot, int floors, Color timber)
    {
        var height = StoneFloor + floors * TimberFloor;
        // Quarters move the picture by whole windows: 0.25 of its 12 metres is 3 metres, the width
        // of one wall piece.
        var shift = new Vector2(random.Next(4) / 4f, random.Next(4) / 4f);
        Walls(kind.Facade, lot, inset: 0, from: 0, to: StoneFloor, Color.Hex("#F4EEE2"), Windows, piece: 3);
        // The negative inset lets the timber stand out 0.12 m over the stone; the gables use the
        // same 0.12 to stay flush with it.
        Walls(kind.Facade, lot, inset: -0.12f, from: StoneFloor, to: height, timber, Windows, piece: 3);
        // A plinth of stone, wherever the ground falls away.
        var (near, far) = book.At(Sight.Building, "Plain", lot.Middle);
        foreach (var page in new[] { near, far })
            page.Add(Lid(new Vector3(lot.Width + 0.5f, Footing, lot.Depth + 0.5f)),
                Maths.Pose(lot.Middle - Vector3.UnitY * (Footing / 2 - 0.3f), Maths.FromAngles(0, lot.Turn, 0), Vector3.One), Color.Hex("#A39E94"));
        for (var floor = 0; floor < floors; floor++) Balcony(lot, StoneFloor + floor * TimberFloor, timber);
        BroadRoof(lot, height, timber);
        book.Lamps.Add(new MapLamp(lot.At(0, -1.5f, 2.4f), MapLamp.Window));
        // The block ends at the top of the walls; roof and balconies reach beyond it.
        book.Block("Concrete", lot.Middle, new Vector3(lot.Width, height, lot.Depth), lot.Turn, Footing);

        Vector2 Windows(WallCorner corner) => shift + new Vector2(corner.Along / 12, -corner.Up / (Floor * 4));
    }

    private void Balcony(Lot lot, float up, Color timber)
    {
        const float Deep = 1.25f;
        var (near, far) = book.At(Sight.Dressing, "Plain", lot.Middle);
        var (width, dark) = (lot.Width + 0.3f, timber * 0.62f);
        Put(near, new Vector3(width, 0.16f, Deep), 0, up, dark);
        // Put measures outwards from the middle of the balcony's depth, so this rail covers 1.15
        // to 1.25 m from the front and ends level with the floor's edge.
        Put(near, new Vector3(width, 0.12f, 0.1f), Deep / 2 - 0.05f, up + 1, dark);
        // From afar one solid board stands in for rail and slats.
        Put(far, new Vector3(width, 1, 0.16f), Deep / 2 - 0.05f, up + 0.5f, dark);
        for (var across = -width / 2 + 0.2f; across < width / 2; across += 0.62f)
            Put(near, new Vector3(0.34f, 0.8f, 0.05f), Deep / 2 - 0.05f, up + 0.52f, timber * 0.8f, across);
        var blossom = Color.Hex(Blossoms[random.Next(Blossoms.Length)]);
        // Fractions of the width: at 10.3 m the boxes are about 2.5 m wide with gaps of 0.8 m.
        foreach (var across in (ReadOnlySpan<float>)[-0.32f, 0, 0.32f])
        {
            Put(near, new Vector3(width * 0.24f, 0.2f, 0.24f), Deep / 2 + 0.1f, up + 1.06f, Color.Hex("#4E7A3A"), across * width);
            Put(near, new Vector3(width * 0.22f, 0.16f, 0.3f), Deep / 2 + 0.14f, up + 1.2f, blossom, across * width);
            Put(far, new Vector3(width * 0.24f, 0.34f, 0.3f), Deep / 2 + 0.14f, up + 1.1f, blossom, across * width);
        }

        void Put(MeshPage page, Vector3 size, float outwards, float height, Color color, float across = 0) => page.Add(Shapes.Box(size),
            Maths.Pose(lot.At(across, -Deep / 2 - outwards, height), Maths.FromAngles(0, lot.Turn, 0), Vector3.One), color);
    }

    /// <summary>Two thick slopes that meet over the middle of the front, and timber in the triangles below them.</summary>
    private void BroadRoof(Lot lot, float height, Color timber)
    {
        const float Over = 1.5f, Aside = 1.1f, Thick = 0.3f, Slope = 0.5f;
        var (half, rise) = (lot.Width / 2, lot.Width / 2 * Slope);
        var tiles = Color.Hex(Shingles[random.Next(Shingles.Length)]);
        var (near, far) = book.At(Sight.Building, "Plain", lot.Middle);
        var reach = half + Aside;
        var length = reach * MathF.Sqrt(1 + Slope * Slope);
        foreach (var page in new[] { near, far })
        {
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                var turn = Maths.FromAngles(0, lot.Turn, side * -MathF.Atan(Slope) * Maths.ToDegrees);
                // Half way out, a slope has dropped by reach / 2 * Slope from the ridge. For a 12
                // m wide house rise is 3 and reach 7.1, so the middle lies 1.225 m above the
                // walls, plus half the thickness, and the eaves hang 0.55 m below the walls' top.
                var middle = lot.At(side * reach / 2, lot.Depth / 2, height + rise - reach / 2 * Slope + Thick / 2);
                page.Add(Shapes.Box(new Vector3(length, Thick, lot.Depth + Over * 2)), Maths.Pose(middle, turn, Vector3.One), tiles);
                if (page == near) page.Add(Shapes.Box(new Vector3(length, Thick * 0.8f, 0.14f)),
                    Maths.Pose(middle + lot.Facing * (lot.Depth / 2 + Over), turn, Vector3.One), timber * 0.7f);
            }
            foreach (var (back, normal) in new[] { (-0.12f, lot.Facing), (lot.Depth + 0.12f, -lot.Facing) })
            {
                var (left, right, top) = (lot.At(-half, back, height), lot.At(half, back, height), lot.At(0, back, height + rise));
                var (a, b, c) = (Corner(left), Corner(top), Corner(right));
                // Left and right look swapped from behind, so the corner order is picked per gable
                // to make the triangle face along its normal.
                if (Vector3.Dot(Vector3.Cross(top - left, right - left), normal) > 0) page.Triangle(a, b, c);
                else page.Triangle(c, b, a);

                int Corner(Vector3 place) => page.Corner(place, normal, Vector2.Zero, timber * 0.85f);
            }
        }
        near.Add(Shapes.Box(new Vector3(0.9f, 2.2f, 0.9f)), Maths.Pose(lot.At(half * 0.45f, lot.Depth * 0.65f, height + rise), Maths.FromAngles(0, lot.Turn, 0),
            Vector3.One), Color.Hex("#B8AFA2"));
    }
}
