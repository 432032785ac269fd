using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Shell;
using Orvo.Game.Widgets;

namespace Orvo.Game.Roulettes;

/// <summary>The roulette that is open, and what it asks of the server. It stays open while scenes change.</summary>
public static class RouletteService
{
    private static bool isStale;
    private static int cameFrom;

    static RouletteService() => Loop.Restarted += static () => (SelectedId, IsSpinning, isStale) = ("", false, false);

    /// <summary>Another roulette was opened, or the player's place in this one has changed.</summary>
    public static Signal Changed { get; } = new();

    public static string SelectedId { get; private set; } = "";

    /// <summary>None before the first one was opened.</summary>
    public static RouletteConfig? SelectedRoulette => Bonuses.Now.Roulettes is { } all && all.TryGetById(SelectedId, out var open) ? open : null;

    /// <summary>A wheel turns: nobody leaves, and no other one is opened.</summary>
    public static bool IsSpinning { get; set; }

    /// <summary>The slots of a roulette that the player has won, by their ids.</summary>
    public static IReadOnlyList<int> ClaimedOf(RouletteConfig roulette) =>
        Bonuses.Now.RouletteProgress is { } progress && progress.TryGetById(roulette.id, out var own) ? own.claimedIds ?? [] : [];

    /// <summary>Gold for the next spin; none when everything is won.</summary>
    public static int? PriceOf(RouletteConfig roulette) => roulette.PriceAfter(ClaimedOf(roulette).Count);

    /// <summary>The chance of each slot in percent. What is won leaves its share to the others.</summary>
    public static float[] ChancesOf(RouletteConfig roulette)
    {
        var claimed = ClaimedOf(roulette);
        var shares = roulette.slots.Select(slot => claimed.Contains(slot.id) ? 0 : slot.chance).ToArray();
        var sum = shares.Sum();
        return sum <= 0 ? shares : [.. shares.Select(share => share / sum * 100)];
    }

    /// <summary>Opens a roulette in its hall. From elsewhere the player is led there.</summary>
    public static async Task OpenRoulette(string id)
    {
        if (IsSpinning || Bonuses.Now.Roulettes is not { } all || !all.TryGetById(id, out var roulette) || roulette.slots.Count == 0) return;
        SelectedId = id;
        Changed.Raise();
        var hall = OrvoSettings.Instance.rouletteSceneName;
        if (Scenes.Active.Name == hall) return;
        cameFrom = UiController.instance?.currentScreenID ?? ScreenId.Main;
        await Go(hall);
    }

    /// <summary>Back to the garage, and to the shop for whoever came from there.</summary>
    public static async Task Leave()
    {
        if (IsSpinning || InPlaceSceneLoader.IsLoading) return;
        if (PlayfabController.instance is { } client) await client.ShowInterstitial();
        if (cameFrom is ScreenId.CarShop or ScreenId.AvatarShop) UiController.startScene = cameFrom;
        await Go(OrvoSettings.Instance.GarageSceneNameIgnoreRoulette);
    }

    private static async Task Go(string scene)
    {
        if (!InPlaceSceneLoader.IsLoading) using (AnimationManager.ShowWaiting()) await InPlaceSceneLoader.Load(scene);
    }

    /// <summary>Pays for a spin. The server draws; what it gives is the player's at once, whatever wheel he looks at by then.</summary>
    /// <returns>None when the wheel is not as he saw it, so that another price would be paid.</returns>
    public static async Task<Reply<SpinResponse>?> TrySpin(RouletteConfig roulette)
    {
        var (bonuses, price) = (Bonuses.Now, PriceOf(roulette));
        if (isStale && await ServerApi.Roulette.GetUserData() is { Success: true } known)
        {
            (bonuses.RouletteProgress, isStale) = (known.Data, false);
            Changed.Raise();
            if (PriceOf(roulette) != price) return null;
        }
        var reply = await ServerApi.Roulette.Spin(roulette.id, Expected(roulette));
        // Without an answer nobody knows whether the wheel was turned there.
        isStale = !reply.Success && !reply.Declined;
        if (!reply.Success || bonuses != Bonuses.Now) return reply;
        var progress = bonuses.RouletteProgress ??= new RouletteUserDetail();
        if (!progress.TryGetById(reply.Data.rouletteId, out var own))
            progress.rouletteInfos.Add(own = new UserRouletteInfo { rouletteId = reply.Data.rouletteId });
        own.claimedIds = [.. (own.claimedIds ?? []).Union([reply.Data.slotId])];
        RewardProvider.Receive(reply.Data.receivedRewards);
        PlayfabController.ReportAppMetricaEvent("Roulette", "Spin", roulette.id);
        return reply;
    }

    /// <summary>The slot that the game would draw itself.</summary>
    private static int Expected(RouletteConfig roulette)
    {
        var (chances, drawn) = (ChancesOf(roulette), Draw.Float(0, 100));
        var slot = 0;
        while (slot < chances.Length - 1 && (drawn -= chances[slot]) >= 0) slot++;
        return roulette.slots[slot].id;
    }
}
