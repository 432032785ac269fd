using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;

namespace Orvo.Game.Car.Driving;

/// <summary>
/// The size and weight of a car, from which its body and suspension follow. Metres and kilograms. In the game's own cars <see cref="CarHandling"/>
/// then replaces mass, balance and travel by those of the model.
/// </summary>
public sealed record CarMeasures
{
    public float Length { get; init; } = 4.3f;
    public float Width { get; init; } = 1.8f;
    public float Height { get; init; } = 1.35f;
    /// <summary>Ahead of the object's origin.</summary>
    public float FrontAxle { get; init; } = 1.3f;
    /// <summary>From the front axle to the rear one.</summary>
    public float Wheelbase { get; init; } = 2.6f;
    /// <summary>Between the middles of a pair of wheels.</summary>
    public float Track { get; init; } = 1.54f;
    public float WheelRadius { get; init; } = 0.33f;
    /// <summary>Between the road and the floor.</summary>
    public float Clearance { get; init; } = 0.16f;
    public float Mass { get; init; } = 1300;
    /// <summary>The part of the weight that the front wheels carry.</summary>
    public float FrontWeight { get; init; } = 0.52f;
    /// <summary>How far a wheel can move up and down.</summary>
    public float Travel { get; init; } = 0.2f;

    public static CarMeasures Of(CarConfig config)
    {
        Vector3 front = config.wheels[0]!.position, rear = config.wheels[2]!.position, size = config.triggerTRS.scale;
        return new()
        {
            Length = size.Z,
            Width = size.X,
            Height = size.Y,
            FrontAxle = front.Z,
            Wheelbase = front.Z - rear.Z,
            Track = front.X * 2,
            // A wheel stands on the road, so its middle is one radius above it.
            WheelRadius = front.Y,
        };
    }
}

/// <summary>Everything of a car but its looks: body, colliders, wheels and controller. The object stands on the road, its nose towards z.</summary>
public static class BareCar
{
    private const float BumperHeight = 0.26f;

    /// <summary>The friction of a car's shell, and of barriers that it slides along: where two surfaces touch, the rougher one counts.</summary>
    public const float Smooth = 0.12f;

    public static Tarvo_CarControllerV3 Build(SceneObject car, CarMeasures m)
    {
        Shape(car, m);
        // A low centre of mass keeps the car on its wheels; the lean that one sees comes from the suspension.
        car.Add<Body>(body =>
        {
            body.Mass = m.Mass;
            body.CenterOfMass = new Vector3(0, m.WheelRadius + 0.06f, m.FrontAxle - m.Wheelbase * (1 - m.FrontWeight));
            body.Fast = body.PushesAside = true;
        });

        var controller = car.Add<Tarvo_CarControllerV3>();
        // Stability control brakes gently, so that the car stays in its bend. A beginner counters a slide too late, so the car itself
        // counters it first.
        (controller.ESPStrength, controller.counterSteeringFactor) = (0.12f, 1.7f);
        controller.Outline = OutlineOf(m);
        controller.TPCameraAnchor = Anchor("Camera anchor", new Vector3(0, m.Height * 0.75f, 0));
        controller.DronCameraAnchor = Anchor("Drone anchor", new Vector3(0, m.Height + 1.2f, -m.Length));
        Anchor("Hood camera", new Vector3(0, m.Height * 0.82f, m.Wheelbase * 0.22f)).Object.Add<Tarvo_HoodCamera>();
        Anchor("Front camera", new Vector3(0, m.Height * 0.45f, m.Length / 2 + 0.1f)).Object.Add<Tarvo_FrontCamera>();
        // Low and ahead of the car, so that the wheels are near and the whole car is still in the picture.
        var beside = Anchor("Wheel camera", new Vector3(-m.Width * 1.25f, m.Height * 0.42f, m.Length * 1.05f));
        beside.LocalRotation = Maths.LookRotation(new Vector3(0, m.Height * 0.45f, 0) - beside.LocalPosition);
        beside.Object.Add<Tarvo_WheelCamera>();
        // Front right, front left, rear right, rear left.
        for (var i = 0; i < 4; i++)
        {
            var mount = new SceneObject("Wheel " + i, car);
            // The wheel rests half way through its travel with its tread on the road.
            mount.Transform.LocalPosition = new Vector3(
                m.Track / 2 * (i % 2 == 0 ? 1 : -1), m.WheelRadius + m.Travel / 2, m.FrontAxle - (i < 2 ? 0 : m.Wheelbase));
            mount.Add<Wheel>(wheel => (wheel.Radius, wheel.SuspensionDistance) = (m.WheelRadius, m.Travel));
            controller.wheelColliders[i] = mount.Add<Tarvo_WheelCollider>();
            var model = new SceneObject("Wheel model " + i, car);
            model.Transform.LocalPosition = mount.Transform.LocalPosition;
            controller.wheelTransforms[i] = controller.wheelColliders[i].wheelModel = model.Transform;
        }
        return controller;

        Transform Anchor(string name, Vector3 place)
        {
            var anchor = new SceneObject(name, car).Transform;
            anchor.LocalPosition = place;
            return anchor;
        }
    }

    /// <summary>Makes the wheels and the controller ready to drive.</summary>
    public static async Task Start(Tarvo_CarControllerV3 car, bool useAsync = false)
    {
        await car.Init(useAsync);
        for (var i = 0; i < 4; i++) await car.wheelColliders[i].Init(car, new TRS(), i, useAsync);
    }

    public static Bounds OutlineOf(CarMeasures m) => new(new Vector3(-m.Width / 2, 0, -m.Length / 2), new Vector3(m.Width / 2, m.Height, m.Length / 2));

    /// <summary>Gives the car a shell of this size, in place of the one that it had.</summary>
    public static void Shape(SceneObject car, CarMeasures m)
    {
        // A slab with a raised floor at its ends slides over kerbs, and a cabin on top rolls on instead of standing on its roof. The ends
        // themselves stand upright, at one height in all cars: a sloping one would be a wedge that lifts whatever it hits.
        var surface = Surface.Named("Car");
        surface.Friction = Smooth;
        var waist = m.Clearance + (m.Height - m.Clearance) * 0.55f;
        Hull("Shell", Slab(m.Length, m.Width, m.Clearance, BumperHeight, waist, topShare: 1));
        Hull("Cabin", Slab(m.Length * 0.55f, m.Width * 0.9f, waist, waist, m.Height, topShare: 0.75f));

        void Hull(string name, Vector3[] corners)
        {
            var mesh = new Mesh { Positions = corners };
            if (car.Transform.Children.FirstOrDefault(child => child.Object.Name == name)?.Object.Get<MeshCollider>() is { } before)
            {
                before.Mesh = mesh;
                return;
            }
            var part = new SceneObject(name, car) { Layer = GameLayers.CarCollider };
            part.Add<MeshCollider>(hull => (hull.Mesh, hull.Convex, hull.Surface) = (mesh, true, surface));
        }

        // Its floor, at the height "bottom", is shorter than its ends, which begin at "edge". At the top it has a share of its length.
        static Vector3[] Slab(float length, float width, float bottom, float edge, float top, float topShare)
        {
            var corners = new List<Vector3>();
            foreach (var x in new[] { -0.5f, 0.5f })
                foreach (var z in new[] { -0.5f, 0.5f })
                {
                    corners.Add(new Vector3(x * width * 0.94f, bottom, z * length * 0.6f));
                    corners.Add(new Vector3(x * width * 0.9f, edge, z * length));
                    corners.Add(new Vector3(x * width, (edge + top) / 2, z * length));
                    corners.Add(new Vector3(x * width * 0.92f, top, z * length * topShare));
                }
            return [.. corners];
        }
    }
}
