using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Shell;
using Orvo.Game.Widgets;
using Orvo.Online.Backend;

namespace Orvo.Game.Roulettes;

/// <summary>The roulette that is open, and what it asks of the server. It stays open while scenes change.</summary>
public static class RouletteService
{
    private static int cameFrom;

    static RouletteService() => Loop.Restarted += static () => (SelectedId, IsSpinning) = ("", false);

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

    /// <summary>The last spin may be paid already.</summary>
    public static bool IsUnanswered(string wheel) => Bonuses.Now.UnansweredSpins.ContainsKey(wheel);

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
        if (IsSpinning || RoomListController.SearchForbids() || Bonuses.Now.Roulettes is not { } all || !all.TryGetById(id, out var roulette) || roulette.slots.Count == 0) return;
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
    public static Task<Reply<SpinResponse>> TrySpin(RouletteConfig roulette) =>
        Ask(roulette.id, request => ServerApi.Roulette.Spin(roulette.id, Expected(roulette), request), won =>
        {
            var progress = Bonuses.Now.RouletteProgress ??= new RouletteUserDetail();
            if (!progress.TryGetById(won.rouletteId, out var own))
                progress.rouletteInfos.Add(own = new UserRouletteInfo { rouletteId = won.rouletteId });
            own.claimedIds = [.. (own.claimedIds ?? []).Union([won.slotId])];
            RewardProvider.Receive(won.receivedRewards);
            PlayfabController.ReportAppMetricaEvent("Roulette", "Spin", roulette.id);
        });

    /// <summary>
    /// Asks for a spin. Without an answer the wheel may have been turned there all the same: then the next try asks for that spin again, and brings its prize.
    /// </summary>
    internal static async Task<Reply<T>> Ask<T>(string wheel, Func<string, Task<Reply<T>>> spin, Action<T> receive)
    {
        var bonuses = Bonuses.Now;
        var isRepeated = bonuses.UnansweredSpins.TryGetValue(wheel, out var request);
        bonuses.UnansweredSpins[wheel] = request ??= BackendClient.NewRequest();
        var reply = await spin(request);
        if (reply.Success || reply.Declined) bonuses.UnansweredSpins.Remove(wheel);
        if (!reply.Success || bonuses != Bonuses.Now) return reply;
        receive(reply.Data);
        // The balances may have been read in between, and know of it already.
        if (isRepeated && PlayfabController.instance is { } client) await client.Refresh(client.GetUserVirtualCurrency);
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
