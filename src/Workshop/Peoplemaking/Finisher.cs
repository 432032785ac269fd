namespace Orvo.Workshop.Peoplemaking;

/// <summary>Turns a cut surface into a mesh that hangs on bones, with the four colours as vertex colours and a list of triangles for each stuff.</summary>
internal static class Finisher
{
    /// <summary>From these metres on the simpler meshes are enough.</summary>
    public static readonly float[] Distances = [9, 28];

    /// <summary>The share of the triangles that they keep.</summary>
    private static readonly float[] Shares = [0.25f, 0.06f];

    /// <summary>The share of the drawn triangles that is needed from near: flat places need few.</summary>
    private const float NearShare = 0.42f;

    public static ItemFile Finish(Sheet sheet, Anatomy anatomy, string name, Func<Vector3, BoneWeights>? carry = null)
    {
        var (mesh, stuffs) = Pack(sheet, anatomy, name, carry);
        var near = mesh.Simplify((int)(mesh.TriangleCount * NearShare), keepsLists: true);
        return new ItemFile(stuffs, [near, .. Shares.Select(share => near.Simplify((int)(near.TriangleCount * share), keepsLists: true))]);
    }

    private static (Mesh Mesh, Stuff[] Stuffs) Pack(Sheet sheet, Anatomy anatomy, string name, Func<Vector3, BoneWeights>? carry)
    {
        carry ??= anatomy.Weigh;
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
            Uv = new Vector2[order.Count],
            Colors = [.. order.Select(corner => ToColor(Mask(corner.Dye.Channel)
                * Openness(anatomy.Body, sheet.Places[corner.Corner], sheet.Normals[corner.Corner])))],
            Bones = [.. order.Select(corner => weights.TryGetValue(corner.Corner, out var known)
                ? known : weights[corner.Corner] = carry(sheet.Places[corner.Corner]))],
            BindPoses = anatomy.Bones.BindPoses,
            Triangles = [.. stuffs.Select(stuff => triangles[stuff].ToArray())],
        };
        return (mesh, stuffs);
    }

    /// <summary>How much of the sky's light finds its way there: less in folds and corners of the body.</summary>
    private static float Openness(Field body, Vector3 at, Vector3 normal)
    {
        const float Look = 0.05f, Darkest = 0.45f;
        var open = (body.Distance(at + normal * Look) - body.Distance(at)) / Look;
        return Math.Clamp(Darkest + (1 - Darkest) * (open + 0.1f), Darkest, 1);
    }

    private static Color ToColor(Vector4 mask) => new(mask.X, mask.Y, mask.Z, mask.W);

    private static Vector4 Mask(int channel) => new(channel == 0 ? 1 : 0, channel == 1 ? 1 : 0, channel == 2 ? 1 : 0, channel == 3 ? 1 : 0);
}
