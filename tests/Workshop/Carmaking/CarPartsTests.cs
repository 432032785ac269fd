using Orvo.Contract;
using Orvo.Engine.Audio;
using Orvo.Engine.Graphics;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Workshop.Carmaking;
using static Orvo.Game.Car.Driving.Tarvo_Light.LightType;

namespace Orvo.Tests.Workshop.Carmaking;

/// <summary>What the game relies on when it puts a car together from its configuration.</summary>
public sealed class CarPartsTests : WholeGame
{
    private static readonly string[] Points =
        ["Base", "_Kit_", "_Front_", "_Rear_", "_Hood_", "_Roof_", "_Side_", "_Spoiler_", "_HL_", "_RL_", "_FWing_", "_RWing_", "_Mirrors_"];

    /// <summary>The kind of the parts at each of these points, as the shop calls it.</summary>
    internal static readonly TunningType[] Kinds =
    [
        TunningType.acsry, TunningType.bKit, TunningType.bFront, TunningType.bBack, TunningType.bHood, TunningType.roof, TunningType.bSide,
        TunningType.splr, TunningType.hLights, TunningType.rLights, TunningType.fWing, TunningType.rWing, TunningType.mirrors,
    ];

    private static readonly string[] RimGroups = ["Common", "LowRider", "Razvarki", "Muscle", "Speener"];

    private static readonly EconomyTables Shop = EconomyTables.Load(ContentFolder.Path);

    public static TheoryData<string> Cars => [.. CarWorkshop.Cars.Select(car => car.Id)];

    [Theory]
    [MemberData(nameof(Cars))]
    public void Every_part_can_be_mounted_on_its_car(string id)
    {
        var config = Config(id);
        Assert.Equal((id, true), (config.CarName, config.IsTuningScriptableObjectsCreated));
        Assert.Equal(Points, config.tuningPointConfigs.Select(point => point.Name));
        // The points by number: 1 is the kit, 2 the front, 3 the rear, 8 the headlights, 9 the rear lights.
        foreach (var paths in new[] { config.TuningPartsPaths!, config.TuningPartsPathsLOD! })
            for (var point = 1; point < Points.Length; point++)
                foreach (var path in paths[point].Where(path => path.Length > 0))
                {
                    var part = Part(path);
                    Assert.Equal(Points[point], part.TuningPointName);
                    Assert.False(part.UseTRSDelta && point == 1, $"{path} moves as a whole.");
                    var all = part.ChildParts.Prepend(part).ToList();
                    Assert.All(all, piece => CheckPiece(path, piece));
                    // Some cars have no plate in front.
                    Assert.True(all.Sum(piece => piece.Plates.Length) is var plates
                        && (point switch { 1 => plates is 1 or 2, 2 => plates < 2, 3 => plates == 1, _ => plates == 0 }), $"{path} has {plates} plates.");
                    var lamps = all.SelectMany(piece => piece.LightConfigs).Select(light => light.lightType).ToHashSet();
                    if (point is 1 or 8) Assert.Empty(new[] { HeadLight, HighBeamHeadLight }.Except(lamps));
                    // Lamps that hide cannot blink.
                    if (point is 8 && !part.UseTRSDelta) Assert.Contains(Indicator, lamps);
                    if (point is 1 or 9) Assert.Empty(new[] { BrakeLight, ReverseLight, Indicator }.Except(lamps));
                }
    }

    [Fact]
    public void Lamps_behind_yellow_glass_throw_yellow_light()
    {
        var (config, stock) = (Config("HALVREN_PIM"), FittedParts.Stock);
        // Point 8 is that of the headlights.
        var (white, yellow) = (config.HeadlightsColorOf(stock), config.HeadlightsColorOf(stock.With(8, 2)));
        Assert.Equal((true, true), (white.B > 0.7f * white.R, yellow.B < 0.4f * yellow.R));
        // A kit brings lamps of its own.
        Assert.Equal(white, config.HeadlightsColorOf(stock.With(8, 2).With(1, 1)));
    }

    [Theory]
    [MemberData(nameof(Cars))]
    public void Everything_that_a_whole_car_needs_is_there(string id)
    {
        var config = Config(id);
        Assert.Equal(config.bodyKitConfigs.Count, config.CollidersPaths!.Length);
        Assert.All(config.CollidersPaths.Concat(config.vfxMeshesPaths!), path => Assert.NotEmpty(Part(path).PaintableMeshes));
        Assert.All([config.PlaceholderPath!, $"Placeholders/{id}_Placeholder"],
            path => Assert.Same(CarMaterials.Placeholder, Part(path).OtherMeshesMaterials[0]));
        Assert.NotNull(Template.Create(config.InternalDashboardPath!));
        var engine = Template.Create<Tarvo_RES_camera>(config.EngineSoundPath!)!;
        Assert.All([engine.exteriorSounds, engine.interiorSounds], voice => Assert.True(Sound.Exists(voice.Get<EngineSound>()!._engineEventReference)));
        // Right before left, front before rear.
        Assert.Equal([(1, 1), (-1, 1), (1, -1), (-1, -1)], config.wheels.Select(wheel => (MathF.Sign(wheel!.position.x), MathF.Sign(wheel.position.z))));
    }

    [Fact]
    public void All_that_the_shop_sells_can_be_seen_on_a_car()
    {
        Assert.Empty(Shop.TuningItems.Values.Where(item => !IsThere(item)).Select(item => item.Id));
        // Nor does a car have parts that nobody can buy.
        foreach (var car in CarWorkshop.Cars)
            for (var point = 1; point < Points.Length; point++)
                Assert.Equal(Config(car.Id).TuningPartsPaths![point].Length,
                    Shop.TuningItems.Values.Count(item => item.Car == car.Id && item.Kind == Kinds[point].ToString()));
    }

    [Fact]
    public void Paints_have_the_numbers_that_players_cars_are_stored_with()
    {
        Assert.Equal(Enum.GetNames<PaintType>(), CarPaintManager.Instance.allConfigs.Select(paint => paint.name));
        // The painter tells by this width that a vinyl has no gloss of its own.
        Assert.Equal(1, AssetsLoader.LoadAsset<Texture>("CarPainting/Textures/DefaultVinylMetallicSmoothness")!.Width);
        foreach (var map in new[] { "ConstantAlbedo", "ConstantMetallic", "PaintMask" })
            Assert.All(["Body", "Rims"], thing => Assert.NotNull(AssetsLoader.LoadAsset<Texture>($"CarPainting/Textures/{thing}{map}")));
    }

    private static CarConfig Config(string id) => CarConfig.Parse(AssetsLoader.LoadAsset<string>("CarConfigs/" + id))!;

    private static TuningPart Part(string path) => AssetsLoader.LoadAsset<TuningPart>(path) ?? throw new InvalidOperationException(path + " is missing.");

    private static void CheckPiece(string path, TuningPart piece)
    {
        // Cars are drawn together by material, so all must share the same ones.
        Assert.All(piece.OtherMeshesMaterials, material => Assert.Contains(material, CarMaterials.Others));
        Assert.Equal(Enumerable.Range(0, piece.OtherMeshes.Length), piece.OtherMeshesMaterialIndices);
        // A corner that faces nowhere glows white.
        Assert.All(piece.OtherMeshes, mesh => Assert.DoesNotContain(mesh.Normals, static normal => float.IsNaN(normal.X)));
        Assert.Equal(piece.Exhausts.Length > 0, piece.ExhaustControllers.Length > 0);
        Assert.All(piece.Exhausts.Concat(piece.ExhaustControllers), pose => Assert.True(pose.Forward.Z < -0.9f, $"An exhaust of {path} blows into the car."));
        if (piece.UseTRSDelta)
        {
            Assert.Equal((piece.TRS.position, piece.TRS.rotation), (piece.TRSDelta!.start.position, piece.TRSDelta.start.rotation));
            Assert.NotEqual(piece.TRSDelta.start.rotation, piece.TRSDelta.end.rotation);
            Assert.Equal(piece.TuningPointName == "_Hood_" ? "Hood" : "HL", piece.TRSDelta.tag);
        }
        else
        {
            Assert.Equal((default, Quaternion.Identity), (piece.TRS.position, (Quaternion)piece.TRS.rotation));
        }
    }

    private static bool IsThere(TuningOffer item)
    {
        var words = item.Id.Split('_');
        var (group, number) = (int.Parse(words[^2]), int.Parse(words[^1]));
        var name = Shop.Tuning.Shared.GetValueOrDefault(item.Kind)?.ElementAtOrDefault(group)?.Name;
        return Enum.Parse<TunningType>(item.Kind) switch
        {
            TunningType.discs when number == 0 && group == 0 => true,
            TunningType.discs => Template.Exists($"rims/{RimGroups.ElementAtOrDefault(Math.Max(0, group - 2))}/Rim_{number:00}"),
            TunningType.tires =>
                Enum.IsDefined((TyreKind)number) && Enumerable.Range(0, 4).All(step => Template.Exists($"tires/{(TyreKind)number}/Tire_{step:00}")),
            TunningType.labels => number == 0 || AssetsLoader.LoadAsset<Texture>($"tires/labels/Label_{number:00}_AT") is not null
                && AssetsLoader.LoadAsset<Texture>($"tires/labels/Label_{number:00}_N") is not null,
            TunningType.gls => number < 4,
            TunningType.tex => AssetsLoader.LoadAsset<Texture>($"textures/{name}/{name}_{number:00}") is not null,
            TunningType.vnl => AssetsLoader.LoadAsset<Texture>($"vinils/{name}/{name}_{number:00}") is { } vinyl
                // The painter takes a vinyl without a gloss of its own for plain paint.
                && HasColors(vinyl) == AssetsLoader.LoadAsset<Texture>($"vinils/{name}/{name}_{number:00}{CarMaterialsDrawer.GlossEnd}") is not null,
            TunningType.acsry => number < Config(item.Car!).accessoriesPoints.Count,
            var kind => number < Config(item.Car!).TuningPartsPaths![Array.IndexOf(Kinds, kind)].Length,
        };
    }

    private static bool HasColors(Texture picture)
    {
        for (var at = 0; at < picture.Pixels!.Length; at += 4)
            if (picture.Pixels[at + 3] == 255 && picture.Pixels.AsSpan(at, 3).IndexOfAnyExcept((byte)255) >= 0) return true;
        return false;
    }
}
