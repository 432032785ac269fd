using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

public sealed partial class Material
{
    private static int count;
    private readonly GpuName block = new(GpuKind.Buffer);
    private Shader? resolved;
    private int resolvedVersion = -1;
    private int resolvedGlobals = -1;
    private Texture?[] bound = [];

    /// <summary>Tells materials apart when things to draw are sorted.</summary>
    internal int Number { get; } = Interlocked.Increment(ref count);

    /// <summary>One bit for each of the shader's textures that this material has.</summary>
    internal int TextureBits { get; private set; }

    /// <summary>The textures among them that show only in the dark.</summary>
    internal int NightBits { get; private set; }

    internal bool IsGlossy { get; private set; }

    /// <summary>Whether one of its pictures was drawn by the card.</summary>
    internal bool ShowsDrawings { get; private set; }

    /// <summary>Its pictures in the shader's order.</summary>
    internal Texture?[] Pictures => bound;

    /// <summary>The shader, with all values looked up and uploaded.</summary>
    internal Shader Prepare()
    {
        if (resolved is not null && resolvedVersion == Version && resolvedGlobals == Global.Version) return resolved;
        var shader = Kind;
        Span<float> data = stackalloc float[shader.BlockSize / 4];
        IsGlossy = false;
        foreach (var property in shader.Properties)
        {
            var value = Find(property);
            if (property.Name is "_Smoothness" && value.X > 0.35f || property.Name is "_Metallic" && value.X > 0) IsGlossy = true;
            for (var i = 0; i < property.Parts; i++) data[property.Offset + i] = value[i];
        }
        Renderer.Gl.BindBuffer(BufferTargetARB.UniformBuffer, block.Id);
        Renderer.Gl.BufferData<float>(BufferTargetARB.UniformBuffer, data, BufferUsageARB.DynamicDraw);

        if (bound.Length != shader.Textures.Length) bound = new Texture?[shader.Textures.Length];
        TextureBits = NightBits = 0;
        for (var i = 0; i < bound.Length; i++)
        {
            var id = Id(shader.Textures[i]);
            bound[i] = textures.GetValueOrDefault(id) ?? Global.textures.GetValueOrDefault(id);
            if (bound[i] is not null) TextureBits |= 1 << i;
            if (bound[i] is not null && shader.Textures[i] == "_MetallicGlossMap") IsGlossy = true;
            if (shader.Textures[i] == "_EmissionMap" && (shader.GlowsByNight || GetFloat("_ByNight") == 1)) NightBits |= 1 << i;
        }
        ShowsDrawings = Array.Exists(bound, static texture => texture is RenderTexture);
        resolvedVersion = Version;
        resolvedGlobals = Global.Version;
        return resolved = shader;
    }

    internal void Bind()
    {
        Renderer.Gl.BindBufferBase(BufferTargetARB.UniformBuffer, Units.SurfaceBlock, block.Id);
        for (var i = 0; i < bound.Length; i++)
        {
            if (bound[i] is not { } texture) continue;
            Renderer.Bind(i, texture);
            texture.Coarsen();
        }
    }

    private Vector4 Find(in Property property)
    {
        var id = Id(property.Name);
        if (!values.TryGetValue(id, out var value) && !Global.values.TryGetValue(id, out value)) value = property.First;
        return property.IsColor ? new Color(value.X, value.Y, value.Z, value.W).ToLinear() : value;
    }
}
