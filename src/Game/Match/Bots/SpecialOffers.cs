using Orvo.Contract;
using Orvo.Game.Account;

namespace Orvo.Game.Match.Bots;

/// <summary>Once the player has driven the training race, the shop shows him other car bundles for a while.</summary>
internal static class SpecialOffers
{
    // The changeId of the bundle that the shop then has.
    private const int RaceBundle = 1;
    private static readonly TimeSpan Lifetime = TimeSpan.FromHours(12);

    public static void AddForRace()
    {
        var offers = Store.Main.Get<List<ChangeCarPackData>>(PlayfabController.PacksKey) ?? [];
        // Another race does not prolong an offer that still runs.
        if (offers.Exists(static offer => offer.changeType == ChangeType.DemoRace && offer.expirationDate > DateTime.UtcNow)) return;
        offers.RemoveAll(static offer => offer.changeType == ChangeType.DemoRace);
        offers.Add(new ChangeCarPackData { changeType = ChangeType.DemoRace, changeId = RaceBundle, expirationDate = DateTime.UtcNow + Lifetime });
        Store.Main.Set(PlayfabController.PacksKey, offers);
        PlayfabController.instance?.GetChangingPackData().ByItself();
    }
}
