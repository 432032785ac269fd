using Orvo.Contract;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;
using Orvo.Online.Backend;

namespace Orvo.Game.Account;

// What goes on in the background: the special event and offers that run out.
public partial class PlayfabController
{
    public const string PacksKey = "specialCarPacks";
    /// <summary>The loading step that may add a car, with its cards and its place. Steps that read those wait for it.</summary>
    private const string PacksStep = "CheckCarPacks";

    private Routine? carPackTimer;

    public async Task GetCurrentSpecialEvent()
    {
        var rules = ServerRules.Now;
        (rules.SpecialEvent, rules.SpecialEventEnd) = await ServerApi.User.GetCurrentSpecialEvent().Needed();
        Log.Info($"Special event: {rules.SpecialEvent}, until {rules.SpecialEventEnd:u}.");
    }

    /// <summary>At the event's end the server tells whether it goes on, or another one follows. While it cannot be asked, nothing ends.</summary>
    private IEnumerator SpecialEventTimer() => ServerDate.Follow(static () => specialGameEvent ? ServerRules.Now.SpecialEventEnd : null, async () =>
    {
        await GetCurrentSpecialEvent();
        if (!specialGameEvent) ServerRules.Now.TellSpecialEventEnded();
    });

    /// <summary>VIP time may end in the middle of a drive.</summary>
    private IEnumerator VipTimer() => ServerDate.Follow(static () => Passes.Now.VipEnd, GetVipStatus);

    /// <summary>Reads the offers of car packs that this computer keeps. One timer counts them all down.</summary>
    public Task GetChangingPackData()
    {
        Catalogue.Now.ChangingPacks = Store.Main.Get<List<ChangeCarPackData>>(PacksKey) ?? [];
        DropExpiredPacks();
        carPackTimer?.Stop();
        carPackTimer = StartRoutine(CarPackTimer());
        return Task.CompletedTask;
    }

    private IEnumerator CarPackTimer()
    {
        while (Catalogue.Now.ChangingPacks.Count > 0)
        {
            yield return Wait.RealSeconds(1);
            foreach (var offer in Catalogue.Now.ChangingPacks)
                if (offer.expirationDate - DateTime.UtcNow is var left && left > TimeSpan.Zero) RaiseCarPackTimer(offer.changeType, left);
            if (DropExpiredPacks()) RaiseCarPacksUpdated();
        }
    }

    private static bool DropExpiredPacks()
    {
        var expired = Catalogue.Now.ChangingPacks.RemoveAll(static offer => offer.expirationDate <= DateTime.UtcNow);
        if (expired > 0) Store.Main.Set(PacksKey, Catalogue.Now.ChangingPacks);
        return expired > 0;
    }

    /// <summary>Takes over the cars that the player has bought in packs. Usually none is waiting.</summary>
    public async Task CheckCarPacks()
    {
        var packs = Bonuses.Now.BoughtPacks;
        while (await ServerApi.Cars.CheckAvailablePacks() is { Declined: false } reply)
        {
            var (car, _, pack) = reply.Needed;
            WheelFitment.GetAndSaveSettingsFromPack(car, pack);
            if (!packs.Contains(pack)) packs.Add(pack);
        }
    }

    /// <summary>For what can wait: a failure goes to <see cref="OnPlayfabError"/>, and the old state stays.</summary>
    private async Task Try(Func<Task> act)
    {
        try
        {
            await act();
        }
        catch (BackendException problem)
        {
            OnPlayfabError(problem.Error);
        }
    }
}
