using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Widgets;

namespace Orvo.Game.Shell.Settings;

/// <summary>Keeps to the player's view distance in every scene: how far each layer is drawn, how far the camera looks, and where haze hides the rest.</summary>
public sealed class QualityController : MonoSingleton<QualityController>
{
    /// <summary>At this share of the camera's reach, half of the picture is haze.</summary>
    private const float HazeShare = 0.7f;

    /// <summary>Scenes whose air is part of their look, as it is in all arenas.</summary>
    private static readonly string[] OwnAir = ["Airfield", "Roulette"];

    // The sky of the present scene.
    private Sky? sky;
    // Its own look, which is kept so that haze can go back to where it was, and the look with nearer haze that it has now.
    private SkyLook? own, changed;

    public void UpdateRenderDistances()
    {
        var distance = Store.Main.GetFloat(SettingKeys.RenderDistance);
        UpdateLayerCullDistances(distance);
        UpdateCameraClipPlaneAndFogDistance(distance);
    }

    /// <param name="renderDistance">0 to 1, from the shortest distance of each layer to its longest.</param>
    public static void UpdateLayerCullDistances(float renderDistance)
    {
        if (Camera.Main is not { } camera) return;
        Array.Clear(camera.LayerDistances);
        foreach (var entry in OrvoDatabase.Instance.distance)
            if (entry.layer >= 0 && entry.layer < camera.LayerDistances.Length)
                camera.LayerDistances[entry.layer] = Between(entry.min, entry.max, renderDistance);
    }

    public void UpdateCameraClipPlaneAndFogDistance(float renderDistance)
    {
        var (min, max) = Scenes.First<CustomRenderDistances>() is { } range
            ? (range.MinClipDistance, range.MaxClipDistance)
            : (OrvoDatabase.Instance.cameraMinDistance, OrvoDatabase.Instance.cameraMaxDistance);
        var reach = Between(min, max, renderDistance);
        if (Tarvo_Camera.Instance is { } driving)
            foreach (var view in driving.Object.GetInChildren<VirtualCamera>(hidden: true)) view.Far = reach;
        var scene = Scenes.Active.Name;
        if (!OwnAir.Contains(scene) && !scene.StartsWith("Arena")) DrawHaze(reach * HazeShare);
    }

    protected override void OnEnabled() => Scenes.Loaded += OnSceneLoaded;
    protected override void OnDisabled() => Scenes.Loaded -= OnSceneLoaded;

    private static float Between(float min, float max, float share) => Maths.Lerp(min, max, Math.Clamp(share, 0, 1));

    private void OnSceneLoaded(Scene scene) => UpdateRenderDistances();

    // Clear air, as in a hall, stays clear.
    private void DrawHaze(float distance)
    {
        if (Scenes.First<Sky>() is not { } shown) return;
        if (sky != shown || shown.Look != changed) (sky, own) = (shown, shown.Look);
        if (own is not { HazeDistance: > 0 }) return;
        shown.Look = changed = own with { HazeDistance = Math.Min(own.HazeDistance, distance) };
    }
}
