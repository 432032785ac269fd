using Orvo.Contract;
using static Orvo.Workshop.Peoplemaking.Stuff;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>
/// Sews clothes out of the body's own surface, pushed outwards and cut along clean lines. Each item also brings the skin that it leaves bare, so that
/// no body lies below the cloth that could poke through.
/// </summary>
internal sealed partial class Tailor
{
    /// <summary>The size of the triangles of tops, and of trousers and skirts, in metres.</summary>
    private const float Fine = 0.0085f, Coarse = 0.01f;

    /// <summary>How far bare skin reaches below the cloth beside it.</summary>
    private const float Overlap = 0.025f;
    /// <summary>The panel that shows a picture of the player's choice.</summary>
    private const string Print = "Print";
    /// <summary>Panels that are things of their own, and not fields of the cloth.</summary>
    private const string Buttons = "Buttons", Rings = "Rings", Console = "Console", Strings = "Strings";
    private static readonly string[] TorsoBones = ["Hips", "Spine", "Chest", "Neck", "Shoulder", "Arm", "ForeArm", "UpLeg"];
    private static readonly string[] LegBones = ["Hips", "Spine", "UpLeg", "Leg"];
    private readonly Anatomy anatomy;
    private readonly BoneTree bones;
    private readonly Field torso, bare, legs;
    private readonly Vector3 armWay;
    private readonly float armLength;

    public Tailor(Anatomy anatomy)
    {
        (this.anatomy, bones) = (anatomy, anatomy.Bones);
        torso = Only(TorsoBones);
        // The hand's root is included, because the skin of the hands begins where this one ends.
        bare = Only([.. TorsoBones, "Hand"]);
        legs = Only(LegBones);
        armWay = Vector3.Normalize(bones["Hand"] - bones["Arm"]);
        armLength = Vector3.Distance(bones["Hand"], bones["Arm"]);
    }

    /// <summary>1 for a body of 1.8 metres, more for a taller one.</summary>
    private float Size => anatomy.Design.Height / 1.8f;

    // Heights over the ground, in metres.
    private float Waist => bones["Spine"].Y + 0.01f;
    private float Crotch => bones["UpLeg"].Y - 0.075f * Size;

    public Sheet Sew(GarmentDesign design)
    {
        var sheet = new Sheet();
        if (design.Top is { } top)
        {
            sheet.Add(Top(top));
            // The cloth's shape counts for the shadows, too: the body's hollows below it must not darken it.
            sheet.Around = new Field([.. anatomy.Body.Lumps, .. Fall(top)]) { Seam = Anatomy.Seam };
        }
        if (design.Top?.Panels.FirstOrDefault(static panel => panel.On == Print) is { } print)
            sheet.Picture = at => new Vector2(0.5f) - new Vector2(at.X, at.Y - Waist - print.At / 1000 * Size) / (print.Size / 1000);
        if (design.Legs is { } trousers)
            sheet.Add(Legs(trousers with { Tucked = trousers.Tucked || design.Shoes is { Shaft: >= Cobbler.HighShaft } }, design.Of));
        if (design.Skirt is { } skirt)
        {
            sheet.Add(Skirt(skirt, isOver: design.Top is not null));
            if (design.Top is null) sheet.Covered = HemOver(skirt);
        }
        if (design.Hands is { } hands) sheet.Add(Hands(hands));
        if (design.Pack is { } pack) sheet.Add(Pack(pack));
        // The shoes of a costume are of leather, whatever the costume is made of.
        if (design.Shoes is { } shoes) sheet.Add(new Cobbler(anatomy, shoes).Make().Weave(design.Top is null ? design.Of : Stuff.Leather));
        // Below a hat, hair has the last colour, because the others belong to the hat.
        if (design.Hair is { } hair) sheet.Add(new Hairdresser(anatomy, hair).Make(design is { Hat: null, Cap: null, Mask: null } ? null : 3));
        var hatter = new Hatter(anatomy);
        if (design.Hat is { } hat) sheet.Add(hatter.Hat(hat));
        if (design.Cap is { } cap) sheet.Add(hatter.Cap(cap));
        if (design.Mask is { } mask) sheet.Add(hatter.Mask(mask));
        if (design.Glasses is { } glasses) sheet.Add(hatter.Glasses(glasses));
        // An open jacket may be of leather, but the shirt in it, which has the third colour, stays cotton.
        return sheet.Weave(design.Of, but: design.Top is { Open: > 0 } ? 2 : null);
    }

    private Sheet Legs(LegsDesign design, Stuff of = Cloth)
    {
        var (top, ankle) = (Belt, bones["Foot"].Y - 0.012f);
        var end = Maths.LerpFree(Crotch - 0.02f, ankle, design.Length);
        var isLong = design is { Length: > 0.9f, Tucked: false };
        // Trousers that are tucked into boots get close to the leg a little above the highest boots.
        float Push(Vector3 at) => design.Tucked ? Maths.Lerp(0.006f, Free(at), (at.Y / Size - 0.32f) / 0.6f) : Free(at);
        // How far the cloth lies off the leg where no boot holds it.
        float Free(Vector3 at)
        {
            var down = Math.Clamp((Crotch - at.Y) / (Crotch - ankle), 0, 1);
            // Close at the waist, where a shirt hangs over it.
            return (design.Off * (at.Y > Crotch + 0.03f ? 0.6f : 0.6f + 0.4f * Maths.Smooth((Crotch + 0.03f - at.Y) / 0.08f))
                + design.Loose * Maths.Smooth(down * 3) + design.Flare * down * down + Raise(design.Panels, at)
                + (0.15f * Fold(at, bones["Leg"], -Vector3.UnitY, -1) + (isLong ? Rests(at, end) : 0)) * design.Folds) / 1000;
        }
        float OverEnd(Vector3 at) => at.Y - end - (isLong ? Break(at, isSlim: design.Loose <= 0) : 0);
        var shape = new Field([.. legs.Lumps.Where(lump => design.Length <= 0.6f || BoneTree.Names[lump.Bone] is "Hips" or "Spine"),
            .. Straight(design), .. isLong ? [OverShoe(isSlim: design.Loose <= 0)] : Array.Empty<Lump>()])
        { Seam = Anatomy.Seam };
        var most = (design.Off + design.Loose + design.Flare + 10) / 1000;
        var cloth = Skinner.Draw(shape, Box(end - 0.09f, top + 0.04f, 0.34f), Coarse, Push, most)
            .Dye(new Dye(Cloth)).Cut(at => top - at.Y).Cut(OverEnd);
        Panels(cloth, design.Panels, OverEnd, at => top - at.Y);
        cloth.Thread(at => Math.Min(OverEnd(at), top - at.Y), at => Around(at, LegMiddle(at.Y), 0.07f)).Hem((design.Off - 1) / 1000);
        foreach (var panel in design.Panels)
            if (IsPatch(panel)) cloth.Add(panel.On == "Side" ? Pouch(shape, Push, panel, most) : Patch(shape, Push, panel, most));
        if (of == Stuff.Denim) cloth.Shade(Worn);
        return design.Length > 0.9f ? cloth : cloth.Add(BareLegs(end + Overlap));
    }

    /// <summary>
    /// The shape of the lower edge: wide trousers rest on the instep and fall to the heel behind it; narrow ones end where the shoe begins.
    /// </summary>
    private float Break(Vector3 at, bool isSlim) =>
        isSlim ? 0.012f * Size : (0.36f * Math.Clamp(at.Z - bones["Foot"].Z, -0.06f, 0.06f) - 0.015f) * Size;

    /// <summary>Trousers that rest on the shoe are a little too long: two folds run round the shin, lower on its outer side.</summary>
    private float Rests(Vector3 at, float end)
    {
        const float Apart = 0.055f;
        var high = at.Y - end - 0.02f;
        if (high is < 0 or > 0.16f) return 0;
        var slant = 0.5f * (MathF.Abs(at.X) - LegMiddle(at.Y)) - 0.15f * at.Z;
        var ridge = 0.5f - 0.5f * MathF.Cos((high + slant) / Apart * MathF.Tau);
        return 2 * ridge * Maths.Smooth(high / 0.03f) * Maths.Smooth((0.15f - high) / 0.07f) * Maths.Smooth(0.7f + at.Z / 0.06f);
    }

    /// <summary>Room in the trousers for the shoe, and for its heel unless they end above it.</summary>
    private Lump OverShoe(bool isSlim)
    {
        var foot = bones["Foot"] with { Y = 0 };
        return new Lump(BoneTree.Find("Foot"), foot + new Vector3(0, 0.16f, 0.004f) * Size, foot + new Vector3(0.001f, 0.045f, isSlim ? 0.008f : -0.004f) * Size,
            new Vector2(0.036f, 0.04f) * Size, new Vector2(0.044f, isSlim ? 0.054f : 0.066f) * Size, 0.04f * Size);
    }

    /// <summary>The shape of trousers that fall evenly from the hip over the knee to the ankle, without following thigh and calf.</summary>
    private IEnumerable<Lump> Straight(LegsDesign design)
    {
        var (thigh, knee, ankle) = (anatomy.Design.Shape.First(static piece => piece.On == "UpLeg"), bones["Leg"], bones["Foot"]);
        var isSlim = design.Loose <= 0;
        var (atHip, atAnkle) = (new Vector2(thigh.Size[0], thigh.Size[1]),
            (design.Tucked ? new Vector2(0.029f, 0.031f) : isSlim ? new Vector2(0.037f, 0.042f) : new Vector2(0.05f, 0.056f)) * Size);
        // At the knee the trousers are hardly narrower than a straight line from hip to ankle.
        var atKnee = Vector2.Lerp(atHip, atAnkle, (thigh.From.Y - knee.Y) / (thigh.From.Y - ankle.Y)) - new Vector2(isSlim ? 0.002f : 0.003f);
        yield return new Lump(BoneTree.Find("UpLeg"), thigh.From, knee with { Z = 0.004f }, atHip, atKnee, thigh.Melt) { Chain = 1 };
        yield return new Lump(BoneTree.Find("Leg"), knee with { Z = 0.004f }, ankle with { Z = -0.012f }, atKnee, atAnkle, thigh.Melt) { Chain = 1 };
    }

    /// <summary>A pocket that stands off the thigh, and the flap that closes it.</summary>
    private Sheet Pouch(Field shape, Func<Vector3, float> push, PanelDesign panel, float most)
    {
        const float Flat = 0.003f, Lid = 0.005f;
        var (middle, wide, high, deep) = (Waist + panel.At / 1000 * Size, panel.Size / 2000, panel.High / 2000, panel.Raise / 1000);
        var edge = middle + 0.25f * high;
        float Inside(Vector3 at) => IsOutside(at) ? InBox(at.Z - 0.002f, at.Y - middle, wide, high, 0.016f) : -1;
        // The lower edge of the flap runs to a blunt point.
        float InLid(Vector3 at) => IsOutside(at)
            ? Math.Min(InBox(at.Z - 0.002f, at.Y - middle, wide + 0.003f, high + 0.006f, 0.008f), at.Y - edge - 0.22f * MathF.Abs(at.Z - 0.002f)) : -1;
        float Full(Vector3 at) => push(at) + Flat + deep * Maths.Smooth(Inside(at) / 0.014f);
        Sheet Draw(Func<Vector3, float> lies, Func<Vector3, float> within) =>
            Skinner.Draw(shape, Box(middle - high - 0.02f, middle + high + 0.02f, 0.34f), 0.006f, lies, most + Flat + deep + Lid)
                .Dye(new Dye(Cloth, (byte)(panel.Color - 1))).Cut(within).Thread(at => within(at) + 0.011f, static at => 0.1f + at.X);
        return Draw(Full, Inside).Shade(at => 1 - 0.45f * Maths.Smooth(1 + InLid(at) / 0.014f)).Hem(Flat + 0.002f)
            .Add(Draw(at => Full(at) + Lid, InLid).Hem(Lid + 0.002f));

        bool IsOutside(Vector3 at) => MathF.Abs(at.X) - LegMiddle(at.Y) > 0.02f;
    }

    /// <summary>Positive within a rectangle with round corners, in metres from its edge. "wide" and "high" are half its width and height.</summary>
    private static float InBox(float x, float y, float wide, float high, float corner)
    {
        var off = new Vector2(MathF.Abs(x) - wide + corner, MathF.Abs(y) - high + corner);
        return corner - Vector2.Max(off, Vector2.Zero).Length() - Math.Min(Math.Max(off.X, off.Y), 0);
    }

    /// <summary>How bright denim is at a place: it has faded in front, on the thighs and on the knees.</summary>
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

    /// <summary>Colours the fields of a garment, its panels.</summary>
    /// <param name="fromEnds">How far a place is from the end of the sleeve, the trouser leg or the skirt.</param>
    /// <param name="fromHem">How far it is from the hem of a top, or from the upper edge of trousers and skirts.</param>
    private void Panels(Sheet cloth, PanelDesign[] panels, Func<Vector3, float> fromEnds, Func<Vector3, float> fromHem)
    {
        // Zips are narrower than the mesh's triangles, so corners are added along their middle.
        if (Array.Exists(panels, static panel => panel.On == "Front")) cloth.Crease(static at => at.X);
        foreach (var slit in panels.Where(static panel => panel is { On: "Pocket", High: > 0 and < 15 }))
            cloth.Crease(at => at.Z > 0 ? at.Y - Waist - slit.At / 1000 * Size : 1);
        // Corners along the edges of pockets.
        foreach (var pocket in panels.Where(static panel => panel is { On: "Pocket", Raise: > 0 }))
            cloth.Crease(at => MathF.Abs(at.Y - Waist - pocket.At / 1000 * Size) - pocket.High / 2000)
                .Crease(at => MathF.Abs(MathF.Abs(at.X) - pocket.X / 1000) - pocket.Size / 2000);
        foreach (var panel in panels)
            if (panel.Color > 0 && panel.On is not (Buttons or Console or Rings or Strings) && !IsPatch(panel))
                cloth.Paint(at => Within(panel, at, fromEnds, fromHem),
                    panel.On == Print ? new Dye(Stuff.Print) : new Dye(Cloth, (byte)(panel.Color - 1), (byte)panel.Dark), Cloth);
        foreach (var pocket in panels.Where(static panel => panel is { On: "Pocket", Raise: > 0 }))
            cloth.Seam(at => Within(pocket, at, fromEnds, fromHem), 0.0032f, Edge);
    }

    /// <summary>How many millimetres the cloth stands off at a place because of its panels.</summary>
    private float Raise(PanelDesign[] panels, Vector3 at)
    {
        // Cuffs and hems never stand off: for them, each place counts as a metre away.
        var raise = 0f;
        foreach (var panel in panels)
            // The more a panel stands off, the rounder its edge: the mesh cannot show steeper steps.
            if (panel.Raise != 0 && panel.On is not Console && !IsPatch(panel))
                raise += panel.Raise * Maths.Smooth(Within(panel, at, static _ => 1, static _ => 1) / (0.0042f * MathF.Abs(panel.Raise)));
        return raise;
    }

    /// <summary>Positive within a panel, in metres from its edge.</summary>
    private float Within(PanelDesign panel, Vector3 at, Func<Vector3, float> fromEnds, Func<Vector3, float> fromHem)
    {
        var (size, high, y, x) = (panel.Size / 1000, (panel.High > 0 ? panel.High : panel.Size) / 1000, at.Y - Waist - panel.At / 1000 * Size, MathF.Abs(at.X));
        // The border between body and arm must be smooth, as it is seen when the arms are raised.
        var arm = InArm(at);
        var isSide = panel.Back ? at.Z < 0 : at.Z > 0;
        switch (panel.On)
        {
            case "Cuffs": return size - fromEnds(at);
            case "Hem": return size - fromHem(at);
            case "Sleeves": return Sleeve(at) + panel.At / 1000;
            // Round the upper arms.
            case "Arms": return arm > 0 ? size / 2 - MathF.Abs(ArmShare(at) - panel.At / 1000) * armLength : -1;
            case "Stripe": return Math.Min(size / 2 - MathF.Abs(y), -arm);
            case "Front": return isSide ? Math.Min(size / 2 - x, -arm) : -1;
            case "Half": return arm <= 0 ? at.X : at.X > 0 ? 1 : -1;
            case "Diagonal": return isSide ? Math.Min(size / 2 - MathF.Abs(at.X * 0.8f - y) * 0.78f, -arm) : -1;
            case "Chevron": return isSide ? Math.Min(size / 2 - MathF.Abs(x * 0.7f + y) * 0.82f, -arm) : -1;
            case "Disc" or Print: return isSide ? Math.Min(size / 2 - new Vector2(at.X - panel.X / 1000, y).Length(), -arm) : -1;
            case "Pocket": return isSide && arm <= 0 ? Math.Min(size / 2 - MathF.Abs(x - panel.X / 1000), high / 2 - MathF.Abs(y)) : -1;
            // Along the outer seam of the legs.
            case "Side": return x - LegMiddle(at.Y) > 0.02f ? Math.Min(size / 2 - MathF.Abs(at.Z - 0.002f), panel.High > 0 ? high / 2 - MathF.Abs(y) : 1) : -1;
            case "Knee": return at.Z > 0 ? InBox(x - LegMiddle(at.Y), at.Y - bones["Leg"].Y, size / 2, high / 2, 0.02f) : -1;
            default: throw new InvalidDataException($"There is no panel \"{panel.On}\".");
        }
    }

    private float LegMiddle(float y) => Maths.Lerp(bones["Foot"].X, bones["UpLeg"].X, (y - bones["Foot"].Y) / (bones["UpLeg"].Y - bones["Foot"].Y));

    /// <summary>How far round a body or a leg a place is from the seams at its sides: positive in front of them, negative behind.</summary>
    /// <param name="middle">How far its middle lies from that of the body.</param>
    private static float Around(Vector3 at, float middle, float radius) => radius * Bend(at.Z, MathF.Abs(at.X) - middle);

    private float AroundArm(Vector3 at)
    {
        var off = at with { X = MathF.Abs(at.X) } - bones["Arm"];
        off -= armWay * Vector3.Dot(off, armWay);
        return 0.055f * Bend(off.Z, new Vector2(off.X, off.Y).Length());
    }

    private static float Bend(float fore, float side) => MathF.Atan2(fore, MathF.Abs(side) + 1e-5f);

    /// <summary>How far along the arm a place is: 0 at the shoulder, 1 at the wrist.</summary>
    private float ArmShare(Vector3 at) => Vector3.Dot(at with { X = MathF.Abs(at.X) } - bones["Arm"], armWay) / armLength;

    private bool IsArm(Vector3 at) => InArm(at) > 0;

    /// <summary>Positive within an arm, in metres from where it leaves the body.</summary>
    private float InArm(Vector3 at)
    {
        var off = at with { X = MathF.Abs(at.X) } - bones["Arm"];
        var along = Vector3.Dot(off, armWay);
        return Math.Min(along, 0.105f * Size - (off - armWay * along).Length());
    }

    /// <summary>Positive beyond the seam between shoulder and sleeve, which is steeper than the end of the arm.</summary>
    private float Sleeve(Vector3 at)
    {
        var off = at with { X = MathF.Abs(at.X) } - bones["Arm"];
        var along = Vector3.Dot(off, armWay);
        return Math.Min(0.94f * off.X - 0.34f * off.Y, 0.105f * Size - (off - armWay * along).Length());
    }

    /// <summary>Positive outside the opening for the neck.</summary>
    private float NeckLine(Vector3 at, float low, bool isPointed)
    {
        // Sloping shoulders are high near the neck. There the opening's edge goes straight up, so that no cloth climbs the neck; further out there
        // is no opening, however high the shoulder is.
        var from = FromNeck(at, low, isPointed);
        return Math.Min(from, 0.027f * Size + 1.5f * Math.Max(from, 0) - (at.Y - bones["Neck"].Y - 0.012f));
    }

    /// <summary>About how far a place lies from the edge of the opening for the neck; negative within.</summary>
    /// <param name="back">How much higher it lies on the back than on the chest.</param>
    private float FromNeck(Vector3 at, float low, bool isPointed, float back = 0.88f)
    {
        var off = at - bones["Neck"] - new Vector3(0, 0.012f, 0.004f + low * 0.3f);
        off.Y = Math.Min(off.Y, 0);
        var high = (0.085f * Size + low) * (1 - back * Maths.Smooth(-off.Z / 0.05f));
        var (wide, deep) = (0.075f * Size + low * 0.35f, (off.Z > 0 ? 0.083f : anatomy.Type == SkinType.Male ? 0.067f : 0.056f) * Size + low * 0.5f);
        var x = MathF.Abs(off.X) / wide;
        var outside = isPointed && off.Z > 0 ? x + MathF.Sqrt(off.Y * off.Y / (high * high) + off.Z * off.Z / (deep * deep))
            : new Vector3(x, off.Y / high, off.Z / deep).Length();
        return (outside - 1) * wide;
    }

    /// <summary>The true distance in metres from the edge of the opening for the neck, without its steep rise at the nape; negative within.</summary>
    private float OffNeck(Vector3 at, float low)
    {
        const float Step = 0.002f;
        var here = From(at);
        var slope = new Vector3(From(at + Vector3.UnitX * Step), From(at + Vector3.UnitY * Step), From(at + Vector3.UnitZ * Step)) - new Vector3(here);
        return here * Step / Math.Max(slope.Length(), Step / 4);

        float From(Vector3 place) => FromNeck(place, low, isPointed: false, back: 0.45f);
    }

    /// <summary>Two soft folds beside a joint that bends, on its inner side, where the cloth has no room.</summary>
    /// <param name="way">The direction of the limb.</param>
    /// <param name="inner">1 where that side looks forwards, -1 backwards, 0 where the cloth only rests on something.</param>
    private static float Fold(Vector3 at, Vector3 joint, Vector3 way, int inner)
    {
        const float Wide = 0.065f;
        var off = at with { X = MathF.Abs(at.X) } - joint;
        var along = Vector3.Dot(off, way) / Wide;
        if (MathF.Abs(along) >= 1) return 0;
        var near = 1 - along * along;
        // The mesh cannot show finer folds.
        return -MathF.Cos(along * MathF.Tau) * near * near * (inner == 0 ? 1 : Maths.Smooth(0.4f + off.Z * inner / 0.06f));
    }

    private Field Only(params string[] names)
    {
        var wanted = names.Select(BoneTree.Find).ToHashSet();
        return new Field([.. anatomy.Body.Lumps.Where(lump => wanted.Contains(lump.Bone))]) { Seam = Anatomy.Seam };
    }

    private static Bounds Box(float low, float high, float wide) => new(new(-wide, low, -0.3f), new(wide, high, 0.3f));
}
