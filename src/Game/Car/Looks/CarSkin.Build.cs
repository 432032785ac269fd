using Orvo.Game.Base;
using Orvo.Game.Car.Dashboards;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Looks;

// The body and what is wired to it.
public sealed partial class CarSkin
{
    /// <summary>Cars that arrive together take turns, so that no frame has to carry them all.</summary>
    private const int BuildsAtOnce = 2;
    private static SemaphoreSlim turns = new(BuildsAtOnce);

    private int latestBuild;
    private Task building = Task.CompletedTask;
    private CarVisuals? body;
    private PoolCarInstance? borrowed;

    /// <summary>The root of the body, once there is one.</summary>
    public SceneObject? Visuals => body?.VisualsObject;

    /// <summary>Where single parts hang.</summary>
    public Transform? TuningContainer => body?.TuningContainer;
    public Tarvo_LightsController? LightsController { get; private set; }
    public CarVFX? CarVFX => body?.CarVFX;

    /// <summary>Plain shapes, for a car that is only seen from afar.</summary>
    public bool IsSimple { get; set; }

    /// <summary>Nobody will exchange the car's parts, so that it may be drawn in a few pieces, and plainer from afar.</summary>
    public bool IsMerged { get; set; }

    /// <summary>A shade lies under the car.</summary>
    public bool HasShade { get; set; } = true;
    public Transform? Shade { get; private set; }

    /// <summary>The material with the lamps, this car's alone.</summary>
    public Material? Lamps => LightsController?.CarTexturesMat;

    /// <summary>
    /// Builds the car as it looks now. The old body stays until the new one is whole. Of several builds that run at once the last one counts, and
    /// all of them end with it.
    /// </summary>
    /// <param name="redrawVinyls">Paints the car first.</param>
    public async Task SetSkin(bool useAsync, bool redrawVinyls)
    {
        building = useAsync ? BuildInTurn(++latestBuild, redrawVinyls) : Build(++latestBuild, useAsync: false, redrawVinyls);
        Task waited;
        do
        {
            waited = building;
            await waited;
        }
        while (waited != building);
    }

    private async Task BuildInTurn(int number, bool redrawVinyls)
    {
        var turn = turns;
        await turn.WaitAsync();
        try
        {
            if (number == latestBuild && !IsDestroyed) await Build(number, useAsync: true, redrawVinyls);
        }
        finally
        {
            turn.Release();
        }
    }

    private async Task Build(int number, bool useAsync, bool redrawVinyls)
    {
        if (TakeFromPool() is { } ready)
        {
            ready.ChassisCarVisuals.VisualsObject.Active = ready.WheelsVisuals.VisualsObject.Active = true;
            PutOn(ready.ChassisCarVisuals, ready.WheelsVisuals);
            return;
        }
        if (redrawVinyls || !isPainted) await DrawVinyls(useAsync);
        if (await Make(useAsync, () => number == latestBuild && !IsDestroyed) is { } made) PutOn(made.Body, made.Wheels);
    }

    /// <summary>Builds body and wheels. None when they are no longer wanted.</summary>
    private async Task<(CarVisuals Body, WheelVisuals Wheels)?> Make(bool useAsync, Func<bool> isWanted)
    {
        if (!isWanted()) return null;
        var settings = OrvoSettings.Instance;
        var combine = IsMerged || (settings.useMeshCombine && (IsRemote || Room is not null));
        var isSimple = IsSimple || IsPlainBySettings || settings.ForceUseLodMeshesForCars;
        var isFollowed = !IsRemote && CarController is not null && !IsInGarage;
        var newBody = await CarSpawner.GetCarVisuals(new BodyVisualsProviderArguments(
            Look, materials.Body, materials.Windows, isSimple, combine, IsSceneView)
        { IsFollowed = isFollowed }, useAsync);
        WheelVisuals? newWheels = null;
        try
        {
            if (isWanted()) newWheels = await MakeWheels(useAsync);
            if (newWheels is not null && isWanted()) return (newBody, newWheels);
        }
        catch
        {
            Drop();
            throw;
        }
        Drop();
        return null;

        void Drop()
        {
            newBody.VisualsObject.Destroy();
            newWheels?.VisualsObject.Destroy();
        }
    }

    private void PutOn(CarVisuals newBody, WheelVisuals newWheels)
    {
        // The panels over the car outlive its body.
        var panels = Room?.UIContainer;
        panels?.Transform.SetParent(Transform, keepWorld: false);
        var old = body;
        (body, projector) = (newBody, newBody.Projector);
        var shell = newBody.VisualsObject;
        shell.Transform.SetParent(Transform, keepWorld: false);
        shell.Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        panels?.Transform.SetParent(shell.Transform, keepWorld: false);
        old?.VisualsObject.Destroy();

        newBody.SetLayer(GameLayers.CarOther);
        TakeRenderers();
        TakeMovableParts();
        WearWheels(newWheels);
        LightsController = shell.Get<Tarvo_LightsController>();
        realtimeLightAllowedByTuning = CarConfig.RealtimeLightAllowedByTuning(Look.Parts);
        if (CarController is { } car) Wire(car, newBody);
        SuspensionSetup();
        if (placeholder is not null) placeholder.Material = materials.Body;
        SetPlaceholderEnabled(false);
        if (HasShade && Shade is null)
            Shade = IsRemote || isBot ? CarShade.LayFlat(Object, CarConfig.wheels[0]!.position) : CarShade.Lay(Object, CarConfig.wheels[0]!.position);
        UpdateProjector();
        SetHeadlightState(true);
        BodyChanged?.Invoke(newBody);
        PartsChanged?.Invoke();
        newBody.CarVFX?.SetLerpCar(Room);
        if (IsRemote) Current<ICarMatch>.It?.RegisterCar(this);
        // Another player's car is built when it comes near. By then a dog or something else may stand for it, and the car stays hidden.
        if (IsHidden) DisableAllRenderers();
    }

    private void Wire(Tarvo_CarControllerV3 car, CarVisuals newBody)
    {
        car.chassis = newBody.VisualsObject;
        car.CloudColor = () => SmokeColor;
        newBody.VisualsObject.Get<Tarvo_Chassis>()?.Init(car);
        if (car.TPCameraAnchor is { } behind) behind.LocalPosition = CarConfig.TPCameraAnchor.position;
        car.Outline = CarConfig.Outline;
        car.DronCameraAnchor?.SetLocalPose(CarConfig.DronCameraAnchor.position, CarConfig.DronCameraAnchor.rotation);
        UpdateRealtimeLightsState();
        InitLights();
        if (newBody.EngineSound is { } engine)
        {
            engine.IsNoRoof = IsNoRoof;
            engine.Init(car);
            WirePipes();
        }
        car.Dashboards = [.. newBody.Dashboards.OfType<Dashboard>()];
        car.InitDashboards(!IsRemote);
        if (IsMine) Object.GetOrAdd<RandomAccessorySounds>()._carController = car;
    }

    private void WirePipes()
    {
        if (CarController is not { } car || body?.EngineSound is not { } engine) return;
        var range = OrvoSettings.Instance.GetCarSoundConfig(CarName).exhaustRange;
        foreach (var pipe in body.ExhaustsControllers) pipe.Init(car, body.Exhausts, engine.FlameEvent, engine.FlameTailEvent, range);
    }

    // Cars of the skills test go back to the pool later; others are taken for good.
    private PoolCarInstance? TakeFromPool()
    {
        if (!OrvoSettings.Instance.useCarsPool || IsInGarage || Current<ICarsPool>.It is not { } pool) return null;
        if (borrowed is not null)
        {
            pool.TakeBack(borrowed);
            (borrowed, body, wheels) = (null, null, null);
            (materials, isPainted) = (new CarMaterialSet(), false);
        }
        PoolCarInstance? ready = null;
        if (isBot) ready = pool.TryGetCarTrainingRace(IdCar);
        else if (Room?.Owner is { } owner)
        {
            if (IdCar == "") ready = pool.TryGetCarVisuals(owner, Look);
            else ready = borrowed = pool.TryGetCarVisualsSkillTest(IdCar + owner.UserId);
        }
        if (ready is null) return null;
        materials.Dispose();
        (materials, isPainted) = (ready.Materials, true);
        // The player may sit in the car while it is exchanged: the new windows have to suit his view.
        ClearWindows();
        return ready;
    }
}
