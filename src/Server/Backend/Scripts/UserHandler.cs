using System.Text;
using System.Text.RegularExpressions;
using Orvo.Contract;
using Orvo.Server.Backend.Players;

namespace Orvo.Server.Backend.Scripts;

/// <summary>The account as a whole: money, name, statistics, the daily spin, reports.</summary>
internal sealed partial class UserHandler : Handler
{
    private const int LongestTests = 4000;
    private const int MostMetrics = 50;

    public UserHandler(BackendOptions options) : base("sh/user")
    {
        Ask<VersionCheck>("checkVersion", (_, check) =>
            Version.TryParse(check.v, out var version) && version >= Version.Parse(options.OldestVersion)
                ? Reply.Done
                : throw new Refusal($"This version is too old: the server needs {options.OldestVersion}."));
        Ask("getUserC", player => Reply.Of(player.Balances()));
        Do<Grant>("addCurrency", (player, grant) => Reply.Of(player.Give(grant.c, player.Earn(grant.c.ToString(), grant.a))));
        Do("checkUserEmpty", player => player.GiveStartMoney());
        Do("resetUser", player =>
        {
            player.StartAnew();
            return Reply.Done;
        });
        Do("resetTraining", player => Keep(player, "TS", "0"));

        Ask("getDetails", player => Items(player, item => item.Card != null));
        Ask("getTunings", player => Items(player, item => player.Tables.TuningItems.ContainsKey(item.Id)));

        Do<StatisticChange>("updateStatsNew", (player, change) =>
        {
            player.Count(change.sid, player.Earn(change.sid, change.v));
            return Reply.Done;
        });
        AskAbout<string>("getUserStats", id => id, player => Reply.Of(new PlayerStatistics
        {
            Statistics = [.. player.State.Statistics.Select(entry => new StatisticValue(entry.Key, entry.Value))],
        }));

        Do<NameChange>("changeUserId", ChangeName);
        Do<int>("updateTS", (player, step) => Keep(player, "TS", step.ToString()), "v");
        Do<int>("updateWipeId", (player, wipe) => Keep(player, "wipeID", wipe.ToString()), "v");
        Do<string>("updateABTests", (player, tests) =>
        {
            if (tests.Length > LongestTests) throw new Refusal("There are too many tests.");
            return Keep(player, "ABTests", ContractJson.Write(Read<TestGroup[]>(tests)));
        }, "v");
        Do<string[]>("updateUniqueMetrics", (player, metrics) =>
        {
            var all = metrics.Union(ContractJson.Read<string[]>(player.State.Data.GetValueOrDefault("uMetrics")) ?? []).ToArray();
            if (all.Length > MostMetrics || all.Any(metric => metric.Length > 50)) throw new Refusal("There are too many metrics.");
            return Keep(player, "uMetrics", ContractJson.Write(all));
        }, "metricTypes");

        Ask("checkSubscriptions", player => new Reply(player.Subscriptions()));
        Do<Subscription>("setSubscriptions", (player, subscription) =>
        {
            if (!player.Tables.Rewards.Subscriptions.TryGetValue(subscription.id, out var reward)) throw new Refusal("There is no such network.");
            if (player.State.Subscriptions.Contains(subscription.id)) throw new Refusal("This reward was taken before.");
            player.State.Subscriptions.Add(subscription.id);
            player.Give(reward);
            return new Reply(player.Subscriptions());
        });

        Ask("getSpecialEvent", player => player.RunningEvent is { } running
            ? new Reply(running.Event.ToString(), ContractJson.Write(running.EndDate))
            : new Reply(nameof(SpecialEvent.None), ContractJson.Write(DateTime.UnixEpoch)));
        Ask("getRewardedVideoData", player => Reply.Of(player.Adverts));
        Ask("getSpinData", player => Reply.Of(player.SpinData));
        Do<Spin>("dailySpin", (player, spin) => Reply.Of(player.Spin(spin.f, spin.c)));
        Do<Report>("reportPlayer", (player, report) => player.ReportOther(report.id, report.reason.ToString()));
    }

    private static Reply Keep(Player player, string key, string text)
    {
        player.State.Data[key] = text;
        return Reply.Done;
    }

    private static Reply Items(Player player, Func<Item, bool> chosen) =>
        Reply.Of(player.State.Items.Where(entry => entry.Value.Car == null && chosen(entry.Value)).Select(entry => player.Show(entry.Key)));

    /// <summary>The first name is free, whatever the game says.</summary>
    private static Reply ChangeName(Player player, NameChange change)
    {
        var bytes = new byte[64];
        if (!Convert.TryFromBase64String(change.uid, bytes, out var length)) throw new Refusal("This name can't be read.");
        var name = Encoding.UTF8.GetString(bytes, 0, length);
        if (!ProperName().IsMatch(name)) throw new Refusal("A name has 1 to 15 Latin letters, digits, dots and underscores.");
        if (name == player.State.Name) throw new Refusal("This is your name.");
        if (player.State.Name != null) player.Pay(Currency.GL, player.Tables.Services.Nickname);
        player.State.Name = player.ClaimedName = name;
        return Reply.Of(new { DisplayName = name });
    }

    [GeneratedRegex(@"\A[a-zA-Z0-9_.]{1,15}\z")]
    private static partial Regex ProperName();

    private sealed record VersionCheck(string v, bool p);

    private sealed record Grant(Currency c, int a);

    private sealed record StatisticChange(string sid, int v);

    private sealed record NameChange(string uid, bool free);

    private sealed record TestGroup(string id, int status);

    private sealed record Subscription(string id);

    private sealed record Spin(bool f, Currency c);

    private sealed record Report(string id, ReportReason reason);

    private enum ReportReason
    {
        Cheating,
        Bullying,
        Spam,
    }
}
