using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Garage.Offers;
using Orvo.Game.Garage.Tuning;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Shell;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Game.Garage;

// The player sees a change on his car at once, and takes it or not.
public sealed partial class UiController
{
    private const float RefusalSeconds = 4;

    /// <summary>A change that comes fewer seconds after the last one is quick, and has to wait.</summary>
    private const float _normalInstallInterval = 5;
    /// <summary>Seconds that a quick change waits.</summary>
    private const float ShortPause = 2;
    /// <summary>After so many quick changes in a row, the next one waits for the whole interval.</summary>
    private const int _startDelayBorder = 3;

    private double _lastInstalled = double.MinValue;
    /// <summary>How many quick changes came in a row since the last long pause.</summary>
    private int _installedWithBadInterval;

    /// <summary>The choice that the player has left to buy a tool for it, or to join the club.</summary>
    private TuningChoice? postponed;

    public DonateOfferPanel donateOfferPanel => field.Alive() ?? (field = DonateOfferPanel.Create());

    /// <summary>The choice is being paid for and fitted.</summary>
    internal bool IsTaking { get; private set; }

    /// <summary>The change that the player looks at on his car; null when there is none.</summary>
    internal TuningChoice? Choice { get; private set; }

    /// <summary>There is another choice, or it has changed, or it was taken or left.</summary>
    internal Signal ChoiceChanged { get; } = new();

    /// <summary>Shows a change on the car, in place of the one before.</summary>
    internal void ClickOnTunningItem(TuningChoice choice)
    {
        // What is being paid for stays on the car until it is the player's.
        if (IsTaking) return;
        Choice = choice;
        choice.Show();
        ChoiceChanged.Raise();
    }

    internal void TellChoice() => ChoiceChanged.Raise();

    /// <summary>Whether a choice may have led the player to this screen: for a tool that it needs, or to the club.</summary>
    internal static bool IsErrand(int screen) => screen is ScreenId.Extensions or ScreenId.ClubMembership;

    /// <summary>The choice that the player had left, if he comes back from such an errand; else null.</summary>
    internal T? Resume<T>(ScreenVisit visit) where T : TuningChoice
    {
        var choice = postponed as T;
        postponed = null;
        return IsErrand(visit.From) && choice is { Car.IsDestroyed: false } ? choice : null;
    }

    /// <summary>The player takes what he sees: it is paid for and fitted.</summary>
    public async Task ApplyTunning()
    {
        if (IsTaking || Choice is not { IsWorn: false } taken) return;
        if (CarManager.instance is { testMode: true })
        {
            // The change stays on the car for the test, and nothing is bought.
            CarPark.Now.Keep(taken.Car.CarID, taken.Car.Look.ToTuning());
            Choice = null;
            ChoiceChanged.Raise();
            return;
        }
        if (taken.Lock is { } locked)
        {
            postponed = taken;
            Explain(locked);
            return;
        }
        if (taken.MissingTool is { } tool)
        {
            postponed = taken;
            SorryNoExtension(tool);
            return;
        }
        // The drive can't be changed during the search for a match: not every match lets cars with front-wheel drive in.
        if (taken is DriveChoice && RoomListController.SearchForbids()) return;
        if (ShowDonateOffer(taken.Price)) return;
        var screen = currentScreenID;
        IsTaking = true;
        try
        {
            using (AnimationManager.ShowWaiting()) await Pause();
            if (IsDestroyed || taken.Car.IsDestroyed) return;
            if (SoundManager.instance is { } sounds)
                sounds.PlayClip(taken is PaintChoice or DecalChoice or NeonChoice ? sounds.paint : sounds.installTuning);
            var fitted = await taken.Take().Told();
            if (fitted) CarPark.Now.Keep(taken.Car.CarID, fitted.Data);
            else if (!taken.StaysWhenRefused || currentScreenID != screen || taken.Car.IsDestroyed)
            {
                if (!taken.Car.IsDestroyed) taken.TakeBack();
                if (Choice == taken) Choice = null;
            }
        }
        finally
        {
            IsTaking = false;
        }
        ChoiceChanged.Raise();
        if (taken.ClosesScreen && currentScreenID == screen) BackButtonClick();
    }

    /// <summary>Removes from the car the vinyl or the body art that is being edited.</summary>
    public async Task ClearVinilOrTexture()
    {
        if (currentCar is not { } car) return;
        var layer = CurrentLayer;
        if (string.IsNullOrEmpty(DecalChoice.On(CarPark.Now.Tuning[car.CarID], layer)?.id))
        {
            Refuse(layer switch { DecalLayer.Texture => "texNotSet", DecalLayer.FirstVinyl => "vinil1NotSet", _ => "vinil2NotSet" });
            return;
        }
        if (!await Deal.Agrees(this, layer == DecalLayer.Texture ? "clearTexture" : "clearVinil")) return;
        var cleared = await DecalChoice.Clear(car, layer).Told();
        if (!cleared) return;
        CarPark.Now.Keep(car.CarID, cleared.Data);
        Choice = null;
        if (!car.IsDestroyed) car.Wear(CarLook.Own(car.CarID));
        ChoiceChanged.Raise();
    }

    public static bool ShowDonateOffer(Currency currency, int amount, Action? onGoToShopCallback = null) =>
        ShowDonateOffer(new Price(currency, amount), onGoToShopCallback);

    public static bool ShowDonateOffer(Price price, Action? onGoToShopCallback = null) => ShowDonateOffer([price], onGoToShopCallback);

    /// <summary>Offers a player who can't pay what he lacks. Special points are not for sale.</summary>
    /// <param name="onGoToShopCallback">Runs when he goes on to the shop.</param>
    /// <returns>Whether he can't pay.</returns>
    public static bool ShowDonateOffer(IEnumerable<Price> prices, Action? onGoToShopCallback = null)
    {
        var missing = prices.Where(static price => !Purse.Now.CanPay(price)).ToArray();
        if (missing.Length == 0) return false;
        if (Array.Exists(missing, static price => price.currency == Currency.SP))
        {
            AnimationManager.ShowRefusal(LocalizationService.Instance.GetTextByKey("notEnoughtMoney"), RefusalSeconds);
            return true;
        }
        PlayError();
        instance?.donateOfferPanel.Show(missing, onGoToShopCallback);
        return true;
    }

    bool IDonateOffers.ShowDonateOffer(IEnumerable<Price> prices) => ShowDonateOffer(prices);

    /// <summary>
    /// Leads to a prize of the running season. A player who only lacks the points for it is offered those; anybody else goes to the race pass.
    /// </summary>
    public void ShowBattlePassDonateOffer(string itemId)
    {
        if (Passes.Now.RacePassSeason is not { } season || !season.TryFindAward(itemId, out var level, out var isPremium)) return;
        var needsPremium = isPremium && Passes.Now.RacePass is not { premium: true };
        if (!needsPremium && ShowDonateOffer(new Price(Currency.EP, season.targetEP[level]))) return;
        SoundManager.instance?.Button_click();
        SwitchScreen(ScreenId.RacePass, itemId);
    }

    /// <summary>Leads to what opens a lock, or says what it is.</summary>
    internal void Explain(ItemLock locked)
    {
        if (locked.Way is { } leadThere) leadThere();
        else if (locked.By == LockedBy.Club) SorryNoSubscription();
        else if (locked.By == LockedBy.Clan) SorryNoClanAvailable();
        else AnimationManager.ShowRefusal(locked.Hint ?? LocalizationService.Instance.GetTextByKey("locked" + locked.By));
    }

    /// <summary>
    /// Takes the change off the car when the player opens another screen. A screen that lies over this one, such as the shop, leaves it on.
    /// </summary>
    private void LeaveChoice()
    {
        // Whether a change that is being paid for stays is decided by the server's answer.
        if (Choice is not { } left || IsTaking) return;
        Choice = null;
        if (!left.Car.IsDestroyed && !left.IsWorn) left.TakeBack();
        ChoiceChanged.Raise();
    }

    // A player who fits one part after the other has to wait a little, so that the server is not flooded.
    private async Task Pause()
    {
        if (Clock.RealTime - _lastInstalled >= _normalInstallInterval)
        {
            _installedWithBadInterval = 0;
        }
        else if (_installedWithBadInterval < _startDelayBorder)
        {
            _installedWithBadInterval++;
            await Task.Delay(TimeSpan.FromSeconds(ShortPause));
        }
        else
        {
            _installedWithBadInterval = 0;
            await Task.Delay(TimeSpan.FromSeconds(_normalInstallInterval));
        }
        _lastInstalled = Clock.RealTime;
    }
}
