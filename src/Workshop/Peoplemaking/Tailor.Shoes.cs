/*
 * Builds shoes from a ShoeDesign as one sheet of skinned fields. Shoes first shapes a last out of
 * lumps made by Piece and draws the upper over it, then cuts, paints and hems that cloth; a
 * slipper also gets a bare foot, and the rubber sole is drawn from a field of its own and added
 * last. OnShoe tells where each panel's colour goes.
 */
using static Orvo.Workshop.Peoplemaking.Stuff;

namespace Orvo.Workshop.Peoplemaking;

internal sealed partial class Tailor
{
    private const float Shoe = 0.0068f;

    /// <summary>A pair of shoes on their own last: the sole flat on the ground.</summary>
    private Sheet Shoes(ShoeDesign design)
    {
        // With Y at 0, heights in the pieces count from the ground below the ankle and not from
        // the joint.
        var ankle = bones["Foot"] with { Y = 0 };
        var turn = Maths.FromAngles(0, 4, 0);
        var (foot, toe) = (BoneTree.Find("Foot"), BoneTree.Find("Toe"));
        var (sole, heel, narrow) = (design.Sole / 1000, design.Heel / 1000, 1 - 0.3f * design.Pointed);
        // In metres over the ground. A Shaft above 65 passes the 0.16 limit, which adds the calf's
        // lumps to the last and turns on Push.
        var shaft = 0.095f + design.Shaft / 1000;
        // The heel lifts the last by 0.6 of its height at the back, by 0.4 below the ankle and not
        // at all at the ball, so the foot slopes forwards.
        var last = new Field([
            Piece(foot, new(0, 0.05f + sole / 2 + heel * 0.6f, -0.03f), new(0, 0.046f + sole / 2 + heel * 0.4f, 0), new(0.036f, 0.045f),
                new(0.038f, 0.042f), 0.02f, 0.2f),
            Piece(foot, new(0, 0.055f + sole / 2 + heel * 0.4f, 0), new(0.004f, 0.04f + sole / 2, 0.09f), new(0.036f, 0.042f), new(0.043f, 0.03f), 0.03f, 0.2f),
            Piece(toe, new(0.004f, 0.034f + sole / 2, 0.1f), new(0.004f, 0.03f + sole / 2, 0.142f + 0.02f * design.Pointed), new(0.044f, 0.029f),
                new(0.038f * narrow, 0.025f * narrow), 0.03f, 0.3f),
            Piece(foot, new(0, 0.07f, -0.016f), new(0, Math.Min(shaft, 0.14f) + 0.03f, -0.014f), new(0.04f, 0.046f), new(0.043f, 0.046f), 0.03f),
            // A high shaft follows the calf outside of the trousers.
            .. shaft > 0.16f ? legs.Lumps.Where(static lump => BoneTree.Names[lump.Bone] == "RightLeg") : [],
        ]);
        var box = new Bounds(new(-0.3f, -0.02f, -0.2f), new(0.3f, shaft + 0.06f, 0.3f));
        float Push(Vector3 at) => 0.018f * Maths.Smooth((at.Y - 0.12f) / 0.05f);
        // The upper edge drops 25 mm for every 100 mm forwards. The lower one stays inside the
        // rubber: with a sole of 20 mm the cloth begins at 14 mm.
        var upper = Skinner.Draw(last, box, Shoe, shaft > 0.16f ? Push : null, 0.02f).Dye(new Dye(Cloth)).Cut(at => shaft
            + (at.Z - ankle.Z) * -0.25f - at.Y).Cut(at => at.Y - sole * 0.7f);
        // Leaves only a strap over the foot, from 45 to 125 mm in front of the ankle.
        if (design.Slipper) upper.Cut(at => Math.Min(at.Z - ankle.Z - 0.045f, 0.125f - at.Z + ankle.Z));
        foreach (var panel in design.Panels) upper.Paint(at => OnShoe(panel, at), new Dye(Cloth, (byte)(panel.Color - 1)));
        // A closed shoe gets no hem at its lower edge, which the sole hides.
        upper.Hem(0.006f, where: at => design.Slipper || at.Y > sole * 1.2f + heel);
        if (design.Slipper)
            upper.Add(Skinner.Draw(new Field([.. anatomy.Body.Lumps.Where(static lump =>
                BoneTree.Names[lump.Bone] is "RightFoot" or "RightToe" or "RightLeg")]), box, Shoe, static _ => 0.001f)
                .Move((at, _) => at + Vector3.UnitY * (sole * 0.8f * Maths.Smooth((0.12f - at.Y) / 0.06f))).Dye(new Dye(Skin)).Cut(static at => 0.13f - at.Y));
        // Each piece's centre lies at half its height, so it stands on the ground: sole 20 and
        // heel 30 give a heel block from 0 to 50 mm.
        var rubber = Skinner.Draw(new Field([
                Piece(foot, new(0, sole / 2, -0.042f), new(0.003f, sole / 2, 0.08f), new(0.041f, sole / 2), new(0.047f, sole / 2), 0.01f, 0.8f, 0.034f),
                Piece(toe, new(0.003f, sole / 2, 0.08f), new(0.004f, sole / 2 + 0.004f, 0.135f + 0.02f * design.Pointed), new(0.047f, sole / 2),
                    new(0.041f * narrow, sole / 2), 0.01f, 0.8f, 0.036f * narrow),
                .. heel > 0 ? [Piece(foot, new(0, (sole + heel) / 2, -0.04f), new(0, (sole + heel) / 2, -0.012f), new(0.036f, (sole + heel) / 2),
                    new(0.036f, (sole + heel) / 2), 0.006f, 0.8f, 0.034f)] : Array.Empty<Lump>(),
            ]), new Bounds(new(-0.3f, -0.02f, -0.2f), new(0.3f, 0.1f, 0.3f)), Shoe).Dye(new Dye(Cloth, 1));
        return upper.Add(rubber);

        // Positive inside the panel, in metres. A "Toe" of size 50 begins 125 mm in front of the
        // ankle, a "Heel" of 50 ends 30 mm behind it.
        float OnShoe(PanelDesign panel, Vector3 at)
        {
            var (size, along) = (panel.Size / 1000, at.Z - ankle.Z);
            return panel.On switch
            {
                "Toe" => along - 0.175f + size,
                "Heel" => size - 0.08f - along,
                "Shaft" => at.Y - shaft + size,
                "Laces" => Math.Min(size / 2 - MathF.Abs(MathF.Abs(at.X) - ankle.X - 0.005f), Math.Min(along - 0.03f, 0.1f - along)),
                "Stripe" => size / 2 - MathF.Abs(along - 0.035f - (at.Y - sole) * 0.5f),
                _ => throw new InvalidDataException($"Shoes have no panel \"{panel.On}\"."),
            };
        }

        // Takes places relative to the ankle and scales each length by Size; square is a shape,
        // not a length, and stays as it is.
        Lump Piece(int bone, Vector3 from, Vector3 to, Vector2 first, Vector2 end, float melt, float square = 0, float cap = 0) => new(bone,
            ankle + Vector3.Transform(from, turn) * Size, ankle + Vector3.Transform(to, turn) * Size, first * Size, end * Size, melt * Size, null,
                square, cap * Size);
    }
}
