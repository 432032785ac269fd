using Orvo.Game.Data;

namespace Orvo.Game.Shell.Settings;

/// <summary>Draws some of a scene's materials with simpler shaders for those who chose low detail. A change counts from the next scene on.</summary>
public sealed class SimpleShader : Component
{
    private static SimpleShader? known;

    public static SimpleShader? instance => known.Alive();

    public List<SimpleMaterials> materialsForSimpleShader { get; set; } = [];

    public void UpdateShaders()
    {
        var isSimple = Store.Main.GetInt(SettingKeys.SimpleShader) == 1;
        foreach (var entry in materialsForSimpleShader) entry.material?.ChangeShader(isSimple ? entry.simpleShader : entry.hardShader);
    }

    protected override void OnWake()
    {
        known = this;
        UpdateShaders();
    }

    protected override void OnDestroyed()
    {
        if (known == this) known = null;
    }

    /// <summary>A material and the two shaders it can have.</summary>
    public sealed class SimpleMaterials
    {
        public Material? material;
        public string simpleShader = "Mobile/Diffuse";
        public string hardShader = "Standard";
    }
}
