using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shell.SidePanels;

/// <summary>Asks for the shop.</summary>
/// <param name="Tab">One of <see cref="ShopTab"/>.</param>
public readonly record struct OpenShopRequested(int Tab);

/// <summary>The numbers of the shop's pages, for requests to open one.</summary>
public static class ShopTab
{
    /// <summary>Last is the page that the player saw last; EventPoints sells points of the race pass.</summary>
    public const int Last = -1, Chests = 0, Gold = 1, Silver = 2, Rewards = 3, EventPoints = 5;
}

/// <summary>Asks for the rewards that the player gets for the sum of all his payments.</summary>
public readonly record struct OpenTotalDonateRequested;

/// <summary>Asks for an offer of what the player lacks to pay a price. If he can pay it, he gets no offer.</summary>
/// <param name="GoToShopCallback">Runs when the player would rather look into the shop.</param>
public readonly record struct OpenDonateOfferRequest(Price Price, Action? GoToShopCallback = null);

/// <summary>Leads to the chests, and shows the keys that open them.</summary>
public sealed class AvailableChestsButton : Component
{
    private Label text = null!;
    private Label legendaryKeys = null!;
    private Label rareKeys = null!;

    public static AvailableChestsButton Make()
    {
        var card = CardButton(static () => MessageBroker.Default.Publish(new OpenShopRequested(ShopTab.Chests)), "availableChests", padding: (24, 16));
        var made = card.Object.Add<AvailableChestsButton>();
        card.Holds(Row(16).Holds(
            Sign(Icon.Gift, Theme.Title, Theme.Accent),
            made.text = Text(name: "chestsText").Wrapped().Grow(),
            made.rareKeys = Text(size: Theme.Caption, name: "rareKeys"),
            made.legendaryKeys = Text(size: Theme.Caption, name: "legendaryKeys")));
        return made;
    }

    protected override void OnWake()
    {
        Purse.Changed.RefreshWhileShown(this, UpdateTexts);
        LocalizationService.Instance.OnChangeLocalization.RefreshWhileShown(this, UpdateTexts);
    }

    private static void Show(Label label, string icon, int count)
    {
        label.Object.Active = count > 0;
        label.Text = $"{icon} {count}";
    }

    private void UpdateTexts()
    {
        var purse = Purse.Now;
        Show(rareKeys, "<sprite=RK>", purse.RareKeys);
        Show(legendaryKeys, "<sprite=LK>", purse.LegendaryKeys);
        text.Text = LocalizationService.Instance.GetTextByKey(purse.RareKeys + purse.LegendaryKeys > 0 ? "openFreeChest" : "getDetails");
    }
}

/// <summary>How many keys the player has in all; unseen without any.</summary>
public sealed class AvailableKeysUI : Component
{
    private Badge counter = null!;

    public static AvailableKeysUI Make()
    {
        var made = New<AvailableKeysUI>("availableKeys").Fill();
        return made.Holds(made.counter = Badge(0));
    }

    protected override void OnWake() => Purse.Changed.RefreshWhileShown(this, Count);

    private void Count() => counter.Count = Purse.Now.RareKeys + Purse.Now.LegendaryKeys;
}
