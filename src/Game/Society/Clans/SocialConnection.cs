using Orvo.Contract.Hub;
using Orvo.Contract.Social;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online;
using Orvo.Online.Hub;
using R3;

namespace Orvo.Game.Society.Clans;

/// <summary>
/// Keeps what the game knows of the player's clan up to date: loads it with the player's data, follows the server's news, and loads it again when
/// some news may have been missed.
/// </summary>
public sealed class SocialConnection : MonoSingleton<SocialConnection>, IClanData
{
    // Seconds between two tries to reach the server.
    private const float FirstPause = 1, LongestPause = 60;
    /// <summary>Seconds after which the clan is read anew when the player comes back to the window.</summary>
    private const double RECONNECT_THRESHOLD = 60;

    private SocialServices? followed;
    private double refreshed = double.NegativeInfinity;

    public async Task Load()
    {
        var services = SocialServices.Now;
        services.Take(await ServerApi.Clan.GetMetaData().Needed());
        await Refresh();
        if (followed == services) return;
        followed = services;
        services.Clan.IsUserInClan.Subscribe(static _ => BankPoints());
        Follow(services).ByItself();
    }

    /// <summary>
    /// Loads the player's clan as it is now, his invitations, and what a season has brought him. What can't be loaded is asked for again when he
    /// comes back to his garage.
    /// </summary>
    public async Task Refresh()
    {
        refreshed = Clock.RealTime;
        var services = SocialServices.Now;
        services.Seasons.CatchUp();
        // The player's name and career are read once: after that only this game changes them.
        var parts = ProfileConstraints.Full with { LoadMainDetails = services.Profile.UserProfile.CurrentValue is null };
        if (await services.Profile.LoadProfile(Identity.Now.Id!, parts) is { Error: { } unknown }) Log.Warn($"No profile: {unknown.Message}");
        // The player's clan sees how far his career has come.
        if (Identity.Now.IsLoaded && services.Profile.UserProfile.CurrentValue is not null) services.Profile.UpdateUserDetail().ByItself();
        if (await services.Clan.LoadLocalClan(ClanConstraints.Full) is { Error: { ErrorCode: not ErrorCode.CLAN_NOT_FOUND } problem })
            Log.Warn($"The clan is not known: {problem.Message}");
    }

    protected override void OnWake()
    {
        base.OnWake();
        Current<IClanData>.It = this;
        App.FocusChanged += OnFocus;
        Purse.Changed.Add(this, BankPoints);
    }

    protected override void OnDestroyed()
    {
        App.FocusChanged -= OnFocus;
        base.OnDestroyed();
    }

    /// <summary>Clan points belong in the clan's bank.</summary>
    private static void BankPoints()
    {
        if (Purse.Now.ClanPoints > 0 && SocialServices.Now.Clan.IsUserInClan.CurrentValue) SocialServices.Now.Clan.TransferClanBalance().ByItself();
    }

    private void OnFocus(bool hasFocus)
    {
        if (hasFocus && Scenes.Active.Name == OrvoSettings.Instance.GarageSceneName && Clock.RealTime - refreshed >= RECONNECT_THRESHOLD && followed is not null)
            Refresh().ByItself();
    }

    /// <summary>Keeps a line to the server's news for as long as this player plays, however often it breaks.</summary>
    private async Task Follow(SocialServices services)
    {
        var pause = FirstPause;
        using var both = CancellationTokenSource.CreateLinkedTokenSource(Destroyed, services.Ended);
        var end = both.Token;
        for (var isFirst = true; !end.IsCancellationRequested; isFirst = false)
        {
            try
            {
                var server = await OnlineServices.Address.Get();
                var endpoint = await PushConnection.Negotiate(new Uri(server, HubRoutes.Negotiate), Identity.Now.Id!, OnlineServices.Backend.Session!, end);
                await using var line = new PushConnection(endpoint.Url, endpoint.AccessToken);
                // Closes the line at once when the player changes: if the main loop was restarted, nothing below an await runs any more.
                using var closing = end.Register(() => line.Stop().ByItself("The line of the last player"));
                var closed = new TaskCompletionSource();
                line.Closed += _ => closed.TrySetResult();
                line.Missed += () => Loop.Post(() => (end.IsCancellationRequested ? Task.CompletedTask : Refresh()).ByItself());
                new SocialNews(services, line).Follow();
                await line.Start(end);
                end.ThrowIfCancellationRequested();
                pause = FirstPause;
                // News from before the line was open has been missed. The first line opens right after Load, which is enough for a player without a clan.
                if (!isFirst || services.Clan.IsUserInClan.CurrentValue) await Refresh();
                await closed.Task.WaitAsync(end);
            }
            catch (Exception problem) when (problem is not OperationCanceledException || !end.IsCancellationRequested)
            {
                Log.Info($"No news of clans: {problem.Message}");
            }
            if (end.IsCancellationRequested) return;
            await Pause(pause);
            pause = Math.Min(pause * 2, LongestPause);
        }
    }

    private Task Pause(float seconds)
    {
        var over = new TaskCompletionSource();
        StartRoutine(Wait());
        return over.Task;

        IEnumerator Wait()
        {
            yield return Engine.Wait.RealSeconds(seconds);
            over.SetResult();
        }
    }
}
