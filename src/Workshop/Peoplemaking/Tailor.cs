using Orvo.Contract;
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
    /// <summary>The panel that shows a picture of the player's choice.</summary>
    private const string Print = "Print";
    private static readonly string[] TorsoBones = ["Hips", "Spine", "Chest", "Neck", "Shoulder", "Arm", "ForeArm", "UpLeg"];
    private static readonly string[] LegBones = ["Hips", "Spine", "UpLeg", "Leg"];
    private readonly Anatomy anatomy;
    private readonly BoneTree bones;
    private readonly Field torso, bare, legs, neck;
    private readonly Vector3 armWay;
    private readonly float armLength;

    public Tailor(Anatomy anatomy)
    {
        (this.anatomy, bones) = (anatomy, anatomy.Bones);
        torso = Only(TorsoBones);
        // With the hand's root: the skin of the hands goes on where it ends.
        bare = Only([.. TorsoBones, "Hand"]);
        legs = Only(LegBones);
        neck = Only("Neck");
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
        if (design.Top?.Panels.FirstOrDefault(static panel => panel.On == Print) is { } print)
            sheet.Picture = at => new Vector2(0.5f) - new Vector2(at.X, at.Y - Waist - print.At / 1000 * Size) / (print.Size / 1000);
        if (design.Legs is { } trousers)
            sheet.Add(Legs(trousers with { Tucked = trousers.Tucked || design.Shoes is { Shaft: >= Cobbler.HighShaft } }, design.Of));
        if (design.Skirt is { } skirt) sheet.Add(Skirt(skirt, isOver: design.Top is not null));
        if (design.Hands is { } hands) sheet.Add(Hands(hands));
        if (design.Pack is { } pack) sheet.Add(Pack(pack));
        if (design.Shoes is { } shoes) sheet.Add(new Cobbler(anatomy, shoes).Make().Weave(design.Top is null ? design.Of : Stuff.Leather));
        // Below a hat hair has the last colour: the others are the hat's.
        if (design.Hair is { } hair) sheet.Add(new Hairdresser(anatomy, hair).Make(design is { Hat: null, Cap: null, Mask: null } ? null : 3));
        var hatter = new Hatter(anatomy);
        if (design.Hat is { } hat) sheet.Add(hatter.Hat(hat));
        if (design.Cap is { } cap) sheet.Add(hatter.Cap(cap));
        if (design.Mask is { } mask) sheet.Add(hatter.Mask(mask));
        if (design.Glasses is { } glasses) sheet.Add(hatter.Glasses(glasses));
        // The shirt in an open jacket is of cotton.
        return sheet.Weave(design.Of, design.Top is { Open: > 0 } ? 2 : null);
    }

    private Sheet Top(TopDesign design)
    {
        var hem = Maths.LerpFree(Waist, Crotch, design.Hem);
        var shape = new Field([.. torso.Lumps, .. design.Straight ? Drape(hem) : [], .. design.Hood ? Hood() : []]) { Seam = Anatomy.Seam };
        float Push(Vector3 at)
        {
            var arm = ArmShare(at);
            var onArm = design.Wide * Maths.Smooth(arm * 3) + Gathered((design.Sleeves - arm) * armLength, design)
                + Fold(at, bones["ForeArm"], armWay, 1) * design.Folds;
            var onBody = design.Loose * Maths.Smooth((Waist + 0.12f - at.Y) / 0.2f) + Creases(at, Waist) * design.Folds
                - 5 * Maths.Smooth(Opening(at) / 0.013f);
            // No step between them: it would tear open below a raised arm.
            return (design.Off + Maths.Lerp(onBody, onArm, Maths.Smooth(InArm(at) / 0.025f)) + Raise(design.Panels, at)) / 1000;
        }
        float Opening(Vector3 at) => design.Open <= 0 || at.Z < 0 ? -1
            : design.Open / 2000 * (0.55f + 0.45f * MathF.Abs(at.Y - Waist - 0.1f) / 0.2f) - MathF.Abs(at.X);
        // Without a sleeve it ends round the arm.
        float FromCuff(Vector3 at) => Math.Max((design.Sleeves - ArmShare(at)) * armLength, -InArm(at));
        float FromHem(Vector3 at) => IsArm(at) ? float.MaxValue : at.Y - hem;

        var cloth = Skinner.Draw(shape, Box(hem - 0.05f, bones["Neck"].Y + 0.09f, 0.62f * Size), Fine, Push,
            (design.Off + design.Loose + design.Wide + 10) / 1000)
            .Dye(new Dye(Cloth))
            .Cut(at => Math.Min(FromCuff(at), FromHem(at)))
            .Cut(at => NeckLine(at, design.Neck / 1000, design.Pointed));
        if (design.Open > 0) cloth.Paint(Opening, new Dye(Cloth, 2));
        Panels(cloth, design.Panels, FromCuff, FromHem);
        cloth.Thread(at => Math.Min(FromCuff(at), FromHem(at)), at => IsArm(at) ? AroundArm(at) : Around(at, 0, 0.15f));
        var collar = design.Collar > 0 ? Collar(design, cloth, shape) : new Sheet();
        cloth.Hem((design.Off - 1) / 1000).Add(collar);
        if (design.Sleeves > 0.93f) return cloth;
        var arms = Skinner.Draw(bare, Box(bones["Hand"].Y - 0.08f, bones["Neck"].Y + 0.09f, 0.62f * Size), Fine)
            .Dye(new Dye(Skin))
            .Cut(at => Math.Min((ArmShare(at) - design.Sleeves) * armLength, InArm(at)) + Overlap)
            .Cut(at => (1.01f - ArmShare(at)) * armLength);
        return cloth.Add(arms);
    }

    // Cloth that falls from the chest to the hem.
    private IEnumerable<Lump> Drape(float hem)
    {
        var (wide, deep) = anatomy.Type == SkinType.Male ? (0.144f, 0.101f) : (0.114f, 0.094f);
        yield return new Lump(BoneTree.Find("Spine"), new Vector3(0, bones["Chest"].Y + 0.07f * Size, 0.002f), new Vector3(0, hem - 0.03f, 0.002f),
            new Vector2(wide, deep), new Vector2(wide * 0.92f, deep * 0.96f), 0.05f, null, 0.1f);
        // A coat falls from the hips.
        if (hem < Crotch + 0.02f) yield return new Lump(BoneTree.Find("Hips"), new Vector3(0, Crotch + 0.09f * Size, -0.006f), new Vector3(0, hem - 0.03f, 0),
            new Vector2(0.15f, 0.112f) * Size, new Vector2(0.17f, 0.13f) * Size, 0.04f, null, 0.1f);
    }

    // A hood that lies on the back.
    private IEnumerable<Lump> Hood()
    {
        var (neck, bone) = (bones["Neck"], BoneTree.Find("Chest"));
        var (side, back, tip) = (neck + new Vector3(0.088f, -0.03f, 0.03f) * Size, neck + new Vector3(0.05f, -0.015f, -0.085f) * Size, neck
            + new Vector3(0, -0.085f, -0.12f) * Size);
        yield return new Lump(bone, side, back, new Vector2(0.014f, 0.018f), new Vector2(0.024f, 0.03f), 0.02f);
        yield return new Lump(bone, back, back with { X = 0, Z = back.Z - 0.012f }, new Vector2(0.024f, 0.03f), new Vector2(0.026f, 0.032f), 0.03f);
        yield return new Lump(bone, back with { X = 0 }, tip, new Vector2(0.07f, 0.024f), new Vector2(0.03f, 0.014f), 0.04f);
    }

    /// <summary>A band that stands on the edge of the cloth, so that no skin shows between them; folded, its outside hangs down again.</summary>
    private Sheet Collar(TopDesign design, Sheet cloth, Field shape)
    {
        const int Sides = 40;
        const float Thick = 0.0045f, Room = 0.011f;
        var edge = cloth.OpenEdges().Select(side => (From: cloth.Places[side.From], To: cloth.Places[side.To]))
            .Where(side => MathF.Abs(NeckLine(side.From, design.Neck / 1000, design.Pointed)) < 0.006f).ToArray();
        var gap = design.Folded || design.Open > 0 ? 16 + design.Open * 0.1f : 0;
        var collar = new Sheet();
        for (var i = 0; i <= Sides; i++)
        {
            var (sin, cos) = MathF.SinCos(Maths.LerpFree(gap, 360 - gap, i / (float)Sides) * Maths.ToRadians);
            var out1 = new Vector3(sin, 0, cos);
            var (foot, normal) = (Foot(out1), shape.Normal(Foot(out1)));
            // Lower below the chin. It leans towards the neck and leaves it room.
            var high = design.Collar / 1000 * Size * (0.86f - 0.14f * cos) * (gap > 0 ? 0.55f + 0.45f * Maths.Smooth(Math.Min(i, Sides - i) / 4f) : 1);
            var top = foot + Vector3.UnitY * high;
            top -= out1 * ((neck.Distance(top) - Room) * (neck.Distance(top) < Room ? 1 : 0.6f));
            var end = foot + normal * 0.002f - Vector3.UnitY * 0.003f;
            if (design.Folded)
            {
                end += (out1 * 0.7f - Vector3.UnitY * (0.45f + 0.35f * Math.Max(0, cos))) * high;
                end -= shape.Normal(end) * (shape.Distance(end) - (design.Off + 5) / 1000);
            }
            foreach (var place in new[] { foot - out1 * Thick - Vector3.UnitY * 0.008f, top - out1 * Thick * 0.5f, top + (out1 + Vector3.UnitY) * Thick * 0.5f,
                Vector3.Lerp(top, end, 0.2f) + out1 * Thick, end }) collar.Add(place, out1);
        }
        var dye = new Dye(Cloth, (byte)(design.Folded ? 0 : 1));
        for (var i = 0; i < Sides; i++)
            for (var ring = 0; ring < 4; ring++)
            {
                var (a, b) = (5 * i + ring, 5 * (i + 1) + ring);
                collar.Add(a, b + 1, b, dye);
                collar.Add(a, a + 1, b + 1, dye);
            }
        if (gap > 0)
            for (var (ring, last) = (1, 5 * Sides); ring < 4; ring++)
            {
                collar.Add(0, ring + 1, ring, dye);
                collar.Add(last, last + ring, last + ring + 1, dye);
            }
        return collar.Round(70);

        // Where the edge passes in a direction from the neck.
        Vector3 Foot(Vector3 way)
        {
            var (middle, across) = (bones["Neck"], new Vector3(way.Z, 0, -way.X));
            var (found, furthest) = (middle, 0f);
            foreach (var (from, to) in edge)
            {
                var (a, b) = (Vector3.Dot(from - middle, across), Vector3.Dot(to - middle, across));
                if (a > 0 == b > 0) continue;
                var at = Vector3.Lerp(from, to, a / (a - b));
                if (Vector3.Dot(at - middle, way) is var off && off > furthest) (found, furthest) = (at, off);
            }
            return found;
        }
    }

    private Sheet Legs(LegsDesign design, Stuff of = Cloth)
    {
        var (top, ankle) = (Maths.LerpFree(Waist, Crotch, 0.25f), bones["Foot"].Y - 0.012f);
        var end = Maths.LerpFree(Crotch - 0.02f, ankle, design.Length);
        // What is tucked into boots lies close from above the highest of them on.
        float Push(Vector3 at) => design.Tucked ? Maths.LerpFree(0.011f, Free(at), Maths.Smooth((at.Y / Size - 0.33f) / 0.1f)) : Free(at);
        float Free(Vector3 at)
        {
            var down = Math.Clamp((Crotch - at.Y) / (Crotch - ankle), 0, 1);
            // Close at the waist, where a shirt hangs over it.
            return (design.Off * (at.Y > Crotch + 0.03f ? 0.6f : 0.6f + 0.4f * Maths.Smooth((Crotch + 0.03f - at.Y) / 0.08f))
                + design.Loose * Maths.Smooth(down * 3) + design.Flare * down * down + Raise(design.Panels, at)
                + (Fold(at, bones["Leg"], -Vector3.UnitY, -1) + Fold(at, bones["Foot"] + Vector3.UnitY * 0.045f, -Vector3.UnitY, 0)) * design.Folds) / 1000;
        }
        var isLong = design is { Length: > 0.9f, Tucked: false };
        float OverEnd(Vector3 at) => at.Y - end - (isLong ? Break(at) : 0);
        var shape = new Field([.. legs.Lumps, .. design is { Loose: > 0, Tucked: false } ? [Hanging(end)] : Array.Empty<Lump>(),
            .. isLong ? [OverShoe()] : Array.Empty<Lump>()]) { Seam = Anatomy.Seam };
        var cloth = Skinner.Draw(shape, Box(end - 0.09f, top + 0.04f, 0.34f), Coarse, Push, (design.Off + design.Loose + design.Flare + 10) / 1000)
            .Dye(new Dye(Cloth)).Cut(at => top - at.Y).Cut(OverEnd);
        Panels(cloth, design.Panels, OverEnd, at => top - at.Y);
        cloth.Thread(at => Math.Min(OverEnd(at), top - at.Y), at => Around(at, LegMiddle(at.Y), 0.07f)).Hem((design.Off - 1) / 1000);
        if (of == Stuff.Denim) cloth.Shade(Worn);
        return design.Length > 0.9f ? cloth : cloth.Add(BareLegs(end + Overlap));
    }

    /// <summary>Long trousers rest on the instep and fall to the heel behind it.</summary>
    private float Break(Vector3 at) => (0.45f * Math.Clamp(at.Z - bones["Foot"].Z, -0.06f, 0.06f) - 0.018f) * Size;

    /// <summary>They have room for the shoe below them.</summary>
    private Lump OverShoe()
    {
        var foot = bones["Foot"] with { Y = 0 };
        return new Lump(BoneTree.Find("Foot"), foot + new Vector3(0, 0.14f, 0.003f) * Size, foot + new Vector3(0.001f, 0.05f, 0.008f) * Size,
            new Vector2(0.036f, 0.04f) * Size, new Vector2(0.043f, 0.056f) * Size, 0.03f * Size);
    }

    /// <summary>Wide trousers: cloth that falls straight from the thigh follows neither knee nor calf.</summary>
    private Lump Hanging(float end)
    {
        var thigh = Crotch - 0.13f * Size;
        return new Lump(BoneTree.Find("UpLeg"), new(LegMiddle(thigh), thigh, 0.008f), new(LegMiddle(end), Math.Min(end, thigh) - 0.03f, -0.008f),
            new Vector2(0.066f, 0.066f) * Size, Vector2.Lerp(new(0.046f, 0.052f), new(0.062f, 0.064f), Maths.Smooth((end - 0.1f) / 0.5f)) * Size, 0.03f);
    }

    /// <summary>Denim fades on the thighs, on the knees and where one sits.</summary>
    private float Worn(Vector3 at)
    {
        var (thigh, knee) = (at.Y - (bones["Leg"].Y + 0.22f * Size), at.Y - bones["Leg"].Y - 0.02f);
        var front = Maths.Smooth(at.Z / 0.05f) * Maths.Smooth(1.2f - MathF.Abs(MathF.Abs(at.X) - LegMiddle(at.Y)) / 0.05f);
        var faded = front * Math.Max(MathF.Exp(-thigh * thigh / 0.016f), 0.7f * MathF.Exp(-knee * knee / 0.003f));
        return 0.82f + 0.18f * faded;
    }

    private Sheet BareLegs(float from)
    {
        var ankle = bones["Foot"].Y - 0.012f;
        return Skinner.Draw(legs, Box(ankle - 0.05f, from + 0.06f, 0.34f), Coarse).Dye(new Dye(Skin)).Cut(at => from - at.Y).Cut(at => at.Y - ankle);
    }

    /// <summary>A bag and its straps.</summary>
    private Sheet Pack(PackDesign design)
    {
        var (chest, bone) = (bones["Chest"], BoneTree.Find("Chest"));
        var (wide, high, deep) = (design.Wide / 1000 * Size, design.High / 1000 * Size, design.Deep / 1000 * Size);
        var middle = chest + new Vector3(0, 0.03f, -0.125f * Size - deep * 0.8f);
        var pieces = new List<Lump>
        {
            new(bone, middle - Vector3.UnitY * (high * 0.62f), middle + Vector3.UnitY * (high * 0.62f), new(wide, deep),
                new(wide * 0.86f, deep * 0.8f), 0.02f, null, 1 - design.Round, high * 0.38f),
        };
        if (design.Pocket) pieces.Add(new(bone, middle + new Vector3(0, -high * 0.5f, -deep), middle + new Vector3(0, -high * 0.12f, -deep),
            new(wide * 0.72f, deep * 0.5f), new(wide * 0.7f, deep * 0.4f), 0.008f, null, 0.7f));
        if (design.Roll) pieces.Add(new(bone, middle + new Vector3(0, high * 1.12f, 0), middle + new Vector3(wide * 1.1f, high * 1.12f, 0),
            new(0.05f, 0.05f), new(0.05f, 0.05f), 0.006f, null, 0, 0.02f));
        var pack = Skinner.Draw(new Field(pieces), new Bounds(middle - new Vector3(0.22f, 0.36f, 0.2f), middle + new Vector3(0.22f, 0.38f, 0.14f)),
            0.008f).Dye(new Dye(Cloth));
        if (design.Pocket) pack.Paint(at => middle.Z - deep * 1.02f - at.Z, new Dye(Cloth, 1));
        if (design.Roll) pack.Paint(at => at.Y - middle.Y - high * 0.98f, new Dye(Cloth, 2));
        var neck = bones["Neck"];
        Vector3[] way = [chest + new Vector3(0.07f, 0.15f, -0.12f) * Size, neck + new Vector3(0.085f, -0.01f, -0.05f) * Size, neck
            + new Vector3(0.09f, -0.02f, 0.02f) * Size,
            chest + new Vector3(0.095f, 0.16f, 0.1f) * Size, chest + new Vector3(0.1f, 0.05f, 0.12f) * Size, chest
                + new Vector3(0.14f, -0.04f, 0.03f) * Size, chest + new Vector3(0.12f, -0.07f, -0.1f) * Size];
        var line = new List<Vector3>();
        for (var i = 0; i + 1 < way.Length; i++)
            for (var step = 0; step < 4; step++)
            {
                var at = Vector3.Lerp(way[i], way[i + 1], step / 4f);
                for (var round = 0; round < 4; round++) at -= torso.Normal(at) * (torso.Distance(at) - 0.021f);
                line.Add(at);
            }
        var strap = Strand.Make(line, [.. line.Select(static _ => 0.017f)], 0.2f, torso.Normal, 8).Dye(new Dye(Cloth, 3));
        return pack.On("Chest").Add(strap).Add(strap.Mirrored());
    }

    /// <summary>Colours fields of a garment.</summary>
    private void Panels(Sheet cloth, PanelDesign[] panels, Func<Vector3, float> fromEnds, Func<Vector3, float> fromHem)
    {
        // Zips are narrower than the mesh is fine: each gets corners along its middle.
        if (Array.Exists(panels, static panel => panel.On == "Front")) cloth.Crease(static at => at.X);
        foreach (var slit in panels.Where(static panel => panel is { On: "Pocket", High: > 0 and < 15 }))
            cloth.Crease(at => at.Z > 0 ? at.Y - Waist - slit.At / 1000 * Size : 1);
        foreach (var panel in panels)
            if (panel.Color > 0)
                cloth.Paint(at => Within(panel, at, fromEnds, fromHem),
                    panel.On == Print ? new Dye(Stuff.Print) : new Dye(Cloth, (byte)(panel.Color - 1)), Cloth);
    }

    private float Raise(PanelDesign[] panels, Vector3 at)
    {
        var raise = 0f;
        foreach (var panel in panels)
            // The thicker it is, the rounder its edge: the mesh has no steeper steps.
            if (panel.Raise != 0) raise += panel.Raise * Maths.Smooth(Within(panel, at, static _ => 1, static _ => 1) / (0.0042f * MathF.Abs(panel.Raise)));
        return raise;
    }

    /// <summary>Positive within a panel, in metres from its edge.</summary>
    private float Within(PanelDesign panel, Vector3 at, Func<Vector3, float> fromEnds, Func<Vector3, float> fromHem)
    {
        var (size, high, y, x) = (panel.Size / 1000, (panel.High > 0 ? panel.High : panel.Size) / 1000, at.Y - Waist - panel.At / 1000 * Size, MathF.Abs(at.X));
        // A seam between body and arm has to run smoothly: raised arms show it.
        var arm = InArm(at);
        var isSide = panel.Back ? at.Z < 0 : at.Z > 0;
        switch (panel.On)
        {
            case "Cuffs": return size - fromEnds(at);
            case "Hem": return size - fromHem(at);
            case "Sleeves": return Math.Min(arm, ArmShare(at) * armLength - 0.01f + panel.At / 1000);
            case "Stripe": return Math.Min(size / 2 - MathF.Abs(y), -arm);
            case "Front": return isSide ? Math.Min(size / 2 - x, -arm) : -1;
            case "Half": return arm <= 0 ? at.X : at.X > 0 ? 1 : -1;
            case "Diagonal": return isSide ? Math.Min(size / 2 - MathF.Abs(at.X * 0.8f - y) * 0.78f, -arm) : -1;
            case "Chevron": return isSide ? Math.Min(size / 2 - MathF.Abs(x * 0.7f + y) * 0.82f, -arm) : -1;
            case "Disc" or Print: return isSide ? Math.Min(size / 2 - new Vector2(at.X - panel.X / 1000, y).Length(), -arm) : -1;
            case "Pocket": return isSide && arm <= 0 ? Math.Min(size / 2 - MathF.Abs(x - panel.X / 1000), high / 2 - MathF.Abs(y)) : -1;
            // Along the outer seam of the legs.
            case "Side": return x - LegMiddle(at.Y) > 0.02f ? Math.Min(size / 2 - MathF.Abs(at.Z - 0.002f), panel.High > 0 ? high / 2 - MathF.Abs(y) : 1) : -1;
            case "Knee": return at.Z > 0 ? Math.Min(high / 2 - MathF.Abs(at.Y - bones["Leg"].Y), size / 2 - MathF.Abs(x - LegMiddle(at.Y))) : -1;
            default: throw new InvalidDataException($"There is no panel \"{panel.On}\".");
        }
    }

    private float LegMiddle(float y) => Maths.Lerp(bones["Foot"].X, bones["UpLeg"].X, (y - bones["Foot"].Y) / (bones["UpLeg"].Y - bones["Foot"].Y));

    /// <summary>How far round a body or a leg a place is from the seams at its sides: positive before them, negative behind.</summary>
    /// <param name="middle">How far its middle lies from that of the body.</param>
    private static float Around(Vector3 at, float middle, float radius) => radius * Bend(at.Z, MathF.Abs(at.X) - middle);

    private float AroundArm(Vector3 at)
    {
        var off = at with { X = MathF.Abs(at.X) } - bones["Arm"];
        off -= armWay * Vector3.Dot(off, armWay);
        return 0.055f * Bend(off.Z, new Vector2(off.X, off.Y).Length());
    }

    private static float Bend(float fore, float side) => MathF.Atan2(fore, MathF.Abs(side) + 1e-5f);

    /// <summary>0 at the shoulder, 1 at the wrist.</summary>
    private float ArmShare(Vector3 at) => Vector3.Dot(at with { X = MathF.Abs(at.X) } - bones["Arm"], armWay) / armLength;

    private bool IsArm(Vector3 at) => InArm(at) > 0;

    /// <summary>Positive within an arm, in metres from where it leaves the body.</summary>
    private float InArm(Vector3 at)
    {
        var off = at with { X = MathF.Abs(at.X) } - bones["Arm"];
        var along = Vector3.Dot(off, armWay);
        return Math.Min(along, 0.105f * Size - (off - armWay * along).Length());
    }

    /// <summary>Positive outside of the opening for the neck.</summary>
    private float NeckLine(Vector3 at, float low, bool pointed)
    {
        var off = at - bones["Neck"] - new Vector3(0, 0.012f, 0.004f + low * 0.3f);
        // Shoulders that slope reach high at the neck: above its middle the opening goes straight up, and nothing climbs the neck.
        var climbs = 0.027f * Size - off.Y;
        off.Y = Math.Min(off.Y, 0);
        // It lies high on the back.
        var high = (0.085f * Size + low) * (1 - 0.88f * Maths.Smooth(-off.Z / 0.05f));
        var (wide, deep) = (0.075f * Size + low * 0.35f, (off.Z > 0 ? 0.083f : anatomy.Type == SkinType.Male ? 0.067f : 0.056f) * Size + low * 0.5f);
        var x = MathF.Abs(off.X) / wide;
        var outside = pointed && off.Z > 0 ? x + MathF.Sqrt(off.Y * off.Y / (high * high) + off.Z * off.Z / (deep * deep))
            : new Vector3(x, off.Y / high, off.Z / deep).Length();
        return Math.Min((outside - 1) * wide, climbs);
    }

    /// <summary>A cuff holds a long sleeve together, which falls over it a little.</summary>
    private static float Gathered(float fromEnd, TopDesign design) =>
        design.Sleeves < 0.9f || !design.Panels.Any(static panel => panel.On == "Cuffs") ? 0
            : 3.5f * Maths.Smooth((0.13f - fromEnd) / 0.06f) - (design.Wide + 5) * Maths.Smooth((0.052f - fromEnd) / 0.014f);

    /// <summary>Two soft folds beside a joint that bends, on its inner side, where the cloth has no room.</summary>
    /// <param name="inner">1 where that side looks forwards, -1 backwards, 0 where the cloth only rests on something.</param>
    private static float Fold(Vector3 at, Vector3 joint, Vector3 way, int inner)
    {
        const float Wide = 0.065f;
        var off = at with { X = MathF.Abs(at.X) } - joint;
        var along = Vector3.Dot(off, way) / Wide;
        if (MathF.Abs(along) >= 1) return 0;
        var near = 1 - along * along;
        // The mesh follows nothing finer.
        return -MathF.Cos(along * MathF.Tau) * near * near * (inner == 0 ? 1 : Maths.Smooth(0.4f + off.Z * inner / 0.06f));
    }

    private static float Creases(Vector3 at, float waist)
    {
        var near = 1 - MathF.Abs(at.Y - waist) / 0.14f;
        // Two or three run up from the hips and end before the middle.
        return near <= 0 ? 0 : Maths.Smooth(near) * Maths.Smooth((MathF.Abs(at.X) - 0.03f) / 0.08f) * MathF.Sin(at.Y * 62 + MathF.Abs(at.X) * 45) * 0.7f;
    }

    private Field Only(params string[] names)
    {
        var wanted = names.Select(BoneTree.Find).ToHashSet();
        return new Field([.. anatomy.Body.Lumps.Where(lump => wanted.Contains(lump.Bone))]) { Seam = Anatomy.Seam };
    }

    private static Bounds Box(float low, float high, float wide) => new(new(-wide, low, -0.3f), new(wide, high, 0.3f));
}
