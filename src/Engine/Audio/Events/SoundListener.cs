/*
 * Finds the transform that hears the sounds: that of the listener enabled last, or else of a
 * remembered main camera, looked up again once it stops running.
 */
using Orvo.Engine.Graphics;

namespace Orvo.Engine.Audio;

/// <summary>The ears of the player. Without one in the scene, the camera listens.</summary>
public sealed class SoundListener : Component
{
    private const int FramesBetweenSearches = 30;

    private static readonly List<SoundListener> Listeners = [];
    private static Camera? camera;
    /// <summary>
    /// One interval back, so the first search is due even at frame 0: 0 - (-30) = 30.
    /// </summary>
    private static long searched = -FramesBetweenSearches;

    static SoundListener() => Loop.Restarted += static () => (camera, searched) = (null, -FramesBetweenSearches);

    internal static Transform? Current
    {
        get
        {
            if (Listeners.Count > 0) return Listeners[^1].Transform;
            // A search that finds nothing also counts, so the next one still waits 30 frames.
            if (camera is not { Running: true } && Math.Abs(Clock.Frame - searched) >= FramesBetweenSearches)
            {
                camera = Camera.Main;
                searched = Clock.Frame;
            }
            return camera.Alive()?.Transform;
        }
    }

    protected override void OnEnabled() => Listeners.Add(this);
    protected override void OnDisabled() => Listeners.Remove(this);
}
