using Orvo.Engine.Animation;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Places.Cars;
using Orvo.Workshop.Carmaking;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Places.Halls;

/// <summary>The car in the middle of the garage. It rolls the last metres to its place, nods when it stops, and greets with its lamps.</summary>
internal sealed class GarageCar : Component
{
    private const float Way = 2.4f;
    private const float Seconds = 0.9f;

    private readonly List<(Transform Wheel, Quaternion Stand)> wheels = [];
    private readonly List<Material> lamps = [];
    private readonly List<Material> paints = [];
    private Transform shell = null!;
    private float radius = 0.33f;

    /// <summary>Makes or reads all that a car without tuning is built of. May take long: to be called beside the game.</summary>
    public static void Prepare(string id)
    {
        var config = CarWorkshop.Config(id)!;
        foreach (var path in config.TuningPartsPaths!.Concat(config.TuningPartsPathsLOD!).Where(static slot => slot.Length > 0).Select(static slot => slot[0]).Append(config.BasePartsPath).Append(config.BasePartsPathLOD))
            AssetsLoader.LoadAsset<TuningPart>(path);
    }

    public static GarageCar Build(Transform stage, string id, CarDress dress)
    {
        var car = new SceneObject("Car", stage.Object).Add<GarageCar>();
        car.Make(id, dress);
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
        var old = paints[0].GetColor("_Color");
        Tween.Run(0.45f, t =>
        {
            foreach (var paint in paints) paint.Set("_Color", Color.Lerp(old, color, t));
        }, this).With(Ease.OutCubic);
    }

    private void Roll(float t)
    {
        var left = Way * (1 - t);
        Transform.LocalPosition = new Vector3(0, 0, -left);
        var turn = Maths.AxisAngle(Vector3.UnitX, -left / radius * Maths.ToDegrees);
        foreach (var (wheel, stand) in wheels) wheel.LocalRotation = turn * stand;
    }

    private void Shine(float strength)
    {
        foreach (var lamp in lamps) lamp.Set("_EmissMask3", strength).Set("_EmissMask2", strength * 0.5f);
    }

    private void Make(string id, CarDress dress)
    {
        var full = CarPreview.Build(id, dress, Object);
        shell = new SceneObject("Shell", full).Transform;
        foreach (var part in full.Transform.Children.ToArray())
        {
            if (part == shell) continue;
            if (part.Object.Name == "Wheel") wheels.Add((part, part.LocalRotation));
            else part.SetParent(shell, keepWorld: false);
        }
        radius = wheels[0].Wheel.LocalPosition.Y;
        var ownLamps = CarMaterials.Details.Copy();
        lamps.Add(ownLamps);
        foreach (var part in full.GetInChildren<MeshRenderer>(hidden: true))
        {
            part.Object.Layer = CarShade.Layer;
            // A simple copy throws the shadow; on the car itself the light falls freely.
            (part.Shadows, part.ReceivesShadows) = (Shadows.Off, false);
            part.Materials = [.. part.Materials.Select(material => material == CarMaterials.Details ? ownLamps : material)];
        }
        Shine(0.16f);
        Remember(shell.Object);
        Simple(Shadows.Only, CarShade.Layer);
        Simple(Shadows.Off, GarageHall.MirrorLayer);

        CarShade.Lay(Object, ~(1 << CarShade.Layer | 1 << GarageHall.MirrorLayer));

        void Simple(Shadows shadows, int layer)
        {
            var copy = CarPreview.Build(id, dress with { Low = true }, Object);
            foreach (var part in copy.GetInChildren<MeshRenderer>(hidden: true)) (part.Shadows, part.ReceivesShadows, part.Object.Layer) = (shadows, false, layer);
            foreach (var part in copy.Transform.Children)
                if (part.Object.Name != "Wheel") Remember(part.Object);
        }

        void Remember(SceneObject body) => paints.AddRange(body.GetInChildren<MeshRenderer>(hidden: true).Select(static part => part.Material!).Where(static material => material.Shader == "Brenk/CarShaders/CarPaint").Except(paints));
    }
}
