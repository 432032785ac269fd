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
    // The screen of the garage that the player left for the roulettes.
    private static int cameFrom;

    static RouletteService() => Loop.Restarted += static () => (SelectedId, IsSpinning) = ("", false);

    /// <summary>Sent when a roulette is opened, also when it is the same one again.</summary>
    public static Signal Changed { get; } = new();

    public static string SelectedId { get; private set; } = "";

    /// <summary>The open roulette; null before the first one is opened, and when the server no longer has it.</summary>
    public static RouletteConfig? SelectedRoulette => Bonuses.Now.Roulettes is { } all && all.TryGetById(SelectedId, out var open) ? open : null;

    /// <summary>Whether a wheel turns. Then the player can't leave, nor open another one.</summary>
    public static bool IsSpinning { get; set; }

    /// <summary>The slots of a roulette that the player has won, by their ids.</summary>
    public static IReadOnlyList<int> ClaimedOf(RouletteConfig roulette) =>
        Bonuses.Now.RouletteProgress is { } progress && progress.TryGetById(roulette.id, out var own) ? own.claimedIds ?? [] : [];

    /// <summary>The price of the next spin in gold; null when everything is won.</summary>
    public static int? PriceOf(RouletteConfig roulette) => roulette.PriceAfter(ClaimedOf(roulette).Count);

    /// <summary>Whether the last spin got no answer, and may be paid already.</summary>
    /// <param name="wheel">A roulette's id, or the name under which the daily wheel asks for its spins.</param>
    public static bool IsUnanswered(string wheel) => Bonuses.Now.UnansweredSpins.ContainsKey(wheel);

    /// <summary>The chance of each slot in percent. The share of a slot that is won goes to the others.</summary>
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

    /// <summary>Leads back to the garage, or to the shop if the player came from there.</summary>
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

    /// <summary>Pays for a spin. The server draws the prize, which belongs to the player at once, whichever wheel he looks at by then.</summary>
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
    /// Asks for a spin. If no answer comes, the server may have spun all the same. So the next try asks for the same spin again, and brings its prize.
    /// </summary>
    /// <param name="wheel">As in <see cref="IsUnanswered"/>.</param>
    /// <param name="spin">Sends the request whose number it is given.</param>
    internal static async Task<Reply<T>> Ask<T>(string wheel, Func<string, Task<Reply<T>>> spin, Action<T> receive)
    {
        var bonuses = Bonuses.Now;
        var isRepeated = bonuses.UnansweredSpins.TryGetValue(wheel, out var request);
        bonuses.UnansweredSpins[wheel] = request ??= BackendClient.NewRequest();
        var reply = await spin(request);
        if (reply.Success || reply.Declined) bonuses.UnansweredSpins.Remove(wheel);
        if (!reply.Success || bonuses != Bonuses.Now) return reply;
        receive(reply.Data);
        // The balances may have been read in between, and already hold this prize. So they are read anew.
        if (isRepeated && PlayfabController.instance is { } client) await client.Refresh(client.GetUserVirtualCurrency);
        return reply;
    }

    /// <summary>The slot that this game would draw. The request has a place for it, but the server ignores it and draws by itself.</summary>
    private static int Expected(RouletteConfig roulette)
    {
        var (chances, drawn) = (ChancesOf(roulette), Draw.Float(0, 100));
        var slot = 0;
        while (slot < chances.Length - 1 && (drawn -= chances[slot]) >= 0) slot++;
        return roulette.slots[slot].id;
    }
}
