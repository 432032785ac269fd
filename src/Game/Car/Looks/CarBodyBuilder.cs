using Orvo.Game.Base;
using Orvo.Game.Car.Dashboards;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Performance;

namespace Orvo.Game.Car.Looks;

/// <summary>Puts a car's body together out of its parts, and mounts what every body has: instruments, engine, effects.</summary>
internal static class CarBodyBuilder
{
    private const string UsualEngine = "EngineSoundBase";

    // Out of sight while it is put together.
    private static readonly Vector3 Workbench = new(0, -2000, 0);

    /// <summary>Milliseconds after which the rest is left to the next frame.</summary>
    private const double LongestWork = 1.5;

    /// <summary>Builds a body. Without <paramref name="useAsync"/> this never waits, so that its task is done when it returns.</summary>
    /// <param name="merges">Draws the parts together, by their materials.</param>
    /// <param name="fill">Fits the parts itself; without it they come from the car's own data.</param>
    public static async Task<CarVisuals> Build(BodyVisualsProviderArguments wish, bool useAsync, bool merges, Action<CarParts, SceneObject>? fill = null)
    {
        var (look, config) = (wish.Look, wish.Look.Config);
        var root = new SceneObject(config.CarName + "_Visuals");
        if (useAsync)
        {
            // The scene may end meanwhile; the caller then destroys the finished car.
            root.Survive();
            root.Transform.Position = Workbench;
        }
        try
        {
            var container = new SceneObject("TuningContainer", root);
            var effects = Mount(root, config, look.Parts.Kit);
            var engine = Engine(root, config);
            if (useAsync) await Task.Yield();
            var dashboards = Dashboards(root, config, look.Parts.Kit);

            var merger = merges ? new CarMerger(root, wish.BodyMat, wish.WindowMat) : null;
            var parts = new CarParts(wish.BodyMat, wish.WindowMat, look.Plate, merger);
            if (fill is null) await Fill(parts, wish, container, useAsync);
            else fill(parts, container);
            if (CarSpawner.AllowsAccessory(config, look.Parts)
                && (useAsync ? await CarSpawner.SpawnAccessoryAsync(config, look.Parts.Accessory, container)
                    : CarSpawner.SpawnAccessory(config, look.Parts.Accessory, container)) is { } accessory)
                accessory.Get<TexturedPart>()?.UpdateTexture(look.AccessoryPicture);

            var corners = 0;
            if (merger is not null)
            {
                if (!wish.UseLOD)
                    foreach (var part in await Load(config, look.Parts, useLOD: true, useAsync)) merger.AddSimple(part, parts.Own);
                HideFromAfar(root, effects?.Object);
                var details = parts.Lights ?? wish.BodyMat;
                corners = await merger.Merge(details, BoxOf(config), parts.Renderers, useAsync);
                if (wish.IsFollowed) merger.Lighten(details, BoxOf(config), [.. parts.Renderers]).ByItself();
            }
            root.Add<Tarvo_LightsController>().CarTexturesMat = parts.Lights;
            return new CarVisuals(root, container.Transform, wish.BodyMat, wish.WindowMat, parts.Movable, parts.Exhausts, parts.ExhaustControllers,
                Neon(root, look), corners, dashboards, effects, parts.Renderers, engine);
        }
        catch
        {
            root.Destroy();
            throw;
        }
    }

    /// <summary>The car in its own space; a little larger, so that no open bonnet leaves it.</summary>
    public static Bounds BoxOf(CarConfig config)
    {
        Vector3 middle = config.triggerTRS.position, size = config.triggerTRS.scale;
        return new Bounds(middle - size * 0.55f, middle + size * 0.55f);
    }

    private static async Task Fill(CarParts parts, BodyVisualsProviderArguments wish, SceneObject container, bool useAsync)
    {
        var ready = await Load(wish.Look.Config, wish.Look.Parts, wish.UseLOD, useAsync);
        var begun = Clock.ThreadMilliseconds;
        foreach (var part in ready)
        {
            parts.Add(part, container);
            if (!useAsync || Clock.ThreadMilliseconds - begun < LongestWork) continue;
            await Task.Yield();
            begun = Clock.ThreadMilliseconds;
        }
    }

    /// <summary>The body itself, and what is chosen for it.</summary>
    private static async Task<IEnumerable<TuningPart>> Load(CarConfig config, FittedParts fitted, bool useLOD, bool useAsync)
    {
        var path = useLOD ? config.BasePartsPathLOD : config.BasePartsPath;
        var body = (useAsync ? await AssetsLoader.LoadAssetAsync<TuningPart>(path) : AssetsLoader.LoadAsset<TuningPart>(path))
            ?? throw new InvalidOperationException($"{config.CarName} has no body.");
        var chosen = useAsync ? await CarSpawner.LoadAllTuningPartsAsync(config, fitted, useLOD) : CarSpawner.LoadAllTuningParts(config, fitted, useLOD);
        return chosen.Prepend(body);
    }

    // From afar a plain shape stands for the car, and these parts are hidden. Its effects stay.
    private static void HideFromAfar(SceneObject root, SceneObject? effects)
    {
        foreach (var renderer in root.GetInChildren<MeshRenderer>(hidden: true))
        {
            if (effects is not null && renderer.Transform.IsBelow(effects.Transform)) continue;
            renderer.Levels = [.. renderer.Levels.Where(static level => level.From < CarMerger.FarFrom), CarMerger.Level(CarMerger.FarFrom, null)];
            // The whole car has one plain shape for its shadow.
            if (renderer.Shadows == Shadows.On) renderer.Shadows = Shadows.Off;
        }
    }

    /// <summary>Mounts what every body has besides its parts. Returns its effects.</summary>
    private static CarVFX? Mount(SceneObject root, CarConfig config, int kit)
    {
        var effects = Template.Create<CarVFX>("CommonParts/CarVFX", root);
        effects?.Init(HullOf(config, kit));
        // It sways only on a car that drives, which switches it on when it takes this body.
        root.Add<Tarvo_Chassis>(chassis => chassis.Enabled = false);
        Template.Create("CommonParts/Cat", root)?.Transform.Pose(config.CatTrs);
        return effects;
    }

    /// <summary>The simple shape of the whole car, which shields, ice and outlines take on.</summary>
    private static Mesh? HullOf(CarConfig config, int kit) =>
        config.vfxMeshesPaths?.ElementAtOrDefault(kit) is { } path ? AssetsLoader.LoadAsset<TuningPart>(path)?.PaintableMeshes.FirstOrDefault() : null;

    private static Tarvo_RES_camera? Engine(SceneObject root, CarConfig config)
    {
        var path = config.EngineSoundPath ?? $"Tuning/{config.CarName}/EngineSound";
        if (!Template.Exists(path)) Log.Error($"The engine sound of {config.CarName} was not found in its folder. The default sound is used.");
        var engine = Template.Create(path, root) ?? Template.Create(UsualEngine, root);
        if (engine is null) return null;
        engine.Name = "EngineSound";
        return engine.Get<Tarvo_RES_camera>();
    }

    private static Dashboard?[] Dashboards(SceneObject root, CarConfig config, int kit)
    {
        var ofKit = $"{config.CustomDashboardPath}/{kit}";
        var custom = Template.Exists(ofKit) ? ofKit : config.CustomDashboardPath;
        string?[] paths = config.dashboardMode switch
        {
            CarConfig.DashboardMode.Normal => [config.InternalDashboardPath],
            CarConfig.DashboardMode.Custom => [custom],
            CarConfig.DashboardMode.Both => [config.InternalDashboardPath, custom],
            _ => [null],
        };
        return [.. paths.Select(path =>
        {
            if (path is null) return null;
            if (Template.Create(path, root) is { } dashboard) return dashboard.FirstInChildren<Dashboard>(hidden: true);
            Log.Error("There is no dashboard at " + path);
            return null;
        })];
    }

    private static ProjectorInstance? Neon(SceneObject root, CarLook look)
    {
        if (look.Neon.Kind == 0) return null;
        var neon = Template.Create<ProjectorInstance>("Neon/Projector", root);
        neon?.Init(look.Neon.Kind, look.Neon.Color, look.Config.ProjectorTRS);
        return neon;
    }
}
