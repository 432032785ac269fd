/*
 * Builds one shared material for each kind of skin, hair, eye and cloth, and pairs it with the
 * settings an item's mesh needs. PeopleWorkshop calls Of for each stuff of an item that it loads
 * or makes, so items of the same stuff are given the same Material instance. The three skins also
 * go straight into the body configs, keyed by brightness. Colours are set here only for the eye.
 */
using Orvo.Game.People.Bodies;
using MaterialType = Orvo.Game.Data.OrvoDatabase.MaterialType;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>What people and clothes are made of, before anybody gives them colours.</summary>
internal static class PeopleMaterials
{
    /// <summary>
    /// Of gives this one for skin whatever the brightness; the dark and pale ones are reached only
    /// through the map in the body config.
    /// </summary>
    public static readonly Material Skin = new Material("Avatar/Skin") { Name = "Skin" }.Set("_Smoothness", 0.3f);
    public static readonly Material DarkSkin = new Material("Avatar/Skin") { Name = "Dark skin" }.Set("_Smoothness", 0.42f);
    public static readonly Material PaleSkin = new Material("Avatar/Skin") { Name = "Pale skin" }.Set("_Smoothness", 0.28f);
    // "_Thread" is the number by which the shader knows the kind of cloth.
    private static readonly Material Cloth = new Material("Avatar/Cloth") { Name = "Cloth" }.Set("_Smoothness", 0.2f);
    /// <summary>
    /// The thread numbers must stay distinct and match the shader: 1 denim, 2 wool, 3 nylon, 4
    /// leather. Plain cloth and silk set none.
    /// </summary>
    private static readonly Material Leather = new Material("Avatar/Sheen") { Name = "Leather" }.Set("_Smoothness", 0.56f).Set("_Thread", 4);
    private static readonly Material Denim = new Material("Avatar/Cloth") { Name = "Denim" }.Set("_Smoothness", 0.12f).Set("_Thread", 1);
    private static readonly Material Wool = new Material("Avatar/Cloth") { Name = "Wool" }.Set("_Smoothness", 0).Set("_Thread", 2);
    private static readonly Material Silk = new Material("Avatar/Sheen") { Name = "Silk" }.Set("_Smoothness", 0.4f).Set("_Metallic", 0.3f);
    private static readonly Material Nylon = new Material("Avatar/Sheen") { Name = "Nylon" }.Set("_Smoothness", 0.4f).Set("_Thread", 3);
    private static readonly Material Clear = new Material("Avatar/Clear") { Name = "Clear" }.Set("_Smoothness", 0.95f);
    private static readonly Material Shell = new Material("Avatar/Shell") { Name = "Shell" }.Set("_Smoothness", 0.82f);
    private static readonly Material Hair = new Material("Avatar/Hair") { Name = "Hair" }.Set("_Smoothness", 0.3f);

    // The colours of the white, the pupil, the lashes and the wet corner. The iris counts as skin, whose colours come with the face.
    private static readonly Material Eye = new Material("Avatar/Eye") { Name = "Eye" }.Set("_Smoothness", 0.85f)
        .Set("_Color1", Color.Hex("#EBE5DE")).Set("_Color2", Color.Hex("#0E0C0D")).Set("_Color3", Color.Hex("#1B1412")).Set("_Color4", Color.Hex("#D98C80"));

    /// <summary>
    /// Built on first use and then kept, unlike the fields above, so the sheet of prints is not
    /// asked for until something printed needs it.
    /// </summary>
    private static Material Print => field ??= new Material("Avatar/Cloth") { Name = "Print" }.Set("_Smoothness", 0.3f).Set("_MainTex", ShirtPrints.Sheet);

    /// <summary>
    /// The inner switch serves the opaque cloths, which differ only in their material. A stuff
    /// named in neither switch becomes plain opaque cloth instead of failing, so a new kind that is
    /// transparent or textured needs its own outer arm. For prints, the offset is the width of one
    /// column as a share of the sheet: 4 columns would give 0.25.
    /// </summary>
    public static MaterialData Of(Stuff stuff) => stuff switch
    {
        Stuff.Skin => new MaterialData { Type = MaterialType.Skin, Material = Skin },
        Stuff.Clear => new MaterialData { Type = MaterialType.Transparent, Material = Clear },
        Stuff.Hair => new MaterialData { Type = MaterialType.Opaque, Material = Hair },
        Stuff.Shell => new MaterialData { Type = MaterialType.Opaque, Material = Shell },
        Stuff.Eye => new MaterialData { Type = MaterialType.Texture, Material = Eye },
        Stuff.Print => new MaterialData
        {
            Type = MaterialType.Texture,
            Material = Print,
            atlas = ShirtPrints.Atlas,
            textureColumnCount = ShirtPrints.Columns,
            textureOffset = 1f / ShirtPrints.Columns,
        },
        _ => new MaterialData
        {
            Type = MaterialType.Opaque,
            Material = stuff switch
            {
                Stuff.Leather => Leather,
                Stuff.Denim => Denim,
                Stuff.Wool => Wool,
                Stuff.Silk => Silk,
                Stuff.Nylon => Nylon,
                _ => Cloth,
            },
        },
    };
}
