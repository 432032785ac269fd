using System.Reflection;

namespace Orvo.Engine.Graphics;

/// <summary>
/// A shader, found by name, and the values it is given. Colours are set as people pick them; the shader gets each value with "Color" in its name as
/// amounts of light, unless it asks for it "as picked".
/// </summary>
public sealed partial class Material(string shader)
{
    private static readonly Dictionary<string, int> Ids = [];
    private readonly Dictionary<int, Vector4> values = [];
    private readonly Dictionary<int, Texture?> textures = [];
    private Shader? kind;

    /// <summary>Values for every material that has none of its own.</summary>
    public static Material Global { get; } = new("");

    public string Name { get; set; } = shader;

    public string Shader { get; private set; } = shader;

    /// <summary>The shader itself, looked up once.</summary>
    internal Shader Kind => kind ??= Graphics.Shader.Find(Shader);

    /// <summary>Grows with every change.</summary>
    public int Version { get; private set; }

    /// <summary>Brings the shaders that an assembly embeds as "Shaders.NAME.glsl"; a shader of a known name replaces the earlier one.</summary>
    public static void AddShaders(Assembly assembly) => ShaderFiles.Add(assembly);

    /// <summary>Whether a shader of this name was written.</summary>
    public static bool Exists(string shader) => Graphics.Shader.Exists(shader);

    /// <summary>A number that stands for a property's name and is quicker to use again and again.</summary>
    public static int Id(string property)
    {
        lock (Ids)
        {
            if (!Ids.TryGetValue(property, out var id)) Ids[property] = id = Ids.Count;
            return id;
        }
    }

    public bool Has(string name) => values.ContainsKey(Id(name)) || textures.ContainsKey(Id(name));

    public float GetFloat(string name, float fallback = 0) => values.TryGetValue(Id(name), out var value) ? value.X : fallback;
    public Vector4 GetVector(string name) => values.GetValueOrDefault(Id(name));
    public Texture? GetTexture(string name) => textures.GetValueOrDefault(Id(name));

    public Color GetColor(string name)
    {
        var v = values.TryGetValue(Id(name), out var found) ? found : Vector4.One;
        return new Color(v.X, v.Y, v.Z, v.W);
    }

    public Material Set(string name, float value) => Set(Id(name), value);
    public Material Set(string name, Vector4 value) => Set(Id(name), value);
    public Material Set(string name, Color value) => Set(Id(name), value);
    public Material Set(string name, Texture? value) => Set(Id(name), value);
    public Material Set(int id, float value) => Set(id, new Vector4(value, 0, 0, 0));
    public Material Set(int id, Color value) => Set(id, new Vector4(value.R, value.G, value.B, value.A));

    public Material Set(int id, Vector4 value)
    {
        if (values.TryGetValue(id, out var old) && old == value) return this;
        values[id] = value;
        Version++;
        return this;
    }

    public Material Set(int id, Texture? value)
    {
        if (textures.TryGetValue(id, out var old) && old == value) return this;
        textures[id] = value;
        Version++;
        return this;
    }

    /// <summary>Removes a value, so that the global one counts again, or else the shader's own.</summary>
    public void Forget(string name)
    {
        if (values.Remove(Id(name))) Version++;
    }

    /// <summary>Repeats a picture this often across the surface.</summary>
    public Material SetScale(string texture, Vector2 scale)
    {
        var (_, offset) = Placement(texture);
        return Set(texture + "_ST", new Vector4(scale, offset.X, offset.Y));
    }

    /// <summary>Shifts a picture across the surface, in its own widths and heights.</summary>
    public Material SetOffset(string texture, Vector2 offset)
    {
        var (scale, _) = Placement(texture);
        return Set(texture + "_ST", new Vector4(scale, offset.X, offset.Y));
    }

    public Vector2 GetOffset(string texture) => Placement(texture).Offset;

    /// <summary>Draws with another shader from now on. All values stay; those that it does not know have no effect.</summary>
    public void ChangeShader(string name)
    {
        if (Shader == name) return;
        Shader = name;
        kind = null;
        Version++;
    }

    public Material Copy()
    {
        var copy = new Material(Shader) { Name = Name };
        copy.CopyFrom(this);
        return copy;
    }

    /// <summary>Takes over the other material's values and pictures in place of all its own.</summary>
    public void CopyFrom(Material other)
    {
        if (other == this) return;
        values.Clear();
        textures.Clear();
        foreach (var (id, value) in other.values) values[id] = value;
        foreach (var (id, value) in other.textures) textures[id] = value;
        Version++;
    }

    private (Vector2 Scale, Vector2 Offset) Placement(string texture) =>
        values.TryGetValue(Id(texture + "_ST"), out var place)
            ? (new Vector2(place.X, place.Y), new Vector2(place.Z, place.W))
            : (Vector2.One, Vector2.Zero);
}
