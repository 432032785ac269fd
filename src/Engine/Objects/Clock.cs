using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Orvo.Engine;

/// <summary>The game's time, in seconds. Inside a physics step, <see cref="FrameTime"/> is the length of that step.</summary>
public static partial class Clock
{
    public const float PhysicsStep = 0.02f;

    /// <summary>The longest piece of time that one frame may stand for; a hang does not fling cars about.</summary>
    public const float LongestFrame = 0.25f;

    private static float frameTime;

    /// <summary>1 is normal, 0.2 slow motion, 0 stands still.</summary>
    public static float Speed { get; set; } = 1;

    /// <summary>Game time since the start. All physics steps of a frame read the same time, that of the whole frame.</summary>
    public static double Time { get; private set; }
    /// <summary>Time on the wall since the start, whatever the <see cref="Speed"/>.</summary>
    public static double RealTime { get; private set; }
    public static float FrameTime => InPhysicsStep ? PhysicsStep : frameTime;
    public static float RealFrameTime { get; private set; }
    public static long Frame { get; private set; }
    public static long PhysicsSteps { get; private set; }
    public static bool InPhysicsStep { get; private set; }

    /// <summary>How far the frame stands between the last physics step and the next, 0 to 1.</summary>
    public static float PhysicsBlend { get; internal set; }

    /// <summary>Milliseconds that this thread has really worked. Where the system does not tell, the time that has passed.</summary>
    public static double ThreadMilliseconds
    {
        get
        {
            const int ThreadClock = 3;
            return OperatingSystem.IsLinux() && ReadClock(ThreadClock, out var time) == 0
                ? time.Seconds * 1e3 + time.Nanoseconds / 1e6
                : Stopwatch.GetTimestamp() * 1e3 / Stopwatch.Frequency;
        }
    }

    internal static void BeginFrame(double realSeconds)
    {
        RealFrameTime = (float)realSeconds;
        RealTime += realSeconds;
        frameTime = (float)Math.Min(realSeconds, LongestFrame) * Speed;
        Time += frameTime;
        Frame++;
    }

    internal static void BeginStep()
    {
        InPhysicsStep = true;
        PhysicsSteps++;
    }

    internal static void EndStep() => InPhysicsStep = false;

    internal static void Reset()
    {
        Speed = 1;
        Time = RealTime = 0;
        frameTime = RealFrameTime = PhysicsBlend = 0;
        Frame = PhysicsSteps = 0;
        InPhysicsStep = false;
    }

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int ReadClock(int clock, out ThreadTime time);

    private readonly record struct ThreadTime(long Seconds, long Nanoseconds);
}
