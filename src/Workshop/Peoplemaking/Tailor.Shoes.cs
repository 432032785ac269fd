using static Orvo.Workshop.Peoplemaking.Stuff;

namespace Orvo.Workshop.Peoplemaking;

internal sealed partial class Tailor
{
    /// <summary>A pair of shoes on their own last: the toes a little up, the sole flat on the ground.</summary>
    private Sheet Shoes(ShoeDesign design)
    {
        var size = anatomy.Design.Height / 1.8f;
        var ankle = bones["Foot"] with { Y = 0 };
        var turn = Maths.FromAngles(0, 4, 0);
        var foot = BoneTree.Find("Foot");
        var toe = BoneTree.Find("Toe");
        var sole = design.Sole / 1000;
        var shaft = 0.095f + design.Shaft / 1000;
        var last = new Field([
            Piece(foot, new(0, 0.05f + sole / 2, -0.03f), new(0, 0.046f + sole / 2, 0.0f), new(0.036f, 0.045f), new(0.038f, 0.042f), 0.02f, 0.2f),
            Piece(foot, new(0, 0.055f + sole / 2, 0.0f), new(0.004f, 0.04f + sole / 2, 0.09f), new(0.036f, 0.042f), new(0.043f, 0.03f), 0.03f, 0.2f),
            Piece(toe, new(0.004f, 0.034f + sole / 2, 0.1f), new(0.004f, 0.03f + sole / 2, 0.142f), new(0.044f, 0.029f), new(0.038f, 0.025f), 0.03f, 0.3f),
            Piece(foot, new(0, 0.07f, -0.016f), new(0, shaft + 0.03f, -0.014f), new(0.04f, 0.046f), new(0.043f, 0.046f), 0.03f),
        ]);
        var upper = Skinner.Draw(last, new Bounds(new(-0.3f, -0.02f, -0.2f), new(0.3f, shaft + 0.06f, 0.3f)), 0.0075f)
            .Dye(new Dye(Cloth)).Cut(at => shaft + (at.Z + 0.016f) * -0.25f - at.Y).Cut(at => at.Y - sole * 0.7f).Hem(0.006f, where: at => at.Y > sole * 1.2f);
        var rubber = Skinner.Draw(new Field([
                Piece(foot, new(0, sole / 2, -0.042f), new(0.003f, sole / 2, 0.08f), new(0.041f, sole / 2), new(0.047f, sole / 2), 0.01f, 0.8f, 0.034f),
                Piece(toe, new(0.003f, sole / 2, 0.08f), new(0.004f, sole / 2 + 0.004f, 0.135f), new(0.047f, sole / 2), new(0.041f, sole / 2), 0.01f, 0.8f, 0.036f),
            ]), new Bounds(new(-0.3f, -0.02f, -0.2f), new(0.3f, 0.08f, 0.3f)), 0.0075f).Dye(new Dye(Cloth, 1));
        foreach (var panel in design.Panels)
            upper.Paint(panel.On switch
            {
                "Toe" => at => at.Z - ankle.Z - 0.16f + panel.Size / 1000,
                "Heel" => at => ankle.Z - 0.08f + panel.Size / 1000 - at.Z,
                "Shaft" => at => at.Y - shaft + panel.Size / 1000,
                "Laces" => at => panel.Size / 2000 - MathF.Abs(MathF.Abs(at.X) - ankle.X - 0.006f) - (at.Z - ankle.Z < 0.035f || at.Z - ankle.Z > 0.11f ? 1 : 0),
                _ => static _ => -1,
            }, new Dye(Cloth, (byte)(panel.Color - 1)));
        return upper.Add(rubber);

        Lump Piece(int bone, Vector3 from, Vector3 to, Vector2 first, Vector2 end, float melt, float square = 0, float cap = 0) => new(bone,
            ankle + Vector3.Transform(from, turn) * size, ankle + Vector3.Transform(to, turn) * size, first * size, end * size, melt * size, null, square, cap * size);
    }
}
