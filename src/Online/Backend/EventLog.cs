using System.Text;
using System.Text.Json;
using Orvo.Contract;

namespace Orvo.Online.Backend;

/// <summary>
/// Analytics and revenue reports end here: lines of JSON in a file of this computer, and nowhere else. Two files of a few megabytes
/// are kept at most.
/// </summary>
/// <param name="folder">Where the files are; null writes nothing down.</param>
public sealed class EventLog(string? folder)
{
    private const long LargestFile = 4 * 1024 * 1024;

    private static readonly Lock Gate = new();

    /// <param name="parameters">JSON text.</param>
    public void Report(string name, string parameters)
    {
        try
        {
            using var read = JsonDocument.Parse(parameters);
            Write(new { at = DateTime.UtcNow, name, parameters = read.RootElement });
        }
        catch (JsonException)
        {
            Write(new { at = DateTime.UtcNow, name, parameters });
        }
    }

    public void ReportRevenue(double amount, string currency) => Write(new { at = DateTime.UtcNow, name = "revenue", amount, currency });

    /// <summary>For a player who does not want his events to be logged.</summary>
    public void Delete() => Change("The log of events is still there", static file =>
    {
        File.Delete(file);
        File.Delete(Older(file));
    });

    private static string Older(string file) => file + ".old";

    private void Write(object line) => Change("An event was not written down", file =>
    {
        if (new FileInfo(file) is { Exists: true, Length: > LargestFile }) File.Move(file, Older(file), overwrite: true);
        using var stream = Private.Open(file, FileMode.Append);
        stream.Write(Encoding.UTF8.GetBytes(ContractJson.Write(line) + "\n"));
    });

    private void Change(string failure, Action<string> change)
    {
        if (folder == null) return;
        lock (Gate)
        {
            try
            {
                change(Path.Combine(folder, "events.jsonl"));
            }
            catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
            {
                Log.Warn($"{failure}: {problem.Message}");
            }
        }
    }
}
