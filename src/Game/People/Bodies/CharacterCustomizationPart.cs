using System.Globalization;
using Orvo.Contract;
using Orvo.Game.Data;

namespace Orvo.Game.People.Bodies;

/// <summary>What one list of an item's triangles is painted with.</summary>
public class MaterialData
{
    public OrvoDatabase.MaterialType Type;
    public Material Material = null!;

    /// <summary>The atlas whose cells an item with pictures can show.</summary>
    public string atlas = "";
    /// <summary>How far the atlas moves from one cell to the next; 1 is its whole width or height.</summary>
    public float textureOffset = 1.43f;
    public int textureColumnCount = 7;
}

/// <summary>
/// The shape of a catalogue item on the common skeleton. Loaded by path: "Visuals/Male/Body/Shirt/13", or "Visuals/Male/Hair/Default".
/// Red, green, blue and alpha of the mesh's vertex colours say where "_Color1" to "_Color4" of its materials lie.
/// None of the game's own items sets <see cref="usePrefab"/>, <see cref="IsDecal"/>, <see cref="CombinePainting"/> or <see cref="NeedOverrideBodyColor"/>.
/// </summary>
public class CharacterCustomizationPart
{
    /// <summary>The last part of the path: the item's number, or Default.</summary>
    public string Name = "Default";

    /// <summary>Moves with the bones of the body. It has one list of triangles for each of the <see cref="MaterialDatas"/>.</summary>
    public Mesh? Mesh;

    /// <summary>The mesh as seen from afar.</summary>
    public DetailLevel[] Levels = [];

    /// <summary>With <see cref="ChangingMesh"/> the shape depends on what is worn in this place. Keys of <see cref="Meshes"/>: "Shirt_13".</summary>
    public SkinPartType CheckedType = SkinPartType.Default;
    public bool ChangingMesh;
    public Dictionary<string, Mesh> Meshes = [];

    /// <summary>Those of <see cref="Meshes"/> as seen from afar.</summary>
    public Dictionary<Mesh, DetailLevel[]> LevelsOf = [];

    /// <summary>The item is an object of its own at the body's pivot for <see cref="referencePart"/>, made from this template.</summary>
    public bool usePrefab;
    public SkinPartType referencePart;
    /// <summary>The name of that template.</summary>
    public string referenceSkinPart = "";
    public Vector3 referenceSkinPartLocalPoint;

    public List<MaterialData> MaterialDatas = [];

    /// <summary>The item has no mesh: it is a picture on what is worn in another place.</summary>
    public bool IsDecal;
    public Texture? DecalMap;
    public Texture? DecalMetallicMap;
    public SkinPartType TargetDecalType;

    /// <summary>One colour change paints solid and see-through materials together.</summary>
    public bool CombinePainting;

    /// <summary>How thick the sleeves are on which the avatar's hands may rest: 0 for short sleeves, then from thin to thick.</summary>
    public int Thickness;

    /// <summary>Too tall for a car with a roof: the stock hair takes its place there.</summary>
    public bool NeedReplaceToDefault;

    /// <summary>Replaced by <see cref="Custom"/> while its owner sits.</summary>
    public bool NeedReplaceWhenDriverToCustom;
    public CharacterCustomizationPart? Custom;
    /// <summary>While the item is worn, the whole skin has the <see cref="OverrideBodyColor"/>.</summary>
    public bool NeedOverrideBodyColor;
    public Color OverrideBodyColor = Color.White;

    public int Id => int.TryParse(Name, NumberStyles.None, CultureInfo.InvariantCulture, out var id) ? id : 0;

    /// <summary>Where in <see cref="MaterialDatas"/> the materials of a type stand; false when the item has none.</summary>
    public bool GetMaterialIds(OrvoDatabase.MaterialType type, out List<int> ids)
    {
        ids = [.. Enumerable.Range(0, MaterialDatas.Count).Where(i => MaterialDatas[i].Type == type)];
        return ids.Count > 0;
    }

    public Mesh? GetMesh() => Mesh;

    public Mesh? GetMesh(SkinPartGroup group, int id) => Meshes.GetValueOrDefault($"{group}_{id}") ?? Mesh;
}
