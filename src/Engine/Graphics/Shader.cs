using System.Globalization;
using System.Text.RegularExpressions;

namespace Orvo.Engine.Graphics;

/// <summary>How a surface mixes with what is behind it.</summary>
internal enum Blend { None, Alpha, Add, Multiply }

/// <summary>What a program is compiled for besides its textures.</summary>
[Flags]
internal enum Features
{
    None = 0,
    Skinned = 1,
    Hdr = 2,
    Shadows = 4,
    Lamps = 8,
    Glossy = 16,

    /// <summary>For the sun's shadow map, which holds distances alone.</summary>
    Depth = 32,

    /// <summary>Leaves out some pixels, so that a thing fades.</summary>
    Scattered = 64,

    /// <summary>Works out the light of lamps at corners, and not for each pixel.</summary>
    CornerLamps = 128,

    /// <summary>What only matters to surfaces that take light.</summary>
    Light = Shadows | Lamps | Glossy | CornerLamps,
}

/// <summary>
/// A kind of surface. Its file lists the names it goes by, its properties with their first values and its textures;
/// a program is compiled for each set of textures and features that is really drawn.
/// </summary>
internal sealed partial class Shader
{
    /// <summary>What the file of a surface begins with.</summary>
    public const string Mark = "#pragma shader";

    private static readonly Dictionary<string, Shader> Known = [];
    private readonly Dictionary<(int Textures, Features Features, int Detail), SurfaceProgram> programs = [];
    private readonly string source;
    private readonly string defines;
    /// <summary>Whether it paints whole pictures, and not surfaces.</summary>
    private readonly bool isPass;

    private Shader(string name, string source, string[] traits)
    {
        Name = name;
        this.source = source;
        Number = Known.Count;
        IsCutout = traits.Contains("cutout");
        TwoSided = traits.Contains("twosided");
        Blend = traits.Contains("alpha") ? Blend.Alpha : traits.Contains("add") ? Blend.Add : traits.Contains("multiply") ? Blend.Multiply : Blend.None;
        IsDecal = traits.Contains("decal");
        isPass = traits.Contains("pass");
        GlowsByNight = traits.Contains("night");
        ShowsBacks = traits.Contains("backs");
        IsOverAll = traits.Contains("over");
        IsBaked = traits.Contains("baked");
        IsPuff = traits.Contains("puff");
        TakesLight = LightWord().IsMatch(source);
        // Wind bends plants by up to 1.8 m. The others put their corners anywhere.
        Leeway = traits.Contains("wind") ? 1.8f : traits.Any(static trait => trait is "grown" or "ribbon" or "mirrored" or "falling") ? float.PositiveInfinity : 0;
        Textures = [.. TextureLine().Matches(source).Select(match => match.Groups[1].Value)];
        Properties = [.. ReadProperties(source)];
        BlockSize = Properties.Length == 0 ? 16 : (Properties.Max(property => property.Offset + property.Parts) + 3) / 4 * 16;
        var words = traits.Select(trait => trait.ToUpperInvariant()).ToList();
        if (source.Contains("_MainTex_ST")) words.Add("UV");
        if (source.Contains("flatColor(")) words.Add("PICKED");
        defines = string.Concat(words.Select(word => $"#define {word}\n"));
    }

    public string Name { get; }
    public int Number { get; }
    public Blend Blend { get; }
    public bool IsCutout { get; }
    public bool TwoSided { get; }

    /// <summary>Lies on another surface and is drawn a hair above it.</summary>
    public bool IsDecal { get; }

    /// <summary>Its emission shows in the dark only.</summary>
    public bool GlowsByNight { get; }

    /// <summary>Only the sides that face away are drawn.</summary>
    public bool ShowsBacks { get; }

    /// <summary>Seen through everything.</summary>
    public bool IsOverAll { get; }

    /// <summary>Its colours already hold the light of lamps that stand still, or it needs none.</summary>
    public bool IsBaked { get; }

    /// <summary>Each of its squares shows a ball that thins out towards its rim.</summary>
    public bool IsPuff { get; }

    /// <summary>Whether light and shade change how it looks. If not, one program serves it everywhere.</summary>
    public bool TakesLight { get; }

    /// <summary>Metres by which corners may be drawn away from where the mesh has them.</summary>
    public float Leeway { get; }
    public string[] Textures { get; }
    public Property[] Properties { get; }

    /// <summary>Bytes of the block that holds the properties.</summary>
    public int BlockSize { get; }

    // Asking for one of them makes sure that their files have been read.
    public static IEnumerable<Shader> All => Exists("Lit") ? Known.Values : [];

    public static bool Exists(string name)
    {
        if (Known.Count == 0) ReadAll();
        return Known.ContainsKey(name);
    }

    /// <summary>The shader of this name; the plain lit one when nobody wrote it.</summary>
    public static Shader Find(string name)
    {
        if (Exists(name)) return Known[name];
        Log.ErrorOnce($"There is no shader \"{name}\"; Lit takes its place.");
        return Known["Lit"];
    }

    /// <summary>Takes in a surface's file; a name that is known already means this one from now on.</summary>
    public static void Register(string source)
    {
        if (Known.Count == 0) ReadAll();
        Keep(source);
    }

    private static void Keep(string source)
    {
        foreach (Match line in ShaderLine().Matches(source))
        {
            var words = line.Groups[1].Value.Trim().Split(' ', StringSplitOptions.RemoveEmptyEntries);
            var name = words[0];
            Known[name] = new Shader(name, source, words[1..]);
        }
    }

    /// <param name="textures">One bit for each of <see cref="Textures"/> that the material has.</param>
    /// <param name="detail">As <see cref="Quality.Detail"/>.</param>
    public SurfaceProgram Program(int textures, Features features, int detail)
    {
        if (programs.TryGetValue((textures, features, detail), out var program)) return program;
        return programs[(textures, features, detail)] = Compile(textures, features, detail);
    }

    private SurfaceProgram Compile(int textures, Features features, int detail)
    {
        var head = $"#define DETAIL {detail}\n" + defines;
        if (features.HasFlag(Features.Shadows)) head += $"#define SHADOWS {Math.Max(1, Quality.ShadowCascades)}\n";
        foreach (var (feature, word) in new[] { (Features.Skinned, "SKINNED"), (Features.Hdr, "HDR"), (Features.Lamps, "LAMPS"), (Features.CornerLamps, "CORNER_LAMPS"),
            (Features.Glossy, "GLOSSY"), (Features.Depth, "DEPTH") })
            if (features.HasFlag(feature)) head += $"#define {word}\n";
        for (var i = 0; i < Textures.Length; i++)
            if ((textures & 1 << i) != 0) head += $"#define HAS{Textures[i]}\n";
        // At the lowest detail, light on plain surfaces is worked out at their corners.
        if (detail == 0 && !TwoSided && (features & (Features.Glossy | Features.Lamps | Features.Depth)) == 0 && !head.Contains("HAS_BumpMap"))
            head += "#define LIT_CORNERS\n";
        const string PassHead = "in vec2 uv;\nout vec4 result;\n#define FRAGMENT\n";
        if (isPass) return new SurfaceProgram(new ShaderProgram(Name, ShaderFiles.Read("Full"), PassHead + source, head), this);
        var frame = ShaderFiles.Read("Frame");
        var fragment = features.HasFlag(Features.Depth)
            ? source + ShaderFiles.Read("Depth")
            : frame + ShaderFiles.Read("Light") + "#define FRAGMENT\n" + source;
        if (features.HasFlag(Features.Scattered)) fragment = "#define main surface\n" + fragment + "\n#undef main\n" + ShaderFiles.Read("Scattered");
        return new SurfaceProgram(new ShaderProgram(Name, frame + source + ShaderFiles.Read("Mesh"), fragment, head), this);
    }

    private static void ReadAll()
    {
        foreach (var text in ShaderFiles.Texts)
            if (text.StartsWith(Mark)) Keep(text);
    }

    private static IEnumerable<Property> ReadProperties(string source)
    {
        var offset = 0;
        foreach (Match line in PropertyLine().Matches(source))
        {
            var parts = line.Groups[1].Value switch { "vec4" => 4, "vec3" => 3, "vec2" => 2, _ => 1 };
            var step = parts == 3 ? 4 : parts;
            offset = (offset + step - 1) / step * step;
            var numbers = line.Groups[3].Value.Split(' ', StringSplitOptions.RemoveEmptyEntries)
                .Select(number => float.Parse(number, CultureInfo.InvariantCulture)).ToArray();
            var first = new Vector4(numbers[0], numbers.ElementAtOrDefault(1), numbers.ElementAtOrDefault(2), numbers.ElementAtOrDefault(3));
            var name = line.Groups[2].Value;
            yield return new Property(name, offset, parts, first, name.Contains("Color") && !line.Value.Contains("as picked"));
            offset += parts;
        }
    }

    [GeneratedRegex(@"^#pragma shader (.+)$", RegexOptions.Multiline)]
    private static partial Regex ShaderLine();

    [GeneratedRegex(@"\b(shine|sunlight|addLamps|mirrored)\(")]
    private static partial Regex LightWord();

    [GeneratedRegex(@"^uniform sampler2D (_\w+);", RegexOptions.Multiline)]
    private static partial Regex TextureLine();

    [GeneratedRegex(@"^ +(vec4|vec3|vec2|float) (_\w+); *// = ([-\d. ]+).*$", RegexOptions.Multiline)]
    private static partial Regex PropertyLine();
}

/// <summary>A value of a surface: where it lies in the block, in floats, and what it is until somebody sets it.</summary>
internal readonly record struct Property(string Name, int Offset, int Parts, Vector4 First, bool IsColor);

/// <summary>A compiled program with its blocks and samplers bound to their places.</summary>
internal sealed class SurfaceProgram
{
    public SurfaceProgram(ShaderProgram program, Shader shader)
    {
        Program = program;
        var gl = Renderer.Gl;
        BindBlock("Frame", Units.FrameBlock);
        BindBlock("Surface", Units.SurfaceBlock);
        program.Use();
        for (var i = 0; i < shader.Textures.Length; i++) program.Set(shader.Textures[i], i);
        program.Set("sunShadow", Units.SunShadow);
        program.Set("surroundings", Units.Surroundings);
        program.Set("bones", Units.Bones);
        FirstBone = program.Place("firstBone");
        LampCount = program.Place("lampCount");
        LampList = program.Place("lampList");
        Presence = program.Place("presence");
        GapCount = program.Place("gapCount");
        Gaps = program.Place("gaps");
        Mirrors = program.Place("surroundings") >= 0;

        void BindBlock(string name, uint binding)
        {
            var index = gl.GetUniformBlockIndex(program.Id, name);
            if (index != uint.MaxValue) gl.UniformBlockBinding(program.Id, index, binding);
        }
    }

    public ShaderProgram Program { get; }

    // Where these uniforms live; -1 for those that the program does not use.
    public int FirstBone { get; }
    public int LampCount { get; }
    public int LampList { get; }
    public int Presence { get; }
    public int GapCount { get; }
    public int Gaps { get; }

    /// <summary>Whether it reads the surroundings that smooth things reflect.</summary>
    public bool Mirrors { get; }
}

/// <summary>Who uses which texture unit and uniform block; materials own the first eight units.</summary>
internal static class Units
{
    public const uint FrameBlock = 0;
    public const uint SurfaceBlock = 1;
    public const int SunShadow = 8;
    public const int Surroundings = 9;
    public const int Bones = 10;
    public const int Depth = 11;
    public const int Upload = 15;
}
