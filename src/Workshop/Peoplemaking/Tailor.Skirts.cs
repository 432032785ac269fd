using Orvo.Contract;
using static Orvo.Workshop.Peoplemaking.Stuff;

namespace Orvo.Workshop.Peoplemaking;

// Skirts, alone or as the lower part of a dress.
internal sealed partial class Tailor
{
    /// <summary>A skirt that widens by less than this, in metres, follows the hips and is narrow at the knees.</summary>
    private const float Narrow = 0.02f;

    /// <summary>The height at which the coat over a skirt ends.</summary>
    private float HemOver(SkirtDesign design) => Maths.LerpFree(Waist, Crotch, design.Below);

    /// <param name="isOver">Whether the skirt is part of a dress, whose top ends over it.</param>
    private Sheet Skirt(SkirtDesign design, bool isOver)
    {
        var (top, ankle) = (Waist + 0.005f, bones["Foot"].Y);
        var end = Maths.LerpFree(Crotch - 0.03f, ankle + 0.02f, design.Length);
        var (wide, deep) = anatomy.Type == SkinType.Male ? (0.16f, 0.115f) : (0.167f, 0.118f);
        // A dress widens in one line from the waist on.
        if (isOver) (wide, deep) = (wide * 0.95f, deep * 0.95f);
        // A skirt that lies on the thighs only has to bridge the gap between them.
        if (design.Lies) (wide, deep) = (wide * 0.8f, deep * 0.6f);
        // The skirt widens only below the hem of a shirt, which otherwise would not reach round it.
        var (hips, flare) = (Crotch + (isOver ? 0.06f : -0.01f), design.Flare / 1000);
        // Below a coat the skirt falls straight down to the coat's hem, and only the rest of it widens, by its share.
        var (straight, coat) = (hips, Math.Max(HemOver(design), end + 0.04f));
        if (!isOver && coat < hips) (hips, flare) = (coat, flare * (coat - end) / (hips - end));
        var body = legs.Lumps.Where(lump => BoneTree.Names[lump.Bone] is var bone && (bone is "Hips" or "Spine" || design.Lies && bone.EndsWith("UpLeg")));
        var cone = new Field([.. body, .. Fall()]) { Seam = Anatomy.Seam };
        var cloth = Skinner.Draw(cone, Box(end - 0.05f, top + 0.05f, 0.4f), Coarse, Push, 0.016f + 3 * design.Deep / 1000).Dye(new Dye(Cloth))
            .Cut(at => top - at.Y).Cut(OverEnd);
        Panels(cloth, design.Panels, OverEnd, at => top - at.Y);
        cloth.Thread(OverEnd, static at => Around(at, 0, 0.17f));
        if (!design.Lies) cloth.Shade(at => 1 - 0.42f * (1 - Ridge(at)) * Down(at) * Math.Min(design.Deep / 6, 1)).Hang(design.Flare > 40);
        // Shorts of the same cloth under the skirt, which are seen when somebody sits or dances; they also keep the legs from coming through.
        var shorts = (Crotch - end - 0.05f) / (Crotch - 0.02f - ankle + 0.012f);
        return cloth.Line(0.003f).Add(Legs(new LegsDesign { Off = 4, Loose = 0, Folds = 0, Length = Math.Clamp(shorts, 0.02f, 0.85f) }));

        // The skirt widens mostly just below the hips and then hangs down.
        IEnumerable<Lump> Fall()
        {
            var (bone, middle) = (BoneTree.Find("Hips"), Maths.LerpFree(hips, end, 0.45f));
            if (flare < Narrow && !design.Lies) flare -= 0.016f;
            Vector2 above = new(wide, deep), half = above + new Vector2((isOver ? 0.5f : 0.62f) * flare), below = above + new Vector2(flare);
            if (isOver && !design.Lies)
                yield return new Lump(bone, new(0, top, 0), new(0, hips, -0.006f), new Vector2(0.66f * wide, 0.72f * deep), above, 0.05f);
            if (hips < straight) yield return new Lump(bone, new(0, straight, -0.006f), new(0, hips, -0.006f), above, above, 0.04f);
            yield return new Lump(bone, new(0, hips, -0.006f), new(0, middle, -0.003f), above, half, 0.04f);
            yield return new Lump(bone, new(0, middle, -0.003f), new(0, end - 0.03f, 0), half, below, 0.04f);
        }

        // The folds open towards the hem, and none is like the next.
        float Ridge(Vector3 at)
        {
            var round = MathF.Atan2(at.X, at.Z);
            return design.Pleats > 0 ? 0.5f + 0.5f * MathF.Sin(round * design.Pleats + 0.7f * MathF.Sin(round * 3)) : 1;
        }

        float Down(Vector3 at) => Maths.Smooth((hips + 0.03f - at.Y) / Math.Max(hips - end, 0.12f));

        // The skirt's upper edge lies below the top of the dress, so that no rim stands off at the waist.
        float Push(Vector3 at) => (isOver ? Maths.LerpFree(0.004f, 0.016f, Maths.Smooth((top - 0.011f - at.Y) / 0.02f)) : 0.01f)
            + design.Deep / 1000 * Ridge(at) * Maths.Smooth((hips + 0.03f - at.Y) / 0.12f) * (0.6f + 2.4f * Down(at));

        // The hem is lower where a fold swings out.
        float OverEnd(Vector3 at) => at.Y - end + (design.Lies ? 0 : 1.2f * design.Deep / 1000 * Ridge(at));
    }
}
