using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Online;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Details;

/// <summary>
/// A detail card. Its ground tells the rarity, its signs whether it lies on the car, is under repair or is made for another model, and the colours
/// of its stats whether they are better than what the car has now.
/// </summary>
public sealed class ItemUiSettings : Component
{
    public const float Width = 160, Height = 222;
    private const float Foot = 74, Frame = 6, StateHeight = 34, PictureSide = 12;

    private readonly Label[] stats = new Label[4];
    private Image cardBg = null!, item = null!, back = null!, condValueImage = null!;
    private Label sign = null!, newInfoText = null!, stateText = null!;
    private Component mark = null!, perk = null!, newInfo = null!, installBg = null!;
    private Tooltip explained = null!;

    /// <summary>Whether the card can be fitted to the car in the garage, or is on it already.</summary>
    public enum CurrentState
    {
        /// <summary>It can be fitted.</summary>
        disabled,
        /// <summary>It lies on the car.</summary>
        enabled,
        /// <summary>It is made for another model.</summary>
        locked,
    }

    public ItemSettings sourceItem { get; private set; } = null!;

    public CurrentState currentState { get; private set; }

    /// <summary>The card is new and would raise the car's rating; or it stands for a place of the car, and such a card waits for that place.</summary>
    public bool BringsMore { get; private set; }

    public static ItemUiSettings Make(Action<ItemUiSettings> click)
    {
        ItemUiSettings made = null!;
        var card = CardButton(() => click(made), padding: 0).Size(Width, Height);
        card.Object.Get<Flow>()!.Enabled = false;
        made = card.Object.Add<ItemUiSettings>();
        made.back = card.Object.Get<Image>()!;
        made.explained = card.Tip("").Object.Get<Tooltip>()!;
        return made.Holds(
            made.cardBg = Ground("Ground"),
            made.item = Picture(null, name: "Detail").Fill(PictureSide, 6, PictureSide, Foot + 8),
            made.installBg = Row(0, (8, 2), Align.Middle, name: "State").On(Theme.Ink.WithAlpha(0.78f)).Fill(4, Height - Foot - 6 - StateHeight, 4, Foot + 6).Holds(
                made.stateText = Text(size: Theme.Small, align: Align.Middle).Grow()
                    .With(static text => (text.Overflow, text.FixedDigits) = (Overflow.Shrink, true))),
            Grid(2, (Width - 20) / 2, 30, 0, name: "Stats").Pin(Place.BottomLeft, 12, 12).Holds([.. Enumerable.Range(0, 4).Select(made.Stat)]),
            made.condValueImage = Shape(Theme.Good, name: "Condition").Fill(5, Height - 12, 5, 5).With(static bar => bar.Way = FillWay.Right),
            Column(4, name: "Signs").Pin(Place.TopLeft, 9, -9).Holds(
                made.mark = Row(0, 6, Align.Middle, name: "Mark").On(Theme.Ink.WithAlpha(0.7f), 6).Holds(made.sign = Sign("", Theme.Small)),
                made.perk = Row(0, 6, Align.Middle, name: "Perk").On(Theme.Ink.WithAlpha(0.7f), 6).Holds(Sign(Icon.Star, Theme.Small, Theme.Gold))),
            made.newInfo = Row(0, (8, 1), Align.Middle, name: "New").On(Theme.Accent, 4).Pin(Place.TopRight, -9, -9).Holds(
                made.newInfoText = Title(size: Theme.Small, color: Theme.Ink)));
    }

    /// <summary>Shows a card of the player's own beside what his car has.</summary>
    public void Show(ItemSettings detail, CarInfo car)
    {
        Fill(detail, car);
        currentState = car.carInstalledCards.ContainsKey(detail.itemID) ? CurrentState.enabled
            : detail.Fits(car.carName) ? CurrentState.disabled : CurrentState.locked;
        var installed = car.carInstalledCards.Values.FirstOrDefault(other => other.typeID == detail.typeID);
        var isBetter = currentState == CurrentState.disabled && IsBetter(detail, installed);
        Object.Name = currentState == CurrentState.enabled ? "Installed card" : isBetter ? "Better card" : "Card";
        ShowNew(detail.notificationNeeded && currentState != CurrentState.enabled ? LocalizationService.Instance.GetTextByKey("newPart") : null, isBetter);
        UpdateState();
        CheckValues(currentState == CurrentState.disabled ? installed : null);
    }

    /// <summary>Shows a place of the car by the card that lies in it, and how many new ones there are for it.</summary>
    public void ShowPlace(ItemSettings installed, CarInfo car, IEnumerable<ItemSettings> free)
    {
        Fill(installed, car);
        currentState = CurrentState.enabled;
        Object.Name = installed.typeID.ToString();
        var fresh = free.Where(card => card.typeID == installed.typeID && card.notificationNeeded).ToArray();
        ShowNew(fresh.Length > 0 ? $"{LocalizationService.Instance.GetTextByKey("newDetail")} {fresh.Length}" : null,
            fresh.Any(card => card.Fits(car.carName) && IsBetter(card, installed)));
        UpdateState();
        if (!installed.repairs && installed.condition > 0)
        {
            ShowState(LocalizationService.Instance.GetTextByKey(installed.typeID.ToString()), Theme.Text);
            // The wrench tells of a free card for this place that is under repair.
            mark.Object.Active = free.Any(card => card.repairs && card.typeID == installed.typeID && card.Fits(car.carName));
            (sign.Text, sign.Color) = (Icon.Wrench, Theme.Info);
        }
        CheckValues(null);
    }

    /// <summary>Shows the time that is left of a repair.</summary>
    public void ShowTime()
    {
        if (sourceItem.repairs) ShowState(DetailRepairs.Write(DetailRepairs.TimeLeft(sourceItem, OnlineServices.Now)), Theme.Info);
    }

    /// <summary>Shows what the card sells for, while the player chooses what to sell.</summary>
    public void ShowPrice() => ShowState($"{NumberFormatter.NiceNumber(PlayfabController.SalePriceOf(sourceItem))} <sprite=4>", Theme.Text);

    /// <summary>Marks the card that the player looks at, or those that he wants to sell.</summary>
    public void Select(bool value, bool forSale)
    {
        var frame = value ? Frame : 0;
        cardBg.Fill(frame, frame, frame, frame);
        back.Color = back.Edge = value ? forSale ? Theme.Gold : Theme.Accent : Theme.Raised;
    }

    private static Image Ground(string name) => Picture(null, name: name).Fill().With(static image => image.KeepsShape = false);

    private static Sprite? Sprite(string[] names, int index) =>
        names.ElementAtOrDefault(index) is { } name ? OrvoDatabase.Instance.GetSpriteByNameAndType(name, OrvoDatabase.SpriteType.Cards) : null;

    private Component Stat(int index) => stats[index] = Text(size: Theme.Small).With(static text => text.FixedDigits = true);

    private void Fill(ItemSettings detail, CarInfo car)
    {
        var pictures = OrvoDatabase.Instance;
        sourceItem = detail;
        (cardBg.Sprite, item.Sprite) = (Sprite(pictures.cardsBgSprite, detail.rarity), Sprite(pictures.cardsItemsSprite, (int)detail.typeID));
        var values = CardStats.Of(detail);
        for (var i = 0; i < stats.Length; i++) stats[i].Text = $"<sprite={i}> {values[i]:0}";
        condValueImage.Amount = detail.condition / 100f;
        condValueImage.Color = detail.condition switch { < 34 => Theme.Bad, < 67 => Theme.Gold, _ => Theme.Good };
        condValueImage.Object.Active = detail.condition < 100;
        explained.Text = CardTexts.Describe(detail, car.carInstalledCards.Values);
        perk.Object.Active = explained.Text.Length > 0;
    }

    // News of a card that would raise the car's rating stands out.
    private void ShowNew(string? news, bool isBetter)
    {
        (newInfo.Object.Active, BringsMore) = (news is not null, news is not null && isBetter);
        newInfo.Object.Name = isBetter ? "Better news" : "News";
        newInfo.Object.Get<Image>()!.Color = isBetter ? Theme.Accent : Theme.Line;
        (newInfoText.Text, newInfoText.Color) = (news ?? "", isBetter ? Theme.Ink : Theme.Text);
    }

    // Cards are compared by what they add to the car's rating.
    private static bool IsBetter(ItemSettings card, ItemSettings? installed) => card.condition > 0 && Rate(card) > Rate(installed);

    private static float Rate(ItemSettings? card) => card is { condition: > 0 } ? CardStats.Rate(CardStats.Of(card)) : 0;

    /// <summary>Shows whether the card is under repair, broken, made for another model or on the car.</summary>
    public void UpdateState()
    {
        var texts = LocalizationService.Instance;
        var isLocked = currentState == CurrentState.locked;
        (cardBg.Color, item.Color) = isLocked ? (Color.White * 0.45f, Color.White.WithAlpha(0.45f)) : (Color.White, Color.White);
        (sign.Text, sign.Color) = sourceItem.repairs ? (Icon.Wrench, Theme.Info)
            : sourceItem.condition == 0 ? (Icon.Warning, Theme.Bad)
            : isLocked ? (Icon.Lock, Theme.Muted)
            : (Icon.Check, Theme.Good);
        mark.Object.Active = currentState != CurrentState.disabled || sourceItem.repairs || sourceItem.condition == 0;
        if (sourceItem.repairs) ShowTime();
        else if (sourceItem.condition == 0) ShowState(texts.GetTextByKey("broken"), Theme.Bad);
        else if (isLocked) ShowState(CarList.Find(sourceItem.carID)?.Name ?? sourceItem.carID, Theme.Muted);
        else if (currentState == CurrentState.enabled) ShowState(texts.GetTextByKey("installed"), Theme.Good);
        else
        {
            installBg.Object.Active = false;
            item.Fill(PictureSide, 6, PictureSide, Foot + 8);
        }
    }

    private void ShowState(string text, Color color)
    {
        installBg.Object.Active = true;
        // The picture moves up, so that the line of text does not cover it.
        item.Fill(PictureSide, 8, PictureSide, Foot + StateHeight + 8);
        (stateText.Text, stateText.Color) = (text, color);
    }

    /// <summary>Colours each stat by whether it is better than that of the card on the car. A broken card is better in nothing.</summary>
    private void CheckValues(ItemSettings? installed)
    {
        var difference = installed is null || sourceItem.condition == 0 ? Vector4.Zero : CardStats.Of(sourceItem) - CardStats.Of(installed);
        for (var i = 0; i < stats.Length; i++)
            stats[i].Color = currentState == CurrentState.locked ? Theme.Muted : difference[i] > 0 ? Theme.Good : difference[i] < 0 ? Theme.Bad : Theme.Text;
    }
}
