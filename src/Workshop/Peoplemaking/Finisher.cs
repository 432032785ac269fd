namespace Orvo.Workshop.Peoplemaking;

/// <summary>Turns a cut surface into a mesh that hangs on bones, with the four colours as vertex colours and a list of triangles for each stuff.</summary>
internal static class Finisher
{
    public static (Mesh Mesh, Stuff[] Stuffs) Finish(Sheet sheet, Anatomy anatomy, string name, Func<Vector3, BoneWeights>? carry = null)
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
            Colors = [.. order.Select(static corner => Mask(corner.Dye.Channel))],
            Bones = [.. order.Select(corner => weights.TryGetValue(corner.Corner, out var known)
                ? known : weights[corner.Corner] = carry(sheet.Places[corner.Corner]))],
            BindPoses = anatomy.Bones.BindPoses,
            Triangles = [.. stuffs.Select(stuff => triangles[stuff].ToArray())],
        };
        return (mesh, stuffs);
    }

    private static Color Mask(int channel) => new(channel == 0 ? 1 : 0, channel == 1 ? 1 : 0, channel == 2 ? 1 : 0, channel == 3 ? 1 : 0);
}
