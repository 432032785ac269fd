using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Shell;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Game.Garage.Details;

/// <summary>
/// The detail cards: first the places of the car and what lies in them, then all cards for one place. When the player chooses a card, he sees what it would
/// change, and can fit, repair or sell it.
/// </summary>
[OnScreens(ScreenId.Details, ScreenId.DetailCards)]
public sealed partial class ItemsMenu : Component, IScreenPart, IRenews, IDetailsMenu, ITakesBack
{
    /// <summary>How many more cards for other cars each press of the button shows.</summary>
    private const int _loadCount = 25;

    private readonly List<ItemUiSettings> categoryOfItems = [], currentCards = [], otherCards = [];
    private DetailList list = new([], []);
    private CarDetailClass lastDetailClass;
    private string? chosenId;
    /// <summary>How many cards for other cars are shown.</summary>
    private int _loadedDetailCount;
    /// <summary>Something has changed that the cards do not show yet.</summary>
    private bool isStale;

    int IDetailsMenu.CardCount => list.Fitting.Count;

    /// <summary>All cards for one place are shown, and not the places of the car.</summary>
    private bool IsList { get; set; }

    public void Open(ScreenVisit visit)
    {
        IsList = visit.Screen == ScreenId.DetailCards;
        (placePanel.Object.Active, cards.Object.Active, sheet.Object.Active) = (!IsList, IsList, IsList);
        chosenId = null;
        sale.Enable(false);
        if (IsList) ShowRealItemsOfType(lastDetailClass);
        else
        {
            ForgetNew();
            Refresh();
        }
        specsInfoLabel.UpdateACOMwoAnim();
        // The focus starts on a new card that would raise the car's rating.
        if ((IsList ? currentCards : categoryOfItems).Find(static card => card is { Object.Active: true, BringsMore: true }) is { } better)
            Focus.Lead(better.Object.Get<Button>()!);
    }

    public void Renew()
    {
        if (isStale) Refresh();
    }

    public bool TakeBack()
    {
        if (!sale.IsOn) return false;
        sale.Enable(false);
        return true;
    }

    protected override void OnWake()
    {
        sale = new CardSale(this, () => list.Fitting.Concat(list.Others), ShowSale);
        this.Holds(Layout());
        Current<IDetailsMenu>.It = this;
        Probes.Add("car.rating", static () => Tacom.CalculateRateStatic(CarPark.Now.Current?.carInstalledCards.Values));
        Inventory.Changed.Add(this, Expire);
        DetailWorkshop.Changed.Add(this, ShowWork);
        CarManager.instance?.OnCurrentCarChanged.Add(this, ShowOtherCar);
    }

    protected override void OnEnabled()
    {
        StartRoutine(ShowTimes());
    }

    // What a chest brings while this screen lies below the shop has not been seen here, and stays new.
    protected override void OnFrame()
    {
        if (UiController.instance is { currentScreenID: ScreenId.Details or ScreenId.DetailCards }) Renew();
    }

    protected override void OnLateFrame() => FitList();

    protected override void OnDisabled() => ForgetNew();

    private static string Texts(string key) => LocalizationService.Instance.GetTextByKey(key);

    // Several changes in one frame are shown at once.
    private void Expire() => isStale = true;

    private void ShowWork()
    {
        Expire();
        if (Running) specsInfoLabel.UpdateACOM();
    }

    private void ShowOtherCar()
    {
        Expire();
        specsInfoLabel.UpdateACOMwoAnim();
    }

    private void OpenPlace(ItemUiSettings place)
    {
        lastDetailClass = place.sourceItem.typeID;
        UiController.instance!.SwitchScreen(ScreenId.DetailCards);
    }

    /// <summary>Shows all cards for one place of the car.</summary>
    private void ShowRealItemsOfType(CarDetailClass detailClass)
    {
        ForgetNew();
        (lastDetailClass, _loadedDetailCount) = (detailClass, 0);
        placeTabs.SetSilently((int)detailClass);
        UiController.instance!.Retitle(detailClass.ToString());
        sale.Enable(false);
        itemsScroll.Offset = Vector2.Zero;
        Refresh();
        Choose(null);
    }

    private void Refresh()
    {
        isStale = false;
        if (CarPark.Now.Current is not { } car) return;
        ShowInventory();
        if (!IsList)
        {
            var installed = car.carInstalledCards.Values.DistinctBy(static card => card.typeID).OrderBy(static card => card.typeID).ToArray();
            Fill(categoryOfItems, categorySpace, installed.Length, OpenPlace, (place, i) => place.ShowPlace(installed[i], car, Inventory.Now.Cards.Values));
            return;
        }
        list = DetailList.Of(car, Inventory.Now.Cards.Values, lastDetailClass);
        _loadedDetailCount = Math.Min(_loadedDetailCount, list.Others.Count);
        Fill(currentCards, itemsSpace, list.Fitting.Count, Click, (card, i) => card.Show(list.Fitting[i], car));
        Fill(otherCards, otherItemSpace, _loadedDetailCount, Click, (card, i) => card.Show(list.Others[i], car));
        detailSeparator.Object.Active = list.Others.Count > 0;
        noOthers.Object.Active = list.Fitting.Count <= 1 && list.Others.Count == 0;
        otherItemSpace.Object.Active = _loadedDetailCount > 0;
        showOtherDetailButton.Object.Active = _loadedDetailCount < list.Others.Count;
        showOtherDetailButton.Text = LocalizationService.Instance.GetTextWithArgument("showMoreDetails", "<count>", $"{Math.Min(_loadCount, list.Others.Count - _loadedDetailCount)}");
        ShowSale();
        ShowChosen();
    }

    private void ShowOtherDetail()
    {
        _loadedDetailCount = Math.Min(_loadedDetailCount + _loadCount, list.Others.Count);
        Refresh();
    }

    /// <summary>Tiles are made once and used again for whatever card is at their position of the list.</summary>
    private static void Fill(List<ItemUiSettings> made, Flow space, int count, Action<ItemUiSettings> click, Action<ItemUiSettings, int> show)
    {
        while (made.Count < count)
        {
            made.Add(ItemUiSettings.Make(click));
            space.Holds(made[^1]);
        }
        for (var i = 0; i < made.Count; i++)
        {
            made[i].Object.Active = i < count;
            if (i < count) show(made[i], i);
        }
    }

    // What was seen is no longer new once the player turns to something else.
    private void ForgetNew() => Inventory.Now.ForgetNew(ShownCards.Select(static card => card.sourceItem));

    private IEnumerable<ItemUiSettings> ShownCards => currentCards.Concat(otherCards).Where(static card => card.Object.Active);

    private void Click(ItemUiSettings card)
    {
        if (sale.IsOn) sale.Toggle(card.sourceItem);
        // A second press on the chosen card fits it.
        else if (chosenId == card.sourceItem.itemID && card is { currentState: ItemUiSettings.CurrentState.disabled, sourceItem.repairs: false }) Install(card.sourceItem);
        else Choose(card.sourceItem);
    }

    private void Choose(ItemSettings? card)
    {
        if (card is not null) SoundManager.instance?.PlayClip(SoundManager.instance.chooseDetail);
        chosenId = card?.itemID;
        ShowSelection();
        ShowChosen();
        specsInfoLabel.Promise(card is not null && CanInstall(card) ? card : null);
    }

    private void ShowSelection()
    {
        foreach (var card in ShownCards)
            card.Select(sale.IsOn ? sale.Contains(card.sourceItem) : card.sourceItem == Chosen, sale.IsOn);
    }

    private static bool CanInstall(ItemSettings card) =>
        CarPark.Now.Current is { } car && card.Fits(car.carName) && !car.carInstalledCards.ContainsKey(card.itemID);

    private static void Install(ItemSettings card)
    {
        if (CarPark.Now.Current is { } car) DetailWorkshop.Install(car, card).ByItself();
    }

    private IEnumerator ShowTimes()
    {
        while (true)
        {
            foreach (var card in IsList ? ShownCards : categoryOfItems) card.ShowTime();
            yield return Wait.RealSeconds(1);
        }
    }
}
