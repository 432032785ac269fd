namespace Orvo.Workshop.Peoplemaking;

/// <summary>Turns a cut surface into a mesh that hangs on bones, with the four colours as vertex colours and a list of triangles for each stuff.</summary>
internal static class Finisher
{
    /// <summary>From these metres on the simpler meshes are enough.</summary>
    public static readonly float[] Distances = [1.6f, 4.2f, 12];

    /// <summary>The share of the drawn triangles that each mesh keeps: flat places need few.</summary>
    private static readonly float[] Shares = [0.17f, 0.036f, 0.011f, 0.004f];

    /// <summary>What the simpler meshes of a face keep: a smile is still seen from across the street.</summary>
    private static readonly float[] SharesOfFarFace = [0.1f, 0.08f, 0.015f];

    /// <summary>Of a face or of hair: there every dent of the light shows.</summary>
    private const float ShareOfHead = 0.36f;

    public static ItemFile Finish(Sheet sheet, Anatomy anatomy, string name)
    {
        var (mesh, stuffs) = Pack(sheet, anatomy, name);
        // Eyes are looked at first.
        var near = mesh.Simplify((int)(mesh.TriangleCount * (IsOfHead(stuffs, sheet) ? ShareOfHead : Shares[0])), keepsLists: true,
            keeps: corner => BoneTree.IsOfEye((int)mesh.Bones[corner].Bones.X) || sheet.IsFine?.Invoke(mesh.Positions[corner]) == true);
        var far = sheet.IsFine is null ? Shares[1..] : SharesOfFarFace;
        return new ItemFile(stuffs, [near, .. far.Select(share => near.Simplify((int)(mesh.TriangleCount * share), keepsLists: true))]);
    }

    private static bool IsOfHead(Stuff[] stuffs, Sheet sheet) => sheet.IsFine is not null || stuffs.Contains(Stuff.Hair);

    private static (Mesh Mesh, Stuff[] Stuffs) Pack(Sheet sheet, Anatomy anatomy, string name)
    {
        var stuffs = sheet.Dyes.Select(static dye => dye.Stuff).Distinct().Order().ToArray();
        var corners = new Dictionary<(int Corner, Dye Dye), int>();
        var order = new List<(int Corner, Dye Dye)>();
        var triangles = stuffs.ToDictionary(static stuff => stuff, static _ => new List<int>());
        for (var i = 0; i < sheet.Triangles.Count; i++)
        {
            var key = (sheet.Triangles[i], sheet.Dyes[i / 3]);
            if (!corners.TryGetValue(key, out var corner))
            {
                corners[key] = corner = order.Count;
                order.Add(key);
            }
            triangles[key.Item2.Stuff].Add(corner);
        }
        var weights = new Dictionary<int, BoneWeights>();
        var mesh = new Mesh
        {
            Name = name,
            Positions = [.. order.Select(corner => sheet.Places[corner.Corner])],
            Normals = [.. order.Select(corner => sheet.Normals[corner.Corner])],
            Uv = [.. order.Select(Uv)],
            Colors = [.. order.Select(corner => ToColor(Mask(corner)
                * (sheet.Shades[corner.Corner] * Openness(corner.Corner))))],
            Bones = [.. order.Select(corner => weights.TryGetValue(corner.Corner, out var known)
                ? known : weights[corner.Corner] = Carry(corner.Corner))],
            BindPoses = anatomy.Bones.BindPoses,
            Triangles = [.. stuffs.Select(stuff => triangles[stuff].ToArray())],
        };
        return (mesh, stuffs);

        Vector2 Uv((int Corner, Dye Dye) corner) => corner.Dye.Stuff switch
        {
            Stuff.Print => sheet.Picture!(sheet.Places[corner.Corner]) / ShirtPrints.Columns,
            Stuff.Hair => new Vector2(sheet.Grains[corner.Corner], 0),
            _ => default,
        };

        Vector4 Mask((int Corner, Dye Dye) corner) => corner.Dye is { Stuff: Stuff.Skin, Channel: < 2 and var color } && sheet.Complexion is { } complexion
            ? complexion(sheet.Places[corner.Corner], color)
            : new(corner.Dye.Channel == 0 ? 1 : 0, corner.Dye.Channel == 1 ? 1 : 0, corner.Dye.Channel == 2 ? 1 : 0, corner.Dye.Channel == 3 ? 1 : 0);

        float Openness(int corner) => BoneTree.IsOfEye(sheet.Holders[corner]) ? 1
            : Finisher.Openness(sheet.Around ?? anatomy.Body, sheet.Places[corner], sheet.Normals[corner]);

        BoneWeights Carry(int corner) => sheet.Holders[corner] is >= 0 and var bone ? new BoneWeights(bone) : anatomy.Weigh(sheet.Places[corner]);
    }

    /// <summary>How much of the sky's light finds its way there: less in folds and corners of the body.</summary>
    private static float Openness(Field body, Vector3 at, Vector3 normal)
    {
        const float Look = 0.05f, Darkest = 0.45f;
        var open = (body.Distance(at + normal * Look) - body.Distance(at)) / Look;
        return Math.Clamp(Darkest + (1 - Darkest) * (open + 0.1f), Darkest, 1);
    }

    private static Color ToColor(Vector4 mask) => new(mask.X, mask.Y, mask.Z, mask.W);
}
