/*
 * Looks for worn cards when the garage car changes and when the clan or its mechanic does. If the
 * mechanic is active and the car has an id, Look starts a routine that sends the cards to the
 * server in small groups. Each successful reply goes to DetailWorkshop.Take, which stores the
 * cards and raises Changed.
 */
using Orvo.Contract;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Society.Clans;
using Orvo.Online;
using R3;

namespace Orvo.Game.Garage.Details;

/// <summary>While the clan's mechanic is hired, he looks at each car that the player turns to, and repairs its worn cards.</summary>
public sealed class ClanMechanicController : Component
{
    private const int AtOnce = 3;
    private const float SecondsBetween = 3;

    private IDisposable? following;

    protected override void OnWake() => CarManager.OnCarChangedInGarage.RefreshWhileShown(this, Look);

    /// <summary>
    /// Switch drops the former clan's mechanic when the clan changes; without a clan, nothing calls
    /// Look from here.
    /// </summary>
    protected override void OnEnabled() => following = SocialServices.Now.Clan.UserClan
        .Select(static clan => clan is null ? Observable.Empty<Unit>() : clan.Mechanic.AsUnitObservable()).Switch().Subscribe(_ => Look());

    protected override void OnDisabled() => following?.Dispose();

    private void Look()
    {
        if (SocialServices.Now.Clan.UserClan.CurrentValue?.Mechanic.Value.IsActive(OnlineServices.Now) == true && CarPark.Now.Current is { carId.Length: > 0 } car)
            StartRoutine(Repair(car));
    }

    private static IEnumerator Repair(CarInfo car)
    {
        var worn = SocialServices.Now.MetaData.MechanicConfig.RepairCondition;
        // ToArray fixes the groups before the first wait, as replies may update the car's cards
        // between groups. Seven worn cards go as 3, 3 and 1.
        foreach (var cards in car.carInstalledCards.Values.Where(card => card.condition <= worn && !card.repairs).Select(static card => card.itemID).Chunk(AtOnce).ToArray())
        {
            Repair(car, cards).ByItself();
            yield return Wait.RealSeconds(SecondsBetween);
        }
    }

    private static async Task Repair(CarInfo car, string[] cards)
    {
        var reply = await ServerApi.Cars.RepairDetailFromMechanic(cards, car.carId);
        if (reply.Success) DetailWorkshop.Take(car, reply.Data);
    }
}
