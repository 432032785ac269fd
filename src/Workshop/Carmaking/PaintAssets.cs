using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;

namespace Orvo.Workshop.Carmaking;

/// <summary>The paint catalogue, and the pictures that can be put on a body.</summary>
public static class PaintAssets
{
    private const string Shader = "Brenk/CarShaders/CarPaint";

    /// <summary>Pixels of a grain's picture; CarPaint.glsl has the same number.</summary>
    private const int GrainSide = 128;

    internal static void Register()
    {
        Assets.Add("CarPainting/CarPaintManager", Catalogue);
        RegisterMaps();
        Assets.AddFolder("vinils", static name => Decals.Vinyl(name) ?? Decals.Gloss(name));
        Assets.AddFolder("textures", static name => Decals.Body(name) ?? Decals.Gloss(name));
    }

    // Maps that the painter lays over every car. Trim has meshes and a material of its own, so all of a painted surface takes paint.
    // A gloss map that is one pixel wide says that a vinyl has no gloss of its own.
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
        // In the order of PaintType, whose numbers cars use.
        allConfigs =
        [
            Type("Gloss", new Material(Shader).Set("_Metallic", 0.12f).Set("_Smoothness", 0.95f)),
            Type("Matte", new Material(Shader).Set("_Metallic", 0).Set("_Smoothness", 0.35f).Set("_ClearCoat", 0.2f)),
            Type("Metallic", new Material(Shader).Set("_Metallic", 0.9f).Set("_Smoothness", 0.93f)),
            Type("Composite", Grained(Carbon, 0.105f, 0.7f, 0).Set("_Metallic", 0.2f).Set("_Smoothness", 0.9f)),
            Type("Chameleon", new Material(Shader).Set("_Metallic", 0.5f).Set("_Smoothness", 0.95f)
                .Set("_ShiftColor", new Color(0.5f, 0.2f, 0.75f, 0.85f))),
            Type("Flakes", Grained(Flakes, 0.22f, 0, 0.8f).Set("_Metallic", 0.4f).Set("_Smoothness", 0.95f)),
        ],
        _texturePaintedDetails = [.. Enumerable.Range(1, 4)
            .Select(number => new TexturePaintedDetail(TunningType.acsry, CarPaintManager.AccessoryName(number), $"Accessory{number}"))],
    };

    /// <param name="size">Metres that the picture covers.</param>
    private static Material Grained(Texture picture, float size, float strength, float glitter) =>
        new Material(Shader).Set("_GrainMap", picture).Set("_GrainSize", size).Set("_Grain", strength).Set("_Glitter", glitter);

    /// <summary>Metal leaf: where each flake lies, and at which angle.</summary>
    private static Texture Flakes { get; } = Grain("Flakes", static (_, _, dice) => new Color(dice.NextSingle(), dice.NextSingle(), dice.NextSingle()));

    /// <summary>A twill of carbon: each thread goes over two others and under two, a step further on in each row.</summary>
    private static Texture Carbon { get; } = Grain("Carbon", static (x, y, _) =>
    {
        const int Thread = GrainSide / 4;
        var isAlong = ((x / Thread - y / Thread) & 3) < 2;
        var across = ((isAlong ? x : y) % Thread + 0.5f) / Thread * 2 - 1;
        return new Color(1 - 0.55f * across * across, isAlong ? 1 : 0, 0);
    });

    private static Texture Grain(string name, Func<int, int, Random, Color> look)
    {
        var (pixels, dice) = (new byte[GrainSide * GrainSide * 4], new Random(5));
        for (var i = 0; i < GrainSide * GrainSide; i++)
        {
            var color = look(i % GrainSide, i / GrainSide, dice);
            (pixels[i * 4], pixels[i * 4 + 1], pixels[i * 4 + 2], pixels[i * 4 + 3]) = ((byte)(color.R * 255), (byte)(color.G * 255), (byte)(color.B * 255), 255);
        }
        return new Texture(GrainSide, GrainSide, pixels) { Name = name, IsColor = false };
    }

    /// <summary>Price, tool and whether it is for members come from the economy's table, by the paint's name.</summary>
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
