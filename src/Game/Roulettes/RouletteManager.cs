using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Shell.Promotion;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using Orvo.Online;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Roulettes;

/// <summary>The daily spin: a strip of cards that runs past a pointer. One spin a day is free, one is paid by an advert, and any more by gold.</summary>
[OnScreens(ScreenId.DailySpin)]
public sealed class RouletteManager : Component, ITakesBack
{
    /// <summary>How many cards the strip has.</summary>
    private const int Cards = 10;
    /// <summary>A kind of card should not come again within this many cards.</summary>
    private const int Neighbours = 3;
    private const string SpunKey = "dailySpinUsed";

    /// <summary>A spin that is free, or paid by an advert, waits for its answer under this name.</summary>
    private const string Free = "daily";
    /// <summary>The same for a spin for gold.</summary>
    private const string Paid = "daily for gold";
    // From one card to the next, and how many times a second the whole strip goes round.
    private const float Step = RouletteCard.Width + 30, Speed = 1.15f;

    private readonly ArcSpinner spinner = new();
    private readonly RouletteCard[] cards = new RouletteCard[Cards];
    /// <summary>For each card, how often it has gone round.</summary>
    private readonly int[] rounds = new int[Cards];
    private ServerPage page = null!;
    private Rect contentReward = null!;
    private Label reverseTimerText = null!;
    private Button freeButton = null!, advertButton = null!, goldButton = null!;
    private Sparks particlesBoom = null!;
    private DailySpinResult? spinResult;
    // The number of the card that shows the prize; -1 for none.
    private int prize = -1;
    // How many cards have passed the pointer.
    private int ticks;
    private bool isSpinning;

    /// <summary>The counters of money, which must not tell what is won before the strip does.</summary>
    private static VirtualCurrencyController? Counters => UiController.instance?.infoPanel.Object.Get<VirtualCurrencyController>();

    private static DailySpinData? Data => Bonuses.Now.DailySpin;

    /// <summary>Whether today's free spin may be left, as far as this computer knows. The server is asked only when the screen opens.</summary>
    public static bool MayBeFree => Data is null ? Store.Main.GetText(SpunKey, "") != Today : IsFree;

    private static string Today => IsoDate.Write(OnlineServices.Now.Date);

    /// <summary>Whether today's free spin is left.</summary>
    public static bool IsFree => Data is { } spin && !IsToday(spin.freeTimer);

    /// <summary>The player can't leave while the strip runs.</summary>
    public bool TakeBack() => isSpinning;

    protected override void OnWake()
    {
        spinner.SpinCompleted += Reveal;
        Object.Add<ScreenGround>().Show(Theme.Ink.WithAlpha(0.84f), Color.Hex("#2A1E3C").WithAlpha(0.97f));
        this.Holds(
            // The floor takes presses beside the strip, which would otherwise reach the garage behind it.
            Area(name: "Floor").Fill(-UiController.Side, 0, -UiController.Side, -UiController.Bottom).And<Rect, TouchArea>(),
            page = ServerPage.Make(Column(36, default, Align.Middle, Align.Middle, "Daily spin").Holds(
                Area(name: "Strip").Height(RouletteCard.Height + 150).Grow(0).Holds(
                    contentReward = Area(name: "Cards").Fill(),
                    Shape(Theme.Accent, 5, "pointer").Size(10, 54).Pin(Place.Top, 0, 8),
                    particlesBoom = Sparks()).AtLeast(1700),
                reverseTimerText = Text(size: Theme.Caption, align: Align.Middle, name: "reverseTimer").With(static text => text.FixedDigits = true),
                Row(24, along: Align.Middle, name: "Spins").Holds(
                    freeButton = MainButton(" ", () => Spin(free: true), "freeSpin").Says("spinFree"),
                    advertButton = Button(" ", ShowAds, "advertSpin").Height(Theme.MainTouch),
                    goldButton = Button(" ", SpinForGold, "goldSpin").Height(Theme.MainTouch))), Load).Fill(0, 0));
        for (var i = 0; i < Cards; i++) contentReward.Holds(cards[i] = RouletteCard.Make().Pin(Place.Middle));
    }

    protected override void OnEnabled()
    {
        spinResult = null;
        page.Load();
        StartRoutine(CountDown());
    }

    protected override void OnDisabled()
    {
        // What was won is credited already.
        spinner.StopSpin();
        End();
    }

    protected override void OnFrame()
    {
        // After a hitch the strip goes on from where it was last seen.
        spinner.Step(MathF.Min(Clock.RealFrameTime, 0.1f));
        for (var i = 0; i < Cards; i++)
        {
            // The cards run from right to left. One that leaves comes in again on the right as another card.
            var place = (float)i / Cards - spinner.Value + 0.5f;
            var round = (int)MathF.Floor(place);
            cards[i].RectOf().Position = new Vector2((place - round - 0.5f) * Cards * Step, -20);
            if (round == rounds[i]) continue;
            rounds[i] = round;
            if (Data is not null) Deal(i);
        }
        var passed = (int)MathF.Floor(spinner.Value * Cards + 0.5f);
        if (passed != ticks && spinner.IsSpinning) SoundManager.instance?.PlayClip(OrvoSettings.Instance.roulette_Tic);
        ticks = passed;
    }

    private static string Texts(string key) => LocalizationService.Instance.GetTextByKey(key);

    private static bool IsToday(string? timer) => IsoDate.Read(timer)?.Date == OnlineServices.Now.Date;

    private async Task<bool> Load()
    {
        if (Data is null && PlayfabController.instance is { } client) await client.Refresh(client.GetDailySpinData);
        if (Data is null) return false;
        if (IsDestroyed) return true;
        for (var i = 0; i < Cards; i++) Deal(i);
        ShowButtons();
        return true;
    }

    private IEnumerator CountDown()
    {
        while (true)
        {
            if (!isSpinning) ShowButtons();
            yield return Wait.RealSeconds(1);
        }
    }

    private void ShowButtons()
    {
        var (isOpen, isFree) = (Data is not null && !isSpinning, IsFree);
        if (isOpen && !isFree) Store.Main.Set(SpunKey, Today);
        freeButton.Object.Active = isOpen && isFree;
        advertButton.Object.Active = isOpen && !isFree && !IsToday(Data!.adsTimer) && Current<IAdverts>.It is { IsRewardedLoaded: true };
        goldButton.Object.Active = isOpen && !isFree;
        advertButton.Text = $"{Texts("spinAgain")} <sprite=RV>";
        goldButton.Text = $"{Texts("spinAgain")} {Data?.glPrice} <sprite=GL>";
        reverseTimerText.Text = !isOpen || isFree ? "" : $"{Texts("freeAfter")} {OnlineServices.Now.Date.AddDays(1) - OnlineServices.Now:hh\\:mm\\:ss}";
    }

    private async Task ShowAds()
    {
        if (await ADS_Manager.Instance.ShowRewardedADS(AdvertPlacement.Spin) is null || IsDestroyed) return;
        PlayfabController.ReportAppMetricaEvent("RewardVideoFinished", "roulette", 1);
        // As today's free spin is used, the server takes the advert for this one.
        await Spin(free: true);
    }

    private async Task SpinForGold()
    {
        if (RouletteService.IsUnanswered(Paid) || await Account.Deal.Agrees(this, "spinQ", new Price(Currency.GL, Data!.glPrice))) await Spin(free: false);
    }

    private async Task Spin(bool free)
    {
        if (isSpinning || Data is not { } data) return;
        (isSpinning, spinResult) = (true, null);
        Counters?.IsHeld = true;
        if (prize >= 0) cards[prize].SetWon(false);
        prize = -1;
        ShowButtons();
        spinner.StartSpin(Speed, duration: 0.7f);
        var reply = await RouletteService.Ask(free ? Free : Paid, request => ServerApi.User.DailySpin(free, Currency.GL, request), won =>
        {
            (data.freeTimer, data.adsTimer) = (won.freeTimer, won.adsTimer);
            RewardProvider.Receive(RouletteCard.RewardOf(won.type, won.carId, won.amount));
            RemoveRepeatedSpinCard(data, won);
            Journal.Count(Feat.Roulette);
            PlayfabController.ReportAppMetricaEvent("RouletteSpin", "currency", free ? "Free" : nameof(Currency.GL));
        });
        // What this computer knows is outdated, as when the player has used the free spin at another one. It is read anew.
        if (reply.Declined && data == Data) Bonuses.Now.DailySpin = null;
        if (IsDestroyed || !isSpinning) return;
        if (!reply.Success)
        {
            spinner.StopSpin();
            End();
            Account.Deal.TellFailure(reply);
            page.Load();
            return;
        }
        spinResult = reply.Data;
        // Before the strip stops, each card comes in once more. This one then shows the prize.
        prize = Engine.Draw.Int(0, Cards);
        spinner.SetTargetValue((float)prize / Cards);
    }

    private void Reveal()
    {
        var (won, card) = (spinResult!, cards[prize]);
        card.SetWon(true);
        particlesBoom.Burst(won.type == CardType.Cars ? 160 : 60);
        SoundManager.instance?.PlayClip(won.type == CardType.Cars ? OrvoSettings.Instance.rouletteDropoutCar : OrvoSettings.Instance.rouletteDropoutDefault);
        RewardFlight.Start(card, RouletteCard.RewardOf(won.type, won.carId, won.amount));
        if (won.type == CardType.CarsDiscount) card.PlayDiscountAnimation(Inventory.Now.SpinDiscounts.GetValueOrDefault(won.carId!));
        End();
        ShowButtons();
        Focus.Lead(advertButton.Object.Active ? advertButton : goldButton);
    }

    private void End()
    {
        isSpinning = false;
        Counters?.IsHeld = false;
    }

    /// <summary>Decides what a card shows when it comes in.</summary>
    private void Deal(int place)
    {
        var card = cards[place];
        if (place == prize && spinResult is { } won)
        {
            card.AssemblingCard(won.type, won.carId, won.amount);
            return;
        }
        var near = new List<CardType>();
        for (var step = 1; step <= Neighbours; step++)
        {
            // The strip is a ring: its last card is beside the first.
            near.Add(cards[(place + step) % Cards].TypeCard);
            near.Add(cards[(place - step + Cards) % Cards].TypeCard);
        }
        if (Draw(Data!, near) is { } drawn) card.AssemblingCard(drawn.Type, drawn.Item, drawn.Amount);
    }

    /// <summary>Draws a card by the server's chances, but avoids the kinds of its neighbours.</summary>
    internal static (CardType Type, string? Item, int Amount)? Draw(DailySpinData data, IReadOnlyCollection<CardType> near)
    {
        var open = data.cards.FindAll(static card => card.weight > 0);
        if (open.Count == 0) return null;
        var others = open.FindAll(card => !near.Contains(card.type));
        var drawn = Weighted(others.Count > 0 ? others : open, static card => card.weight);
        var items = drawn.items?.Where(static item => item.weight > 0).ToList();
        return (drawn.type, items is { Count: > 0 } ? Weighted(items, static item => item.weight).id : null, drawn.amount);

        static T Weighted<T>(List<T> all, Func<T, int> weight)
        {
            var left = Engine.Draw.Int(0, all.Sum(weight));
            return all.Find(one => (left -= weight(one)) < 0)!;
        }
    }

    // Clothes and moves are won once.
    private static void RemoveRepeatedSpinCard(DailySpinData data, DailySpinResult won)
    {
        if (won.type is not (CardType.SkinPart or CardType.Animation) || data.cards.Find(card => card.type == won.type) is not { items: { } items } card) return;
        foreach (var item in items) if (item.id == won.carId) item.weight = 0;
        if (Array.TrueForAll(items, static item => item.weight == 0)) card.weight = 0;
    }
}
