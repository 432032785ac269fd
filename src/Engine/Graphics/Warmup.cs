using System.Diagnostics;
using System.Globalization;
using Orvo.Engine.Ui;
using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>
/// Without a graphics card, the driver builds a program when something is first drawn with it, and the picture stands still meanwhile. So while a place
/// is loaded, one invisible triangle of each kind that will be seen there is drawn, one after the other and beside the loading itself.
/// </summary>
public static class Warmup
{
    /// <summary>The name under which canvases in the world are noted. They have programs of their own.</summary>
    private const string Canvas = "Canvas";

    /// <summary>
    /// A picture that prepares kinds is slow if it takes more milliseconds than this. It takes about 30 if the driver has their programs on its disk,
    /// and 90 if not.
    /// </summary>
    private const double SlowPicture = 60;

    private static readonly HashSet<Kind> Prepared = [];
    private static readonly Queue<Kind> Waiting = new();
    private static readonly Dictionary<int, Mesh> Meshes = [];
    private static readonly Dictionary<int, Texture> Textures = [];
    // Small stand-ins for what is drawn into, and read, at the real places.
    private static readonly GpuName Instances = new(GpuKind.Buffer);
    private static readonly DepthMap Shade = new(compares: true);
    private static readonly DrawnTexture Bright = new();
    private static readonly GpuName BrightFrame = new(GpuKind.Framebuffer), BrightDepth = new(GpuKind.Renderbuffer);
    private static readonly DrawnTexture HallCube = new(TextureTarget.TextureCubeMap), SkyShown = new(TextureTarget.TextureCubeMap);
    /// <summary>The kinds that were drawn, as lines of text, each with the places where that was; null while nobody watches.</summary>
    private static SortedDictionary<string, SortedSet<string>>? seen;

    /// <summary>How many kinds were prepared with the last picture.</summary>
    private static int preparedNow;
    /// <summary>How many the next picture may prepare.</summary>
    private static int mayPrepare = 1;
    /// <summary>When the last picture was drawn.</summary>
    private static long lastPicture;

    /// <summary>Of the pictures that prepared kinds for this place, how many more were slow than quick.</summary>
    private static int slow;

    /// <summary>What the driver asks of a texture when it builds a program: it builds another one for each combination.</summary>
    [Flags]
    private enum Traits { None = 0, PowerOfTwoWide = 1, PowerOfTwoHigh = 2, HasMips = 4, Repeats = 8, HasManyPixels = 16, IsDrawn = 32 }

    /// <summary>A kind of thing to draw: all that decides which version of a program the driver builds.</summary>
    /// <param name="InHall">It mirrors what a probe has pictured, and not the bare sky.</param>
    private readonly record struct Kind(string Shader, int Textures, Features Features, int Detail, int Lists, string Pictures, bool InHall = false)
    {
        private const string Hall = " InHall";

        public static Kind Read(string line)
        {
            var words = line.Split(' ');
            return new Kind(words[0], Number(words[1]), Enum.Parse<Features>(words[2]), Number(words[3]), Number(words[4]), words[5], line.EndsWith(Hall));

            static int Number(string word) => int.Parse(word, CultureInfo.InvariantCulture);
        }

        public override string ToString() => $"{Shader} {Textures} {Features.ToString().Replace(" ", "")} {Detail} {Lists} {Pictures}{(InHall ? Hall : "")}";
    }

    /// <summary>Whether the driver is still at work on a kind. Another picture would have to wait for it, and so would the game.</summary>
    internal static bool IsBusy => Waiting.Count > 0 && !SoftwareCard.HasPainted(SoftwareCard.LastMark);

    /// <summary>Whether kinds are left to prepare, and something is drawn.</summary>
    public static bool IsUnderWay => Waiting.Count > 0 && !Renderer.Rests;

    /// <summary>Whether what is left takes the driver long, as it builds it for the first time. What it has on its disk may as well come when it is seen.</summary>
    public static bool IsSlow => IsUnderWay && slow > 0;

    internal static bool IsWatched => seen is not null;

    /// <summary>Begins to prepare a place by a list of kinds, each with the places where it is seen. What was prepared before costs nothing.</summary>
    /// <param name="withShadows">Whether the sun will throw shadows there: more than half of the kinds are for these.</param>
    public static void Begin(string list, string place, bool withShadows = true)
    {
        Waiting.Clear();
        slow = 0;
        if (!SoftwareCard.SharesMemory) return;
        foreach (var line in File.ReadLines(list))
        {
            var (text, places) = ParseLine(line);
            if (Array.IndexOf(places, place) < 0) continue;
            var kind = Kind.Read(text);
            if ((withShadows || (kind.Features & (Features.Shadows | Features.Depth)) == 0) && !Prepared.Contains(kind)) Waiting.Enqueue(kind);
        }
    }

    /// <summary>The place is on show: what is still left comes when it is seen.</summary>
    public static void End() => Waiting.Clear();

    /// <summary>From now on everything that is drawn is noted, until <see cref="Note"/> writes it down.</summary>
    public static void Watch() => seen ??= new(StringComparer.Ordinal);

    /// <summary>Adds what was seen to a list.</summary>
    public static void Note(string list)
    {
        if (seen is null) return;
        if (File.Exists(list))
            foreach (var line in File.ReadLines(list))
            {
                var (kind, places) = ParseLine(line);
                if (!seen.TryGetValue(kind, out var known)) seen[kind] = known = new SortedSet<string>(StringComparer.Ordinal);
                known.UnionWith(places);
            }
        File.WriteAllLines(list, seen.Select(static entry => $"{entry.Key}: {string.Join(' ', entry.Value)}"));
        seen = null;
    }

    /// <summary>What was seen at places where the list lacks it, with those places. Without a graphics card it holds up the picture there.</summary>
    public static IEnumerable<string> Unprepared(string list)
    {
        if (seen is null) return [];
        var prepared = File.ReadLines(list).Select(ParseLine).ToDictionary(static line => line.Kind, static line => line.Places);
        var places = prepared.Values.SelectMany(static places => places).ToHashSet();
        return from entry in seen
               let missing = entry.Value.Where(places.Contains).Except(prepared.GetValueOrDefault(entry.Key, [])).ToArray()
               where missing.Length > 0
               select $"{entry.Key}: {string.Join(' ', missing)}";
    }

    private static (string Kind, string[] Places) ParseLine(string line)
    {
        var end = line.IndexOf(": ", StringComparison.Ordinal);
        return (line[..end], line[(end + 2)..].Split(' '));
    }

    /// <summary>Notes a kind that was just drawn, for <see cref="Note"/>.</summary>
    internal static void See(Shader shader, int textures, Features features, int detail, Mesh mesh, Material material)
    {
        var inHall = SkyCube.InHall && shader.Program(textures, features, detail).Mirrors;
        See(new Kind(shader.Name, textures, features, detail, mesh.Lists, string.Join('/', Array.ConvertAll(material.Pictures, TraitsOf)), inHall));
    }

    /// <summary>The same for a canvas in the world.</summary>
    /// <param name="needs">What its program has to do, in the bits of the <see cref="CanvasPainter"/>.</param>
    internal static void See(int needs, Texture picture, bool isHdr) =>
        See(new Kind(Canvas, needs, isHdr ? Features.Hdr : Features.None, Quality.Detail, 0, TraitsOf(picture).ToString(CultureInfo.InvariantCulture)));

    private static void See(Kind kind)
    {
        var text = kind.ToString();
        if (!seen!.TryGetValue(text, out var places)) seen[text] = places = new SortedSet<string>(StringComparer.Ordinal);
        places.Add(Scenes.Active.Name);
    }

    private static int TraitsOf(Texture? picture) => picture is null ? 0 : (int)(
        (BitOperations.IsPow2(picture.Width) ? Traits.PowerOfTwoWide : 0) | (BitOperations.IsPow2(picture.Height) ? Traits.PowerOfTwoHigh : 0)
        | (picture.HasMips ? Traits.HasMips : 0) | (picture.Repeats ? Traits.Repeats : 0) | (picture.Width > 1 || picture.Height > 1 ? Traits.HasManyPixels : 0)
        | (picture is RenderTexture ? Traits.IsDrawn : 0));

    /// <summary>Draws the next kinds into the picture that a camera has just drawn, where nobody sees them.</summary>
    internal static void Continue(in View view, SunShadow shadow, BoneBuffer bones)
    {
        if (Waiting.Count == 0) return;
        // What the driver has on its disk takes no time, so there may be so many kinds in a picture, or as many as fit into these milliseconds.
        const int Most = 6, Milliseconds = 3;
        // What it builds takes long. After a picture of so many milliseconds the next one prepares a single kind: the player wants to see that the game works.
        const int LongPicture = 150;
        var begun = Stopwatch.GetTimestamp();
        if (preparedNow > 0)
        {
            var length = Stopwatch.GetElapsedTime(lastPicture, begun).TotalMilliseconds;
            mayPrepare = length > LongPicture ? 1 : Math.Min(mayPrepare * 2, Most);
            slow += length > SlowPicture ? 1 : -1;
        }
        (preparedNow, lastPicture) = (0, begun);
        while (preparedNow < mayPrepare && Stopwatch.GetElapsedTime(begun).TotalMilliseconds < Milliseconds && Waiting.TryDequeue(out var kind))
        {
            // A list may hold kinds that are not seen at the present quality of the picture. They are left out.
            var fits = kind.Features.HasFlag(Features.Depth) || (kind.Detail == Quality.Detail && (kind.Features.HasFlag(Features.Hdr) || !view.IsHdr));
            if (!fits || !(kind.Shader == Canvas || Shader.Exists(kind.Shader)) || !Prepared.Add(kind)) continue;
            Prepare(kind, view, shadow, bones);
            preparedNow++;
        }
    }

    private static void Prepare(in Kind kind, in View view, SunShadow shadow, BoneBuffer bones)
    {
        if (kind.Shader == Canvas)
        {
            var picture = PictureOf((Traits)int.Parse(kind.Pictures, CultureInfo.InvariantCulture));
            Renderer.Restore(view);
            CanvasPainter.DrawNothing(kind.Textures, picture);
            SoftwareCard.KeepSignal();
            Renderer.Restore(view);
            return;
        }
        var gl = Renderer.Gl;
        var isDepth = kind.Features.HasFlag(Features.Depth);
        // A program that can look for shadows needs a map, also where there are no shadows.
        shadow.Resize();
        var material = MaterialOf(kind);
        Renderer.Restore(kind.Features.HasFlag(Features.Hdr) && !view.IsHdr ? InMirror(view) : view);
        var shader = material.Prepare();
        if (isDepth)
        {
            const int Size = 16;
            Shade.Resize(Size, Size);
            Shade.Aim();
            SunShadow.BeginDepths();
        }
        else
        {
            shadow.Bind();
            Renderer.SetBlend(shader);
            gl.DepthMask(shader.Blend == Blend.None);
            if (shader.Blend == Blend.None) gl.Disable(EnableCap.Blend);
        }
        if (kind.Features.HasFlag(Features.Skinned))
        {
            bones.Add([Matrix4x4.Identity]);
            bones.Upload();
        }
        BindSurroundings(kind.InHall);
        material.Bind();
        shader.Program(kind.Textures, kind.Features, kind.Detail).Program.Use();
        MeshOf(kind.Lists).Bind();
        DrawNothing();
        SoftwareCard.KeepSignal();
        if (isDepth) SunShadow.EndDepths();
        Renderer.Restore(view);
    }

    /// <summary>Mirrors take brighter pictures than simple views show, and the driver builds programs for each kind of picture.</summary>
    private static View InMirror(in View view)
    {
        const int Size = 16;
        if (!Bright.Exists)
        {
            var gl = Renderer.Gl;
            Bright.Resize(InternalFormat.Rgba16f, Size, Size);
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, BrightFrame.Id);
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, Bright.Drawn, 0);
            gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, BrightDepth.Id);
            gl.RenderbufferStorage(RenderbufferTarget.Renderbuffer, InternalFormat.Depth24Stencil8, Size, Size);
            gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthStencilAttachment, RenderbufferTarget.Renderbuffer, BrightDepth.Id);
        }
        return view with { Target = BrightFrame.Id, Width = Size, Height = Size, IsHdr = true };
    }

    /// <summary>A probe's pictures are of another kind than the sky that simple views show.</summary>
    private static void BindSurroundings(bool inHall)
    {
        const int Size = 4;
        var cube = inHall ? HallCube : SkyShown;
        if (!cube.Exists)
        {
            cube.Resize(inHall ? InternalFormat.Rgba16f : InternalFormat.Rgba8, Size, Size, DrawnSizes.Count(Size, Size));
            if (inHall) SkyCube.MakeSeamless();
            else Renderer.SetSampling(TextureTarget.TextureCubeMap, repeats: false, hasMips: true);
        }
        SkyCube.Bind(cube.Read, inHall);
    }

    private static unsafe void DrawNothing()
    {
        var gl = Renderer.Gl;
        // The driver also looks at where an instance stands, and at its tint: four rows, as a DrawList gives them.
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, Instances.Id);
        gl.BufferData(BufferTargetARB.ArrayBuffer, 64, null, BufferUsageARB.StreamDraw);
        for (uint row = 0; row < 4; row++) gl.VertexAttribPointer(8 + row, 4, VertexAttribPointerType.Float, false, 64, (void*)(row * 16));
        gl.DrawElementsInstanced(PrimitiveType.Triangles, 3, DrawElementsType.UnsignedInt, null, 1);
    }

    private static Material MaterialOf(in Kind kind)
    {
        var material = new Material(kind.Shader);
        var pictures = kind.Pictures.Split('/');
        var names = material.Kind.Textures;
        for (var i = 0; i < Math.Min(names.Length, pictures.Length); i++)
            if (int.TryParse(pictures[i], CultureInfo.InvariantCulture, out var traits) && traits != 0) material.Set(names[i], PictureOf((Traits)traits));
        return material;
    }

    private static Texture PictureOf(Traits traits)
    {
        if (Textures.TryGetValue((int)traits, out var picture)) return picture;
        var (width, height) = (1, 1);
        if (traits.HasFlag(Traits.HasManyPixels)) (width, height) = (traits.HasFlag(Traits.PowerOfTwoWide) ? 4 : 5, traits.HasFlag(Traits.PowerOfTwoHigh) ? 4 : 5);
        if (traits.HasFlag(Traits.IsDrawn))
        {
            var drawn = new RenderTexture(width, height, hasDepth: false);
            drawn.MakeMips();
            picture = drawn;
        }
        else
        {
            picture = new Texture(width, height, new byte[width * height * 4]) { HasMips = traits.HasFlag(Traits.HasMips), Repeats = traits.HasFlag(Traits.Repeats) };
        }
        return Textures[(int)traits] = picture;
    }

    /// <summary>A triangle without area that has the same lists as another mesh.</summary>
    private static Mesh MeshOf(int lists)
    {
        if (Meshes.TryGetValue(lists, out var mesh)) return mesh;
        return Meshes[lists] = new Mesh
        {
            Positions = new Vector3[3],
            Normals = List<Vector3>(1),
            Uv = List<Vector2>(2),
            Colors = List<Color>(3),
            Tangents = List<Vector4>(4),
            Bones = List<BoneWeights>(5),
            Triangles = [[0, 1, 2]],
        };

        T[] List<T>(int slot) => (lists & 1 << slot) != 0 ? new T[3] : [];
    }
}
