using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;

namespace Orvo.Workshop.Carmaking;

/// <summary>The paint catalogue, and the pictures that can be put on a body.</summary>
public static class PaintAssets
{
    private const string Shader = "Brenk/CarShaders/CarPaint";

    /// <summary>A body's paint of one colour and type, without pictures.</summary>
    public static Material Paint(Color color, int type = 0)
    {
        var paint = CarPaintManager.Instance.GetConfig(type)!.materialTemplate!.Copy();
        return paint.Set("_Color", color);
    }

    internal static void Register()
    {
        Assets.Add("CarPainting/CarPaintManager", Catalogue);
        RegisterMaps();
        Assets.AddFolder("vinils", static name => Decals.Vinyl(name) ?? Decals.Gloss(name));
        Assets.AddFolder("textures", name => Decals.Body(name));
    }

    // What the painter lays over every car alike. Trim has meshes and a material of its own, so that all of a painted surface takes paint;
    // and the width of one pixel tells him that a vinyl brings no gloss of its own.
    private static void RegisterMaps()
    {
        foreach (var thing in (string[])["Body", "Rims"])
        {
            Map(thing + "ConstantAlbedo", 0);
            Map(thing + "ConstantMetallic", 255);
            Map(thing + "PaintMask", 255);
        }
        Map("DefaultVinylMetallicSmoothness", 255);

        static void Map(string name, byte value) =>
            Assets.Add($"CarPainting/Textures/{name}",
                () => new Texture(1, 1, [value, value, value, value]) { Name = name, IsColor = name.EndsWith("Albedo") });
    }

    private static CarPaintManager Catalogue() => new()
    {
        allConfigs =
        [
            Type("Gloss", new Material(Shader).Set("_Metallic", 0.12f).Set("_Smoothness", 0.95f).Set("_Flakes", 0)),
            Type("Matte", new Material(Shader).Set("_Metallic", 0.25f).Set("_Smoothness", 0.42f).Set("_ClearCoat", 0.35f).Set("_Flakes", 0)),
            Type("Metallic", new Material(Shader).Set("_Metallic", 0.6f).Set("_Smoothness", 0.93f).Set("_Flakes", 0.45f)),
            Type("Composite", new Material(Shader).Set("_Metallic", 0.35f).Set("_Smoothness", 0.7f).Set("_ClearCoat", 0.8f).Set("_Flakes", 0.8f)
                .Set("_FlakeSize", 6)),
            Type("Chameleon", new Material(Shader).Set("_Metallic", 0.65f).Set("_Smoothness", 0.95f).Set("_Flakes", 0.3f)
                .Set("_ShiftColor", new Color(0.5f, 0.2f, 0.75f, 0.85f))),
            Type("Flakes", new Material(Shader).Set("_Metallic", 0.55f).Set("_Smoothness", 0.95f).Set("_Flakes", 1.6f).Set("_FlakeSize", 2.6f)),
        ],
        _texturePaintedDetails = [.. Enumerable.Range(1, 4)
            .Select(number => new TexturePaintedDetail(TunningType.acsry, CarPaintManager.AccessoryName(number), $"Accessory{number}"))],
    };

    /// <summary>Price, tool and who may wear it are the workshop's, by the paint's name.</summary>
    private static CarPaintConfig Type(string name, Material template)
    {
        var offer = OrvoSettings.Economy.Services.Paints[Enum.Parse<PaintType>(name)];
        return new CarPaintConfig
        {
            name = name,
            localizationKey = name,
            materialTemplate = template,
            costCurrency = Currency.SL,
            paintCost = offer.Body,
            isEquipmentRequired = offer.Tool is not null,
            requaredGarageExtension = offer.Tool.GetValueOrDefault(),
            isPremium = offer.ForMembers,
        };
    }
}
