/*
 * Answers the scripts that concern the account itself: version check, money, items, statistics,
 * name, adverts, subscriptions and the daily spin. The constructor registers them, and most of the
 * work is handed on to Player. Small texts that the game wants back later go through Keep into
 * player.State.Data, each under a fixed key. The lambdas hold on to the options and the banned
 * words given to the constructor, while the static helpers work with the player alone.
 */
using System.Text.RegularExpressions;
using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Server.Backend.Players;

namespace Orvo.Server.Backend.Scripts;

/// <summary>The account as a whole: money, name, statistics, the daily spin, reports.</summary>
internal sealed partial class UserHandler : Handler
{
    /// <summary>The letters that a player's groups in the game's tests may take.</summary>
    private const int LongestTests = 4000;

    /// <summary>The key under which the game keeps how far a player has come in the training.</summary>
    private const string TrainingStep = "TS";

    public UserHandler(BackendOptions options, BannedWords bannedWords)
    {
        // Versions are compared by their numbers, so 1.10 is newer than 1.9, which a comparison of
        // texts would get wrong. A missing number ranks below 0, so 1.2 is older than 1.2.0. Text
        // that can't be parsed is refused like an old version.
        Ask(UserScripts.CheckVersion, (_, check) =>
            Version.TryParse(check.v, out var version) && version >= Version.Parse(options.OldestVersion)
                ? Reply.Done
                : throw new Refusal($"This version is too old: the server needs {options.OldestVersion}."));
        Ask(UserScripts.GetBalances, player => Reply.Of(player.Balances()));
        // The player gets what AcceptEarned returns for this currency, which need not be the
        // amount that the game reported.
        Do(UserScripts.AddCurrency, (player, grant) => Reply.Of(player.Give(grant.c, player.AcceptEarned(grant.c.ToString(), grant.a))));
        Do(UserScripts.CheckEmpty, player => player.GiveStartMoney());
        Do(UserScripts.Reset, player =>
        {
            player.StartAnew();
            return Reply.Done;
        });
        // Writes to the same key as UpdateTrainingStep, so the game reads step 0 next time.
        Do(UserScripts.ResetTraining, player => Keep(player, TrainingStep, "0"));

        // GetDetails and GetTunings draw on the same items and differ just in the test: a Card for
        // the one, an entry in TuningItems for the other.
        Ask(UserScripts.GetDetails, player => Items(player, item => item.Card != null));
        Ask(UserScripts.GetTunings, player => Items(player, item => player.Tables.TuningItems.ContainsKey(item.Id)));

        Do(UserScripts.UpdateStatistic, (player, change) =>
        {
            var counted = player.AcceptEarned(change.sid, change.v);
            player.Count(change.sid, counted);
            // The reply holds the accepted amount and not the reported one, so the game can see
            // how much was counted.
            return Reply.Of(counted);
        });
        // The request is the id itself, so the selector returns it unchanged.
        AskAbout(UserScripts.GetStatistics, id => id, player => Reply.Of(new PlayerStatistics
        {
            Statistics = [.. player.State.Statistics.Select(entry => new StatisticValue(entry.Key, entry.Value))],
        }));

        Do(UserScripts.ChangeName, (player, change) =>
        {
            // Checked here and not in ChangeName, because that method is static and has no banned
            // words. Lower case makes the check ignore how the name is written.
            if (bannedWords.AreIn(change.uid.ToLowerInvariant())) throw new Refusal("Nobody can be called that.");
            return ChangeName(player, change);
        });
        Do(UserScripts.UpdateTrainingStep, (player, step) => Keep(player, TrainingStep, step.v.ToString()));
        Do(UserScripts.UpdateWipeId, (player, wipe) => Keep(player, "wipeID", wipe.v.ToString()));
        Do(UserScripts.UpdateMoneyOffers, (player, wanted) => Keep(player, "moneyOffers", wanted.v.ToString()));
        Do(UserScripts.UpdateTests, (player, tests) =>
        {
            // The length is checked before the text is read, so an overlong one is not parsed at
            // all.
            if (tests.v.Length > LongestTests) throw new Refusal("There are too many tests.");
            // The text is read and written anew, so that what is kept has the form of TestGroup[]
            // and not whatever else was sent along.
            return Keep(player, "ABTests", ContractJson.Write(Read<TestGroup[]>(tests.v)));
        });
        Do(UserScripts.UpdateUniqueMetrics, (player, reported) =>
        {
            var before = ContractJson.Read<UniqueMetricsType[]>(player.State.Data.GetValueOrDefault("uMetrics")) ?? [];
            // Union keeps each metric once, the reported ones first: B, C reported with A, B kept
            // gives B, C, A. Earlier metrics are not lost when a report leaves them out.
            return Keep(player, "uMetrics", ContractJson.Write(reported.metricTypes.Union(before)));
        });

        Ask(UserScripts.CheckSubscriptions, player => new Reply(player.Subscriptions()));
        Do(UserScripts.SetSubscription, (player, subscription) =>
        {
            if (!player.Tables.Rewards.Subscriptions.TryGetValue(subscription.id, out var reward)) throw new Refusal("There is no such network.");
            // The list of taken ids is what limits the reward to one per network, so the id has to
            // be added whenever the reward is given.
            if (player.State.Subscriptions.Contains(subscription.id)) throw new Refusal("This reward was taken before.");
            player.State.Subscriptions.Add(subscription.id);
            player.Give(reward);
            return new Reply(player.Subscriptions());
        });

        // Without an event the reply still has both parts, None and a date long past, so the game
        // can read it in the same way.
        Ask(UserScripts.GetSpecialEvent, player => player.RunningEvent is { } running
            ? new Reply(running.Event.ToString(), ContractJson.Write(running.EndDate))
            : new Reply(nameof(SpecialEvent.None), ContractJson.Write(DateTime.UnixEpoch)));
        Do(UserScripts.BeginAdvert, (player, advert) =>
        {
            player.BeginAdvert(advert.id);
            return Reply.Done;
        });
        Ask(UserScripts.GetRewardedVideoData, player => Reply.Of(player.Adverts));
        Ask(UserScripts.GetSpinData, player => Reply.Of(player.SpinData));
        Do(UserScripts.DailySpin, (player, spin) => Reply.Of(player.Spin(spin.f, spin.c)));
        Do(UserScripts.ReportPlayer, (player, report) => player.ReportOther(report.id, report.reason.ToString()));
    }

    /// <summary>Keeps a text that the game reads back later.</summary>
    private static Reply Keep(Player player, string key, string text)
    {
        player.State.Data[key] = text;
        return Reply.Done;
    }

    /// <summary>The chosen ones of the player's items, without the cards that are on cars.</summary>
    private static Reply Items(Player player, Func<Item, bool> chosen) =>
        Reply.Of(player.State.Items.Where(entry => entry.Value.Car == null && chosen(entry.Value)).Select(entry => player.Show(entry.Key)));

    /// <summary>The first name is free.</summary>
    private static Reply ChangeName(Player player, NameChange change)
    {
        var name = change.uid;
        if (!ProperName().IsMatch(name)) throw new Refusal("A name has 1 to 15 Latin letters, digits, dots and underscores.");
        if (name == player.State.Name) throw new Refusal("This is your name.");
        // No name yet means no charge. The checks above come first, so a refused name costs
        // nothing. They compare exactly: from Rider to rider is a change, and it is paid.
        if (player.State.Name != null) player.Pay(Currency.GL, player.Tables.Services.Nickname);
        player.State.Name = player.ClaimedName = name;
        return new Reply(name);
    }

    [GeneratedRegex(@"\A[a-zA-Z0-9_.]{1,15}\z")]
    private static partial Regex ProperName();
}
