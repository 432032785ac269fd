using System.Diagnostics;
using System.Globalization;
using System.Runtime;
using Orvo.Engine.Graphics;

namespace Orvo.Desktop;

/// <summary>
/// Writes a line for every frame: when it ended, how long it took, how much of that its thread worked, and what besides playing took part of it. To
/// find out why the game stumbles, sort the lines by how long the frames took.
/// </summary>
internal sealed class FrameLog : IDisposable
{
    private readonly StreamWriter lines;
    private Moment last = Moment.Now();

    public FrameLog(string file)
    {
        lines = new StreamWriter(file);
        lines.WriteLine("s,scene,ms,own.ms,methods,compiling.ms,collecting.ms,programs,draws,screen");
    }

    public void EndFrame()
    {
        var now = Moment.Now();
        var (length, compiling, collecting) = ((now.Time - last.Time) * 1000, now.Compiling - last.Compiling, now.Collecting - last.Collecting);
        lines.WriteLine(string.Create(CultureInfo.InvariantCulture,
            $"{now.Time:0.000},{Scenes.Active.Name},{length:0.0},{now.Own - last.Own:0.0},{now.Methods - last.Methods},{compiling.TotalMilliseconds:0.0}," +
            $"{collecting.TotalMilliseconds:0.0},{now.Programs - last.Programs},{Renderer.DrawCalls},{Probes.Read("screen")}"));
        last = now;
    }

    public void Dispose() => lines.Dispose();

    private readonly record struct Moment(double Time, double Own, long Methods, TimeSpan Compiling, TimeSpan Collecting, int Programs)
    {
        public static Moment Now() => new(
            (DateTime.Now - Process.GetCurrentProcess().StartTime).TotalSeconds,
            Clock.ThreadMilliseconds,
            JitInfo.GetCompiledMethodCount(currentThread: true),
            JitInfo.GetCompilationTime(currentThread: true),
            GC.GetTotalPauseDuration(),
            ShaderProgram.Count);
    }
}
