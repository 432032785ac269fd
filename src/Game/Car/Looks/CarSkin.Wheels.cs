using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Looks;

// The wheels, and how they stand.
public sealed partial class CarSkin
{
    /// <summary>A lowered body leans less than a raised one, but at least this share of it.</summary>
    private const float LeastLean = 0.5f;

    private WheelVisuals? wheels;
    private float standingSteer;

    /// <summary>The wheels in the car's order: front right, front left, rear right, rear left.</summary>
    public IReadOnlyList<Transform> Wheels { get; private set; } = [];

    /// <summary>Builds rims and tyres anew.</summary>
    public void SetDiscsAndTires()
    {
        if (body is null) return;
        WearWheels(MakeWheels(useAsync: false).GetAwaiter().GetResult());
        InitWheels();
        PartsChanged?.Invoke();
    }

    /// <summary>Places all wheels as they are chosen: how far out, how deep in the body, how they lean, how large they are.</summary>
    public void InitWheels()
    {
        for (var i = 0; i < 4; i++)
        {
            var pose = PoseOf(i);
            if (Wheels.Count > i) Wheels[i].LocalScale = pose.Scale;
            if (CarController is { } car) Fit(car.wheelColliders[i], i, pose);
        }
        if (CarController is null) Stand();
        StanceChanged?.Invoke();
    }

    /// <summary>The whole stance at once, with the body's sway that belongs to it.</summary>
    public void SuspensionSetup()
    {
        InitWheels();
        if (CarController is not { } car) return;
        // At the height for which it was designed, the car leans just as its handling says.
        var usual = Sway(CarConfig.frontHeightRange.Percentage, CarConfig.rearHeightRange.Percentage);
        var lean = CarHandling.UsualLean * CarHandling.Of(CarName).Lean * Sway(Look.Front.Stance.Height, Look.Rear.Stance.Height) / usual;
        car.chassisVerticalLean = car.chassisHorizontalLean = lean;

        static float Sway(float front, float rear) => Math.Clamp((front + rear) / 2, LeastLean, 1);
    }

    private readonly record struct WheelPose(Vector3 Place, Vector3 Scale, float Radius, float CamberShare, float Camber, float HeightShare);

    private WheelPose PoseOf(int wheel)
    {
        var (pose, isFront) = (CarConfig.wheels[wheel]!, wheel < 2);
        var axle = isFront ? Look.Front : Look.Rear;
        var (offset, height, camber) = axle.Stance;
        var (offsets, heights, cambers) = isFront
            ? (CarConfig.frontOffsetRange, CarConfig.frontHeightRange, CarConfig.frontCamberRange)
            : (CarConfig.rearOffsetRange, CarConfig.rearHeightRange, CarConfig.rearCamberRange);
        Vector3 place = pose.position, size = pose.scale;
        var side = place.X > 0 ? 1 : -1;
        var across = size.X + CarConfig.wheelsWidthLimits.GetValue(axle.Width);
        var up = size.Y + CarConfig.wheelsHeightLimits.GetValue(axle.Height);
        // The model's wheels stand on the ground, so that their height is their radius.
        return new WheelPose(place + new Vector3(side * offsets.GetValue(offset), -heights.GetValue(height), 0), new Vector3(across, up, up),
            place.Y * up / size.Y, camber, cambers.GetValue(camber), height);
    }

    private void Fit(Tarvo_WheelCollider wheel, int number, in WheelPose pose)
    {
        var (collider, axle) = (wheel.WheelCollider, number / 2);
        collider.Radius = pose.Radius;
        var usual = (axle == 0 ? CarConfig.frontHeightRange : CarConfig.rearHeightRange).Percentage;
        CarHandling.Of(CarName).Suspend(wheel, axle, (2 - pose.HeightShare) / (2 - usual));
        wheel.Raised = pose.HeightShare - usual;
        // In a raised car the tyres' forces take hold higher up, and lean it less.
        collider.ForceDistance = Math.Clamp(0.15f + 0.15f * pose.HeightShare, 0.15f, 0.3f);
        // The mount is above the place where the wheel rests under the standing car, by as much as the wheel hangs below its mount.
        var rest = collider.Center.Y - collider.SuspensionDistance * (1 - collider.TargetPosition);
        wheel.Transform.LocalPosition = pose.Place with { Y = pose.Place.Y - rest };
        wheel.defaultYCoordinateOfTheWheel = wheel.Transform.LocalPosition.Y;
        (wheel.CamberStiffnesCoeff, wheel.Camber) = (pose.CamberShare, pose.Camber);
        if (axle == 0) wheel.CastorAngles = Look.Castor;
        wheel.WheelAlign();
    }

    /// <summary>Turns the front wheels of a car that only stands there, in degrees to its right.</summary>
    public void SteerStanding(float degrees)
    {
        standingSteer = degrees;
        Stand();
    }

    /// <summary>Puts a car without springs on its tyres: large ones raise it, and it tilts to the axle whose wheels are deeper in it.</summary>
    private void Stand()
    {
        if (body is null || Wheels.Count < 4) return;
        var (front, rear) = (PoseOf(0), PoseOf(2));
        var (frontFoot, rearFoot) = (front.Place.Y - front.Radius, rear.Place.Y - rear.Radius);
        var slope = (frontFoot - rearFoot) / (front.Place.Z - rear.Place.Z);
        var turn = Maths.FromAngles(MathF.Atan(slope) * Maths.ToDegrees, 0, 0);
        var place = new Vector3(0, -(frontFoot - slope * front.Place.Z), 0);
        foreach (var part in new[] { body.VisualsObject, wheels!.VisualsObject }) part.Transform.SetLocalPose(place, turn);
        for (var i = 0; i < 4; i++)
        {
            var pose = PoseOf(i);
            var isRight = pose.Place.X > 0;
            var steer = i < 2 ? Tarvo_WheelCollider.Steered(standingSteer, Look.Castor) : Quaternion.Identity;
            Wheels[i].SetLocalPose(pose.Place,
                steer * Maths.FromAngles(0, 0, isRight ? pose.Camber : -pose.Camber) * Maths.FromAngles(0, isRight ? 180 : 0, 0));
        }
    }

    private void PrepareWheels(Tarvo_CarControllerV3 car)
    {
        // The wheels are placed first: the centre of mass lies between this model's axles, and not those of the car that was here before.
        InitWheels();
        CarHandling.Of(CarName).Fit(car);
        InitWheels();
    }

    /// <summary>Lets the car stand on its wheels for the first time.</summary>
    private async Task PutOnWheels(Tarvo_CarControllerV3 car, bool useAsync, CancellationToken token)
    {
        PrepareWheels(car);
        for (var i = 0; i < car.wheelColliders.Length; i++)
        {
            await car.wheelColliders[i].Init(car, new TRS(CarConfig.wheels[i]!), i, useAsync);
            if (token.IsCancellationRequested || IsDestroyed) return;
        }
        foreach (var wheel in car.wheelColliders) wheel.EnableWheelCollider();
        car.SetVelocityToZero();
    }

    private async Task<WheelVisuals> MakeWheels(bool useAsync)
    {
        var provider = CarSpawner.WheelsVisualsProvider;
        var arguments = new WheelsVisualsProviderArguments(Look, materials.FrontRims, materials.RearRims);
        var made = useAsync ? await provider.CreateWheelsVisualsAsync(arguments) : provider.CreateWheelsVisualsSync(arguments);
        if (IsSimple)
            foreach (var renderer in made.WheelsRenderers)
                if (renderer.Levels.Length > 0) (renderer.Mesh, renderer.Levels) = (renderer.Levels[0].Mesh, []);
        return made;
    }

    private void WearWheels(WheelVisuals made)
    {
        var old = wheels;
        (wheels, Wheels) = (made, [.. made.VisualsObject.Transform.Children]);
        made.VisualsObject.Transform.SetParent(Transform, keepWorld: false);
        made.VisualsObject.Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        var showsCalipers = !IsRemote || Store.Main.GetInt(SettingKeys.Detailing) != 0;
        for (var i = 0; i < 4; i++)
        {
            if (Wheels[i].Object.FirstInChildren<BrakeCaliper>(hidden: true) is { } caliper)
                caliper.Object.Active = showsCalipers && made.RimSettings[i].ShowCaliper;
            if (CarController is not { } car) continue;
            // A bare car has empty objects where its wheels will be.
            if (car.wheelTransforms[i] is { } empty && empty.Parent == Transform) empty.Object.Destroy();
            car.wheelTransforms[i] = car.wheelColliders[i].wheelModel = Wheels[i];
            made.RimSettings[i].Init(car.wheelColliders[i]);
        }
        old?.VisualsObject.Destroy();
        if (HasFarTwin) DrawFromAfar(made);
        TakeRenderers();
        if (CarController is null) return;
        CarController.isSleeping = false;
        CarController.SetDisks();
    }

    /// <summary>Hides these wheels from afar, where plain ones take over. For some metres both are shown: each measures its own distance.</summary>
    private void DrawFromAfar(WheelVisuals made)
    {
        const float Farther = 6, LightFrom = 4;
        foreach (var renderer in made.VisualsObject.GetInChildren<MeshRenderer>(hidden: true))
        {
            // The plain wheels throw the shadow of all four at any distance.
            renderer.Shadows = Shadows.Off;
            renderer.Levels = [.. renderer.Levels.Where(static level => level.From < CarMerger.FarFrom).Select(static level => level with { LowFrom = LightFrom }),
                CarMerger.Level(CarMerger.FarFrom + Farther, null)];
        }
        CarMerger.AddFarWheels(made, CarBodyBuilder.BoxOf(CarConfig), Look.Front.Paint.Color, Look.Rear.Paint.Color);
    }
}
