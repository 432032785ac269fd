/*
 * Builds the shop's tree of components and fills the fields through which the rest of the class
 * reaches its parts. Layout assigns them inside one nested expression, calling Tab for each entry
 * of Tabs and ChestCard for each rarity, and these two put their buttons into the dictionaries.
 * Nothing here may be used before Layout has run. Chest pictures load on their own and appear
 * after the cards.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Showroom;
using Orvo.Game.Shell.SidePanels;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shop;

public sealed partial class ShopScreen
{
    /// <summary>
    /// The order here is the order of the tabs on screen. Each text is a key for the localised
    /// label and also part of the button's name.
    /// </summary>
    private static readonly (int Tab, string Text)[] Tabs =
        [(ShopTab.Chests, "shopChests"), (ShopTab.Gold, "currencyGL"), (ShopTab.Silver, "currencySL"), (ShopTab.EventPoints, "currencyEP"), (ShopTab.Rewards, "shopRewards")];

    private readonly Dictionary<int, Toggle> typeOfGoodsButtons = [];
    /// <summary>
    /// Filled by ChestCard, one button for each rarity, so that a button can be found again by its
    /// chest.
    /// </summary>
    private readonly Dictionary<ChestRarity, Button> chestButtons = [];
    private Component goods = null!, chests = null!, packs = null!, rewards = null!, help = null!, keyHint = null!;
    private Flow shelf = null!;
    private Label freeAfter = null!, passPoints = null!;

    /// <summary>
    /// The floor comes first, since it must lie beneath the parts that are to be touched. The
    /// support menu comes last, outside the goods, and starts hidden. Chests, packs and rewards all
    /// grow within the same column, so those visible together share its height.
    /// </summary>
    private Component Layout() => Area(name: "Shop").Fill().Holds(
        ShopGround.Lay(this),
        goods = Column(24, name: "Goods").Fill(0, 12).Holds(
            Row(12, name: "Tabs").Holds([.. Tabs.Select(Tab), Space(), Button("", () => CustomerSupportMenu(true), "support").Says("shopSupport")]),
            chests = Column(20, name: "Chests").Grow().Holds(
                Row(28, across: Align.Stretch, name: "Shelf").Grow().Holds([.. Enum.GetValues<ChestRarity>().Select(ChestCard)]),
                freeAfter = Text(size: Theme.Small, color: Theme.Muted, align: Align.Middle, name: "freeAfter").Hidden()),
            packs = Column(24, name: "Packs").Grow().Holds(
                shelf = Row(24, across: Align.Stretch, name: "Shelf").Height(560),
                passPoints = Title(size: Theme.Caption, name: "passPoints"),
                Space(),
                // Says that purchases take no money.
                Row(12, (20, 12), name: "Test").On(Theme.Raised, Theme.CardRadius).Holds(
                    Sign(Icon.Info, Theme.Normal, Theme.Info), Text(size: Theme.Small, color: Theme.Muted).Says("noMoneyTaken").Grow())),
            rewards = Area(name: "Rewards").Grow().And<Rect, PurchaseRewards>()),
        help = Shell.SidePanels.CustomerSupportMenu.Make().Fill(0, 40).Hidden());

    /// <summary>
    /// The button is stored under its tab number while the tree is built. Only the rewards tab gets
    /// a light for waiting rewards.
    /// </summary>
    private Component Tab((int Tab, string Text) page) =>
        typeOfGoodsButtons[page.Tab] = Choice("", changed: _ => ClickOnType(page.Tab), name: $"tab {page.Text}").Says(page.Text)
            .Holds(page.Tab == ShopTab.Rewards ? PurchaseLight.Make() : null);

    /// <summary>
    /// One colour, taken from the rarity's number, tints the glow, the title, the lower background
    /// and the edge. The weights become bars as wide as their share, and a weight of 0 gets none:
    /// 3, 0, 1 give two bars with tips of 75% and 25%. The tips use whole-number division, so they
    /// round down and may add up to less than 100.
    /// </summary>
    private Component ChestCard(ChestRarity rarity)
    {
        var (offer, light) = (new ChestDeal(rarity), Theme.Rarity((int)rarity));
        var picture = Picture(null, name: "Picture").Fill();
        var card = Column(14, 28, name: $"{rarity} chest").On(Theme.Raised, Theme.PanelRadius, border: 2, catches: true).Share().Holds(
            Area(name: "Stage").Grow().Holds(
                Shape(light.WithAlpha(0.2f), 160, "Light").Fill(40, 40, 40, 20).With(static glow => glow.Soft = 120),
                picture),
            Title(offer.Name, color: light, align: Align.Middle),
            Text(Contents(offer), color: Theme.Muted, align: Align.Middle),
            Odds(offer.Content.Weights),
            chestButtons[rarity] = MainButton(" ", () => BuyChest(rarity), $"open {rarity}"));
        var back = card.Object.Get<Image>()!;
        (back.Bottom, back.Edge) = (Color.Lerp(Theme.Raised, light, 0.24f), Color.Lerp(Theme.Line, light, 0.45f));
        // While a newcomer learns what his first key is for, a frame marks the button of the chest that it opens.
        if (rarity == ChestRarity.Rare)
            chestButtons[rarity].Holds(keyHint = Shape(Theme.Good.WithAlpha(0), Theme.CardRadius, "Key").Fill(-5, -5, -5, -5)
                .With(static frame => (frame.Border, frame.Edge, frame.Lean) = (5, Theme.Good, Theme.Lean)).Hidden());
        // Started without waiting, so the card stands at once with an empty picture.
        Show(picture, rarity).ByItself();
        return card;
    }

    private static async Task Show(Image picture, ChestRarity rarity)
    {
        var taken = await CarPictures.Get($"ChestPictures/{rarity}", picture);
        // The screen may have gone during the loading, and then there is no image left to fill.
        if (picture.IsDestroyed) return;
        picture.Sprite = taken;
        picture.FadeIn();
    }

    /// <summary>
    /// With a promise, the text names the number of cards and the promised rarity; with Promised at
    /// 0 it names the number of cards alone. Agree is applied to either text, after the numbers are
    /// in.
    /// </summary>
    private static string Contents(ChestDeal offer) => (offer.Content is { Promised: > 0 } content
        ? string.Format(Texts("chestPromise"), content.Cards, Texts($"detailRarity_{(int)content.PromisedRarity}")) : string.Format(Texts("chestCards"), offer.Content.Cards)).Agree();

    /// <summary>How likely each rarity is, told by the width of its colour.</summary>
    private static Component Odds(int[] weights) => Row(4, name: "Odds").Height(10).Holds([.. weights.Index().Where(static entry => entry.Item > 0)
        .Select(entry => Shape(Theme.Rarity(entry.Index), 3).Height(10).Share(entry.Item).Tip($"{Texts($"detailRarity_{entry.Index}")}: {100 * entry.Item / weights.Sum()}%"))]);
}
