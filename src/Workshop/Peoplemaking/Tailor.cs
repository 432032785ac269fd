using static Orvo.Workshop.Peoplemaking.Stuff;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>
/// Sews clothes: the body's own surface, pushed out and cut along clean lines. The skin that an item leaves bare belongs to the item, so nothing
/// lies below the cloth that could poke through.
/// </summary>
internal sealed partial class Tailor
{
    private const float Fine = 0.0085f, Coarse = 0.01f;

    /// <summary>How far bare skin reaches below the cloth beside it.</summary>
    private const float Overlap = 0.025f;
    private static readonly string[] TorsoBones = ["Hips", "Spine", "Chest", "Shoulder", "Arm", "ForeArm"];
    private static readonly string[] LegBones = ["Hips", "Spine", "UpLeg", "Leg"];
    private readonly Anatomy anatomy;
    private readonly BoneTree bones;
    private readonly Field torso, legs;
    private readonly Vector3 armWay;
    private readonly float armLength;

    public Tailor(Anatomy anatomy)
    {
        (this.anatomy, bones) = (anatomy, anatomy.Bones);
        torso = Only(TorsoBones);
        legs = Only(LegBones);
        armWay = Vector3.Normalize(bones["Hand"] - bones["Arm"]);
        armLength = Vector3.Distance(bones["Hand"], bones["Arm"]);
    }

    private float Size => anatomy.Design.Height / 1.8f;
    private float Waist => bones["Spine"].Y + 0.01f;
    private float Crotch => bones["UpLeg"].Y - 0.075f * Size;

    public Sheet Sew(GarmentDesign design)
    {
        var sheet = new Sheet();
        if (design.Top is { } top) sheet.Add(Top(top));
        if (design.Legs is { } trousers) sheet.Add(Legs(trousers));
        if (design.Shoes is { } shoes) sheet.Add(Shoes(shoes));
        if (design.Hair is { } hair) sheet.Add(new Hairdresser(anatomy, hair).Make());
        return sheet;
    }

    private Sheet Top(TopDesign design)
    {
        var hem = Maths.LerpFree(Waist, Crotch, design.Hem);
        float Push(Vector3 at)
        {
            var arm = ArmShare(at);
            var push = arm > 0.1f && IsArm(at)
                ? design.Off + design.Wide * Maths.Smooth(arm * 3) + Fold(at, bones["ForeArm"], armWay, 0.09f) * design.Folds
                : design.Off + design.Loose * Maths.Smooth((Waist + 0.12f - at.Y) / 0.2f) + Creases(at, Waist) * design.Folds;
            return push / 1000;
        }
        var cloth = Skinner.Draw(torso, Box(hem - 0.05f, bones["Neck"].Y + 0.06f, 0.62f * Size), Fine, Push, (design.Off + design.Loose + design.Wide + 6) / 1000)
            .Dye(new Dye(Cloth))
            .Cut(at => IsArm(at) ? (design.Sleeves - ArmShare(at)) * armLength : at.Y - hem)
            .Cut(at => NeckLine(at, design.Neck / 1000, design.Pointed));
        Panels(cloth, design.Panels, at => IsArm(at) ? (design.Sleeves - ArmShare(at)) * armLength : float.MaxValue, at => IsArm(at) ? float.MaxValue : at.Y - hem);
        cloth.Hem((design.Off - 1) / 1000);
        if (design.Sleeves > 0.93f) return cloth;
        var arms = Skinner.Draw(torso, Box(bones["Hand"].Y - 0.08f, bones["Neck"].Y + 0.06f, 0.62f * Size), Fine)
            .Dye(new Dye(Skin))
            .Cut(at => IsArm(at) ? (ArmShare(at) - design.Sleeves) * armLength + Overlap : -1)
            .Cut(at => (1.01f - ArmShare(at)) * armLength);
        return cloth.Add(arms);
    }

    private Sheet Legs(LegsDesign design)
    {
        var (top, ankle) = (Maths.LerpFree(Waist, Crotch, 0.25f), bones["Foot"].Y - 0.012f);
        var end = Maths.LerpFree(Crotch - 0.02f, ankle, design.Length);
        float Push(Vector3 at)
        {
            var down = Math.Clamp((Crotch - at.Y) / (Crotch - ankle), 0, 1);
            return (design.Off + design.Loose * Maths.Smooth(down * 3) + design.Flare * down * down
                + (Fold(at, bones["Leg"], -Vector3.UnitY, 0.1f) + Fold(at, bones["Foot"] + Vector3.UnitY * 0.03f, -Vector3.UnitY, 0.08f)) * design.Folds) / 1000;
        }
        var cloth = Skinner.Draw(legs, Box(end - 0.04f, top + 0.04f, 0.34f), Coarse, Push, (design.Off + design.Loose + design.Flare + 6) / 1000)
            .Dye(new Dye(Cloth)).Cut(at => top - at.Y).Cut(at => at.Y - end);
        Panels(cloth, design.Panels, at => at.Y - end, at => top - at.Y);
        cloth.Hem((design.Off - 1) / 1000);
        if (design.Length > 0.9f) return cloth;
        return cloth.Add(Skinner.Draw(legs, Box(ankle - 0.05f, end + 0.06f, 0.34f), Coarse).Dye(new Dye(Skin)).Cut(at => end + Overlap - at.Y).Cut(at => at.Y - ankle));
    }

    /// <summary>Colours fields of a garment by how far they are from its ends.</summary>
    private static void Panels(Sheet cloth, PanelDesign[] panels, Func<Vector3, float> fromEnds, Func<Vector3, float> fromHem)
    {
        foreach (var panel in panels)
        {
            var (dye, size, at) = (new Dye(Cloth, (byte)(panel.Color - 1)), panel.Size / 1000, panel.At / 1000);
            cloth.Paint(panel.On switch
            {
                "Cuffs" => place => size - fromEnds(place),
                "Hem" => place => size - fromHem(place),
                "Sleeves" => place => fromEnds(place) < 1 ? 1 : -1,
                "Stripe" => place => size / 2 - MathF.Abs(place.Y - at),
                "Front" => place => place.Z > 0 ? size / 2 - MathF.Abs(place.X) : -1,
                _ => static _ => -1,
            }, dye, Cloth);
        }
    }

    /// <summary>0 at the shoulder, 1 at the wrist.</summary>
    private float ArmShare(Vector3 at) => Vector3.Dot(at with { X = MathF.Abs(at.X) } - bones["Arm"], armWay) / armLength;

    private bool IsArm(Vector3 at)
    {
        var off = at with { X = MathF.Abs(at.X) } - bones["Arm"];
        return (off - armWay * Vector3.Dot(off, armWay)).Length() < 0.105f * Size && Vector3.Dot(off, armWay) > 0;
    }

    /// <summary>Positive outside of the opening for the neck.</summary>
    private float NeckLine(Vector3 at, float low, bool pointed)
    {
        var off = at - bones["Neck"] - new Vector3(0, 0.012f, 0.004f + low * 0.3f);
        var (wide, high, deep) = (0.075f * Size + low * 0.35f, 0.085f * Size + low, 0.083f * Size + low * 0.5f);
        var x = MathF.Abs(off.X) / wide;
        if (pointed && off.Z > 0) return (x + MathF.Sqrt(off.Y * off.Y / (high * high) + off.Z * off.Z / (deep * deep)) - 1) * wide;
        return (new Vector3(x, off.Y / high, off.Z / deep).Length() - 1) * wide;
    }

    /// <summary>A few soft ridges round a joint that bends.</summary>
    private static float Fold(Vector3 at, Vector3 joint, Vector3 way, float reach)
    {
        var off = at with { X = MathF.Abs(at.X) } - joint;
        var along = Vector3.Dot(off, way);
        var near = 1 - along * along / (reach * reach);
        return near <= 0 ? 0 : near * near * MathF.Sin(along * 110 + at.Z * 14);
    }

    private static float Creases(Vector3 at, float waist)
    {
        var near = 1 - MathF.Abs(at.Y - waist) / 0.16f;
        return near <= 0 ? 0 : Maths.Smooth(near) * MathF.Sin(at.Y * 75 + MathF.Abs(at.X) * 26 + at.Z * 9) * 0.8f;
    }

    private Field Only(params string[] names)
    {
        var wanted = names.Select(BoneTree.Find).ToHashSet();
        return new Field([.. anatomy.Body.Lumps.Where(lump => wanted.Contains(lump.Bone))]);
    }

    private static Bounds Box(float low, float high, float wide) => new(new(-wide, low, -0.3f), new(wide, high, 0.3f));
}
