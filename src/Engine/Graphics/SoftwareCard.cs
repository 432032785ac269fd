using System.Diagnostics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>Works around the weak points of the driver that lets processors paint where there is no graphics card.</summary>
internal static partial class SoftwareCard
{
    /// <summary>The C library's options for memory, by their numbers.</summary>
    private const int TrimThreshold = -1, TopPad = -2, MapThreshold = -3;

    /// <summary>More passes than are painted in several frames, so that an interrupted thread has time to let go of its signal.</summary>
    private const int KeptSignals = 1024;
    private const int KeptCopies = 64;
    private static readonly uint[] signals = new uint[KeptSignals];
    private static int nextSignal;
    private static readonly nint[] copies = new nint[KeptCopies];
    private static int nextCopy;

    /// <summary>The most passes that may wait to be painted. Once 64 have waited, the driver waits for every single pass from then on.</summary>
    private const int MostPasses = 60;

    private const int KeptMarks = 16;
    private static readonly int[] passesAtMark = new int[KeptMarks];
    private static DrawnTexture? marks;
    private static uint markFrame;
    /// <summary>How many passes were drawn, and how many of them are known to be painted.</summary>
    private static int passes, donePasses;
    /// <summary>Milliseconds that every picture of late has taken at least.</summary>
    private static double leastWait;

    /// <summary>Whether several textures can lie in the same memory, and this program can look into it. See <see cref="SharedMemory"/>.</summary>
    public static bool SharesMemory { get; private set; }

    /// <summary>The mark behind the last frame. Marks count from 1.</summary>
    public static int LastMark { get; private set; }

    /// <summary>To be called with a new drawing context: it knows nothing of an earlier one.</summary>
    public static void Start()
    {
        Array.Clear(signals);
        Array.Clear(copies);
        SharesMemory = false;
        marks = null;
        (passes, donePasses, LastMark) = (0, 0, 0);
        if (!Renderer.IsSoftware) return;
        KeepMemory();
        SharesMemory = SharedMemory.IsOffered();
        if (!SharesMemory) return;
        var gl = Renderer.Gl;
        marks = new DrawnTexture(isSeen: true);
        marks.Resize(InternalFormat.Rgba8, 1, 1);
        markFrame = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, markFrame);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, marks.Drawn, 0);
        SetMark();
        gl.Finish();
        SharesMemory = HasPainted(LastMark);
        if (!SharesMemory) marks = null;
    }

    /// <summary>
    /// Lets the open drivers of Linux prepare a picture on a thread of their own: without a card that is most of the main thread's work. To be called
    /// before there is a drawing context. Variables that are already set stay as they are.
    /// </summary>
    public static void UseOwnThread()
    {
        if (!OperatingSystem.IsLinux()) return;
        SetVariable("mesa_glthread", "true", overwrite: 0);
        // Otherwise the driver would write a note about that at every start.
        SetVariable("MESA_DEBUG", "silent", overwrite: 0);
    }

    /// <summary>
    /// The driver takes and returns megabytes of memory in every frame. Linux would clear them each time, which costs a fifth of the main thread's
    /// work; so the process keeps them.
    /// </summary>
    private static void KeepMemory()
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
    /// To be called after drawing or clearing, before another picture is bound or the drawing is flushed. It works around a fault of the driver: a
    /// painting thread gives a signal when its part of a pass is done, and if it is interrupted right then, the driver frees the signal too early.
    /// What the thread still writes then damages other things in memory. A query that ends in the pass keeps the signal alive until the query is used
    /// again.
    /// </summary>
    public static void KeepSignal()
    {
        if (!Renderer.IsSoftware) return;
        var gl = Renderer.Gl;
        if (signals[0] == 0) gl.GenQueries(signals);
        // This kind of query costs nothing, as nothing is counted here.
        gl.BeginQuery(QueryTarget.TransformFeedbackPrimitivesWritten, signals[nextSignal]);
        gl.EndQuery(QueryTarget.TransformFeedbackPrimitivesWritten);
        nextSignal = (nextSignal + 1) % KeptSignals;
        if (++passes - donePasses < MostPasses || !SharesMemory) return;
        donePasses = Math.Max(donePasses, passesAtMark[Painted % KeptMarks]);
        if (passes - donePasses < MostPasses) return;
        gl.Finish();
        donePasses = passes;
    }

    /// <summary>
    /// Does the same after a picture was copied into one of a different size or kind. The driver copies in a pass of its own, which is over before a
    /// query could end in it, so a fence keeps the signal. For that the main thread waits until the driver has received all commands: too slow to do
    /// it for every pass.
    /// </summary>
    public static void KeepCopySignal()
    {
        if (!Renderer.IsSoftware) return;
        if (copies[nextCopy] != 0) Renderer.Gl.DeleteSync(copies[nextCopy]);
        copies[nextCopy] = Renderer.Gl.FenceSync(SyncCondition.SyncGpuCommandsComplete, SyncBehaviorFlags.None);
        nextCopy = (nextCopy + 1) % KeptCopies;
    }

    /// <summary>
    /// Sets a mark behind everything that was drawn so far. Its number appears in memory when all of that is painted; nobody has to wait for it.
    /// </summary>
    public static void SetMark()
    {
        if (!SharesMemory) return;
        var gl = Renderer.Gl;
        var mark = ++LastMark;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, markFrame);
        gl.Disable(EnableCap.ScissorTest);
        gl.ColorMask(true, true, true, true);
        gl.ClearColor((mark & 255) / 255f, (mark >> 8 & 255) / 255f, (mark >> 16 & 255) / 255f, (mark >> 24) / 255f);
        gl.Clear(ClearBufferMask.ColorBufferBit);
        KeepSignal();
        passesAtMark[mark % KeptMarks] = passes;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Renderer.WindowFrame);
        gl.Flush();
    }

    /// <summary>Whether all is painted that was drawn before this mark.</summary>
    public static bool HasPainted(int mark) => mark <= Painted;

    /// <summary>
    /// Waits until a mark is painted. Each look wakes this thread, which costs more than the look itself, so there are few of them before the picture
    /// can be done.
    /// </summary>
    public static void WaitFor(int mark)
    {
        var begun = Stopwatch.GetTimestamp();
        while (!HasPainted(mark)) Thread.Sleep(Math.Max(1, (int)(leastWait - Stopwatch.GetElapsedTime(begun).TotalMilliseconds) / 2));
        // A picture that suddenly takes much less time than those before it is seen a little late, but only that one.
        leastWait = Math.Min(Stopwatch.GetElapsedTime(begun).TotalMilliseconds, leastWait * 1.2 + 1);
    }

    private static unsafe int Painted => marks is null ? int.MaxValue : Volatile.Read(ref *(int*)marks.Pixels);

    // Native libraries read their own copy of the environment.
    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetVariable(string name, string value, int overwrite);

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
