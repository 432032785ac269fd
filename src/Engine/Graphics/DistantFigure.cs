namespace Orvo.Engine.Graphics;

/// <summary>
/// Draws a figure from afar as one mesh in place of the dozen that it wears; the corners hold their colours. That takes two draw calls, skin and the
/// rest, and one more for each picture, such as one on the chest. From near it only throws the figure's shadow. It is made anew whenever the figure
/// changes its clothes.
/// </summary>
public sealed class DistantFigure : Component
{
    /// <summary>Glass that hides more than this is drawn as if it hid all; clearer glass is left out.</summary>
    private const float LeastOpacity = 0.5f;

    private static readonly string[] Channels = ["_Color1", "_Color2", "_Color3", "_Color4"];

    private const string Skin = "Avatar/Skin", Hair = "Avatar/Hair", Picture = "_MainTex";

    // For everything else, and for skin. That keeps its own shader: drawn as cloth, it would darken at the distance where this mesh takes over.
    private static readonly Material[] Plain = [Dyed("Avatar/Cloth"), Dyed(Skin)];

    private IReadOnlyList<SkinnedRenderer> parts = [];
    private float[] from = [];
    private long looks;

    /// <summary>What stands in for the figure's parts.</summary>
    public SkinnedRenderer Renderer { get; private set; } = null!;

    /// <param name="parts">The renderers that are joined, all on one skeleton.</param>
    /// <param name="from">The distances at which a joined mesh begins, each simpler than the last; nearer than the first, the parts are drawn.</param>
    public static DistantFigure Create(SceneObject figure, IReadOnlyList<SkinnedRenderer> parts, params float[] from)
    {
        var made = new SceneObject("From afar", figure).Add<DistantFigure>();
        (made.parts, made.from) = (parts, from);
        made.Renderer = made.Object.Add<SkinnedRenderer>(renderer =>
            (renderer.Skeleton, renderer.LocalBounds, renderer.Materials) = (parts[0].Skeleton, parts[0].LocalBounds, Plain));
        foreach (var part in parts) (part.Shadows, part.Until) = (Shadows.Off, from[0]);
        return made;
    }

    protected override void OnLateFrame()
    {
        var now = Looks();
        if (now == looks) return;
        looks = now;
        Dress();
    }

    private void Dress()
    {
        var pictures = parts.Where(static part => part.Running).SelectMany(static part => part.Materials)
            .Where(static material => material.GetTexture(Picture) is not null).Distinct().ToArray();
        Renderer.Materials = [.. Plain, .. pictures];
        var meshes = from.Select(distance => Join(distance, pictures)).ToArray();
        Renderer.Mesh = meshes[0].Positions.Length > 0 ? meshes[0] : null;
        // From near the parts are drawn themselves. The shadow is that of a joined mesh at every distance.
        Renderer.Levels = [new DetailLevel(0, null), .. from.Zip(meshes, static (distance, mesh) => new DetailLevel(distance, mesh))];
    }

    /// <summary>A number that changes whenever the figure looks different.</summary>
    private long Looks()
    {
        var sum = 17L;
        foreach (var part in parts)
        {
            if (!part.Running || part.Mesh is not { } mesh) continue;
            sum = sum * 31 + mesh.Number;
            foreach (var material in part.Materials) sum = sum * 31 + material.Number * 7919 + material.Version;
        }
        return sum;
    }

    private Mesh Join(float distance, Material[] pictures)
    {
        var (positions, normals, colors, uv) = (new List<Vector3>(), new List<Vector3>(), new List<Color>(), new List<Vector2>());
        var (bones, triangles) = (new List<BoneWeights>(), new List<int>[Plain.Length + pictures.Length]);
        for (var i = 0; i < triangles.Length; i++) triangles[i] = [];
        Matrix4x4[] bindPoses = [];
        foreach (var part in parts)
        {
            if (!part.Running || part.Materials.Length == 0 || part.SimplerAt(distance) is not { } mesh) continue;
            bindPoses = mesh.BindPoses;
            for (var list = 0; list < mesh.Triangles.Length; list++)
            {
                var material = part.Materials[Math.Min(list, part.Materials.Length - 1)];
                if (material.Kind.Blend != Blend.None && material.GetColor(Channels[0]).A < LeastOpacity) continue;
                var (dye, known, picture) = (new Dye(material), new Dictionary<int, int>(), Array.IndexOf(pictures, material));
                var joined = triangles[picture >= 0 ? Plain.Length + picture : material.Kind.Name == Skin ? 1 : 0];
                foreach (var corner in mesh.Triangles[list])
                {
                    if (!known.TryGetValue(corner, out var index))
                    {
                        known[corner] = index = positions.Count;
                        positions.Add(mesh.Positions[corner]);
                        normals.Add(mesh.Normals[corner]);
                        colors.Add(picture >= 0 ? mesh.Colors[corner] : dye.Of(mesh.Colors[corner]));
                        uv.Add(picture >= 0 ? mesh.Uv[corner] : default);
                        bones.Add(mesh.Bones[corner]);
                    }
                    joined.Add(index);
                }
            }
        }
        return new Mesh
        {
            Name = "Distant figure",
            Positions = [.. positions],
            Normals = [.. normals],
            Colors = [.. colors],
            Uv = [.. uv],
            Bones = [.. bones],
            BindPoses = bindPoses,
            Triangles = [.. triangles.Select(static list => list.ToArray())],
        };
    }

    // With these values the shader shows the red, green and blue of a corner as they are, so each corner brings its own colour.
    private static Material Dyed(string kind) => new Material(kind) { Name = "Distant figure" }.Set("_Smoothness", 0.28f)
        .Set("_Color1", new Color(1, 0, 0)).Set("_Color2", new Color(0, 1, 0)).Set("_Color3", new Color(0, 0, 1)).Set("_Color4", Color.Black);

    /// <summary>What a material paints a corner with, in linear light.</summary>
    private readonly struct Dye(Material material)
    {
        private readonly Vector4[] colors =
            [.. Channels.Select(material.GetColor).Select(color => material.Kind.Name == Hair ? OfHair(color) : color.ToLinear())];

        /// <summary>The colour in which cloth looks like hair of the picked colour: the shader lights hair in another way.</summary>
        private static Vector4 OfHair(Color picked)
        {
            // The formula for hair in Avatar.glsl, which names this method: Depth is the number there.
            const float Depth = 0.155f;
            // How bright the shader shows white hair on a clear day.
            const float White = 0.75f;
            // The shader lifts black cloth by about as much.
            const float Black = 0.008f;
            var color = new Vector4(picked.R, picked.G, picked.B, picked.A);
            return Vector4.Max(color * (White * Depth) / (new Vector4(Depth + White) - White * color) - new Vector4(Black), Vector4.Zero);
        }

        public Color Of(Color mask)
        {
            var color = colors[0] * mask.R + colors[1] * mask.G + colors[2] * mask.B + colors[3] * mask.A;
            return new Color(color.X, color.Y, color.Z, 0);
        }
    }
}
