namespace Orvo.Game.Account;

public partial class PlayfabController
{
    public static void ReportAppMetricaEvent(string name, params object[] arguments) => Log.Info($"{name} {string.Join(' ', arguments)}");
}
