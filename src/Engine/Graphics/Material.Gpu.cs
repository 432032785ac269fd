using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

public sealed partial class Material
{
    private static int count;
    private readonly GpuName block = new(GpuKind.Buffer);
    private Shader? resolved;
    private int resolvedVersion = -1;
    private int resolvedGlobals = -1;

    /// <summary>Tells materials apart when things to draw are sorted.</summary>
    internal int Number { get; } = Interlocked.Increment(ref count);

    /// <summary>One bit for each of the shader's textures that this material has.</summary>
    internal int TextureBits { get; private set; }

    /// <summary>One bit for each of the shader's textures that shows only in the dark.</summary>
    internal int NightBits { get; private set; }

    /// <summary>Whether it is so smooth or metallic that highlights and reflections show on it.</summary>
    internal bool IsGlossy { get; private set; }

    /// <summary>Whether one of its pictures is a <see cref="RenderTexture"/>.</summary>
    internal bool ShowsDrawings { get; private set; }

    /// <summary>Its pictures in the order of the shader's textures; null where it has none.</summary>
    internal Texture?[] Pictures { get; private set; } = [];

    /// <summary>Looks up all values and uploads them, if any has changed. Answers the shader.</summary>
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

        if (Pictures.Length != shader.Textures.Length) Pictures = new Texture?[shader.Textures.Length];
        TextureBits = NightBits = 0;
        for (var i = 0; i < Pictures.Length; i++)
        {
            var id = Id(shader.Textures[i]);
            Pictures[i] = textures.GetValueOrDefault(id) ?? Global.textures.GetValueOrDefault(id);
            if (Pictures[i] is not null) TextureBits |= 1 << i;
            if (Pictures[i] is not null && shader.Textures[i] == "_MetallicGlossMap") IsGlossy = true;
            if (shader.Textures[i] == "_EmissionMap" && (shader.GlowsByNight || GetFloat("_ByNight") == 1)) NightBits |= 1 << i;
        }
        ShowsDrawings = Array.Exists(Pictures, static texture => texture is RenderTexture);
        resolvedVersion = Version;
        resolvedGlobals = Global.Version;
        return resolved = shader;
    }

    internal void Bind()
    {
        Renderer.Gl.BindBufferBase(BufferTargetARB.UniformBuffer, Units.SurfaceBlock, block.Id);
        for (var i = 0; i < Pictures.Length; i++)
        {
            if (Pictures[i] is not { } texture) continue;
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
