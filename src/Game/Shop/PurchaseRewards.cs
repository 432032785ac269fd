using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Garage.Showroom;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shop;

/// <summary>What the player gets for all that he has bought so far: one level after another, each to be taken once.</summary>
internal sealed class PurchaseRewards : Component
{
    private AwardStrip<PurchaseLevelCard> strip = null!;
    private Label total = null!;

    private static List<TotalDonateLvl> Levels => Bonuses.Now.PurchaseLevels;

    /// <summary>Something waits to be taken.</summary>
    public static bool AreWaiting => MoneyOffers.AreShown && Levels.Exists(static level => IsReached(level) && !IsTaken(level));

    /// <summary>Whether a level that the player has not taken gives this part.</summary>
    public static bool Promises(string item) => Levels.Exists(level => level.HasPrize(item) && !IsTaken(level));

    public static bool IsReached(TotalDonateLvl level) => Bonuses.Now.PurchaseTotal >= level.neededDonateValue;

    public static bool IsTaken(TotalDonateLvl level) => Bonuses.Now.PurchaseLevelsTaken?.rewards.Contains(level.id) == true;

    /// <summary>Takes a level's rewards, which are the player's at once.</summary>
    public static async Task<bool> Take(TotalDonateLvl level)
    {
        var bonuses = Bonuses.Now;
        if (await ServerApi.TotalDonateApi.TakeReward(level.id).Told() is not { Success: true } taken) return false;
        bonuses.PurchaseLevelsTaken = taken.Data;
        if (bonuses != Bonuses.Now) return true;
        // The server names the instances of parts, each at its reward's place. If it names only one, that is the instance of every part.
        var instances = taken.Message.Split('_');
        foreach (var (place, reward) in level.rewards.Index())
            RewardProvider.Receive(reward, reward.type == EventRewardType.Tuning ? instances.ElementAtOrDefault(instances.Length == 1 ? 0 : place) : null);
        return true;
    }

    protected override void OnWake() => this.Holds(Column(20, name: "Rewards").Fill().Holds(
        Row(20).Holds(total = Title(size: Theme.Caption, color: Theme.Gold), Text(size: Theme.Small, color: Theme.Muted).Says("purchaseHint").Grow()),
        strip = AwardStrip.Make(() => PurchaseLevelCard.Make(level => TakeReward(level)), static (card, step) => card.Show(Levels[step]), 400).Grow()
            .With(static strip => (strip.Color, strip.MarkAt, strip.Write) = (Theme.Gold, 0.5f, static dollars => ShopPrice.OfMoney((int)dollars * 100, discount: 0).Now))));

    protected override void OnEnabled()
    {
        Show();
        Reload().ByItself();
    }

    private void Show()
    {
        total.Text = string.Format(LocalizationService.Instance.GetTextByKey("purchaseTotal"), ShopPrice.OfMoney((int)Math.Round(Bonuses.Now.PurchaseTotal * 100), discount: 0).Now);
        strip.Show([.. Levels.Select(static level => (long)level.neededDonateValue)], (long)Bonuses.Now.PurchaseTotal);
    }

    // When it fails, the last known total stays.
    private async Task Reload()
    {
        if (PlayfabController.instance is not { } client) return;
        await client.Refresh(client.GetUserTotalDonateValues);
        if (Running) Show();
    }

    private async Task TakeReward(TotalDonateLvl level)
    {
        if (!await Take(level) || IsDestroyed) return;
        if (strip.CardOf(Levels.IndexOf(level)) is { } card) RewardFlight.Start(card, [.. level.rewards.Select(static reward => (Reward)reward)]);
        strip.Refresh();
    }
}

/// <summary>Lights what leads to these rewards for as long as one of them waits.</summary>
internal sealed class PurchaseLight : Component
{
    private Component spot = null!;

    public static PurchaseLight Make()
    {
        var made = New<PurchaseLight>("Rewards wait").Fill();
        return made.Holds(made.spot = Door.Spot().Pin(Place.BottomRight, 6, -6).Hidden());
    }

    protected override void OnFrame() => spot.Object.Active = PurchaseRewards.AreWaiting;
}

/// <summary>A level of the purchase total with its rewards.</summary>
internal sealed class PurchaseLevelCard : Component
{
    private Flow rewards = null!;
    private Button takeButton = null!;
    private TotalDonateLvl level = null!;

    public static PurchaseLevelCard Make(Func<TotalDonateLvl, Task> take)
    {
        var card = Column(18, 20, Align.Middle, name: "Level").OnCard();
        var made = card.Object.Add<PurchaseLevelCard>();
        card.Holds(made.rewards = Wrap(14, along: Align.Middle, name: "Rewards").Grow(), made.takeButton = MainButton(" ", () => take(made.level), "takeReward"));
        return made;
    }

    public void Show(TotalDonateLvl shown)
    {
        level = shown;
        var isTaken = PurchaseRewards.IsTaken(level);
        rewards.Object.DestroyChildren();
        foreach (var reward in level.rewards)
            rewards.Holds(RewardTile.Make(reward, 172, level.rewards.Length > 2 ? 192 : 280).With(tile => tile.Mark(isTaken ? Icon.Check : null, Theme.Good, isTaken)));
        takeButton.Usable = PurchaseRewards.IsReached(level) && !isTaken;
        takeButton.Says(isTaken ? "taken" : "takeReward");
    }
}
