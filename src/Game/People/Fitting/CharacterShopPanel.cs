using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Showroom;
using Orvo.Game.Garage.Tuning;
using Orvo.Game.Garage.Views;
using Orvo.Game.People.Movement;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Game.People.Fitting;

/// <summary>The wardrobe: the player dresses and paints his avatar, teaches him to dance, and keeps several looks.</summary>
[OnScreens(ScreenId.AvatarShop)]
public sealed partial class CharacterShopPanel : Component, IScreenPart, IRenews
{
    /// <summary>Seconds in the wardrobe after which the avatar grows restless.</summary>
    private const float LongCustomization = 900;
    /// <summary>Seconds within which two presses are a double click.</summary>
    private const float DoublePress = 0.5f;

    private readonly List<(WearOffer Offer, ShelfTile Tile)> tiles = [];

    private CustomizationBehaviorBase[] behaviors = [];
    private CustomizationBehaviorBase current = null!;
    /// <summary>For which body the shelf was filled; and whether it was closed, since the look has to be bought first.</summary>
    private (SkinType Body, bool IsClosed) listed;
    private bool isBuying;
    private double triedAt = double.NegativeInfinity;

    private static CharacterShopController? Shop => CharacterShopController.Instance is { Avatar: not null } shop ? shop : null;
    private ShelfTile? TriedTile => tiles.Find(entry => current.IsTried(entry.Offer)).Tile;

    private static string Texts(string key) => LocalizationService.Instance.GetTextByKey(key);

    public void Open(ScreenVisit visit)
    {
        if (Shop is not { } shop) return;
        if (behaviors.Length == 0)
            behaviors = [new PresetCustomizationBehavior(shop), .. Enumerable.Range(0, Sections.Length - 2)
                .Select(place => new SkinPartCustomizationBehavior(shop, (SkinPartType)place)), new AnimationCustomizationBehavior(shop)];
        bodies.SetSilently((int)shop.CurrentSkinType);
        var section = shop.IsFitting ? Math.Max(0, Array.IndexOf(behaviors, current)) : 0;
        sections.SetSilently(section);
        ShowSection(section);
        if (visit.Payload is { } wanted) StartRoutine(TryWanted(shop, wanted));
    }

    public void Renew()
    {
        if (current is not null) ListItems(Math.Max(0, groups.Value));
    }

    protected override void OnWake()
    {
        this.Holds(Layout());
        if (CustomizationInfoTool.IsWanted) this.Holds(Kit.Area(name: "Info").Fill().With(static area => area.Object.Add<CustomizationInfoTool>()));
    }

    protected override void OnEnabled()
    {
        if (Shop is not { } shop) return;
        CamGarage.Instance?.SetTarget(isCharacterTarget: true);
        shop.EnableCharacterRandomAnimation(false);
        shop.Changed += ShowStates;
        StartRoutine(GrowRestless(shop));
    }

    protected override void OnDisabled()
    {
        Empty();
        if (Shop is not { } shop) return;
        shop.Changed -= ShowStates;
        shop.EnableCharacterRandomAnimation(true);
        CamGarage.Instance?.ExitCharacterCam();
        CamGarage.Instance?.SetTarget(isCharacterTarget: false);
    }

    private static IEnumerator GrowRestless(CharacterShopController shop)
    {
        yield return Wait.Seconds(LongCustomization);
        shop.PlayTriggeredAnimation(TriggeredAnimationType.LongCustomization);
    }

    /// <summary>Finds the item for which the player was led here, opens its section and tries it on.</summary>
    private IEnumerator TryWanted(CharacterShopController shop, string item)
    {
        // The avatar is shown only after this screen has opened.
        yield return null;
        if (shop.NeedBuySample) shop.UpdateSkinConfig(PlayfabController.SelectedCharacterConfigId).ByItself();
        if (Enum.TryParse<SkinType>(item.Split('_')[0], out var body) && body != shop.CurrentSkinType) shop.UpdateSkinType(body).ByItself();
        foreach (var (section, behavior) in behaviors.Index())
            for (var group = 0; group < Math.Max(1, behavior.Groups.Count); group++)
            {
                if (behavior.ItemsOf(group).FirstOrDefault(offer => offer.Id == item) is not { } offer) continue;
                sections.SetSilently(section);
                ShowSection(section);
                groups.SetSilently(group);
                ListItems(group);
                shelf.Center(tiles.Find(entry => entry.Offer.Id == item).Tile.RectOf(), glide: false);
                Try(offer);
                yield break;
            }
    }

    private void ShowSection(int section)
    {
        if (section < 0) return;
        if (current is not null && current != behaviors[section]) current.Deselect();
        current = behaviors[section];
        if (current is not SkinPartCustomizationBehavior) CamGarage.Instance?.ExitCharacterCam();
        ListGroups();
    }

    private void ListGroups()
    {
        groups.Object.Active = current.Groups.Count > 1;
        groups.Object.DestroyChildren();
        foreach (var name in current.Groups) groups.Holds(Kit.Choice(name).Holds(NewMark.Make()));
        groups.SetSilently(current.FirstGroup);
        ListItems(current.FirstGroup);
    }

    private void ListItems(int group)
    {
        if (group < 0 || Shop is not { } shop) return;
        Empty();
        listed = (shop.CurrentSkinType, shop.NeedBuySample);
        // While a saved look has to be bought, the button sells only that. Nothing else can be chosen, or the player would think he buys a cap.
        groupsAndItems.Active = sections.Object.GetOrAdd<Group>().Usable = bodies.Object.GetOrAdd<Group>().Usable = !shop.NeedBuySample;
        if (shop.NeedBuySample)
        {
            CamGarage.Instance?.ExitCharacterCam();
            ShowStates();
            return;
        }
        // Each kind is seen from its own side: a backpack from behind.
        if (current is SkinPartCustomizationBehavior part) CamGarage.Instance?.ActivateCharacterCam((int)part.Place, part.KindOf(group));
        foreach (var offer in current.ItemsOf(group))
        {
            var tile = ShelfTile.Make(offer.Id, offer.Name, offer.Number);
            tile.Pressed.Add(_ => Press(offer));
            tile.Await(CarPictures.Get(current.PictureOf(offer), tile)).ByItself();
            tiles.Add((offer, tile));
            items.Holds(tile);
        }
        // The item that the avatar has on may lie far along the shelf.
        if (TriedTile is { } worn) shelf.Center(worn.RectOf(), glide: false);
        else shelf.ToStart();
        ShowStates();
        ShowNews();
    }

    private void ShowNews()
    {
        NewMark.Show(sections, [.. behaviors.Select(static section => section.HasNews)]);
        NewMark.Show(groups, [.. Enumerable.Range(0, current.Groups.Count).Select(current.HasNewsIn)]);
    }

    /// <summary>The avatar wears a saved look, without anything that was only tried on.</summary>
    private static void WearLook(int look) => Shop?.UpdateSkinConfig(look).ByItself();

    private void Press(WearOffer offer)
    {
        // A double click does not take off what its first press has put on.
        if (!isBuying && Clock.RealTime - triedAt > DoublePress && current.TakesOff(offer)) Shop?.ResetCurrentSkin().ByItself();
        else Try(offer);
    }

    private void Try(WearOffer offer)
    {
        if (isBuying) return;
        triedAt = Clock.RealTime;
        if (offer.IsNew)
        {
            offer.MarkSeen();
            ShowNews();
        }
        offer.Try();
    }

    private void ShowStates()
    {
        if (Shop is not { } shop || current is null) return;
        // Men and women have clothes of their own.
        if (listed != (shop.CurrentSkinType, shop.NeedBuySample))
        {
            ListGroups();
            return;
        }
        bodies.SetSilently((int)shop.CurrentSkinType);
        looks.SetSilently(shop.SelectedConfigId);
        foreach (var (offer, tile) in tiles) Show(offer, tile);
        colors.Edit(shop.NeedBuySample ? null : current as SkinPartCustomizationBehavior);
        ShowDecision(shop);
    }

    private void Show(WearOffer offer, ShelfTile tile)
    {
        var (isInstalled, isLocked) = (current.IsInstalled(offer), offer.Lock is not null);
        tile.Show(current.IsTried(offer),
            isInstalled ? (Texts("wearInUse"), Theme.Good)
                : offer.IsOwned ? (Texts("buyed"), Theme.Muted)
                : isLocked ? (Texts("locked"), Theme.Muted) : (string.Join("  ", offer.Prices), Theme.Text),
            isInstalled ? (Icon.Check, Theme.Good) : isLocked ? (Icon.Lock, Theme.Muted) : offer.IsNew ? (Icon.New, Theme.Accent) : ("", Theme.Muted));
    }

    private void ShowDecision(CharacterShopController shop)
    {
        var prices = shop.NeedBuySample ? [SlotPrice] : current.GetCurrentPrices();
        var hasChanges = current.HasChanges || shop.NeedBuySample;
        var isLocked = !shop.NeedBuySample && current.Lock is not null;
        var tried = tiles.Find(entry => current.IsTried(entry.Offer)).Offer;
        what.Text = shop.NeedBuySample ? Texts("wearSlot") : current.NameOf(tried) ?? Texts("wearYours");
        (price.Text, price.Color) = isLocked ? (Texts("locked"), Theme.Muted)
            : hasChanges ? (string.Join("   ", prices), Theme.Text)
            // A dance that the player owns is never "in use".
            : (Texts(tried is null || current.IsInstalled(tried) ? "wearInUse" : "buyed"), Theme.Good);
        price.Object.Active = price.Text.Length > 0;
        apply.Object.Active = hasChanges;
        apply.Text = Texts(isLocked ? "howToGet" : prices.Count > 0 ? "buy" : "apply");
    }

    private static Price SlotPrice => new(OrvoDatabase.Instance.increaseSamplesCountPrice.currency, OrvoDatabase.Instance.increaseSamplesCountPrice.amount);

    private async Task ApplyCustomization()
    {
        if (isBuying || Shop is not { } shop) return;
        if (!shop.NeedBuySample && current.Lock is { } locked)
        {
            UiController.instance!.Explain(locked);
            return;
        }
        isBuying = true;
        var isSlot = shop.NeedBuySample;
        try
        {
            if (await (isSlot ? BuySample(shop) : current.ApplyCustomization())) SoundManager.instance?.PlayQueued(OrvoSettings.Instance.confrimClickClip);
        }
        finally
        {
            isBuying = false;
        }
        if (!Running) return;
        ListItems(Math.Max(0, groups.Value));
        // The button has gone with the purchase: what was bought gets the focus.
        if (!apply.Object.Active && (isSlot ? looks.Transform.Children[looks.Value] : TriedTile?.Transform) is { } bought)
            Focus.Lead(bought.Object.Get<Toggle>()!);
    }

    /// <summary>Buys the room for one more saved look.</summary>
    private static Task<bool> BuySample(CharacterShopController shop)
    {
        var place = shop.SelectedConfigId;
        return CustomizationBehaviorBase.Buy([SlotPrice], () => ServerApi.Character.IncreaseSamplesCount(place), _ =>
        {
            // The player may have gone on to another look meanwhile.
            shop.UpdateSkinConfig(place).ByItself();
            // The price includes everything that this look wears.
            foreach (var part in shop.SelectedConfig.SkinParts)
                if (!shop.Owns(part.Group, part.PartId)) shop.CurrentSkinPartDatas.Add(new SkinPartData(part.Group, part.PartId));
            Wardrobe.Now.Owned!.samples.Add(place);
            shop.SaveSkin();
        });
    }

    private void Empty()
    {
        foreach (var (_, tile) in tiles) tile.Object.Destroy();
        tiles.Clear();
    }
}
