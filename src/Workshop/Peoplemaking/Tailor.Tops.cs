using Orvo.Contract;
using static Orvo.Workshop.Peoplemaking.Stuff;

namespace Orvo.Workshop.Peoplemaking;

// Shirts, jackets, coats: sleeves that narrow in one line, fronts that close or hang open over a shirt, collars that are part of the cloth.
internal sealed partial class Tailor
{
    /// <summary>Millimetres between the neck and the edge of a top without collar or hood: so near that nobody can look into it.</summary>
    private const float AtNeck = 2.5f;

    /// <summary>Sleeves that cover at least this share of the arm fall straight and show no muscles.</summary>
    private const float WholeSleeve = 0.93f;

    /// <summary>How dark the edges of cloth that lies on cloth are, and the lapels of a jacket.</summary>
    private const byte Edge = 55, Lapel = 26;

    /// <summary>A top that reaches this far down is a coat, whose front stays closed down to the hem.</summary>
    public const float Coat = 1.2f;

    /// <summary>A top whose cloth lies at least this many millimetres off the skin is a jacket.</summary>
    private const float Thick = 13;

    /// <summary>Where trousers begin.</summary>
    private float Belt => Maths.LerpFree(Waist, Crotch, 0.25f);

    private Sheet Top(TopDesign design)
    {
        var hem = Maths.LerpFree(Waist, Crotch, design.Hem);
        var shape = new Field([.. Body(design), .. Fall(design), .. design.Hood ? Hood() : []]) { Seam = Anatomy.Seam };
        var atNeck = design.Hood ? 8 : design.Closed is not null ? 16 : design.Quilted > 0 ? 13 : design.Collar > 0 ? 6 : AtNeck;
        float Push(Vector3 at)
        {
            var arm = ArmShare(at);
            var onArm = 0.8f * design.Off + design.Wide * Maths.Smooth(arm * 3) + Gathered((design.Sleeves - arm) * armLength, design)
                + Fold(at, bones["ForeArm"], armWay, 1) * design.Folds;
            var onBody = design.Off + design.Loose * Maths.Smooth((Waist + 0.12f - at.Y) / 0.2f) + Creases(at, Waist) * design.Folds
                + Belted(at.Y - hem, design);
            // Cloth on body and arm merges without a step, which would tear open below a raised arm.
            var lies = Maths.Lerp(onBody, onArm, Maths.Smooth(InArm(at) / 0.025f)) + Raise(design.Panels, at) - 7 * Seams(at, hem, design);
            return Maths.Lerp(atNeck, lies, Maths.Smooth(OffNeck(at, design.Neck / 1000) / 0.045f)) / 1000;
        }
        // How far a place is from the end of the sleeve; without a sleeve the cloth ends round the arm.
        float FromCuff(Vector3 at) => Math.Max((design.Sleeves - ArmShare(at)) * armLength, -InArm(at));
        float FromHem(Vector3 at) => IsArm(at) ? float.MaxValue : at.Y - hem;
        float AtTop(Vector3 at) => design.Collar > 0 ? Crest(at, design) - at.Y : NeckLine(at, design.Neck / 1000, design.Pointed);
        float Closed(Vector3 at) => -Gap(at, design);

        var most = (design.Off + design.Loose + design.Wide + 10) / 1000;
        var cloth = Skinner.Draw(shape, Box(hem - 0.05f, bones["Neck"].Y + 0.13f, 0.62f * Size), Fine, Push, most)
            .Dye(new Dye(Cloth))
            .Cut(at => Math.Min(FromCuff(at), FromHem(at)))
            .Cut(AtTop);
        if (HasGap(design)) cloth.Cut(Closed);
        Stitch(cloth, hem, design);
        Panels(cloth, design.Panels, FromCuff, FromHem);
        if (design is { Collar: > 0, Folded: false }) cloth.Paint(at => -FromNeck(at, design.Neck / 1000, isPointed: false), new Dye(Cloth, 1), Cloth);
        cloth.Thread(at => Math.Min(Math.Min(FromCuff(at), FromHem(at)), AtTop(at)), at => IsArm(at) ? AroundArm(at) : Around(at, 0, 0.15f));
        // The edge at the neck lies close to it; other edges are as thick as the cloth's distance from the body.
        bool IsAtNeck(Vector3 at) => MathF.Abs(AtTop(at)) < 0.005f;
        // Sleeves are closed around the arm, so that nobody looks into them.
        cloth.Hem((design.Off - 1) / 1000, where: at => !IsAtNeck(at) && !IsArm(at), dark: Edge).Hem((atNeck - 1) / 1000, where: IsAtNeck)
            .Hem((0.8f * design.Off + design.Wide + (design.Sleeves > WholeSleeve ? 6 : 1)) / 1000, where: at => !IsAtNeck(at) && IsArm(at));
        foreach (var panel in design.Panels)
            if (IsPatch(panel)) cloth.Add(Patch(shape, Push, panel, most));
            else if (panel.On == Buttons) cloth.Add(Sewn(shape, Push, panel, hem));
            else if (panel.On == Console) cloth.Add(ChestBox(shape, Push, panel));
            else if (panel.On == Strings) cloth.Add(Cords(shape, Push, panel));
            else if (panel.On == Rings) cloth.Add(Locks(shape, Push, panel));
        if (design.Folded) cloth.Add(Leaf(shape, Push, design, most));
        if (design.Open > 0) cloth.Add(Below(shape, hem, design));
        if (design.Sleeves > WholeSleeve) return cloth;
        var arms = Skinner.Draw(bare, Box(bones["Hand"].Y - 0.08f, bones["Neck"].Y + 0.09f, 0.62f * Size), Fine)
            .Dye(new Dye(Skin))
            .Cut(at => Math.Min((ArmShare(at) - design.Sleeves) * armLength, InArm(at)) + Overlap)
            .Cut(at => (1.01f - ArmShare(at)) * armLength);
        return cloth.Add(arms);
    }

    /// <summary>The body's shape under the cloth.</summary>
    private IEnumerable<Lump> Body(TopDesign design)
    {
        // Sinews of the neck show only on bare skin.
        var body = torso.Lumps.Where(static lump => BoneTree.Names[lump.Bone] != "Neck" || lump.Melt > 0.02f);
        if (design.Sleeves < 0.1f) return body;
        return body.Where(lump => design.Sleeves <= WholeSleeve || !BoneTree.Names[lump.Bone].EndsWith("Arm")).Append(anatomy.Sleeve);
    }

    private IEnumerable<Lump> Fall(TopDesign design) => design.Straight ? Drape(Maths.LerpFree(Waist, Crotch, design.Hem)) : [Fitted()];

    // The shape of cloth that falls from the chest to the hem.
    private IEnumerable<Lump> Drape(float hem)
    {
        var (wide, deep) = anatomy.Type == SkinType.Male ? (0.15f, 0.099f) : (0.116f, 0.096f);
        yield return new Lump(BoneTree.Find("Spine"), new Vector3(0, bones["Chest"].Y + 0.07f * Size, 0.002f), new Vector3(0, hem - 0.03f, 0.002f),
            new Vector2(wide, deep), new Vector2(wide * 0.88f, deep * 0.98f), 0.05f, null, 0.5f);
        // A coat falls from the hips.
        if (hem < Crotch + 0.02f) yield return new Lump(BoneTree.Find("Hips"), new Vector3(0, Crotch + 0.09f * Size, -0.006f), new Vector3(0, hem - 0.03f, 0),
            new Vector2(0.15f, 0.112f) * Size, new Vector2(0.17f, 0.13f) * Size, 0.04f, null, 0.1f);
    }

    // The shape of a top that is cut to the waist: even from the chest down, without showing the ribs.
    private Lump Fitted()
    {
        var (wide, deep) = anatomy.Type == SkinType.Male ? (0.14f, 0.1f) : (0.104f, 0.092f);
        return new Lump(BoneTree.Find("Spine"), new Vector3(0, bones["Chest"].Y + 0.07f * Size, 0.002f), new Vector3(0, Waist + 0.02f * Size, 0.004f),
            new Vector2(wide, deep), new Vector2(wide * 0.94f, deep * 0.86f), 0.05f, null, 0.15f);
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

    /// <summary>How high a collar stands round the neck: lower below the chin, with round corners where it is open.</summary>
    private float Crest(Vector3 at, TopDesign design)
    {
        var corner = HasGap(design) ? Math.Max(1 + Gap(at, design) / 0.025f, 0) : 0;
        return bones["Neck"].Y
            + (0.03f - 0.03f * Maths.Smooth((at.Z - bones["Neck"].Z) / (0.07f * Size)) + 0.9f * design.Collar / 1000 - 0.016f * corner * corner) * Size;
    }

    private static bool HasGap(TopDesign design) => design.Open > 0 || design.Folded;

    /// <summary>Positive where the front is open: down to the hem, to the first button, or only at the throat.</summary>
    private float Gap(Vector3 at, TopDesign design)
    {
        // The gap ends where the back begins.
        var neck = bones["Neck"];
        var x = MathF.Abs(at.X) + 1.5f * Math.Max(0, neck.Z + 0.035f - at.Z);
        if (design.Open <= 0) return 0.44f * (at.Y - Throat(design)) - x;
        if (design.Closed is { } button && Waist + button / 1000 * Size is var low)
        {
            // Below its last button a jacket opens again.
            var below = design.Hem < Coat ? Math.Max(Belt - 0.012f - at.Y, 0) : 0;
            return Math.Max(design.Open / 2000 * Size * (at.Y - low) / (neck.Y - low), 0.1f * MathF.Sqrt(below) + 0.1f * below) - x;
        }
        return design.Open / 2000 * (0.55f + 0.45f * MathF.Abs(at.Y - Waist - 0.1f) / 0.2f) - x;
    }

    /// <summary>Where the front of a shirt with a collar closes.</summary>
    private float Throat(TopDesign design) => bones["Neck"].Y - (0.04f + design.Neck / 1000) * Size;

    /// <summary>The folded half of a collar, and the lapels that it runs into. It lies on the cloth and ends in two points.</summary>
    private Sheet Leaf(Field shape, Func<Vector3, float> push, TopDesign design, float most, byte channel = 0)
    {
        var (neck, high, thick) = (bones["Neck"], design.Collar / 1000 * Size, design.Closed is null ? 0.0055f : 0.0065f);
        // The collar bridges the bend where the neck begins.
        float Lies(Vector3 at) => push(at) + thick + 0.006f * Maths.Smooth(1 - MathF.Abs(OffNeck(at, design.Neck / 1000)) / 0.03f);
        float Collar(Vector3 at) => high * (0.45f + 0.75f * Maths.Smooth((at.Z - neck.Z) / (0.07f * Size))) - OffNeck(at, design.Neck / 1000);
        Sheet Cut(float low, Func<Vector3, float> within) => Skinner.Draw(shape, Box(low - 0.03f, neck.Y + 0.13f, 0.24f * Size), 0.0065f, Lies, most + 0.012f)
            .Dye(new Dye(Cloth, channel, design.Closed is null ? (byte)0 : Lapel)).Cut(at => Crest(at, design) - at.Y).Cut(at => -Gap(at, design)).Cut(within)
            .Hem(thick + 0.002f, dark: Edge);
        if (design.Closed is not { } button)
        {
            // Each point of the collar is where the edge from the shoulder meets the edge from the throat.
            var (throat, point) = (Throat(design) + 0.012f, new Vector2(0.05f, Throat(design) - 0.014f - 0.4f * high));
            return Cut(point.Y, at => at.Z < neck.Z ? Collar(at) : Math.Min(Collar(at) + 0.05f * Maths.Smooth((at.Z - neck.Z) / 0.04f),
                Math.Min(at.Y - throat + (throat - point.Y) / point.X * MathF.Abs(at.X),
                    point.X + 0.5f * (at.Y - point.Y) - MathF.Abs(at.X))));
        }
        var (low, notch, widest) = (Waist + button / 1000 * Size, neck.Y - 0.06f * Size, 0.072f * Size);
        return Cut(low, at =>
        {
            if (at.Z < neck.Z) return Collar(at);
            // The lapel gets narrower towards the button. A corner is cut out where collar and lapel meet.
            var (off, rise, seam) = (-Gap(at, design), Math.Clamp((at.Y - low) / (notch - low), 0, 1), at.Y - notch + 0.3f * MathF.Abs(at.X));
            var wide = widest * MathF.Pow(rise, 0.75f);
            var corner = MathF.Abs(seam) - 0.4f * (off - 0.5f * wide);
            return Math.Min(seam > 0 ? Math.Max(Collar(at), 0.82f * wide - off - 0.3f * seam) : wide - off, corner);
        });
    }

    /// <summary>The visible part of the shirt under an open jacket; under lapels it has a collar and a tie.</summary>
    private Sheet Below(Field shape, float hem, TopDesign design)
    {
        const float Under = 0.024f;
        var shirt = new TopDesign { Neck = 8, Collar = 48, Folded = true };
        float Lies(Vector3 at) => Maths.Lerp(AtNeck, Math.Min(7, design.Off - 8), Maths.Smooth(OffNeck(at, 0.008f) / 0.04f)) / 1000;
        // The shirt is tucked into the trousers.
        var end = Math.Max(hem, Belt) + 0.002f;
        var seen = Skinner.Draw(shape, Box(end - 0.03f, bones["Neck"].Y + 0.13f, 0.2f * Size), Fine, at => Lies(at) + 0.003f * Maths.Smooth(InTie(at) / 0.004f),
            0.013f).Dye(new Dye(Cloth, 2)).Cut(at => at.Y - end);
        if (design.Closed is null) return seen.Cut(at => Gap(at, design) + Under).Cut(at => NeckLine(at, 0.008f, isPointed: false)).Hem(0.0015f);
        return seen.Cut(at => Math.Max(Gap(at, design) + Under, -OffNeck(at, 0.008f))).Cut(at => Crest(at, shirt) - at.Y).Cut(at => -Gap(at, shirt))
            .Hem(0.0015f).Paint(InTie, new Dye(Cloth, 3)).Add(Leaf(shape, Lies, shirt, 0.01f, channel: 2).Cut(at => Gap(at, design) + Under));

        // Positive on the tie: a knot below the throat, from which it widens downwards.
        float InTie(Vector3 at)
        {
            var down = Throat(shirt) + 0.004f - at.Y;
            if (design.Closed is null || at.Z < bones["Neck"].Z || down < -0.01f) return -1;
            var knot = 0.036f * Size;
            var half = down < knot ? Maths.LerpFree(0.017f, 0.0105f, down / knot) : 0.012f + 0.07f * (down - knot);
            return Math.Min(down, Math.Min(half, 0.03f) * Size - MathF.Abs(at.X));
        }
    }

    /// <summary>A flat piece that is sewn onto the cloth and has a visible edge.</summary>
    private Sheet Patch(Field shape, Func<Vector3, float> push, PanelDesign panel, float most)
    {
        var (middle, half) = (panel.On == "Knee" ? bones["Leg"].Y : Waist + panel.At / 1000 * Size, (panel.High > 0 ? panel.High : panel.Size) / 2000 + 0.02f);
        var thick = Math.Clamp(panel.Raise, 3.5f, 5) / 1000;
        float Inside(Vector3 at) => Within(panel, at, static _ => 1, static _ => 1);
        return Skinner.Draw(shape, Box(middle - half, middle + half, 0.34f), 0.0065f, at => push(at) + thick, most + thick)
            .Dye(new Dye(Cloth, (byte)(panel.Color - 1))).Cut(Inside)
            // Stitched along its edge.
            .Thread(at => Inside(at) + 0.011f, static at => 0.1f + at.X).Hem(thick + 0.002f, dark: Edge);
    }

    /// <summary>Whether a panel is a piece of cloth that is sewn on, and not only a colour.</summary>
    private static bool IsPatch(PanelDesign panel) => panel is { Raise: > 0, On: "Knee" } or { Raise: > 0, On: "Side", High: > 0 };

    /// <summary>Buttons on the front, in one row or in two, as far as the cloth reaches.</summary>
    private Sheet Sewn(Field shape, Func<Vector3, float> push, PanelDesign panel, float hem)
    {
        const float Apart = 0.085f;
        var all = new Sheet();
        for (var y = 0f; y <= panel.High / 1000; y += Apart)
        {
            var at = OnFront(shape, push, panel.X, panel.At + 1000 * y);
            if (at.Y < hem + panel.Size / 500) continue;
            var (way, wide) = (shape.Normal(at), panel.Size / 2000);
            var button = Strand.Make([at - way * 0.002f, at + way * 0.0022f, at + way * 0.0034f], [wide, wide, wide * 0.7f], 1, static _ => Vector3.UnitX, 9)
                .Dye(new Dye(Cloth, (byte)(panel.Color - 1)));
            all.Add(button);
            if (panel.X > 0) all.Add(button.Mirrored());
        }
        return all;
    }

    /// <summary>A place on the front of the cloth: millimetres from its middle, and over the waist.</summary>
    private Vector3 OnFront(Field shape, Func<Vector3, float> push, float x, float high)
    {
        var at = new Vector3(x / 1000 + 0.0001f, Waist + high / 1000 * Size, 0.25f);
        for (var step = 0; step < 16; step++) at.Z -= (shape.Distance(at) - push(at)) * 0.9f;
        return at;
    }

    /// <summary>Two cords that hang from the seam of a hood, with a knot at their ends.</summary>
    private Sheet Cords(Field shape, Func<Vector3, float> push, PanelDesign panel)
    {
        var thick = panel.Size / 2000;
        Vector3[] line = [.. Enumerable.Range(0, 7)
            .Select(i => OnFront(shape, push, panel.X + 2 * i, panel.At - i / 6f * panel.High) + 0.6f * thick * Vector3.UnitZ)];
        var cord = Strand.Make(line, [.. line.Select((_, i) => i == 6 ? 1.7f * thick : thick)], 0.8f, shape.Normal)
            .Dye(new Dye(Cloth, (byte)(panel.Color - 1), (byte)panel.Dark));
        return cord.Add(cord.Mirrored());
    }

    /// <summary>Hard rings round neck and wrists, where a helmet and gloves are locked.</summary>
    private Sheet Locks(Field shape, Func<Vector3, float> push, PanelDesign panel)
    {
        const int Sides = 22;
        var (neck, thick) = (anatomy.Design.Shape.First(static piece => piece.On == "Neck").Size, panel.Size / 2000);
        var wrist = Ring(bones["Arm"] + armWay * (0.885f * armLength), armWay, new(0.052f * Size), static at => at, "ForeArm");
        return Ring(bones["Neck"] + new Vector3(0, 0.06f, 0.008f), Vector3.UnitY, new Vector2(neck[0], neck[1]) + new Vector2(0.028f), Fall, "Chest")
            .Add(wrist).Add(wrist.Mirrored());

        // The ring for the neck lies on the shoulders.
        Vector3 Fall(Vector3 at)
        {
            var lowest = bones["Neck"].Y - 0.08f * Size;
            for (var step = 0; step < 30 && at.Y > lowest; step++) at.Y -= (shape.Distance(at) - push(at)) * 0.7f;
            return at with { Y = Math.Max(at.Y, lowest) + 0.3f * thick };
        }

        Sheet Ring(Vector3 middle, Vector3 axis, Vector2 size, Func<Vector3, Vector3> place, string bone)
        {
            var fore = Vector3.Normalize(Vector3.UnitZ - axis * Vector3.Dot(Vector3.UnitZ, axis));
            var side = Vector3.Cross(axis, fore);
            // The ends of the ring overlap at the back.
            Vector3[] line = [.. Enumerable.Range(0, Sides + 2).Select(static i => MathF.SinCos((i - 0.5f) * MathF.Tau / Sides + MathF.PI))
                .Select(turn => place(middle + side * (turn.Sin * size.X) + fore * (turn.Cos * size.Y)))];
            return Strand.Make(line, [.. line.Select(_ => thick)], 1, at => at - middle, 8)
                .Dye(new Dye(Cloth, (byte)(panel.Color - 1), (byte)panel.Dark)).On(bone);
        }
    }

    /// <summary>A hard box on the chest with a screen and two switches.</summary>
    private Sheet ChestBox(Field shape, Func<Vector3, float> push, PanelDesign panel)
    {
        var (middle, bone) = (OnFront(shape, push, 0, panel.At) with { X = 0 }, BoneTree.Find("Chest"));
        Vector3 half = new(panel.Size / 2000 * Size, panel.High / 2000 * Size, panel.Raise / 1000), up = Vector3.UnitY * (half.Y / 2);
        var box = new Lump(bone, middle - up, middle + up, new(half.X, half.Z), new(half.X, half.Z), 0.01f, null, 1, half.Y / 2);
        return Skinner.Draw(new Field([box]), new Bounds(middle - half * 1.2f, middle + half * 1.2f), 0.005f)
            .Dye(new Dye(Cloth, (byte)(panel.Color - 1), (byte)panel.Dark)).Paint(Screen, new Dye(Cloth, 2))
            .Paint(at => Switch(at, 0.32f), new Dye(Cloth, 1)).Paint(at => Switch(at, -0.32f), new Dye(Cloth, 1)).On("Chest");

        bool IsFace(Vector3 at) => at.Z > middle.Z + half.Z * 0.4f;
        float Screen(Vector3 at) =>
            IsFace(at) ? Math.Min(0.5f * half.X - MathF.Abs(at.X + 0.28f * half.X), 0.56f * half.Y - MathF.Abs(at.Y - middle.Y)) : -1;
        float Switch(Vector3 at, float y) => IsFace(at) ? 0.2f * half.Y - new Vector2(at.X - 0.56f * half.X, at.Y - middle.Y - y * half.Y).Length() : -1;
    }

    /// <summary>The seams: round the arms of thick cloth, and between the channels of a quilted jacket.</summary>
    private void Stitch(Sheet cloth, float hem, TopDesign design)
    {
        const float Wide = 0.0028f;
        if (design.Off < Thick || design.Sleeves < 0.9f) return;
        if (!Array.Exists(design.Panels, static panel => panel.On == "Sleeves")) cloth.Seam(Sleeve, Wide, Edge);
        if (design.Closed is not null) cloth.Seam(static at => at.X, Wide, Edge, static at => at.Z < 0);
        // On a closed front, one half lies over the other.
        if (design.Closed is { } top && Array.Find(design.Panels, static panel => panel.On == Buttons) is { } buttons)
            cloth.Seam(at => at.X - buttons.X / 1000 - 0.016f, Wide, Edge, at => at.Z > 0 && at.Y < Waist + top / 1000 * Size + 0.004f);
        if (design.Quilted <= 0) return;
        var high = design.Quilted / 1000 * Size;
        cloth.Seam(at => Nearest(OverHem(at, hem)), 1.3f * Wide, Edge, at => Sleeve(at) <= 0 && OverHem(at, hem) > high / 2)
            .Seam(at => Nearest(OverCuff(at, design)), 1.3f * Wide, Edge, at => Sleeve(at) > 0 && OverCuff(at, design) > high / 2);

        float Nearest(float from) => high / MathF.PI * MathF.Sin(MathF.PI * from / high);
    }

    /// <summary>How far a place on the body lies over the hem, and one on an arm over the cuff.</summary>
    private static float OverHem(Vector3 at, float hem) => at.Y - hem;
    private float OverCuff(Vector3 at, TopDesign design) => (design.Sleeves - ArmShare(at)) * armLength;

    /// <summary>1 on a seam of a quilted jacket, 0 on the filling between them.</summary>
    private float Seams(Vector3 at, float hem, TopDesign design)
    {
        if (design.Quilted <= 0) return 0;
        var channel = (Sleeve(at) > 0 ? OverCuff(at, design) : OverHem(at, hem)) / (design.Quilted / 1000 * Size);
        var off = MathF.Abs(2 * Maths.Repeat(channel, 1) - 1);
        off *= off;
        // Another seam runs round each arm, where the sleeve is sewn on.
        return Math.Max(off * off, 1 - Maths.Smooth(MathF.Abs(Sleeve(at)) / 0.016f));
    }

    /// <summary>How far a long sleeve bulges over the cuff that holds it together.</summary>
    private static float Gathered(float fromEnd, TopDesign design) =>
        design.Sleeves < 0.9f || !design.Panels.Any(static panel => panel.On == "Cuffs") ? 0
            : 3.5f * Maths.Smooth((0.13f - fromEnd) / 0.06f) - (design.Wide + 5) * Maths.Smooth((0.055f - fromEnd) / 0.021f);

    /// <summary>How far a jacket bulges over the band at its hem.</summary>
    private static float Belted(float fromHem, TopDesign design) =>
        design.Off < 15 || Array.Find(design.Panels, static panel => panel.On == "Hem") is not { } band ? 0
            : 5 * Maths.Smooth((band.Size / 1000 + 0.08f - fromHem) / 0.06f) - 10 * Maths.Smooth((band.Size / 1000 + 0.012f - fromHem) / 0.022f);

    private static float Creases(Vector3 at, float waist)
    {
        var near = 1 - MathF.Abs(at.Y - waist) / 0.14f;
        // Two or three creases run up from the hips and end before the middle.
        return near <= 0 ? 0 : Maths.Smooth(near) * Maths.Smooth((MathF.Abs(at.X) - 0.03f) / 0.08f) * MathF.Sin(at.Y * 62 + MathF.Abs(at.X) * 45) * 0.7f;
    }
}
