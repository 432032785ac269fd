using System.Reflection;
using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>
/// A vertex and a fragment program for the graphics card. Sources start without a version line and know the functions of
/// Shaders/Output.glsl: end with <c>result = show(color)</c> and a display colour looks the same in every pass.
/// </summary>
public sealed class ShaderProgram
{
    private readonly Dictionary<string, int> places = [];

    public ShaderProgram(string name, string vertex, string fragment, string defines = "")
    {
        Name = name;
        Renderer.CheckThread($"The shader {name}");
        var gl = Renderer.Gl;
        Id = gl.CreateProgram();
        var head = "#version 330 core\n" + defines + "\n";
        var parts = new[]
        {
            Compile(ShaderType.VertexShader, head + vertex),
            Compile(ShaderType.FragmentShader, head + ShaderFiles.Read("Output") + "\n#line 1\n" + fragment),
        };
        foreach (var part in parts) gl.AttachShader(Id, part);
        gl.LinkProgram(Id);
        if (gl.GetProgram(Id, ProgramPropertyARB.LinkStatus) == 0)
            throw new InvalidOperationException($"The shader {name} does not link: {gl.GetProgramInfoLog(Id)}");
        foreach (var part in parts) gl.DeleteShader(part);
        Count++;
    }

    /// <summary>How many programs were made so far.</summary>
    public static int Count { get; private set; }

    public string Name { get; }
    public uint Id { get; }

    public void Use() => Renderer.Gl.UseProgram(Id);

    /// <summary>Where a uniform lives, or -1 when the program does not use it.</summary>
    public int Place(string uniform)
    {
        if (!places.TryGetValue(uniform, out var place)) places[uniform] = place = Renderer.Gl.GetUniformLocation(Id, uniform);
        return place;
    }

    // The program must be in use when its values are set.
    public void Set(string uniform, int value) => Renderer.Gl.Uniform1(Place(uniform), value);
    public void Set(string uniform, float value) => Renderer.Gl.Uniform1(Place(uniform), value);
    public void Set(string uniform, Vector2 value) => Renderer.Gl.Uniform2(Place(uniform), value);
    public void Set(string uniform, Vector3 value) => Renderer.Gl.Uniform3(Place(uniform), value);
    public void Set(string uniform, Vector4 value) => Renderer.Gl.Uniform4(Place(uniform), value);
    public void Set(string uniform, Color value) => Renderer.Gl.Uniform4(Place(uniform), value.R, value.G, value.B, value.A);
    public unsafe void Set(string uniform, in Matrix4x4 value)
    {
        fixed (Matrix4x4* data = &value) Renderer.Gl.UniformMatrix4(Place(uniform), 1, false, (float*)data);
    }

    /// <summary>Binds a picture to a unit (0 to 7) and the sampler to it.</summary>
    public void Set(string sampler, int unit, Texture picture)
    {
        Renderer.Bind(unit, picture);
        Renderer.Gl.Uniform1(Place(sampler), unit);
    }

    private uint Compile(ShaderType kind, string source)
    {
        var gl = Renderer.Gl;
        var shader = gl.CreateShader(kind);
        gl.ShaderSource(shader, source);
        gl.CompileShader(shader);
        if (gl.GetShader(shader, ShaderParameterName.CompileStatus) == 0)
            throw new InvalidOperationException($"The {kind} of {Name} does not compile: {gl.GetShaderInfoLog(shader)}");
        return shader;
    }
}

/// <summary>
/// The shader sources that lie beside this code, and those that other assemblies bring, by name. Only the surfaces of other assemblies go straight to
/// <see cref="Shader"/>.
/// </summary>
internal static class ShaderFiles
{
    private const string Prefix = "Shaders.";
    private const string End = ".glsl";
    private static readonly Dictionary<string, string> Known = ReadAll(typeof(ShaderFiles).Assembly);

    public static IEnumerable<string> Texts => Known.Values;

    public static string Read(string name) =>
        Known.TryGetValue(name, out var text) ? text : throw new FileNotFoundException($"There is no shader source \"{name}\".");

    public static void Add(Assembly assembly)
    {
        foreach (var (name, text) in ReadAll(assembly))
        {
            if (text.StartsWith(Shader.Mark)) Shader.Register(text);
            else if (!Known.TryAdd(name, text))
                throw new ArgumentException($"{assembly.GetName().Name} brings the shader source \"{name}\", which is there already.", nameof(assembly));
        }
    }

    private static Dictionary<string, string> ReadAll(Assembly assembly)
    {
        var found = new Dictionary<string, string>();
        foreach (var name in assembly.GetManifestResourceNames())
        {
            if (!name.StartsWith(Prefix) || !name.EndsWith(End)) continue;
            using var reader = new StreamReader(assembly.GetManifestResourceStream(name)!);
            found[name[Prefix.Length..^End.Length]] = reader.ReadToEnd();
        }
        return found;
    }
}
