/*
 * Shows a pager of buttons, first the shop offers that pass Cars, then the offered roulettes, and
 * hides the whole panel when there are none. Fill rebuilds all of it from current data whenever
 * the identity, the money offers or the shop's car packs change. Both kinds of page go through one
 * common frame builder and get their pictures later, because those load asynchronously. The dots
 * in marks run parallel to the pages, so ShowDots finds the current one by index alone.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Garage.Showroom;
using Orvo.Game.Roulettes;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shop;

/// <summary>On the garage's main screen: the tuned cars that the player can still buy, and the roulettes, one after the other.</summary>
[OnScreens(ScreenId.Main)]
public sealed class OffersCarousel : Component
{
    private const float Width = 400, Height = 250, Foot = 76;

    /// <summary>
    /// The dot at index i belongs to page i. The list is empty while there are fewer than two
    /// pages.
    /// </summary>
    private readonly List<Image> marks = [];
    private Pages pages = null!;
    private Component panel = null!, dots = null!;

    /// <summary>
    /// A bundle counts as owned through its car pack's id. A pack stands for itself only if it
    /// comes without a bundle and is not part of one, so the same car is not shown twice. The query
    /// is lazy: each Fill reads the shelf and the bought packs anew.
    /// </summary>
    private static IEnumerable<ShopOffer> Cars => ShopShelf.Fill().Where(static offer => offer switch
    {
        { Bundle: { showInDonateScroll: true } bundle } => !IsOwned(bundle.carPackId),
        { Bundle: null, Pack: { group: CarPackData.CarPackGroup.Shop, showInDonateScroll: true, existOnBundle: false } pack } => !IsOwned(pack.id),
        _ => false,
    });

    protected override void OnWake()
    {
        // The panel is 24 higher than the pages, which are pinned to its top. The dots at its
        // bottom use that strip.
        this.Holds(panel = Area(Width, Height + 24, "Carousel").Pin(Place.TopRight).Holds(
            // The focus goes to the offers themselves, and turns the pages.
            (pages = Pages().With(static view => view.TakesFocus = false)).Size(Width, Height).Pin(Place.Top)
                .And<Pages, AutoScrollSnapController>(static turner => turner.Interval = OrvoSettings.Instance.donateCarsScrollDelay),
            dots = Row(10, along: Align.Middle, name: "Dots").Pin(Place.Bottom)));
        pages.Paged.Add(this, ShowDots);
        Identity.Loaded.RefreshWhileShown(this, Fill);
        MoneyOffers.Changed.RefreshWhileShown(this, Fill);
    }

    /// <summary>
    /// Subscribed only while enabled and removed in OnDisabled, so re-enabling does not make Fill
    /// run twice per update.
    /// </summary>
    protected override void OnEnabled() => PlayfabController.instance?.CarPackInShopUpdate += Fill;

    protected override void OnDisabled() => PlayfabController.instance?.CarPackInShopUpdate -= Fill;

    private static bool IsOwned(string pack) => Bonuses.Now.BoughtPacks.Contains(pack, StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// Remembers the page before clearing, since the offers may change while the player is looking
    /// at one of them.
    /// </summary>
    private void Fill()
    {
        var before = pages.Current;
        pages.Clear();
        dots.Object.DestroyChildren();
        foreach (var offer in Cars) pages.Add(Page(offer));
        foreach (var roulette in RoulettesList.Offered) pages.Add(Page(roulette));
        panel.Object.Active = pages.Count > 0;
        // The old dots were destroyed above. If they stayed in the list, ShowDots would colour
        // dead images and the new dots would have the wrong indexes.
        marks.Clear();
        // One page needs no dots, so one page gives none and three pages give three.
        for (var i = 0; i < pages.Count && pages.Count > 1; i++) marks.Add(Shape(Theme.Muted, 5).Size(10, 10));
        dots.Holds([.. marks]);
        // Keeps the player's place as far as it still exists: index 4 with three pages left
        // becomes 2, and with no pages it becomes 0.
        pages.SetSilently(Math.Min(before, Math.Max(0, pages.Count - 1)));
        // The new dots are all muted alike, so the current one has to be coloured here.
        ShowDots();
    }

    private void ShowDots()
    {
        foreach (var (page, mark) in marks.Index()) mark.Color = page == pages.Current ? Theme.Accent : Theme.Muted.WithAlpha(0.5f);
    }

    private static Button Page(ShopOffer offer)
    {
        var price = ShopPrice.Of(offer);
        // The offer's model must be in CarList, as its name is read without a null check.
        var page = Page(offer.Id, CarList.Find(offer.Model)!.Name, Theme.Gold, () =>
        {
            var cars = CarManager.instance!;
            // The car shop opens on this offer. If the player wants to buy it there, the statistics know that he came from here.
            (cars.carIdForMetrics, cars.packOverride) = (offer.Id, offer.Id);
            UiController.instance!.SwitchScreen(ScreenId.CarShop);
        }, Column(0, across: Align.End, name: "Price").Holds(
            Row(10).Holds(price.Before is { } before ? Text(before, Theme.Small, Theme.Muted) : null, Title(price.Now, Theme.Normal, Theme.Gold)),
            // Newcomers see this price before any other, so it says that no money is charged.
            Text(size: 18, color: Theme.Muted).Says("nothingCharged")));
        if (offer.Discount > 0)
            page.Holds(Row(0, (12, 2), Align.Middle, name: "Discount").On(Theme.Bad, 4).Pin(Place.TopRight, -10, -10).Holds(Title($"-{offer.Discount}%", Theme.Normal)));
        if (offer.Passing is { } passing)
            page.Holds(Text(size: Theme.Small, name: "Timer").Shadowed().Pin(Place.TopLeft, 14, -12).And<Label, OfferTimer>(timer => timer.End = passing.expirationDate));
        // Not awaited: the page is returned at once and its picture follows.
        ShowPicture(page, offer.Picture).ByItself();
        return page;
    }

    private static Button Page(RouletteConfig roulette)
    {
        var page = Page(roulette.id, RoulettesList.NameOf(roulette), Theme.Premium, () => RouletteDoor.Open(roulette.id),
            Sign(Icon.Turn, Theme.Caption, Theme.Premium));
        ShowPicture(page, RoulettesList.LookOf(roulette)).ByItself();
        return page;
    }

    private static Button Page(string id, string name, Color light, Action open, Component right)
    {
        var page = CardButton(open, id, padding: 0);
        // The picture and the foot are placed by their own margins, so the button's flow must not
        // arrange them.
        page.Object.Get<Flow>()!.Enabled = false;
        var back = page.Object.Get<Image>()!;
        (back.Color, back.Bottom, back.Edge) = (Theme.Panel, Color.Lerp(Theme.Panel, light, 0.4f), Theme.GlassEdge);
        // The foot covers the lowest 76 of 250, from 174 down. The picture leaves only 56 free at
        // the bottom, so it reaches 20 into the foot.
        return page.Holds(
            Picture(null, name: "Picture").Fill(10, 4, 10, Foot - 20),
            Row(12, (18, 0), name: "Foot").Fill(0, Height - Foot, 0, 0).Holds(Title(name, Theme.Normal).With(static text => text.Overflow = Overflow.Dots).Grow(), right));
    }

    private static async Task ShowPicture(Button page, string path) => Hang(page, await CarPictures.Get(path, page));

    private static async Task ShowPicture(Button page, RewardLook look) => Hang(page, await look.GetPicture(page));

    private static void Hang(Button page, Sprite? taken)
    {
        // A Fill during the loading may have destroyed the page. Without a sprite the page keeps
        // its empty picture.
        if (page.IsDestroyed || taken is null) return;
        // Found by name, so this must match the name given where the page is built.
        var picture = page.Transform.Children.First(static child => child.Object.Name == "Picture").Object.Get<Image>()!;
        picture.Sprite = taken;
        picture.FadeIn();
    }

    /// <summary>How long an offer stays.</summary>
    private sealed class OfferTimer : Component
    {
        /// <summary>
        /// Compared with UtcNow, so it must be in UTC.
        /// </summary>
        public DateTime End { get; set; }

        protected override void OnEnabled() => StartRoutine(Count());

        private IEnumerator Count()
        {
            while (true)
            {
                // End is read again on each turn, so a value set after the routine began still
                // counts.
                var left = End - DateTime.UtcNow;
                // Stops at 00:00:00. The format writes no minus sign, so a negative span would
                // seem to count up again.
                Object.Get<Label>()!.Text = $@"{(left > TimeSpan.Zero ? left : TimeSpan.Zero):hh\:mm\:ss}";
                yield return Wait.RealSeconds(1);
            }
        }
    }
}
