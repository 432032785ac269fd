using System.ComponentModel;
using System.Diagnostics;
using Orvo.Game.Data;
using Orvo.Workshop;

namespace Orvo.Places;

/// <summary>
/// On a new computer, and again after an update or a change of quality, a second copy of the game works unseen from the start menu on. It makes what is
/// made only once, and drives every road, so that the graphics driver has compiled each program before the player comes there. As a process of its own it
/// never halts the game.
/// </summary>
public static class Backstage
{
    private const string End = "The end";
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(30);

    /// <summary>Holds the <see cref="Key"/> of the last preparations that were finished.</summary>
    private static string NoteFile => Path.Combine(MadeThings.Folder, "rehearsed.txt");

    /// <summary>What the preparations depend on: other code draws other things, and another card or quality needs other programs.</summary>
    private static string Key => $"{typeof(Renderer).Module.ModuleVersionId:N} {typeof(Backstage).Module.ModuleVersionId:N} {Renderer.Card} {Quality.Level}";

    /// <summary>What the copy has to do: "Map of Desert" ends when that map is made, "Desert" when its roads are driven, too.</summary>
    private static readonly Dictionary<string, TaskCompletionSource> Acts = [];

    // Known to the whole game, because measurements of its speed wait until the copy no longer needs the computer.
    private static bool isWorking { get => GameRun.IsPreparing; set => GameRun.IsPreparing = value; }

    /// <summary>Tells how to start another copy of the game with these options; null where no copy may be started.</summary>
    public static Func<IEnumerable<string>, ProcessStartInfo>? StartInfoFor { get; set; }

    /// <summary>Lets the copy prepare these places, the first one first, unless that was done already for this build, graphics card and quality.</summary>
    public static void Prepare(IEnumerable<string> places, string car)
    {
        if (StartInfoFor is null || isWorking || !Renderer.IsOn || File.Exists(NoteFile) && File.ReadAllText(NoteFile) == Key) return;
        var start = StartInfoFor(["--scene", "Rehearsal", "--places", string.Join(',', places), "--car", car]);
        // The copy tells of its work in its output, and ends when its input closes, as it does together with this game.
        (start.RedirectStandardOutput, start.RedirectStandardInput) = (true, true);
        var copy = new Process { StartInfo = start };
        copy.OutputDataReceived += (_, line) => Hear(line.Data);
        isWorking = true;
        try
        {
            copy.Start();
            copy.BeginOutputReadLine();
        }
        catch (Win32Exception refused)
        {
            Log.Warn($"No second copy of the game can be started, so the first drives will be less smooth: {refused.Message}");
            Hear(null);
        }
    }

    /// <summary>Ends as soon as this act is over, no copy works any more, or it takes longer than a player waits.</summary>
    public static Task Ready(string act)
    {
        lock (Acts) return isWorking ? Task.WhenAny(Find(act).Task, Task.Delay(Patience)) : Task.CompletedTask;
    }

    /// <summary>Whether this act is over.</summary>
    internal static bool Has(string act)
    {
        lock (Acts) return Acts.TryGetValue(act, out var source) && source.Task.IsCompleted;
    }

    /// <summary>Here the copy speaks: the game that started it reads its output.</summary>
    internal static void Tell(string act) => Console.WriteLine(act);

    internal static void TellEnd() => Tell(End);

    /// <param name="act">What the copy has done; null when the copy has ended.</param>
    private static void Hear(string? act)
    {
        if (act == End) Remember();
        lock (Acts)
        {
            if (act is not null) Find(act).TrySetResult();
            else isWorking = false;
            if (isWorking) return;
            foreach (var waiting in Acts.Values) waiting.TrySetResult();
        }
    }

    private static void Remember()
    {
        try
        {
            File.WriteAllText(NoteFile, Key);
        }
        catch (Exception full) when (full is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"The preparations will be repeated at the next start: {full.Message}");
        }
    }

    private static TaskCompletionSource Find(string act)
    {
        if (!Acts.TryGetValue(act, out var source)) Acts[act] = source = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        return source;
    }
}
