using Orvo.Engine.Ui;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Panels;

/// <summary>The host of all panels over one car. It holds the canvases that they hang on, and makes each panel when it is first asked for.</summary>
public sealed partial class CarUIController : Component
{
    /// <summary>Metres: as the car comes nearer than this, the panels over its roof no longer grow in the picture.</summary>
    private const float Closest = 6;

    private readonly List<CarUIPanel> _allPanels = [];
    /// <summary>The panels over the roof grow with the distance, so that they can be read from far away. Those of this player's own car do not.</summary>
    private bool _useTopCanvasSizeAdjustment;
    private float topHeight, raisedBy;

    static CarUIController() => PanelTemplates.Register();

    public IRoomCar? OwnerCar { get; private set; }
    public IReadOnlyList<CarUIPanel> Panels => _allPanels;

    /// <summary>The top canvas's size by the share of the way between the distances below.</summary>
    public Curve topCanvasSizeCurve = Curve.Through((0, 1), (0.03f, 2), (0.1f, 5), (0.3f, 10), (1, 16));

    // Metres.
    public float topCanvasMinDistance = 10;
    public float topCanvasMaxDistance = 1000;

    /// <summary>Makes the host of a car, below the object that hides all its panels at once.</summary>
    public static CarUIController Create(SceneObject container) => Template.Create<CarUIController>("carUI", container)!;

    /// <summary>Off, none of the car's panels is drawn, not even those that are shown meanwhile.</summary>
    public bool IsSeen
    {
        set
        {
            foreach (var canvas in (ReadOnlySpan<Canvas>)[rightCanvas, leftCanvas, hoodCanvas, topCanvas, topBackCanvas, upCanvas]) canvas.Enabled = value;
        }
    }

    /// <summary>Places the canvases for a car's shape. Called again when the car takes another one.</summary>
    public void Init(IRoomCar? lerpCar, CarConfig carConfig)
    {
        OwnerCar = lerpCar;
        var points = carConfig.uiElementsPoints;
        Vector3 left = points[0].position;
        leftCanvas.Transform.LocalPosition = left;
        rightCanvas.Transform.LocalPosition = left with { X = -left.X };
        topCanvas.Transform.LocalPosition = points[1].position;
        topHeight = topCanvas.Transform.LocalPosition.Y;
        Raise(raisedBy);
        hoodCanvas.Transform.LocalPosition = points[2].position;
        SetAlpha(Store.Main.GetFloat(SettingKeys.MenuVisibility, 1));
        if (lerpCar is null)
        {
            Log.Error("Owner car is not set!");
            return;
        }
        _useTopCanvasSizeAdjustment = !lerpCar.HasView || !lerpCar.IsMine;
    }

    /// <summary>How visible everything over the car is, by the player's choice.</summary>
    public void SetAlpha(float transparency)
    {
        foreach (var canvas in (ReadOnlySpan<Canvas>)[hoodCanvas, topCanvas, leftCanvas, rightCanvas]) canvas.Object.Get<Group>()!.Alpha = transparency;
    }

    public void SetTopCanvasAlpha(float transparency) => topCanvas.Object.Get<Group>()!.Alpha = transparency;

    /// <summary>Makes room over the roof for something that hangs there.</summary>
    public void Raise(float metres)
    {
        raisedBy = metres;
        topCanvas.Transform.LocalPosition = topCanvas.Transform.LocalPosition with { Y = topHeight + metres };
    }

    /// <summary>The panel of exactly this class, if it was made.</summary>
    public T? GetPanelOfType<T>() where T : CarUIPanel
    {
        foreach (var panel in _allPanels)
            if (panel.GetType() == typeof(T) && !panel.IsDestroyed) return (T)panel;
        return null;
    }

    public T GetOrCreatePanelOfType<T>() where T : CarUIPanel
    {
        if (GetPanelOfType<T>() is { } known) return known;
        var path = "CarUIPanels/" + typeof(T).Name;
        var panel = Template.Create<T>(path) ?? throw new InvalidOperationException("Cannot find the panel's template\n" + path);
        panel.Init(OwnerCar!);
        _allPanels.Add(panel);
        return panel;
    }

    protected override void OnViewFrame()
    {
        if (Camera.Main is not { } camera) return;
        var eye = camera.Transform.Position;
        if (_useTopCanvasSizeAdjustment)
        {
            var distance = Vector3.Distance(eye, topCanvas.Transform.Position);
            var share = Maths.Fraction(topCanvasMinDistance, topCanvasMaxDistance, distance);
            topCanvas.Transform.LocalScale = new Vector3(UnitSize * topCanvasSizeCurve.Evaluate(share) * Math.Min(1, distance / Closest));
        }
        Face(hoodCanvas.Transform, eye);
        Face(topCanvas.Transform, eye);
    }

    private static void Face(Transform canvas, Vector3 eye)
    {
        var way = canvas.Position - eye;
        if (way.LengthSquared() > 1e-6f) canvas.Rotation = Maths.LookRotation(way);
    }
}
