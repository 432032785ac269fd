using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Account.Api;

/// <summary>
/// Notes for the makers of the game when a fault of the server makes a purchase, a sale or a reward fail, and what the player did shortly before. The note
/// goes where all such reports go: into a file on this computer, if the player allows it. After one, there is none for a while.
/// </summary>
internal static class FailureReports
{
    private const string LastKey = "ErrorMetricaDate";

    /// <summary>Reports the script's failure if it is the server's fault. The result stays as it is.</summary>
    public static async Task<ScriptResult> Watched(this Task<ScriptResult> script)
    {
        var result = await script;
        if (result is { Error: not null, ErrorDetails: { } details }) Send(details);
        return result;
    }

    private static void Send(PlayFabApiErrorDetails details)
    {
        if (RemoteConfigProvider.GetConfig<ErrorsConfig>() is not { } config) return;
        if (IsoDate.Read(Store.Main.GetText(LastKey))?.AddMinutes(config.MinutesSendingCooldown) > DateTime.UtcNow) return;

        var history = Inventory.Now.History;
        var now = IsoDate.Write(DateTime.UtcNow);
        var report = new FabErrorMetrica(Identity.Now.Id, now, history.GetHistory(config.MinutesHistory), JsonMediator.SerializeObject(details));
        PlayfabController.ReportAppMetricaEvent(
            "PlayFabErrors", $"{history.GetCount(config.MinutesHistory)}", details.error ?? "", JsonMediator.SerializeObject(report));
        history.Clear();
        Store.Main.Set(LastKey, now);
    }

    /// <param name="History">JSON text, as is the log.</param>
    private sealed record FabErrorMetrica(string? Id, string Date, string History, string ErrorLog);
}
