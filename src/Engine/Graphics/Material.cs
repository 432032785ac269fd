namespace Orvo.Engine.Graphics;

/// <summary>A shader, found by name, and the values it is given.</summary>
public sealed partial class Material(string shader)
{
    private readonly Dictionary<string, float> floats = [];
    private readonly Dictionary<string, Vector4> vectors = [];
    private readonly Dictionary<string, Texture?> textures = [];

    public string Name { get; set; } = shader;

    public string Shader { get; private set; } = shader;

    /// <summary>Grows with every change.</summary>
    public int Version { get; private set; }

    public float GetFloat(string name, float fallback = 0) => floats.GetValueOrDefault(name, fallback);
    public Vector4 GetVector(string name) => vectors.GetValueOrDefault(name);
    public Texture? GetTexture(string name) => textures.GetValueOrDefault(name);

    public Color GetColor(string name)
    {
        var v = vectors.TryGetValue(name, out var found) ? found : Vector4.One;
        return new Color(v.X, v.Y, v.Z, v.W);
    }

    public Material Set(string name, float value)
    {
        floats[name] = value;
        Version++;
        return this;
    }

    public Material Set(string name, Vector4 value)
    {
        vectors[name] = value;
        Version++;
        return this;
    }

    public Material Set(string name, Color value) => Set(name, new Vector4(value.R, value.G, value.B, value.A));

    public Material Set(string name, Texture? value)
    {
        textures[name] = value;
        Version++;
        return this;
    }

    /// <summary>Draws with another shader; values that both know stay.</summary>
    public void ChangeShader(string name)
    {
        Shader = name;
        Version++;
    }

    public Material Copy()
    {
        var copy = new Material(Shader) { Name = Name };
        copy.CopyFrom(this);
        return copy;
    }

    public void CopyFrom(Material other)
    {
        foreach (var (name, value) in other.floats) floats[name] = value;
        foreach (var (name, value) in other.vectors) vectors[name] = value;
        foreach (var (name, value) in other.textures) textures[name] = value;
        Version++;
    }
}
