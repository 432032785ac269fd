namespace Orvo.Workshop.Peoplemaking;

/// <summary>
/// Turns a cut surface into a mesh that hangs on bones, with a list of triangles for each stuff. The vertex colours tell how much of each of the stuff's
/// four colours a corner shows.
/// </summary>
internal static class Finisher
{
    /// <summary>The distances, in metres, from which each of the simpler meshes is used.</summary>
    public static readonly float[] Distances = [1.6f, 4.2f, 12];

    /// <summary>Which share of the triangles each mesh keeps, from near to far.</summary>
    private static readonly float[] Shares = [0.17f, 0.036f, 0.011f, 0.004f];

    /// <summary>The same for the far meshes of a face: a smile is seen even from across the street.</summary>
    private static readonly float[] SharesOfFarFace = [0.1f, 0.025f, 0.015f];

    /// <summary>
    /// For each far mesh of a face, in metres: how much broader its drawn lines get on either side, and how far they lie above its few flat
    /// triangles.
    /// </summary>
    private static readonly (float More, float Lift)[] Lines = [(0.0016f, 0.0012f), (0.0024f, 0.002f), (0.0034f, 0.0035f)];

    /// <summary>The share that faces and hair keep near by, because every dent in them shows in the light.</summary>
    private const float ShareOfHead = 0.36f;

    /// <summary>How far an edge of a head may move in order to avoid splinters.</summary>
    private const float Evenness = 0.0006f;

    /// <summary>
    /// Small things such as shoes and gloves have few triangles from the start: near by they keep the same share as a head, up to this many.
    /// </summary>
    private const int EnoughForSmall = 4000;

    public static ItemFile Finish(Sheet sheet, Anatomy anatomy, string name)
    {
        var (mesh, stuffs) = Pack(sheet, anatomy, name);
        var (isFace, drawn) = (sheet.Complexion is not null, mesh.TriangleCount - sheet.Spare);
        // The eyes keep all their corners, as they are looked at first.
        var near = mesh.Simplify(NearGoal(), keepsLists: true,
            keeps: corner => BoneTree.IsOfEye((int)mesh.Bones[corner].Bones.X) || sheet.IsKept?.Invoke(mesh.Positions[corner]) == true, keepsLines: true);
        Hang(near, anatomy, sheet.Covered);
        if (IsOfHead(stuffs, sheet)) near.TurnEdges(Evenness);
        // At this distance the edges of stripes are still seen, so their lines stay.
        var next = (isFace ? Wiped(near, sheet) : near).Simplify(Goal(0), keepsLists: true, keepsLines: true);
        Mesh[] far = [next, .. next.Simplify([Goal(1), Goal(2)])];
        if (isFace)
            foreach (var (face, line) in far.Zip(Lines))
                foreach (var stroke in sheet.Strokes) Draw(face, stroke, Array.IndexOf(stuffs, stroke.Dye.Stuff), line.More, line.Lift);
        return new ItemFile(stuffs, [near, .. far]);

        int NearGoal()
        {
            // The corners that a hat must keep come on top, so that the hair below it loses no more of its own.
            var kept = isFace || sheet.IsKept is not { } isKept ? 0
                : mesh.Triangles.Sum(list => list.Chunk(3).Count(three => Array.TrueForAll(three, corner => isKept(mesh.Positions[corner]))));
            var fine = kept + (int)((drawn - kept) * ShareOfHead);
            return IsOfHead(stuffs, sheet) ? fine : Math.Max((int)(drawn * Shares[0]), Math.Min(fine, EnoughForSmall));
        }

        int Goal(int level) => (int)(drawn * (isFace ? SharesOfFarFace : Shares[1..])[level]);
    }

    /// <summary>The face without its lines: from afar they are drawn anew.</summary>
    private static Mesh Wiped(Mesh face, Sheet sheet)
    {
        var drawn = sheet.Strokes.SelectMany(static stroke => stroke.Near.Places).ToHashSet();
        return new Mesh
        {
            Name = face.Name,
            Positions = face.Positions,
            Normals = face.Normals,
            Uv = face.Uv,
            Colors = face.Colors,
            Bones = face.Bones,
            BindPoses = face.BindPoses,
            Triangles = [.. face.Triangles.Select(Kept)],
        };

        int[] Kept(int[] list) => [.. list.Chunk(3).Where(three => !drawn.Contains(face.Positions[three[0]])).SelectMany(static three => three)];
    }

    private static void Draw(Mesh face, Stroke stroke, int list, float more, float lift)
    {
        var (first, ribbon) = (face.Positions.Length, stroke.Ribbon(more, lift).ToArray());
        face.Positions = [.. face.Positions, .. ribbon.Select(static corner => corner.Place)];
        face.Normals = [.. face.Normals, .. ribbon.Select(static corner => corner.Normal)];
        face.Uv = [.. face.Uv, .. new Vector2[ribbon.Length]];
        face.Colors = [.. face.Colors, .. Enumerable.Repeat(ToColor(Mask(stroke.Dye) * stroke.Light), ribbon.Length)];
        face.Bones = [.. face.Bones, .. Enumerable.Repeat(new BoneWeights(BoneTree.Find("Head")), ribbon.Length)];
        var triangles = Enumerable.Range(0, ribbon.Length / 2 - 1).Select(part => first + 2 * part)
            .SelectMany(static a => new[] { a, a + 1, a + 3, a, a + 3, a + 2 });
        face.Triangles[list] = [.. face.Triangles[list], .. triangles];
    }

    private static bool IsOfHead(Stuff[] stuffs, Sheet sheet) => sheet.Complexion is not null || stuffs.Contains(Stuff.Hair);

    /// <summary>Weighs the corners that have no bone of their own by the bones near by. This comes last, when few corners are left.</summary>
    private static void Hang(Mesh mesh, Anatomy anatomy, float? covered) => Many.For(mesh.Bones.Length, corner =>
    {
        if (mesh.Bones[corner].Bones.X < 0)
            mesh.Bones[corner] = mesh.Bones[corner].Bones.X switch
            {
                Sheet.Hanging => Between(mesh.Positions[corner], lag: 0, covered, anatomy),
                Sheet.Swinging => Between(mesh.Positions[corner], lag: 0.35f, covered, anatomy),
                _ => anatomy.Weigh(mesh.Positions[corner]),
            };
    });

    /// <summary>How legs and hips carry a skirt: each leg its side, and both the cloth between them, so that the hem stays round.</summary>
    /// <param name="lag">The share that stays with the hips: wide cloth swings less than the legs, but in front a knee takes it along.</param>
    /// <param name="covered">Down to this height the skirt moves like the shirt over it.</param>
    private static BoneWeights Between(Vector3 at, float lag, float? covered, Anatomy anatomy)
    {
        var (upper, knee) = (anatomy.Bones["UpLeg"], anatomy.Bones["Leg"].Y);
        var right = Maths.Smooth(0.5f + at.X / 0.2f);
        lag *= 1 - 0.45f * Maths.Smooth(0.5f + at.Z / 0.16f);
        var ofHips = Math.Max(lag, Maths.Smooth((at.Y - upper.Y + 0.16f) / 0.2f));
        var below = ofHips > lag ? 0 : Maths.Smooth((knee + 0.05f - at.Y) / 0.16f);
        var thighs = (1 - ofHips) * (1 - below);
        var free = covered is { } hem ? Maths.Smooth((hem + 0.03f - at.Y) / 0.08f) : 1;
        Span<float> weights = stackalloc float[BoneTree.Count];
        anatomy.Weigh(at, weights);
        foreach (ref var weight in weights) weight *= 1 - free;
        weights[BoneTree.Find("Hips")] += free * ofHips;
        weights[BoneTree.Find("RightUpLeg")] += free * thighs * right;
        weights[BoneTree.Find("LeftUpLeg")] += free * thighs * (1 - right);
        weights[BoneTree.Find("RightLeg")] += free * below * right;
        weights[BoneTree.Find("LeftLeg")] += free * below * (1 - right);
        return Anatomy.Strongest(weights);
    }

    private static (Mesh Mesh, Stuff[] Stuffs) Pack(Sheet sheet, Anatomy anatomy, string name)
    {
        var stuffs = sheet.Dyes.Select(static dye => dye.Stuff).Distinct().Order().ToArray();
        // A corner of the sheet may have several colours; each is a corner of the mesh. "last" is the latest of these for every corner of the sheet, and
        // "others" leads from it to the earlier ones.
        var (order, others) = (new List<(int Corner, Dye Dye)>(sheet.Places.Count), new List<int>(sheet.Places.Count));
        var last = new int[sheet.Places.Count];
        Array.Fill(last, -1);
        var triangles = stuffs.ToDictionary(static stuff => stuff, static _ => new List<int>());
        for (var i = 0; i < sheet.Triangles.Count; i++)
        {
            var (from, dye) = (sheet.Triangles[i], sheet.Dyes[i / 3]);
            var corner = last[from];
            while (corner >= 0 && order[corner].Dye != dye) corner = others[corner];
            if (corner < 0)
            {
                corner = order.Count;
                order.Add((from, dye));
                others.Add(last[from]);
                last[from] = corner;
            }
            triangles[dye.Stuff].Add(corner);
        }
        var open = Openness(sheet.Around ?? anatomy.Body, [.. sheet.Places], [.. sheet.Normals]);
        // Shadows on a face are softened: they should show its shape without staining it.
        if (sheet.Complexion is not null)
            for (var i = 0; i < open.Length; i++) open[i] = (2 + open[i]) / 3;
        var colors = new Color[order.Count];
        Many.For(colors.Length, i =>
        {
            var (corner, dye) = order[i];
            var light = (1 - dye.Dark / 100f) * sheet.Shades[corner] * (BoneTree.IsOfEye(sheet.Holders[corner]) ? 1 : open[corner]);
            colors[i] = ToColor(Mask(order[i]) * light);
        });
        var mesh = new Mesh
        {
            Name = name,
            Positions = [.. order.Select(corner => sheet.Places[corner.Corner])],
            Normals = [.. order.Select(corner => sheet.Normals[corner.Corner])],
            Uv = [.. order.Select(Uv)],
            Colors = colors,
            Bones = [.. order.Select(corner => new BoneWeights(sheet.Holders[corner.Corner]))],
            BindPoses = anatomy.Bones.BindPoses,
            Triangles = [.. stuffs.Select(stuff => triangles[stuff].ToArray())],
        };
        return (mesh, stuffs);

        Vector2 Uv((int Corner, Dye Dye) corner) => corner.Dye.Stuff switch
        {
            Stuff.Print => sheet.Picture!(sheet.Places[corner.Corner]) / ShirtPrints.Columns,
            Stuff.Skin or Stuff.Eye or Stuff.Clear or Stuff.Shell => default,
            _ => sheet.Grains[corner.Corner],
        };

        Vector4 Mask((int Corner, Dye Dye) corner) => corner.Dye is { Stuff: Stuff.Skin, Channel: < 2 and var color } && sheet.Complexion is { } complexion
            ? complexion(sheet.Places[corner.Corner], color)
            : Finisher.Mask(corner.Dye);
    }

    private static Vector4 Mask(Dye dye) => new(dye.Channel == 0 ? 1 : 0, dye.Channel == 1 ? 1 : 0, dye.Channel == 2 ? 1 : 0, dye.Channel == 3 ? 1 : 0);

    /// <summary>How much of the sky's light finds its way there: less in folds and corners of the body.</summary>
    private static float[] Openness(Field body, Vector3[] places, Vector3[] normals)
    {
        const float FromSurface = 0.05f, Darkest = 0.45f;
        var (open, ahead) = (new float[places.Length], new Vector3[places.Length]);
        for (var i = 0; i < ahead.Length; i++) ahead[i] = places[i] + normals[i] * FromSurface;
        Many.For((places.Length + Points.Count - 1) / Points.Count, part =>
        {
            var first = part * Points.Count;
            var growth = (body.Distance(Points.Of(ahead, first)) - body.Distance(Points.Of(places, first))) / FromSurface;
            for (var i = first; i < Math.Min(first + Points.Count, open.Length); i++)
                open[i] = Math.Clamp(Darkest + (1 - Darkest) * (growth[i - first] + 0.1f), Darkest, 1);
        });
        return open;
    }

    private static Color ToColor(Vector4 mask) => new(mask.X, mask.Y, mask.Z, mask.W);
}
