/*
 * Builds the four wheels of a car as one object, from the look, the car's config and a rim
 * material for each axle. The sync and the async entry share Build, which has Choose work out one
 * Axle for the front and one for the rear, then calls Add for each of the four wheels. Add creates
 * rim and tyre from templates and enters their renderers in the lists of the WheelVisuals that
 * Build returns. If a step throws, the half-built root is destroyed and the exception goes on to
 * the caller.
 */
using Orvo.Game.Base;

namespace Orvo.Game.Car.Looks;

/// <summary>Builds a car's four wheels: rims and tyres by group, number and size, scaled as the player set them.</summary>
public sealed class WheelsVisualsCreator
{
    /// <summary>
    /// The place of "Bigfoot" in TyreKinds; the two must stay in step. This kind has a tyre
    /// material of its own and other widths for rim and tyre.
    /// </summary>
    private const int Bigfoot = 3;

    // Out of sight while they are put together.
    private static readonly Vector3 Workbench = new(0, -2000, 0);
    /// <summary>
    /// Indexed by Rim.Group, and each name is a folder in the rim's path, so a new order would load
    /// other rims for the same numbers.
    /// </summary>
    private static readonly string[] RimGroups = ["Common", "LowRider", "Razvarki", "Muscle", "Speener"];
    private static readonly string[] TyreKinds = ["Common", "Razvarki", "Offroad", "Bigfoot"];

    /// <summary>How high a rim is within its tyre, by size step.</summary>
    private static readonly float[] RimHeights = [1, 0.93f, 0.8f, 0.61f];

    /// <summary>All that one axle's wheels are made of.</summary>
    private sealed record Axle(string Rim, string Tyre, Material RimMaterial, Material TyreMaterial, float RimHeight, Vector3 Scale, bool IsBigfoot);

    /// <summary>
    /// Without useAsync Build never awaits, so its task is already done here and GetResult does not
    /// block.
    /// </summary>
    public WheelVisuals CreateWheelsVisualsSync(WheelsVisualsProviderArguments arguments) => Build(arguments, useAsync: false).GetAwaiter().GetResult();

    /// <summary>
    /// Yields after each wheel, so that the work is not done in one go. The root is still at
    /// Workbench when it is returned, and the caller has to place it.
    /// </summary>
    public Task<WheelVisuals> CreateWheelsVisualsAsync(WheelsVisualsProviderArguments arguments) => Build(arguments, useAsync: true);

    /// <summary>The template of a rim, or of the car's own one if there is no such rim.</summary>
    public static string RimPath(CarConfig config, Rim rim)
    {
        // Group 1 with Id 7 gives "rims/LowRider/Rim_07". The default is group 0 with Id 0, so
        // number 0 of Common cannot be chosen: it stands for the car's own rim.
        var path = rim != default && rim.Group < RimGroups.Length ? $"rims/{RimGroups[rim.Group]}/Rim_{rim.Id:00}" : "";
        return Template.Exists(path) ? path : $"rims/Factory/Rim_{config.CarName}";
    }

    private static async Task<WheelVisuals> Build(WheelsVisualsProviderArguments wish, bool useAsync)
    {
        var root = new SceneObject("WheelsVisuals");
        var visuals = new WheelVisuals(root, new(4), new(8));
        try
        {
            if (useAsync)
            {
                root.Survive();
                root.Transform.Position = Workbench;
            }
            var (look, config) = (wish.Look, wish.Look.Config);
            // Only the scale of the pose is used; where the wheels stand is left to the caller.
            // Both wheels of an axle share one Axle, and with it the same tyre material.
            var front = Choose(config, config.wheels[0]!, look.Front, wish.RimsFrontMaterial);
            var rear = Choose(config, config.wheels[3]!, look.Rear, wish.RimsRearMaterial);
            foreach (var (name, axle) in new[] { ("Wheel_FR", front), ("Wheel_FL", front), ("Wheel_RR", rear), ("Wheel_RL", rear) })
            {
                Add(visuals, name, axle);
                if (useAsync) await Task.Yield();
            }
            return visuals;
        }
        catch
        {
            root.Destroy();
            throw;
        }
    }

    private static Axle Choose(CarConfig config, TRS pose, AxleWheels wheels, Material rim)
    {
        Vector3 size = pose.scale;
        // The player's width and height are added to the config's scale: 0.1 on a scale of 1 gives
        // 1.1. Height goes into both Y and Z below, so that the wheel stays round.
        var (across, up) = (config.wheelsWidthLimits.GetValue(wheels.Width) + size.X, config.wheelsHeightLimits.GetValue(wheels.Height) + size.Y);
        var tyre = Assets.Load<Material>(wheels.Tyres == Bigfoot ? "tires/Bigfoot/Tire_Bigfoot" : "tires/Common/Tire_Common")!;
        // Label 0 means none, and a label without a picture leaves the tyre plain. The label goes
        // on a copy, so that the loaded material is not changed for other cars.
        if (wheels.Label > 0 && Assets.Load<Texture>($"tires/labels/Label_{wheels.Label:00}_AT") is { } picture)
            tyre = tyre.Copy().Set("_MainTex", picture).Set("_NormalTex", Assets.Load<Texture>($"tires/labels/Label_{wheels.Label:00}_N"));
        // Tyres and Radius are used as indices and must be 0 to 3. Tyres 1 with Radius 2 gives
        // "tires/Razvarki/Tire_02" and a rim height of 0.8.
        return new Axle(RimPath(config, wheels.Rim), $"tires/{TyreKinds[wheels.Tyres]}/Tire_{wheels.Radius:00}", rim, tyre, RimHeights[wheels.Radius],
            new Vector3(across, up, up), wheels.Tyres == Bigfoot);
    }

    private static void Add(WheelVisuals visuals, string name, Axle axle)
    {
        var wheel = new SceneObject(name, visuals.VisualsObject) { Layer = GameLayers.CarOther };
        wheel.Transform.LocalScale = axle.Scale;
        var rim = Template.Create(axle.Rim, wheel)!;
        // Multiplies with the wheel's scale: a rim height of 0.8 in a wheel scaled to 1.1 comes
        // out at 0.88.
        rim.Transform.LocalScale = new Vector3(axle.IsBigfoot ? 1.35f : 1, axle.RimHeight, axle.RimHeight);
        var settings = rim.Get<RimSettings>()!;
        // The side is read from the last letter, so the names given in Build must end in L or R.
        settings.IsLeft = name[^1] == 'L';
        visuals.RimSettings.Add(settings);
        visuals.WheelsRenderers.AddRange(settings.Renderers);
        foreach (var renderer in settings.Renderers) (renderer.Material, renderer.Shadows) = (axle.RimMaterial, Shadows.Off);
        if (rim.FirstInChildren<BrakeCaliper>() is { } caliper) caliper.IsLeft = settings.IsLeft;
        var tyre = Template.Create(axle.Tyre, wheel)!;
        // Wheels are made for the left side; code that places those on the right turns them in the same way.
        if (!settings.IsLeft) wheel.Transform.LocalRotation = Maths.AxisAngle(Vector3.UnitY, 180);
        if (axle.IsBigfoot) tyre.Transform.LocalScale = new Vector3(0.75f, 1, 1);
        foreach (var renderer in tyre.Get<TireSettings>()!.Renderers)
        {
            renderer.Material = axle.TyreMaterial;
            visuals.WheelsRenderers.Add(renderer);
        }
        // Comes last, when rim and tyre both hang on the wheel, so that hidden renderers of either
        // get the layer too.
        foreach (var renderer in wheel.GetInChildren<MeshRenderer>(hidden: true)) renderer.Object.Layer = GameLayers.CarOther;
    }
}
