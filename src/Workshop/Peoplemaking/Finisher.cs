namespace Orvo.Workshop.Peoplemaking;

/// <summary>Turns a cut surface into a mesh that hangs on bones, with the four colours as vertex colours and a list of triangles for each stuff.</summary>
internal static class Finisher
{
    /// <summary>From these metres on the simpler meshes are enough.</summary>
    public static readonly float[] Distances = [1.6f, 4.2f, 12];

    /// <summary>The share of the drawn triangles that each mesh keeps: flat places need few.</summary>
    private static readonly float[] Shares = [0.17f, 0.036f, 0.011f, 0.004f];

    /// <summary>What the simpler meshes of a face keep: a smile is still seen from across the street.</summary>
    private static readonly float[] SharesOfFarFace = [0.1f, 0.025f, 0.015f];

    /// <summary>How far the brows of those meshes lie over the face, in metres: its few flat triangles would cut them into dots.</summary>
    private static readonly float[] Lifts = [0, 0.0015f, 0.003f];

    /// <summary>Of a face or of hair: there every dent of the light shows.</summary>
    private const float ShareOfHead = 0.36f;

    /// <summary>As far an edge of a head may move so that no splinter shows there.</summary>
    private const float Evenness = 0.0006f;

    /// <summary>Shoes and gloves are made of few triangles, and looked at from as near.</summary>
    private const int EnoughForSmall = 4000;

    public static ItemFile Finish(Sheet sheet, Anatomy anatomy, string name)
    {
        var (mesh, stuffs) = Pack(sheet, anatomy, name);
        var (isFace, drawn) = (sheet.Complexion is not null, mesh.TriangleCount - sheet.Spare);
        // Eyes are looked at first.
        var near = mesh.Simplify(NearGoal(), keepsLists: true,
            keeps: corner => BoneTree.IsOfEye((int)mesh.Bones[corner].Bones.X) || sheet.IsFine?.Invoke(mesh.Positions[corner]) == true, keepsLines: true);
        Hang(near, anatomy, sheet.Covered);
        if (IsOfHead(stuffs, sheet)) near.TurnEdges(Evenness);
        // As far as one sees a stripe's edge, it stays one.
        var next = near.Simplify(Goal(0), keepsLists: true, keepsLines: true);
        Mesh[] far = [next, .. next.Simplify([Goal(1), Goal(2)], keepsLists: true)];
        if (isFace)
            foreach (var (face, height) in far.Zip(Lifts)) LiftBrows(face, anatomy.Design.Head, height);
        return new ItemFile(stuffs, [near, .. far]);

        int NearGoal()
        {
            // A hat keeps its own corners; the hair below it gives up no more for them.
            var kept = isFace || sheet.IsFine is not { } isKept ? 0
                : mesh.Triangles.Sum(list => list.Chunk(3).Count(three => Array.TrueForAll(three, corner => isKept(mesh.Positions[corner]))));
            var fine = kept + (int)((drawn - kept) * ShareOfHead);
            return IsOfHead(stuffs, sheet) ? fine : Math.Max((int)(drawn * Shares[0]), Math.Min(fine, EnoughForSmall));
        }

        int Goal(int level) => (int)(drawn * (isFace ? SharesOfFarFace : Shares[1..])[level]);
    }

    // They grow a little, too, for the corners that they have lost.
    private static void LiftBrows(Mesh face, Vector3 middle, float height)
    {
        for (var corner = 0; corner < face.Positions.Length; corner++)
        {
            var at = face.Positions[corner];
            if (at.Y > middle.Y && face.Colors[corner] is { R: 0, G: 0, B: 0 })
                face.Positions[corner] += (Vector3.Normalize(at - middle) + face.Normals[corner] / 3) * height;
        }
    }

    private static bool IsOfHead(Stuff[] stuffs, Sheet sheet) => sheet.Complexion is not null || stuffs.Contains(Stuff.Hair);

    /// <summary>Hangs what no bone carries alone on all that are near. Few corners are left by then.</summary>
    private static void Hang(Mesh mesh, Anatomy anatomy, float? covered) => Many.For(mesh.Bones.Length, corner =>
    {
        if (mesh.Bones[corner].Bones.X < 0)
            mesh.Bones[corner] = mesh.Bones[corner].Bones.X switch
            {
                Sheet.Hanging => Between(mesh.Positions[corner], 0, covered, anatomy),
                Sheet.Swinging => Between(mesh.Positions[corner], 0.35f, covered, anatomy),
                _ => anatomy.Weigh(mesh.Positions[corner]),
            };
    });

    /// <summary>A skirt goes with each leg on its side, and with both between them: its hem has no corner.</summary>
    /// <param name="lag">The share that stays with the hips: wide cloth swings less than the legs, but in front a knee takes it along.</param>
    /// <param name="covered">Down to there it lies on the body as the shirt over it does.</param>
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
        // A corner of the sheet may have several colours; each is a corner of the mesh.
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
        // A face is looked at: its shadows are there to tell its shape, not to stain it.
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
            : new(corner.Dye.Channel == 0 ? 1 : 0, corner.Dye.Channel == 1 ? 1 : 0, corner.Dye.Channel == 2 ? 1 : 0, corner.Dye.Channel == 3 ? 1 : 0);
    }

    /// <summary>How much of the sky's light finds its way there: less in folds and corners of the body.</summary>
    private static float[] Openness(Field body, Vector3[] places, Vector3[] normals)
    {
        const float Look = 0.05f, Darkest = 0.45f;
        var (open, looks) = (new float[places.Length], new Vector3[places.Length]);
        for (var i = 0; i < looks.Length; i++) looks[i] = places[i] + normals[i] * Look;
        Many.For((places.Length + Points.Count - 1) / Points.Count, part =>
        {
            var first = part * Points.Count;
            var ways = (body.Distance(Points.Of(looks, first)) - body.Distance(Points.Of(places, first))) / Look;
            for (var i = first; i < Math.Min(first + Points.Count, open.Length); i++)
                open[i] = Math.Clamp(Darkest + (1 - Darkest) * (ways[i - first] + 0.1f), Darkest, 1);
        });
        return open;
    }

    private static Color ToColor(Vector4 mask) => new(mask.X, mask.Y, mask.Z, mask.W);
}
