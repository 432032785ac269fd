using Orvo.Contract.Social;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;
using Orvo.Online.Backend;
using R3;

namespace Orvo.Game.Garage.Cars;

/// <summary>Brings the cars that the player's clan has opened into his garage, each with a place of its own.</summary>
public sealed class ClanAccessObserver : Component
{
    private IDisposable? following;
    private bool isChecking;

    protected override void OnEnabled() => following = SocialServices.Now.Clan.UserClan
        .Select(static clan => clan is null ? Observable.Empty<Unit>() : clan.Accesses.ObserveCountChanged(notifyCurrentCount: true).AsUnitObservable())
        .Switch().Subscribe(_ => Check().ByItself());

    protected override void OnDisabled() => following?.Dispose();

    private async Task Check()
    {
        if (isChecking) return;
        isChecking = true;
        try
        {
            // The server hands over one at a time, and knows which of them the player has had before.
            while (IsMissing() && await CarManager.CheckCarPackAsync()) CarPark.Now.AddPlace();
        }
        catch (BackendException problem)
        {
            Log.Info($"The clan's car comes later: {problem.Message}");
        }
        finally
        {
            isChecking = false;
        }
    }

    private static bool IsMissing() => SocialServices.Now.Clan.UserClan.CurrentValue is { } clan
        && clan.Accesses.Any(static access => access.Type == AccessType.Car && !Bonuses.Now.BoughtPacks.Contains(access.Value!));
}
