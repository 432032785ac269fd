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
        var parts = new[] { Compile(ShaderType.VertexShader, head + vertex), Compile(ShaderType.FragmentShader, head + ShaderFiles.Read("Output") + "\n#line 1\n" + fragment) };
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

/// <summary>The shader sources that lie beside this code, by name.</summary>
internal static class ShaderFiles
{
    private const string Prefix = "Shaders.";
    private static readonly Dictionary<string, string> Known = [];

    public static IEnumerable<string> Names => typeof(ShaderFiles).Assembly.GetManifestResourceNames()
        .Where(name => name.StartsWith(Prefix)).Select(name => name[Prefix.Length..].Replace(".glsl", ""));

    public static string Read(string name)
    {
        if (Known.TryGetValue(name, out var text)) return text;
        using var stream = typeof(ShaderFiles).Assembly.GetManifestResourceStream($"{Prefix}{name}.glsl")
            ?? throw new FileNotFoundException($"There is no shader source \"{name}\".");
        using var reader = new StreamReader(stream);
        return Known[name] = reader.ReadToEnd();
    }
}
