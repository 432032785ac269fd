/*
 * Turns a skin type's anatomy into a mesh by drawing its body as triangles, dyeing them as skin
 * and finishing the sheet.
 */
using Orvo.Contract;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>A body without clothes and face, to judge shapes and poses.</summary>
public static class Mannequin
{
    public static Mesh Make(SkinType type)
    {
        var clock = System.Diagnostics.Stopwatch.StartNew();
        var anatomy = Anatomy.Of(type);
        var height = anatomy.Design.Height;
        // The box spans 0.02 beyond the body's height at both ends: a height of 1.8 gives -0.02 to
        // 1.82.
        var sheet = Skinner.Draw(anatomy.Body, new Bounds(new(-0.8f, -0.02f, -0.25f), new(0.8f, height + 0.02f, 0.25f)), 0.009f).Dye(new Dye(Stuff.Skin));
        Log.Info($"{type}: drawn after {clock.ElapsedMilliseconds} ms, {sheet.Triangles.Count / 3} triangles");
        var mesh = Finisher.Finish(sheet, anatomy, type.ToString()).Mesh;
        // Counted from the start, so drawing is included.
        Log.Info($"{type}: done after {clock.ElapsedMilliseconds} ms");
        return mesh;
    }
}
