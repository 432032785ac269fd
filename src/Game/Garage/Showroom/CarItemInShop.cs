using System.Globalization;
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car;
using Orvo.Game.Car.Looks;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Showroom;

/// <summary>The tile of a car in the shop or among the player's own: its picture, name and class, and what it costs or what locks it.</summary>
public sealed class CarItemInShop : Component
{
    public const float Width = 304, Height = 214;

    private Image carPreview = null!, back = null!;
    private Label garageCarName = null!, classLetter = null!, rating = null!, price = null!, sign = null!;
    private Component classPanel = null!, mark = null!, timerObj = null!, room = null!;
    private LoadingStripes? waits;
    private Label timerText = null!, discount = null!;
    /// <summary>Which kind of passing offer the tile counts down; none for any other car.</summary>
    private ChangeType changeType;
    private Toggle toggle = null!;
    /// <summary>The path of the picture that the tile shows or waits for.</summary>
    private string? picture;

    /// <summary>What it offers; none for a car of the player's own.</summary>
    public ShopOffer? Offer { get; private set; }

    public static CarItemInShop Make()
    {
        var card = ChoiceCard(name: "Car", padding: 0).Size(Width, Height);
        var tile = card.Object.Add<CarItemInShop>();
        (tile.toggle, tile.back) = (card, card.Object.Get<Image>()!);
        card.Object.Get<Flow>()!.Enabled = false;
        card.Holds(
            tile.carPreview = Picture(null, name: "Preview").Fill(6, 22, 6, 34).With(static image => image.Color = Color.White.WithAlpha(0)),
            tile.room = Area(name: "Room").Fill(6, 22, 6, 34),
            tile.classPanel = Row(8, (12, 2), Align.Middle, name: "Class").On(Theme.Line, 4).Pin(Place.TopLeft, 12, -12)
                .With(static panel => panel.Object.Get<Image>()!.Lean = Theme.Lean).Holds(
                    tile.classLetter = Title(size: Theme.Normal), tile.rating = Text(size: Theme.Small)),
            tile.mark = Row(0, 8, Align.Middle, name: "Mark").On(Theme.Ink.WithAlpha(0.6f), 6).Pin(Place.TopRight, -10, -10)
                .Holds(tile.sign = Sign("", Theme.Small)),
            tile.timerObj = Row(10, (10, 4), Align.Middle, name: "Timer").On(Theme.Ink.WithAlpha(0.6f), 6).Pin(Place.TopLeft, 10, -54).Hidden().Holds(
                tile.timerText = Text(size: Theme.Small), tile.discount = Title(size: Theme.Small, color: Theme.Gold)),
            Row(8, (14, 0), name: "Foot").Fill(top: Height - 44).Holds(
                tile.garageCarName = Title(size: Theme.Normal).With(static name => name.Overflow = Overflow.Dots).Grow(),
                tile.price = Text(size: Theme.Small)));
        return tile;
    }

    public void Show(ShopOffer offer)
    {
        Offer = offer;
        Object.Name = offer.Id;
        garageCarName.Text = CarList.Find(offer.Model)!.Name;
        SetClassPanel(offer.Cards);
        UpdateDiscountAndPrice();
        if (offer.Passing is { } passing) SetTimer(passing);
        ShowPicture(offer.Picture).ByItself();
    }

    /// <summary>A car of the player's own.</summary>
    public void Show(CarInfo car)
    {
        Object.Name = car.carName;
        garageCarName.Text = CarList.Find(car.carName)?.Name ?? car.carName;
        SetClassPanel(car.carInstalledCards.Values);
        ShowDrive(car);
        var prize = car.pack is { } pack ? CarPrize.Of(OrvoSettings.Economy.Pack(pack))?.Mark : null;
        Mark(Locks.OfOwnCar(car.carId) is not null ? Icon.Lock : prize?.Sign, prize?.Color);
        if (CarPark.Now.Tuning.ContainsKey(car.carId)) ShowLook(car);
        else Wait();
    }

    /// <summary>Shows how a car of the player's looks. If it still looks as it was sold, or its tuning isn't known yet, the shop's picture is shown.</summary>
    public void ShowLook(CarInfo car)
    {
        // A newer server may have given the player a model that this game can't build.
        if (CarSpawner.ReadCarConfig(car.carName) is null) return;
        var (look, original) = (CarLook.Own(car), ShopOffer.Of(car));
        var isPlain = original is not null && (!CarPark.Now.Tuning.ContainsKey(car.carId) || Bare(look) == Bare(original.Look));
        ShowPicture(isPlain ? original!.Picture : "renderingsForLooks/" + look.ToText()).ByItself();

        // Leaves out the plate, and the colour of neon that is off: nobody sees them on a small picture.
        static CarLook Bare(CarLook look) => look with { Plate = "", Neon = look.Neon.Kind == 0 ? default : look.Neon };
    }

    /// <summary>Shows which wheels drive one of the player's cars: those of its model, until its tuning is known.</summary>
    public void ShowDrive(CarInfo car) =>
        (price.Text, price.Color) = (LocalizationService.Instance.GetTextByKey($"driveShort{CarPark.Now.DriveOf(car)}"), Theme.Muted);

    public void UpdateIsSelected(bool isSelected) => toggle.SetSilently(isSelected);

    /// <summary>Shows the class that a car has with these cards, and how it is rated.</summary>
    public void SetClassPanel(IReadOnlyCollection<ItemSettings> cards)
    {
        classPanel.Object.Active = cards.Count > 0;
        var rate = Tacom.CalculateRateStatic(cards);
        (classLetter.Text, rating.Text) = (CarClasses.Of(rate).ToString(), $"{MathF.Round(rate):0}");
    }

    /// <summary>Shows what the player would pay now, or what gives the car.</summary>
    public void UpdateDiscountAndPrice()
    {
        var prize = Offer!.Prize?.Mark;
        price.Text = prize is not null ? LocalizationService.Instance.GetTextByKey(prize.Text) : ShopPrice.Of(Offer).Now;
        price.Color = prize?.Color ?? Theme.Text;
        if (Offer.Lock is not null) Mark(Icon.Lock, Theme.Muted);
        else Mark(prize?.Sign ?? (Offer.Bundle is not null ? Icon.Gift : null), prize?.Color ?? Theme.Gold);
        if (Offer.Pack is null) ShowDiscountCards(Offer.Model);
        var light = prize?.Color ?? (Offer.Bundle is not null ? Theme.Gold : Theme.Info);
        (back.Bottom, back.Color) = (Color.Lerp(Theme.Raised, light, 0.16f), Theme.Raised);
    }

    protected override void OnEnabled() => PlayfabController.instance?.CarPackTimerChanged += OnTimerChanged;

    protected override void OnDisabled() => PlayfabController.instance?.CarPackTimerChanged -= OnTimerChanged;

    protected override void OnDestroyed()
    {
        if (picture is not null) Assets.Unload(picture);
    }

    /// <summary>
    /// Discount cards add up until the car is free; a car won at the daily spin counts as all of them. Their count stands where passing offers have their
    /// timer.
    /// </summary>
    private void ShowDiscountCards(string model)
    {
        var most = OrvoSettings.Economy.Services.MostDiscounts;
        var cards = Inventory.Now.SpinCars.GetValueOrDefault(model) > 0 ? most : Math.Min(most, Inventory.Now.SpinDiscounts.GetValueOrDefault(model));
        timerObj.Object.Active = cards > 0;
        (timerText.Text, discount.Text) = ($"{cards}/{most}", $"-{100 * cards / most}%");
    }

    private void SetTimer(ChangeCarPackData offer)
    {
        changeType = offer.changeType;
        timerObj.Object.Active = true;
        discount.Text = Offer!.Discount > 0 ? $"-{Offer.Discount}%" : "";
        OnTimerChanged(changeType, offer.expirationDate - DateTime.UtcNow);
    }

    private void OnTimerChanged(ChangeType type, TimeSpan time)
    {
        if (type == changeType) timerText.Text = time.ToString(@"hh\:mm\:ss", CultureInfo.InvariantCulture);
    }

    private void Mark(string? icon, Color? color)
    {
        mark.Object.Active = icon is not null;
        (sign.Text, sign.Color) = (icon ?? "", color ?? Theme.Muted);
    }

    private void Wait()
    {
        waits.Alive()?.Object.Destroy();
        room.Holds(waits = LoadingStripes.ForPicture());
    }

    // The picture may have to be taken first.
    private async Task ShowPicture(string path)
    {
        picture = path;
        Wait();
        var taken = await CarPictures.Get(path, this);
        if (IsDestroyed || picture != path) return;
        waits.Alive()?.Object.Destroy();
        if (taken is null) return;
        carPreview.Sprite = taken;
        Engine.Animation.Tween.To(() => carPreview.Color, color => carPreview.Color = color, Color.White, Theme.Calm, carPreview).InRealTime();
    }
}
