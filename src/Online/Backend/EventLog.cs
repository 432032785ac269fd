using System.Text;
using System.Text.Json;
using Orvo.Contract;

namespace Orvo.Online.Backend;

/// <summary>
/// Analytics and revenue reports end here: lines of JSON in a file of this computer, and nowhere else. Two files of a few megabytes
/// are kept at most.
/// </summary>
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

    private void Write(object line)
    {
        if (folder == null) return;
        var file = Path.Combine(folder, "events.jsonl");
        lock (Gate)
        {
            try
            {
                if (new FileInfo(file) is { Exists: true, Length: > LargestFile }) File.Move(file, file + ".old", overwrite: true);
                using var stream = Private.Open(file, FileMode.Append);
                stream.Write(Encoding.UTF8.GetBytes(ContractJson.Write(line) + "\n"));
            }
            catch (IOException problem)
            {
                Log.Warn($"An event was not written down: {problem.Message}");
            }
        }
    }
}
