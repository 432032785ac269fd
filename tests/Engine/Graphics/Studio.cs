/*
 * Lets tests draw although they run on other threads than the one that owns the window. The first
 * Draw starts a background thread, which opens the window and then takes actions from a shared
 * queue, one after another. Draw puts its test into that queue, waits for the end, and throws on
 * its own thread whatever the test threw. The other helpers set up cameras and things and read
 * pixels.
 */
using System.Collections.Concurrent;
using System.Runtime.ExceptionServices;
using Orvo.Engine.Graphics;

namespace Orvo.Tests.Engine.Graphics;

/// <summary>Runs tests that draw on the one thread that owns a hidden window.</summary>
public abstract class Studio : FreshGame
{
    private const int Width = 320;
    private const int Height = 180;

    /// <summary>
    /// Adding is never completed, so the drawing thread waits here for more work until the process
    /// ends.
    /// </summary>
    private static readonly BlockingCollection<Action> Work = [];
    /// <summary>
    /// Lazy runs Open once even if several tests ask together, so there is one thread and one
    /// window. Empty means that the window is open; other text is the reason why not.
    /// </summary>
    private static readonly Lazy<string> Problem = new(Open);

    /// <summary>Where tests draw; only inside <see cref="Draw"/>.</summary>
    protected static HiddenWindow Window { get; private set; } = null!;

    /// <summary>
    /// Must not be called from inside a test that is already being drawn: the only thread that
    /// could run the inner action would be waiting for it.
    /// </summary>
    protected static void Draw(Action test)
    {
        Assert.SkipWhen(Problem.Value.Length > 0, "Nothing can be drawn here: " + Problem.Value);
        using var done = new ManualResetEventSlim();
        ExceptionDispatchInfo? fault = null;
        Work.Add(() =>
        {
            try
            {
                // Tests of the interface pretend to have a larger window.
                Screen.Resize(Width, Height);
                test();
            }
            catch (Exception thrown)
            {
                // Caught here so that a failed or skipped test doesn't end the drawing thread; the
                // capture keeps the stack trace for the throw below.
                fault = ExceptionDispatchInfo.Capture(thrown);
            }
            done.Set();
        });
        done.Wait();
        fault?.Throw();
    }

    /// <summary>A camera that looks straight down at a square of the ground, north up, with nothing between colour and pixel.</summary>
    protected static Camera LookDown(RenderTexture picture, float halfHeight)
    {
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 10, 0);
        // A view straight down leaves the turn about its own axis open, so +Z is named as the
        // upper edge of the picture.
        camera.Transform.Rotation = Maths.LookRotation(-Vector3.UnitY, Vector3.UnitZ);
        (camera.Orthographic, camera.HalfHeight, camera.Far, camera.Target) = (true, halfHeight, 50, picture);
        (camera.Clear, camera.BackColor) = (ClearMode.Color, Color.Black);
        return camera;
    }

    protected static MeshRenderer Put(Mesh mesh, Material material, Vector3 place)
    {
        var renderer = new SceneObject("Thing").Add<MeshRenderer>();
        (renderer.Mesh, renderer.Material, renderer.Transform.Position) = (mesh, material, place);
        return renderer;
    }

    protected static (int R, int G, int B, int A) Pixel(Texture picture, int x, int y)
    {
        // Four bytes a pixel, row after row: in a picture 8 wide, (4, 4) starts at byte (4 * 8 +
        // 4) * 4 = 144.
        var at = (y * picture.Width + x) * 4;
        var pixels = picture.Pixels!;
        return (pixels[at], pixels[at + 1], pixels[at + 2], pixels[at + 3]);
    }

    private static string Open()
    {
        var opened = new TaskCompletionSource<string>();
        new Thread(() =>
        {
            using var window = HiddenWindow.Open(Width, Height, out var problem);
            // Lets the waiting caller go before Window is set. That is enough, because queued
            // actions run later on this same thread.
            opened.SetResult(window is null ? problem : "");
            if (window is null) return;
            Window = window;
            foreach (var action in Work.GetConsumingEnumerable()) action();
        })
        { IsBackground = true }.Start();
        return opened.Task.Result;
    }
}
