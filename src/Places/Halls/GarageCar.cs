using Orvo.Engine.Animation;
using Orvo.Game.Car;
using Orvo.Game.Car.Looks;

namespace Orvo.Places.Halls;

/// <summary>The car in the middle of the garage. It rolls the last metres to its place, nods when it stops, and greets with its lamps.</summary>
internal sealed class GarageCar : Component
{
    private const float Way = 2.4f;
    private const float Seconds = 0.9f;

    private readonly List<(Transform Wheel, Quaternion Stand)> wheels = [];
    private CarSkin[] painted = [];
    private Material lamps = null!;
    private Color paint;
    private Transform shell = null!;
    private float radius = 0.33f;

    /// <summary>Makes or reads all that a car without tuning is built of. May take long: to be called beside the game.</summary>
    public static void Prepare(string id)
    {
        var config = CarSpawner.ReadCarConfig(id)!;
        foreach (var path in config.TuningPartsPaths!.Concat(config.TuningPartsPathsLOD!).Where(static slot => slot.Length > 0).Select(static slot => slot[0])
            .Append(config.BasePartsPath).Append(config.BasePartsPathLOD))
            AssetsLoader.LoadAsset<TuningPart>(path);
    }

    public static GarageCar Build(Transform stage, string id, Color? paint)
    {
        var car = new SceneObject("Car", stage.Object).Add<GarageCar>();
        car.Make(id, paint);
        return car;
    }

    /// <summary>Comes from behind to where it stands now; everything can be pressed meanwhile.</summary>
    public void RollIn()
    {
        Roll(0);
        Tween.Run(Seconds, Roll, this).With(Ease.OutCubic);
        // The springs answer when it stops.
        Tween.Run(0.7f, t => shell.LocalAngles = new Vector3(1.3f * MathF.Sin(t * MathF.PI * 2.5f) * (1 - t) * (1 - t), 0, 0), this).After(Seconds * 0.55f);
        Tween.Run(0.5f, t => Shine(t is > 0.1f and < 0.4f or > 0.6f and < 0.9f ? 1 : 0.16f), this).After(Seconds * 0.8f);
    }

    /// <summary>The new colour runs over the body while one watches.</summary>
    public void Repaint(Color color)
    {
        var old = paint;
        Tween.Run(0.45f, t =>
        {
            paint = Color.Lerp(old, color, t);
            foreach (var car in painted)
            {
                car.BodyC = paint;
                car.DrawVinyls(useAsync: false).GetAwaiter().GetResult();
            }
        }, this).With(Ease.OutCubic);
    }

    private void Roll(float t)
    {
        var left = Way * (1 - t);
        Transform.LocalPosition = new Vector3(0, 0, -left);
        var turn = Maths.AxisAngle(Vector3.UnitX, -left / radius * Maths.ToDegrees);
        foreach (var (wheel, stand) in wheels) wheel.LocalRotation = turn * stand;
    }

    private void Shine(float strength) => lamps.Set("_EmissMask3", strength).Set("_EmissMask2", strength * 0.5f);

    private void Make(string id, Color? chosen)
    {
        var full = Add(isSimple: false);
        paint = full.BodyC;
        shell = full.Visuals!.Transform;
        foreach (var wheel in full.Wheels) wheels.Add((wheel, wheel.LocalRotation));
        radius = full.Wheels[0].LocalPosition.Y;
        lamps = full.Lamps!;
        // A simple copy throws the shadow; on the car itself the light falls freely.
        Show(full, Shadows.Off, CarShade.Layer);
        Shine(0.16f);
        Show(Add(isSimple: true), Shadows.Only, CarShade.Layer);
        var mirrored = Add(isSimple: true);
        Show(mirrored, Shadows.Off, GarageHall.MirrorLayer);
        painted = [full, mirrored];
        CarShade.Lay(Object, full.CarConfig.wheels[0]!.position, ~(1 << CarShade.Layer | 1 << GarageHall.MirrorLayer));

        CarSkin Add(bool isSimple) =>
            CarSkin.Show(id, Object, skin => (skin.BodyC, skin.IsSimple, skin.HasShade) = (chosen ?? skin.BodyC, isSimple, false));

        static void Show(CarSkin car, Shadows shadows, int layer)
        {
            foreach (var part in car.Object.GetInChildren<MeshRenderer>(hidden: true))
                (part.Shadows, part.ReceivesShadows, part.Object.Layer) = (shadows, false, layer);
        }
    }
}
