using Orvo.Game.Base;

namespace Orvo.Game.Car.Looks;

/// <summary>
/// Draws a car with one mesh for each material in place of one for each part. The parts' objects stay as bones, so that what opens still does.
/// With distance the car becomes its simple twin, and then a plain one of three draws.
/// </summary>
internal sealed class CarMerger(SceneObject root, Material paint, Material glass)
{
    /// <summary>Metres from which the car is its simple twin, a plain shape, and a plainer one, at the middle level of quality.</summary>
    public const float SimpleFrom = 9, FarFrom = 15, DistantFrom = 36;

    /// <summary>On a graphics card cars keep their seams and lamps up to a distance this many times as large.</summary>
    private const float Finer = 2.2f;

    /// <summary>Metres from which the light form stands for the full one at the lowest detail: nearer than the camera that follows the player.</summary>
    private const float LightFrom = 2;

    /// <summary>Metres. Where shadows are too coarse for a thing of this radius, wheels throw none: the car's shadow covers theirs.</summary>
    private const float WheelShadow = 0.7f;

    private const string NothingName = "Nothing";
    // Triangles of the plain shape by material, and of the shape that throws the car's shadow.
    private const int FarPaint = 850, FarGlass = 120, FarDetails = 540, ShadowTriangles = 280;

    /// <summary>Metres: gaps between panels up to this width are closed in the shapes for afar.</summary>
    private const float Gap = 0.012f;

    private static readonly Mesh Nothing = new() { Name = NothingName };

    private readonly List<SceneObject> bones = [root];
    /// <summary>Where each bone is in the car while nothing is open.</summary>
    private readonly List<Matrix4x4> restPlaces = [Matrix4x4.Identity];
    private readonly List<Piece> full = [], simple = [];

    private readonly record struct Piece(Mesh Mesh, Material Material, Matrix4x4 Place, int Bone);

    /// <summary>A merged mesh in its levels of detail; the simple one may be missing.</summary>
    private sealed record Group(Material Material, Mesh Full, Mesh? Simple);

    /// <summary>What a car becomes from some distance on.</summary>
    public static DetailLevel Level(float from, Mesh? mesh) => new(from, mesh) { HighFrom = from * Finer };

    /// <summary>Whether a renderer draws a part of the plain shape, and so nothing near by.</summary>
    public static bool IsFar(MeshRenderer renderer) => renderer.Mesh?.Name == NothingName;

    /// <summary>Takes a mesh that moves with a part's object.</summary>
    public void Add(Mesh mesh, Material material, SceneObject part)
    {
        var bone = bones.IndexOf(part);
        if (bone < 0)
        {
            bone = bones.Count;
            bones.Add(part);
            restPlaces.Add(part.Transform.World * root.Transform.WorldInverse);
        }
        full.Add(new Piece(mesh, material, restPlaces[bone], bone));
    }

    /// <summary>Takes the simple twin of a part, which rides on the same object.</summary>
    /// <param name="own">Returns the material that this car uses in place of a shared one.</param>
    /// <param name="parent">The place of the part to which this one belongs.</param>
    public void AddSimple(TuningPart part, Func<Material, Material> own, Matrix4x4? parent = null)
    {
        var place = part.TRS * (parent ?? Matrix4x4.Identity);
        var bone = Math.Max(0, bones.FindIndex(thing => thing.Name == part.TuningPointName));
        foreach (var mesh in part.PaintableMeshes) simple.Add(new Piece(mesh, paint, place, bone));
        foreach (var mesh in part.WindowsMeshes) simple.Add(new Piece(mesh, glass, place, bone));
        for (var i = 0; i < part.OtherMeshes.Length; i++) simple.Add(new Piece(part.OtherMeshes[i], own(part.MaterialOf(i)), place, bone));
        foreach (var child in part.ChildParts) AddSimple(child, own, place);
    }

    /// <summary>Merges in the background, or at once, and draws the result. Returns how many corners the full car has.</summary>
    /// <param name="details">The material of lamps, trim and cabin.</param>
    /// <param name="renderers">Takes up what draws the result.</param>
    public async Task<int> Merge(Material details, Bounds box, List<MeshRenderer> renderers, bool useAsync)
    {
        var (groups, far, shadow) = useAsync ? await Task.Run(() => MergeAll(details)) : MergeAll(details);
        if (root.IsDestroyed) return 0;
        foreach (var (material, mesh, simpler) in groups)
        {
            renderers.Add(Draw<SkinnedRenderer>("Combined_" + material.Name, material, drawn =>
            {
                (drawn.Mesh, drawn.Bones, drawn.Shadows) = (mesh, [.. bones], Shadows.Off);
                drawn.Levels = simpler == mesh ? [Level(FarFrom, null)] : [Level(SimpleFrom, simpler), Level(FarFrom, null)];
            }));
        }
        foreach (var (material, mesh, distant) in far)
            renderers.Add(Draw<MeshRenderer>("Far_" + material.Name, material, drawn => (drawn.Mesh, drawn.Levels, drawn.Shadows) =
                (Nothing, [Level(FarFrom, mesh), Level(DistantFrom, distant)], Shadows.Off)));
        Draw<MeshRenderer>("Shadow", details, drawn => (drawn.Mesh, drawn.Shadows) = (shadow, Shadows.Only));
        return groups.Sum(static group => group.Full.Positions.Length);

        // All levels measure their distance from the same box, so that one begins where the other ends.
        T Draw<T>(string name, Material material, Action<T> fit) where T : MeshRenderer, new() =>
            new SceneObject(name, root) { Layer = GameLayers.CarOther }.Add<T>(drawn =>
            {
                (drawn.Material, drawn.LocalBounds) = (material, box);
                fit(drawn);
            });
    }

    /// <summary>
    /// Makes a light form of the full car in the background. It is drawn at the lowest detail while a camera follows the car: that car is nearer than
    /// any other, and has most of the triangles in sight.
    /// </summary>
    public async Task Lighten(Material details, Bounds box, IReadOnlyList<MeshRenderer> renderers)
    {
        // Glass and the lines between panels stay as they are: they have few triangles, and must not move.
        var light = await Task.Run(() =>
        {
            var made = full.Where(piece => piece.Material == paint || piece.Material == details).AsParallel().AsOrdered()
                .Select(piece => piece with { Mesh = Lighten(piece, box) }).GroupBy(static piece => piece.Material)
                .ToDictionary(static group => group.Key, Merge);
            // Finds the triangles that such a camera can't see, so that they are not drawn.
            FollowedSides.Find([.. made.Values]);
            return made;
        });
        if (root.IsDestroyed) return;
        foreach (var renderer in renderers.OfType<SkinnedRenderer>())
            if (renderer.Material is { } material && light.TryGetValue(material, out var mesh))
                // From an endless distance on: at higher detail the light form is never drawn.
                renderer.Levels = [new DetailLevel(float.MaxValue, mesh) { LowFrom = LightFrom }, .. renderer.Levels];
    }

    /// <summary>
    /// Leaves out what is too fine for the eye. Wide panels stay as they are, since the sky on them would break, and so do lamps and badges at both ends:
    /// the player looks at the tail all the time.
    /// </summary>
    private Mesh Lighten(Piece piece, Bounds box)
    {
        // Square metres of a panel for each triangle that it keeps; the least share of its triangles that is kept.
        const float Grain = 0.0012f, Least = 0.4f;
        // The share that is kept of lamps, trim and cabin; how far from the car's middle its ends begin, as a share of its length.
        const float Inside = 0.4f, Ends = 0.34f;
        var mesh = piece.Mesh;
        var share = piece.Material == paint ? Math.Clamp(AreaOf(mesh) / (Grain * mesh.TriangleCount), Least, 1) : Inside;
        if (share > 0.8f) return mesh;
        var kept = Array.ConvertAll(mesh.Positions, corner => MathF.Abs(Vector3.Transform(corner, piece.Place).Z - box.Center.Z) > box.Size.Z * Ends);
        // A part that reaches an end of the car is thinned out only between the ends, there as much as other parts.
        var free = mesh.Triangles.Sum(list => list.Chunk(3).Count(corners => !corners.All(corner => kept[corner])));
        return mesh.Simplify(mesh.TriangleCount - (int)(free * (1 - share)), keepsLists: true, keeps: corner => kept[corner]);
    }

    private static float AreaOf(Mesh mesh)
    {
        var area = 0f;
        foreach (var list in mesh.Triangles)
            for (var i = 0; i < list.Length; i += 3)
            {
                var corner = mesh.Positions[list[i]];
                area += Vector3.Cross(mesh.Positions[list[i + 1]] - corner, mesh.Positions[list[i + 2]] - corner).Length() / 2;
            }
        return area;
    }

    /// <summary>Wheels from afar: four in one draw, round, with spokes that are painted on.</summary>
    public static void AddFarWheels(WheelVisuals wheels, Bounds box, Color front, Color rear)
    {
        var (parts, casters) = (new List<(Mesh, Matrix4x4)>(), new List<(Mesh, Matrix4x4)>());
        var places = wheels.VisualsObject.Transform.Children.ToArray();
        for (var i = 0; i < places.Length; i++)
        {
            var size = places[i].Object.FirstInChildren<TireSettings>(hidden: true)!.Renderers[0].Mesh!.Bounds.Size;
            parts.Add((FarWheel(size.Y / 2, size.X / 2, i < 2 ? front : rear), Matrix4x4.Identity));
            casters.Add((Drum(size.Y / 2, size.X / 2), Matrix4x4.Identity));
        }
        var merged = Join(parts);
        var nothing = new Mesh { Name = NothingName, Bones = merged.Bones, BindPoses = merged.BindPoses };
        var thing = new SceneObject("Far wheels", wheels.VisualsObject) { Layer = GameLayers.CarOther };
        thing.Add<SkinnedRenderer>(drawn =>
        {
            (drawn.Mesh, drawn.Bones, drawn.Material, drawn.LocalBounds) = (nothing, [.. places.Select(static wheel => wheel.Object)], FarWheelMaterial, box);
            (drawn.Levels, drawn.Caster, drawn.CasterRadius) = ([Level(FarFrom, merged)], Join(casters), WheelShadow);
        });

        static Mesh Join(List<(Mesh Mesh, Matrix4x4)> wheels)
        {
            var all = Mesh.Merge(wheels);
            (all.Name, all.BindPoses) = ("Far wheels", [.. Enumerable.Repeat(Matrix4x4.Identity, wheels.Count)]);
            all.Bones = [.. wheels.SelectMany(static (wheel, i) => Enumerable.Repeat(new BoneWeights(i), wheel.Mesh.Positions.Length))];
            return all;
        }
    }

    /// <summary>Pulls the shape that throws the shadow a little below the skin, so that it never stains the finer shape of the car.</summary>
    private static Mesh Shrink(Mesh mesh)
    {
        const float Depth = 0.035f;
        for (var i = 0; i < mesh.Positions.Length; i++) mesh.Positions[i] -= mesh.Normals[i] * Depth;
        return mesh;
    }

    private static Material FarWheelMaterial => field ??= new Material("Lit") { Name = "Far wheels" }.Set("_Smoothness", 0.4f);

    private (List<Group> Groups, List<(Material Material, Mesh Mesh, Mesh Distant)> Far, Mesh Shadow) MergeAll(Material details)
    {
        // A car that is simple anyway has no simpler twin.
        var twin = simple.Count > 0 ? simple : full;
        var twinMeshes = twin.GroupBy(static piece => piece.Material).ToDictionary(static group => group.Key, Merge);
        var groups = full.GroupBy(static piece => piece.Material)
            .Select(group => new Group(group.Key, simple.Count > 0 ? Merge(group) : twinMeshes[group.Key], twinMeshes.GetValueOrDefault(group.Key))).ToList();
        var far = new List<(Material Material, Mesh Mesh, Mesh Distant)>();
        foreach (var (material, triangles) in new[] { (paint, FarPaint), (glass, FarGlass), (details, FarDetails) })
        {
            if (!twinMeshes.TryGetValue(material, out var mesh)) continue;
            var plain = mesh.Simplify(triangles, Gap);
            (plain.Bones, plain.BindPoses) = ([], []);
            var distant = plain.Simplify(triangles / 2, Gap);
            plain.Order();
            distant.Order();
            far.Add((material, plain, distant));
        }
        var hull = Mesh.Merge([.. far.Where(part => part.Material != glass).Select(static part => (part.Mesh, Matrix4x4.Identity))]);
        return (groups, far, Shrink(hull.Simplify(ShadowTriangles, Gap)));
    }

    private Mesh Merge(IEnumerable<Piece> pieces)
    {
        var all = pieces.ToArray();
        var mesh = Mesh.Merge([.. all.Select(static piece => (piece.Mesh, piece.Place))]);
        mesh.Bones = [.. all.SelectMany(static piece => Enumerable.Repeat(new BoneWeights(piece.Bone), piece.Mesh.Positions.Length))];
        mesh.BindPoses = [.. restPlaces.Select(static place => Matrix4x4.Invert(place, out var back) ? back : Matrix4x4.Identity)];
        mesh.Order();
        return mesh;
    }

    /// <summary>A wheel that shows its face to -x, as on the car's left side. The objects of the right wheels are turned round.</summary>
    private static Mesh FarWheel(float radius, float half, Color rim)
    {
        const int Sides = 12;
        const float RimShare = 0.72f;
        var (tyre, gap) = (new Color(0.035f, 0.035f, 0.04f), Color.Lerp(rim, Color.Black, 0.7f));
        var (positions, normals, colors, triangles) = (new List<Vector3>(), new List<Vector3>(), new List<Color>(), new List<int>());
        for (var i = 0; i < Sides; i++)
        {
            var (from, to) = (Round(i), Round(i + 1));
            Face(tyre, from, to, (from * radius, -half), (to * radius, -half), (to * radius, half), (from * radius, half));
            Face(tyre, default, default, (from * radius * RimShare, -half), (to * radius * RimShare, -half), (to * radius, -half), (from * radius, -half));
            Face(i % 2 == 0 ? rim : gap, default, default, (Vector2.Zero, -half * 0.7f), (Vector2.Zero, -half * 0.7f), (to * radius * RimShare, -half),
                (from * radius * RimShare, -half));
        }
        var wheel = new Mesh { Positions = [.. positions], Normals = [.. normals], Colors = [.. colors], Triangles = [[.. triangles]] };
        wheel.Order();
        return wheel;

        static Vector2 Round(int side) => new(MathF.Cos(side * MathF.Tau / Sides), MathF.Sin(side * MathF.Tau / Sides));

        // Round faces look outwards, flat ones aside.
        void Face(Color color, Vector2 a, Vector2 b, params ReadOnlySpan<(Vector2 Place, float X)> corners)
        {
            var first = positions.Count;
            for (var i = 0; i < corners.Length; i++)
            {
                positions.Add(new Vector3(corners[i].X, corners[i].Place.Y, corners[i].Place.X));
                var outwards = i is 0 or 3 ? a : b;
                normals.Add(a == default && b == default ? -Vector3.UnitX : new Vector3(0, outwards.Y, outwards.X));
                colors.Add(color);
            }
            // Faces at the hub have three corners.
            if (corners[0] != corners[1]) triangles.AddRange([first, first + 2, first + 1]);
            triangles.AddRange([first, first + 3, first + 2]);
        }
    }

    /// <summary>What throws a wheel's shadow.</summary>
    private static Mesh Drum(float radius, float half)
    {
        const int Sides = 8;
        var positions = new Vector3[Sides * 2];
        var triangles = new List<int>();
        for (var i = 0; i < Sides; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Sides);
            (positions[i], positions[i + Sides]) = (new Vector3(-half, sin * radius, cos * radius), new Vector3(half, sin * radius, cos * radius));
            var next = (i + 1) % Sides;
            triangles.AddRange([i, next + Sides, next, i, i + Sides, next + Sides]);
            if (i > 0 && next > 0) triangles.AddRange([0, i, next]);
        }
        return new Mesh { Positions = positions, Triangles = [[.. triangles]] };
    }
}
