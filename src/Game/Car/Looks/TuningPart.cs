using Orvo.Game.Base;

namespace Orvo.Game.Car.Looks;

/// <summary>One part of a car in one level of detail: its meshes, what rides on it and how it opens. The car builders make objects of it.</summary>
public class TuningPart
{
    /// <summary>Name of the object made for the part.</summary>
    public string TuningPointName = "";

    /// <summary>Drawn with the body's paint.</summary>
    public Mesh[] PaintableMeshes = [];
    /// <summary>Drawn with the windows' glass.</summary>
    public Mesh[] WindowsMeshes = [];
    /// <summary>Drawn with materials of their own.</summary>
    public Mesh[] OtherMeshes = [];
    /// <summary>For these meshes, the places of their materials in the list below; <see cref="MaterialOf"/> reads them.</summary>
    public int[] OtherMeshesMaterialIndices = [];
    public Material[] OtherMeshesMaterials = [];

    /// <summary>The first pose places the controller of the part's exhausts.</summary>
    public TRS[] ExhaustControllers = [];
    public TRS[] Exhausts = [];
    public TRS[] Plates = [];

    /// <summary>The glasses of mirrors, with their width and height; they look to where the driver sits.</summary>
    public TRS[] Mirrors = [];
    public LightConfig[] LightConfigs = [];
    public TRS TRS = new();

    /// <summary>How the part opens. It does so only with <see cref="UseTRSDelta"/>.</summary>
    public TRSDelta? TRSDelta;
    public bool UseTRSDelta;

    /// <summary>The plates ride on the moving part with this payload tag.</summary>
    public string plateParentTag = "";
    /// <summary>Whether the template of this path stands on the part, in this pose. No car of the game has one.</summary>
    public bool UsePayloadPrefab;
    public string PayloadPrefabPath = "";
    public TRS PayloadPrefabTRS = new();
    public List<TuningPart> ChildParts = [];

    /// <summary>What one of the other meshes is drawn with. Where there are fewer materials than meshes, the last meshes share one.</summary>
    public Material MaterialOf(int otherMesh) => OtherMeshesMaterials[OtherMeshesMaterialIndices[Math.Min(otherMesh, OtherMeshesMaterials.Length - 1)]];
}
