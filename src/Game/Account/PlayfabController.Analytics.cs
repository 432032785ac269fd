using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online.Backend;

namespace Orvo.Game.Account;

// What players do, for the makers of the game. Reports are lines in a file of this computer, unless the player has refused them. WriteEvent tells the
// backend, whatever he has answered.
public partial class PlayfabController
{
    /// <summary>Key under which this computer keeps the player's answer; see <see cref="Allow"/>.</summary>
    internal const string ConsentKey = "GDPR";

    /// <summary>How newcomers find their way: each step and each answer is an event of this name.</summary>
    public const string NewcomersEvent = "Training_4.0";

    private const int FirstLevelWithAdverts = 4, MostAwaiting = 100;

    /// <summary>What has happened before the player was asked. Nothing of it is written down unless he allows it.</summary>
    private static readonly List<Action<EventLog>> awaitingConsent = [];

    /// <summary>The player's answer: whether the game may write down how it is played.</summary>
    public static void Allow(bool answer)
    {
        Store.Main.Set(ConsentKey, answer);
        Store.Main.Save();
        // A no also deletes what was written before.
        if (!answer) new EventLog(Store.Folder).Delete();
        awaitingConsent.ForEach(Write);
        awaitingConsent.Clear();
    }

    private static void Write(Action<EventLog> line)
    {
        if (Store.Main.GetBool(ConsentKey)) line(new EventLog(Store.Folder));
        else if (!Store.Main.Has(ConsentKey) && awaitingConsent.Count < MostAwaiting) awaitingConsent.Add(line);
    }

    /// <param name="keyValuePairs">The event's parameters: a key, its value, and so on.</param>
    public static void ReportAppMetricaEvent(string eventName, params object?[] keyValuePairs)
    {
        if (keyValuePairs.Length % 2 != 0) throw new ArgumentException("Wrong params", nameof(keyValuePairs));
        var parameters = new Dictionary<string, object?>();
        for (var i = 0; i < keyValuePairs.Length; i += 2) parameters.Add((string)keyValuePairs[i]!, keyValuePairs[i + 1]);
        var text = JsonMediator.SerializeObject(parameters);
        Write(log => log.Report(eventName, text));
    }

    /// <summary>An event whose one parameter has a parameter of its own.</summary>
    public static void ReportAppMetricaEvent(string eventName, string firstLevel, string secondLevel, object? value) =>
        ReportAppMetricaEvent(eventName, firstLevel, new Dictionary<string, object?> { [secondLevel] = value });

    /// <summary>A purchase for real money is complete. Nothing in the game reports one.</summary>
    /// <param name="currency">Its ISO code.</param>
    public static void ReportAdjustRevenue(double amount, string currency) => Write(log => log.ReportRevenue(amount, currency));

    /// <summary>Writes down at the backend what this player did. Nobody waits for it.</summary>
    public static void WriteEvent(string eventName, string name, string description) => WriteEvent(eventName, new() { [name] = description });

    /// <inheritdoc cref="WriteEvent(string, string, string)"/>
    public static void WriteEvent(string eventName, Dictionary<string, string> facts)
    {
        Write().ByItself(eventName);

        async Task Write()
        {
            try
            {
                await Backend.WriteEvent(eventName, facts);
            }
            catch (BackendException problem)
            {
                Log.Warn($"{eventName} was not written down: {problem.Message}");
            }
        }
    }

    /// <summary>An advert that pays nothing, as between two scenes: now and then, never for newcomers and never for those who have paid.</summary>
    public async Task ShowInterstitial()
    {
        if (DonatedAtLeastOnce || Inventory.Now.HasNoAdsToday || Bonuses.Now.LastAdvertTime + Bonuses.Now.AdvertInterval > Clock.RealTime) return;
        if (Passes.Now.CareerLevel < FirstLevelWithAdverts || Current<IAdverts>.It is not { } adverts) return;
        if (await adverts.ShowInterstitialADS()) Bonuses.Now.LastAdvertTime = Clock.RealTime;
    }
}
