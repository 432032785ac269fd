/*
 * Sets up a show of the street and the hall with four reflection probes, and a camera that carries
 * GalleryGuide. The guide moves the object it sits on, so it has to be on the camera's own object;
 * it shows view 0 when enabled and afterwards follows the keys.
 */
using Orvo.Engine.Input;

namespace Orvo.Content;

/// <summary>Everything that the renderer can do, on show. Arrow keys walk from one view to the next; 1 to 4 choose the quality.</summary>
[Scene("Gallery")]
public static class Gallery
{
    public static void Build()
    {
        new SceneObject("Sky").Add<Sky>(sky => sky.Look = SkyLook.Evening);
        GalleryStreet.Build();
        GalleryHall.Build();
        foreach (var place in (ReadOnlySpan<Vector3>)[new(0, 1.2f, 2), new(0, 1.2f, 60), new(0, 1.2f, -60), GalleryHall.Place + new Vector3(0, 1.5f, -3)])
            new SceneObject("Probe").Add<ReflectionProbe>().Transform.Position = place;
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.FieldOfView = 50;
        camera.Far = 900;
        camera.Object.Add<GalleryGuide>();
    }
}

/// <summary>Leads the visitor from view to view.</summary>
public sealed class GalleryGuide : Component
{
    /// <summary>
    /// Eyes and targets are world positions, so they need to follow when the scenery they show is
    /// moved.
    /// </summary>
    private static readonly (Vector3 Eye, Vector3 Target)[] Views =
    [
        (new(4.6f, 1.5f, -6), new(0, 0.6f, 0)),
        (new(-9, 5, -30), new(0, 1, 30)),
        (new(2.8f, 0.7f, 3.4f), new(0, 0.6f, 0.4f)),
        (new(0, 60, -90), new(0, 0, 60)),
        (new(260, 1.5f, -5.5f), new(260, 0.7f, 0)),
        (new(260.5f, 1.6f, 4.5f), new(260.5f, 0.6f, 10)),
        (new(250, 1.8f, -5), new(250.5f, 0.9f, 3)),
        (new(272, 1.4f, -3), new(272, 1.2f, 2)),
        (new(270, 4, -9), new(270, 0, -4)),
    ];

    private int view;

    protected override void OnEnabled() => Show(0);

    protected override void OnFrame()
    {
        if (Devices.WasPressed(Key.Right)) Show(view + 1);
        if (Devices.WasPressed(Key.Left)) Show(view - 1);
        // Adds the level's number to the key 1, which relies on both the levels and the digit keys
        // being numbered without gaps.
        for (var level = QualityLevel.Low; level <= QualityLevel.Ultra; level++)
            if (Devices.WasPressed(Key.D1 + (int)level)) Quality.Level = level;
    }

    private void Show(int number)
    {
        // Wraps both ways: left from view 0 gives (-1 + 9) % 9 = 8, right from view 8 gives 0.
        view = (number + Views.Length) % Views.Length;
        Transform.Position = Views[view].Eye;
        Transform.LookAt(Views[view].Target);
    }
}
