using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>Helps the program that draws in place of a graphics card.</summary>
internal static partial class SoftwareCard
{
    private const int TrimThreshold = -1, TopPad = -2, MapThreshold = -3;

    /// <summary>As many passes as are painted in several pictures, so that a thread has time to come back.</summary>
    private const int KeptSignals = 1024;
    private const int KeptCopies = 64;
    private static readonly uint[] signals = new uint[KeptSignals];
    private static int nextSignal;
    private static readonly nint[] copies = new nint[KeptCopies];
    private static int nextCopy;

    /// <summary>A picture is painted in no more passes than these.</summary>
    private const int RememberedPasses = 6;

    /// <summary>Two, since a pass ends when another picture is bound.</summary>
    private static readonly RenderTexture[] Specks = [new(1, 1, hasDepth: false), new(1, 1, hasDepth: false)];

    /// <summary>
    /// Lets the open drivers of Linux prepare a picture on a thread of their own: without a card that is most of the main thread's work. To be called
    /// before there is a drawing context. Whoever starts the game may have decided otherwise.
    /// </summary>
    public static void UseOwnThread()
    {
        if (!OperatingSystem.IsLinux()) return;
        SetVariable("mesa_glthread", "true", overwrite: 0);
        // Or it would write a note about that at every start.
        SetVariable("MESA_DEBUG", "silent", overwrite: 0);
    }

    /// <summary>
    /// It takes and returns megabytes in every frame. Linux would clear them each time, which costs a fifth of the main
    /// thread's work; so the process keeps them.
    /// </summary>
    public static void KeepMemory()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            SetOption(MapThreshold, 32 << 20);
            SetOption(TrimThreshold, 512 << 20);
            SetOption(TopPad, 32 << 20);
        }
        catch (EntryPointNotFoundException)
        {
            // Other C libraries than GNU's have no such options.
        }
    }

    /// <summary>
    /// To be called when something was drawn or cleared, before another picture is bound or the drawing is flushed. A thread that has painted its part
    /// of a pass tells so by a signal, and when it is interrupted right then, the driver frees the signal before the thread has let go of it: what it
    /// still writes damages other things in memory. A query that ends in the pass keeps the signal alive until the query is used again.
    /// </summary>
    public static void KeepSignal()
    {
        if (!Renderer.IsSoftware) return;
        var gl = Renderer.Gl;
        if (signals[0] == 0) gl.GenQueries(signals);
        // The kind that costs nothing: nobody counts such things here.
        gl.BeginQuery(QueryTarget.TransformFeedbackPrimitivesWritten, signals[nextSignal]);
        gl.EndQuery(QueryTarget.TransformFeedbackPrimitivesWritten);
        nextSignal = (nextSignal + 1) % KeptSignals;
    }

    /// <summary>
    /// The same for a picture that was copied into another one of a different size or kind, right after that. The driver does so in a pass of its own, which
    /// is over before a query could end in it. The main thread waits until the driver has heard of all that it was told, so this is not for every pass.
    /// </summary>
    public static void KeepCopySignal()
    {
        if (!Renderer.IsSoftware) return;
        if (copies[nextCopy] != 0) Renderer.Gl.DeleteSync(copies[nextCopy]);
        copies[nextCopy] = Renderer.Gl.FenceSync(SyncCondition.SyncGpuCommandsComplete, SyncBehaviorFlags.None);
        nextCopy = (nextCopy + 1) % KeptCopies;
    }

    /// <summary>Forgets what belonged to a drawing context that has gone: another one would not know it.</summary>
    public static void Reset()
    {
        Array.Clear(signals);
        Array.Clear(copies);
    }

    /// <summary>
    /// Lets pictures be read again while later ones are being painted. The driver remembers the last passes, and whoever reads what one of them drew waits
    /// for everything that is under way, even if that one was painted long ago. Empty passes take their places.
    /// </summary>
    public static void ForgetPasses()
    {
        if (!Renderer.IsSoftware) return;
        for (var i = 0; i < RememberedPasses; i++)
        {
            Renderer.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, Specks[i % Specks.Length].Framebuffer);
            Renderer.Gl.Clear(ClearBufferMask.ColorBufferBit);
            KeepSignal();
        }
    }

    // Native libraries read their own copy of the environment.
    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetVariable(string name, string value, int overwrite);

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
