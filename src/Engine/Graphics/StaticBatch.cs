namespace Orvo.Engine.Graphics;

/// <summary>Turns many small things that never move into few large ones.</summary>
public static class StaticBatch
{
    /// <summary>
    /// Merges the meshes below an object by material, in square cells, so that what is out of view can still be
    /// left out; without cells when their size is 0. The old renderers are switched off; bodies and scripts stay.
    /// What is hidden, has simpler meshes or is drawn by a special renderer is left as it is.
    /// </summary>
    /// <param name="cell">Metres along a side.</param>
    public static void Merge(SceneObject root, float cell = 60)
    {
        var groups = new Dictionary<(Material Material, int X, int Z, Shadows Shadows, bool Receives), List<(Mesh, Matrix4x4)>>();
        var toRoot = root.Transform.WorldInverse;
        foreach (var renderer in root.GetInChildren<MeshRenderer>(hidden: true))
        {
            if (!IsShown(renderer.Transform, root.Transform)) continue;
            if (renderer.GetType() != typeof(MeshRenderer) || renderer.Mesh is not { } mesh || renderer.Materials.Length == 0 || renderer.Levels.Length > 0)
                continue;
            var center = renderer.WorldBounds.Center;
            var (x, z) = cell > 0 ? ((int)MathF.Floor(center.X / cell), (int)MathF.Floor(center.Z / cell)) : (0, 0);
            for (var part = 0; part < mesh.Triangles.Length; part++)
            {
                var key = (renderer.Materials[Math.Min(part, renderer.Materials.Length - 1)], x, z, renderer.Shadows, renderer.ReceivesShadows);
                if (!groups.TryGetValue(key, out var group)) groups[key] = group = [];
                group.Add((PartOf(mesh, part, renderer.Tint), renderer.Transform.World * toRoot));
            }
            renderer.Enabled = false;
        }
        foreach (var (key, meshes) in groups)
        {
            var merged = new SceneObject("Batch " + key.Material.Name, root) { Layer = root.Layer };
            merged.Add<MeshRenderer>(renderer =>
            {
                renderer.Mesh = Mesh.Merge(meshes);
                renderer.Material = key.Material;
                (renderer.Shadows, renderer.ReceivesShadows) = (key.Shadows, key.Receives);
            });
        }
    }

    // A scene that is made in the background is hidden as a whole; only what is hidden below the root stays as it is.
    private static bool IsShown(Transform thing, Transform root)
    {
        for (var at = thing; at != root; at = at.Parent!)
            if (!at.Object.Active) return false;
        return true;
    }

    /// <summary>One list of triangles with the corners that it uses, tinted for good.</summary>
    private static Mesh PartOf(Mesh mesh, int part, Color tint)
    {
        var list = mesh.Triangles[part];
        var newIndices = new Dictionary<int, int>();
        foreach (var corner in list) newIndices.TryAdd(corner, newIndices.Count);
        var corners = newIndices.Keys.ToArray();
        var made = new Mesh
        {
            Positions = Pick(mesh.Positions),
            Normals = Pick(mesh.Normals),
            Tangents = Pick(mesh.Tangents),
            Uv = Pick(mesh.Uv),
            Uv2 = Pick(mesh.Uv2),
            Colors = Pick(mesh.Colors),
            Triangles = [[.. list.Select(corner => newIndices[corner])]],
        };
        if (tint == Color.White) return made;
        if (made.Colors.Length == 0)
        {
            made.Colors = new Color[corners.Length];
            Array.Fill(made.Colors, Color.White);
        }
        for (var i = 0; i < made.Colors.Length; i++) made.Colors[i] *= tint;
        return made;

        T[] Pick<T>(T[] data) => data.Length == 0 ? [] : [.. corners.Select(corner => data[corner])];
    }
}
