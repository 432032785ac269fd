namespace Orvo.Engine.Graphics;

/// <summary>
/// A figure that wears several meshes as it is seen from afar: one mesh with all their colours in its corners, and so two things to draw, skin and the rest,
/// where there were a dozen. It throws the figure's shadow from near, too. It follows whatever the figure puts on.
/// </summary>
public sealed class DistantFigure : Component
{
    /// <summary>Glass that hides more than this is drawn as if it hid all; clearer glass is left out.</summary>
    private const float LeastOpacity = 0.5f;

    private static readonly string[] Channels = ["_Color1", "_Color2", "_Color3", "_Color4"];

    private const string Skin = "Avatar/Skin";

    // Skin takes light in a way of its own: as cloth it would darken where the figure begins.
    private static readonly Material[] Plain = [Dyed("Avatar/Cloth"), Dyed(Skin)];

    private IReadOnlyList<SkinnedRenderer> parts = [];
    private float[] from = [];
    private long looks;

    /// <summary>What stands in for the figure's parts.</summary>
    public SkinnedRenderer Renderer { get; private set; } = null!;

    /// <param name="parts">All on one skeleton. Their simpler meshes from <paramref name="from"/> on are the ones that are joined.</param>
    /// <param name="from">The distances of those meshes.</param>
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
        var meshes = from.Select(Join).ToArray();
        Renderer.Mesh = meshes[0].Positions.Length > 0 ? meshes[0] : null;
        // From near the parts are drawn themselves.
        Renderer.Levels = [new DetailLevel(0, null), .. from.Zip(meshes, static (distance, mesh) => new DetailLevel(distance, mesh))];
    }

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

    private Mesh Join(float distance)
    {
        var (places, normals, colors) = (new List<Vector3>(), new List<Vector3>(), new List<Color>());
        var (bones, triangles) = (new List<BoneWeights>(), new[] { new List<int>(), new List<int>() });
        Matrix4x4[] bindPoses = [];
        foreach (var part in parts)
        {
            if (!part.Running || part.Materials.Length == 0 || part.SimplerAt(distance) is not { } mesh) continue;
            bindPoses = mesh.BindPoses;
            for (var list = 0; list < mesh.Triangles.Length; list++)
            {
                var material = part.Materials[Math.Min(list, part.Materials.Length - 1)];
                if (material.Kind.Blend != Blend.None && material.GetColor(Channels[0]).A < LeastOpacity) continue;
                var (dye, known) = (new Dye(material), new Dictionary<int, int>());
                foreach (var corner in mesh.Triangles[list])
                {
                    if (!known.TryGetValue(corner, out var place))
                    {
                        known[corner] = place = places.Count;
                        places.Add(mesh.Positions[corner]);
                        normals.Add(mesh.Normals[corner]);
                        colors.Add(dye.Of(mesh.Colors[corner], mesh.Uv[corner]));
                        bones.Add(mesh.Bones[corner]);
                    }
                    triangles[material.Kind.Name == Skin ? 1 : 0].Add(place);
                }
            }
        }
        return new Mesh
        {
            Name = "Distant figure", Positions = [.. places], Normals = [.. normals], Colors = [.. colors], Bones = [.. bones], BindPoses = bindPoses,
            Triangles = [.. triangles.Select(static list => list.ToArray())],
        };
    }

    // Each corner brings its own colour: red, green and blue of its mask stand for themselves.
    private static Material Dyed(string kind) => new Material(kind) { Name = "Distant figure" }.Set("_Smoothness", 0.28f)
        .Set("_Color1", new Color(1, 0, 0)).Set("_Color2", new Color(0, 1, 0)).Set("_Color3", new Color(0, 0, 1)).Set("_Color4", Color.Black);

    /// <summary>What a material paints a corner with, in linear light.</summary>
    private readonly struct Dye(Material material)
    {
        private readonly Vector4[] colors = [.. Channels.Select(name => material.GetColor(name).ToLinear())];
        private readonly Texture? picture = material.GetTexture("_MainTex");
        private readonly Vector2 offset = material.GetOffset("_MainTex");

        public Color Of(Color mask, Vector2 uv)
        {
            var color = picture?.Pixels is { } pixels ? Pixel(pixels, uv + offset)
                : colors[0] * mask.R + colors[1] * mask.G + colors[2] * mask.B + colors[3] * mask.A;
            return new Color(color.X, color.Y, color.Z, 0);
        }

        private Vector4 Pixel(byte[] pixels, Vector2 at)
        {
            var (x, y) = ((int)(Maths.Repeat(at.X, 1) * picture!.Width), (int)(Maths.Repeat(at.Y, 1) * picture.Height));
            var place = (Math.Min(y, picture.Height - 1) * picture.Width + Math.Min(x, picture.Width - 1)) * 4;
            return new Color(pixels[place] / 255f, pixels[place + 1] / 255f, pixels[place + 2] / 255f).ToLinear();
        }
    }
}
