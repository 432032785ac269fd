namespace Orvo.Game.Car.Driving;

/// <summary>
/// The scene's tyre marks, and the scuffs that cars leave on walls: one mesh of ribbons, in which each section has its place. The newest replace the
/// oldest, and only what a frame has added is written anew.
/// </summary>
public sealed class Tarvo_Skidmarks : Component
{
    public const int MaxMarks = 2048;

    private const float LowestIntensity = 0.2f;

    private static Tarvo_Skidmarks? instance;

    private readonly MarkSection[] _skidmarkSections = new MarkSection[MaxMarks];
    private readonly Vector3[] _vertBuffer = new Vector3[MaxMarks * 4];
    private readonly Vector3[] _normBuffer = new Vector3[MaxMarks * 4];
    private readonly Vector4[] _tangBuffer = new Vector4[MaxMarks * 4];
    private readonly Color[] _colsBuffer = new Color[MaxMarks * 4];
    private readonly Vector2[] _uvsBuffer = new Vector2[MaxMarks * 4];
    private readonly Mesh _mesh = new() { Name = "Tyre marks" };
    /// <summary>The number of the next section. Numbers only grow; a section's place in the arrays is the remainder by <see cref="MaxMarks"/>.</summary>
    private int _numMarks;
    private Bounds reach;
    private int firstChanged = MaxMarks, lastChanged = -1;

    /// <summary>Metres by which marks lie above the ground.</summary>
    public float GroundOffset = 0.015f;

    /// <summary>The square of the least distance between two sections of a trail, which is in metres.</summary>
    public float MinDistance = 0.04f;

    public static Tarvo_Skidmarks Instance => instance.Alive() ?? (instance = new SceneObject("Tyre marks").Add<Tarvo_Skidmarks>());

    internal Mesh Mesh => _mesh;

    /// <summary>One line across a trail.</summary>
    private struct MarkSection
    {
        public Vector3 Pos;
        public Vector3 Normal;
        public Vector4 Tangent;
        public Vector3 PosL;
        public Vector3 PosR;
        public float Intensity;
        /// <summary>The section before it, -1 where a trail begins.</summary>
        public int LastIndex;
        /// <summary>The section after it, 0 where a trail ends.</summary>
        public int NextIndex;
        public int GroundIndex;
    }

    /// <summary>
    /// Continues a trail. Returns the section that now ends it, which the caller passes in next time, or -1 when the mark is too
    /// faint and the trail ends. A new trail begins with -1.
    /// </summary>
    public int AddSkidMark(Vector3 pos, Vector3 normal, float width, float intensity, int groundIndex, int lastIndex)
    {
        intensity = Math.Min(intensity, 1);
        if (intensity < LowestIntensity) return -1;
        // The trail's end may have been replaced while its wheel was lifted or held.
        if (lastIndex < _numMarks - MaxMarks) lastIndex = -1;
        if (lastIndex > 0 && Vector3.DistanceSquared(pos, _skidmarkSections[lastIndex % MaxMarks].Pos) < MinDistance) return lastIndex;

        ref var section = ref _skidmarkSections[_numMarks % MaxMarks];
        // Where a section is replaced, its trail now begins with the next one.
        if (section.NextIndex > 0) Erase(section.NextIndex % MaxMarks);
        section = new MarkSection
        {
            Pos = pos + normal * GroundOffset,
            Normal = -normal,
            Intensity = intensity,
            LastIndex = lastIndex,
            GroundIndex = groundIndex
        };
        if (lastIndex != -1)
        {
            ref var last = ref _skidmarkSections[lastIndex % MaxMarks];
            var across = Vector3.Cross(normal, section.Pos - last.Pos);
            across = across.Length() > 1e-5f ? Vector3.Normalize(across) : Vector3.Zero;
            var ground = Tarvo_GroundMaterials.Instance.groundMaterials[groundIndex];
            var ragged = ground.skidmarksWidthRandomizing ? Draw.Float(1 - ground.skidmarksWidthRandAmount, 1 + ground.skidmarksWidthRandAmount) : 1;
            var edge = across * (width / 2);
            section.Tangent = new Vector4(across, 1);
            section.PosL = section.Pos + edge * ragged;
            section.PosR = section.Pos - edge * ragged;
            if (last.LastIndex == -1)
            {
                // A trail's first piece gets no length, and so is not seen: where the trail began, it had no direction yet.
                last.Tangent = section.Tangent;
                last.PosL = section.Pos + edge;
                last.PosR = section.Pos - edge;
                last.Intensity = 0;
            }
            last.NextIndex = _numMarks;
            AddQuad(_numMarks % MaxMarks, last, section);
        }
        else Erase(_numMarks % MaxMarks);
        return _numMarks++;
    }

    protected override void OnWake()
    {
        (_mesh.Positions, _mesh.Normals, _mesh.Tangents) = (_vertBuffer, _normBuffer, _tangBuffer);
        (_mesh.Colors, _mesh.Uv, _mesh.Triangles) = (_colsBuffer, _uvsBuffer, [Triangles()]);
        // All corners, but no triangle yet.
        _mesh.Use(-1, 0);
        // Most of a long trail lies behind the camera.
        _mesh.MeasurePatches();
        Object.Add<MeshRenderer>(drawn =>
        {
            drawn.Mesh = _mesh;
            drawn.Material = new Material("SkidMarks").Set("_MainTex", SkidmarkAtlas.Texture);
            drawn.Shadows = Shadows.Off;
            // They lie on the road, below all smoke.
            drawn.SortOffset = 10000;
        });
    }

    protected override void OnFrame()
    {
        if (lastChanged < firstChanged) return;
        _mesh.Use(-1, Math.Min(_numMarks, MaxMarks) * 6);
        _mesh.Bounds = reach;
        _mesh.Changed(firstChanged * 4, (lastChanged + 1 - firstChanged) * 4);
        (firstChanged, lastChanged) = (MaxMarks, -1);
    }

    protected override void OnDestroyed()
    {
        if (instance == this) instance = null;
    }

    private void AddQuad(int quad, in MarkSection from, in MarkSection to)
    {
        var v = quad * 4;
        var tiles = (float)Tarvo_GroundMaterials.Instance.groundMaterials.Length;
        const float Margin = SkidmarkAtlas.Margin;
        var (left, right) = ((to.GroundIndex + Margin) / tiles, (to.GroundIndex + 1 - Margin) / tiles);
        (_vertBuffer[v], _vertBuffer[v + 1]) = (Vector3.Lerp(from.PosL, from.PosR, Margin), Vector3.Lerp(from.PosR, from.PosL, Margin));
        (_vertBuffer[v + 2], _vertBuffer[v + 3]) = (Vector3.Lerp(to.PosL, to.PosR, Margin), Vector3.Lerp(to.PosR, to.PosL, Margin));
        (_normBuffer[v], _normBuffer[v + 1], _normBuffer[v + 2], _normBuffer[v + 3]) = (from.Normal, from.Normal, to.Normal, to.Normal);
        (_tangBuffer[v], _tangBuffer[v + 1], _tangBuffer[v + 2], _tangBuffer[v + 3]) = (from.Tangent, from.Tangent, to.Tangent, to.Tangent);
        (_uvsBuffer[v], _uvsBuffer[v + 1], _uvsBuffer[v + 2], _uvsBuffer[v + 3]) = (new(left, 0), new(right, 0), new(left, 1), new(right, 1));
        Array.Fill(_colsBuffer, new Color(from.Intensity, from.Intensity, from.Intensity), v, 4);
        var box = Bounds.Around(_vertBuffer.AsSpan(v, 4));
        reach = reach == default ? box : reach.With(box);
        Change(quad);
    }

    /// <summary>Gives a piece of a trail no extent, so that nothing of it is drawn.</summary>
    private void Erase(int quad)
    {
        Array.Clear(_vertBuffer, quad * 4, 4);
        Change(quad);
    }

    private void Change(int quad) => (firstChanged, lastChanged) = (Math.Min(firstChanged, quad), Math.Max(lastChanged, quad));

    private static int[] Triangles()
    {
        var triangles = new int[MaxMarks * 6];
        for (var (t, v) = (0, 0); t < triangles.Length; (t, v) = (t + 6, v + 4))
        {
            (triangles[t], triangles[t + 1], triangles[t + 2]) = (v, v + 1, v + 2);
            (triangles[t + 3], triangles[t + 4], triangles[t + 5]) = (v + 2, v + 1, v + 3);
        }
        return triangles;
    }
}

/// <summary>What a tyre leaves on each ground: one square tile a ground, in the order of <see cref="Tarvo_GroundMaterials"/>.</summary>
internal static class SkidmarkAtlas
{
    private const int Tile = 64;
    // The tread's share of a tile; the rest keeps neighbours apart.
    private const float Tread = 0.5f;

    /// <summary>
    /// The share on either side of a tile that shows nothing, not even blurred by distance. Ribbons leave it out: it would cost as much to draw as the print.
    /// </summary>
    public const float Margin = (1 - Tread) / 2 * 0.8f;

    private static Texture? texture;

    public static Texture Texture => texture ??= Make();

    private static Texture Make()
    {
        var grounds = Tarvo_GroundMaterials.Instance.groundMaterials;
        var width = Tile * grounds.Length;
        var pixels = new byte[width * Tile * 4];
        var random = new Random(7);
        for (var ground = 0; ground < grounds.Length; ground++)
        {
            for (var y = 0; y < Tile; y++)
                for (var x = 0; x < Tile; x++)
                {
                    var across = MathF.Abs(x + 0.5f - Tile / 2f) / (Tile / 2f * Tread);
                    var amount = Math.Clamp((1 - across) * 5, 0, 1);
                    amount *= Print(grounds[ground].surface, x, y, random.NextSingle());
                    var at = (y * width + ground * Tile + x) * 4;
                    pixels[at] = pixels[at + 1] = pixels[at + 2] = 255;
                    pixels[at + 3] = (byte)(amount * 255);
                }
        }
        return new Texture(width, Tile, pixels) { Name = "Tyre marks", IsColor = false };
    }

    /// <summary>How dark a spot of the print is. Turned over, sand and earth are a shade darker, never black.</summary>
    private static float Print(string surface, int x, int y, float chance) => surface switch
    {
        // Pressed firm, with the tread's blocks in it.
        "Snow" => (y + Math.Abs(x - Tile / 2)) % 10 < 6 ? 0.3f : 0.12f,
        // A rut with ripples across.
        "Sand" => 0.2f + 0.07f * MathF.Sin(y * MathF.Tau / 16) + 0.06f * chance,
        // Blades lie flat in streaks, earth shows between them.
        "Grass" => x * 7 % 5 < 2 ? 0.34f : 0.14f + 0.1f * chance,
        "Gravel" => (x / 3 * 5 + y / 3 * 3) % 7 < 3 ? 0.32f : 0.1f + 0.08f * chance,
        // Water leaves an even film.
        "WetAsphalt" => 0.8f,
        // Rubber, with the tread's grooves.
        _ => (x % 7 < 1 ? 0.6f : 1) * (0.85f + 0.15f * chance),
    };
}
