using Orvo.Engine.Input;
using Orvo.Game.Car.Looks;
using Orvo.Places;

namespace Orvo.Lab;

/// <summary>
/// Everything that the renderer can do, on show. Left and right walk from one view to the next, up and down through the
/// day, 1 to 4 choose the quality.
/// </summary>
[Scene("Gallery")]
public static class Gallery
{
    public static void Build()
    {
        new SceneObject("Sky").Add<Sky>();
        GalleryStreet.Build();
        GalleryHall.Build();
        foreach (var place in (ReadOnlySpan<Vector3>)[new(0, 1.2f, 2), new(0, 1.2f, 60), new(0, 1.2f, -60), GalleryHall.Place + new Vector3(0, 1.5f, -3)])
        {
            var probe = new SceneObject("Probe").Add<ReflectionProbe>();
            probe.Transform.Position = place;
            // Cars are left out of the reflections.
            probe.Mask &= ~(1 << CarShade.Layer);
        }
        var camera = new SceneObject("Camera");
        camera.Add<Camera>();
        camera.Add<CameraBrain>().BlendTime = 0.7f;
        camera.Add<GalleryGuide>();
    }
}

/// <summary>Leads the visitor from view to view.</summary>
public sealed class GalleryGuide : Component
{
    private static readonly SkyLook[] Times = [SkyLook.Evening with { SunHeading = -12 }, SkyLook.Dusk with { SunHeading = -12 }, SkyLook.AtNight, SkyLook.Day];
    private readonly List<VirtualCamera> views = [];
    private int view, time;

    protected override void OnStart()
    {
        var hall = GalleryHall.Place;
        var car = Scenes.First<CarSkin>()!.Transform;
        Still("Three quarters", new(4.4f, 1.35f, 5.2f), new(0, 0.62f, 0), 36);
        Still("Street", new(-5.6f, 2.1f, -26), new(2, 2, 30), 55);
        Still("Bonnet", new(1.5f, 1.5f, 4.2f), new(0, 0.7f, 0.6f), 45);
        Still("Low rear", new(-2.6f, 0.45f, -5.2f), new(0, 0.7f, 0), 42);
        Still("Above the roofs", new(-30, 46, -95), new(0, 0, 30), 50);
        Add<OrbitCamera>("Orbit", orbit =>
        {
            (orbit.Follow, orbit.LookAt, orbit.FieldOfView) = (car, car, 45);
            orbit.X.Input = 0.1f;
        });
        Add<TrackCamera>("Dolly", dolly =>
        {
            (dolly.LookAt, dolly.Speed, dolly.FieldOfView) = (car, 1.5f, 40);
            dolly.Track = [new(-5, 0.8f, -9), new(-6, 1.2f, 0), new(-4, 1.6f, 8), new(3, 1.2f, 10)];
        });
        Still("Paints", hall + new Vector3(0, 1.4f, -6), hall + new Vector3(0, 0.65f, 0), 50);
        Still("Surfaces", hall + new Vector3(0.5f, 1.6f, 4.5f), hall + new Vector3(0.5f, 0.6f, 10), 55);
        Still("Effects", hall + new Vector3(-10, 1.8f, -5), hall + new Vector3(-9.5f, 0.9f, 3), 55);
        Still("Letters", hall + new Vector3(12, 1.4f, -3), hall + new Vector3(12, 1.2f, 2), 55);
        Still("Projectors", hall + new Vector3(10, 4, -9), hall + new Vector3(10, 0, -4), 50);
        Show(0);
        SetTime(0);

        void Still(string name, Vector3 eye, Vector3 target, float lens) => Add<VirtualCamera>(name, still =>
        {
            still.Transform.Position = eye;
            still.Transform.LookAt(target);
            still.FieldOfView = lens;
        });
    }

    protected override void OnFrame()
    {
        if (Devices.WasPressed(Key.Right)) Show(view + 1);
        if (Devices.WasPressed(Key.Left)) Show(view - 1);
        if (Devices.WasPressed(Key.Up)) SetTime(time + 1);
        if (Devices.WasPressed(Key.Down)) SetTime(time - 1);
        for (var level = QualityLevel.Low; level <= QualityLevel.Ultra; level++)
            if (Devices.WasPressed(Key.D1 + (int)level)) Quality.Level = level;
    }

    private void Add<T>(string name, Action<T> set) where T : VirtualCamera, new()
    {
        var camera = new SceneObject(name, Object).Add<T>();
        camera.Transform.SetParent(null);
        camera.Object.Active = false;
        set(camera);
        views.Add(camera);
    }

    private void Show(int number)
    {
        views[view].Object.Active = false;
        view = (number + views.Count) % views.Count;
        views[view].Object.Active = true;
    }

    private void SetTime(int number)
    {
        time = (number + Times.Length) % Times.Length;
        Scenes.First<Sky>()!.Look = Times[time];
        foreach (var probe in Scenes.All<ReflectionProbe>()) probe.Capture();
    }
}
