/*
 * Builds the tabs of the garage settings, loads the stored choices into them and handles the
 * player's account. Build makes the controls and fills the fields that hold them, so it has to run
 * before LoadSettings, ShowAccount and ShowMoneyOffers, which use those fields unchecked. Linking
 * and fetching a carry code wait for the PlayfabController and then call ShowAccount, unless the
 * screen was destroyed meanwhile.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using Orvo.Online;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shell.Settings;

/// <summary>The settings of the garage. They bring every stored choice into effect when the garage opens, whether or not the player looks at them.</summary>
public sealed partial class SettingsManager : SettingsScreen
{
    /// <summary>The graphics are open at first.</summary>
    private const int FirstTab = 1;
    private static SettingsManager? known;

    private DropDown countryDD = null!;
    private CountryList countries = new();
    private Label playfabIDText = null!;
    private Button linkB = null!;
    private Label accountHint = null!;
    private Button carryButton = null!;
    /// <summary>Ways to one's garage from other computers. Only a server that they can reach has use for them.</summary>
    private Component elsewhere = null!;
    private GarageList garages = null!;
    private CustomToogleGame moneyOffers = null!, gameLog = null!;

    /// <summary>
    /// Gives the remembered screen while it is alive. Otherwise it searches the scene, hidden
    /// objects included, and remembers what it finds; the result is null if there is none.
    /// </summary>
    public static SettingsManager? Instance => known.Alive() ?? (known = Scenes.First<SettingsManager>(hidden: true));

    public static SettingsManager Create() => Create<SettingsManager>();
    public static SettingsManager Make() => Make<SettingsManager>();

    public void SetCountry(int value) => Store.Main.Set(SettingKeys.Country, value);

    public void CopyIdToClipboard()
    {
        SoundManager.instance?.Button_click();
        (Identity.Now.Id ?? "").CopyToClipboard();
        AnimationManager.instance?.ShowPopUpMessage(LocalizationService.Instance.GetTextByKey("gameID_copied"), 4);
    }

    /// <summary>Shows what can be done with the player's account now: linking or unlinking it, and all that serves to play elsewhere.</summary>
    private void ShowAccount()
    {
        // The search includes hidden children, because the account page may not be the open tab
        // when this runs.
        var text = linkB.Object.FirstInChildren<UILocalization>(hidden: true)!;
        text.Key = PlayfabController.AccountLinked ? "unlinkAccount" : "linkAccountToGoogle";
        text.Localize();
        accountHint.Says(PlayfabController.AccountLinked ? "linkedHint" : "linkHint");
        carryButton.Says("carryGet");
        elsewhere.Object.Active = OnlineServices.IsShared;
        garages.Renew();
    }

    protected override void Build()
    {
        // The drop-down reports a place in the list, which NumberAt turns into the number to
        // store. Place 0 is only a start until LoadSettings selects the stored country.
        countryDD = DropDown(countries.Names, 0, place => SetCountry(countries.NumberAt(place)), "countryDD");
        LocalizationService.Instance.OnChangeLocalization.Add(this, () =>
        {
            // The choice has to be read before the list is replaced, since a place only has
            // meaning in its own list. If the country stood at place 3 and stands at 7 in the new
            // one, 7 is selected, silently, so nothing is stored again.
            var chosen = countries.IdAt(countryDD.Value);
            countryDD.Options = (countries = new()).Names;
            countryDD.SetSilently(countries.PlaceOf(chosen) ?? 0);
        });
        Build(
            ("tabGeneral", Page(PlayLines(Item("country", countryDD)))),
            ("tabGraphics", GraphicsPage()),
            ("tabSound", SoundPage()),
            ("tabControls", ControlsPage()),
            ("tabAccount", AccountPage()));
    }

    protected override void OnStart()
    {
        base.OnStart();
        ChangeTab(FirstTab);
        MeasurePresetIfDue();
        MoneyOffers.Changed.Add(this, ShowMoneyOffers);
    }

    /// <summary>
    /// Runs at loading and whenever MoneyOffers reports a change. The switch is set without notice,
    /// as it would otherwise pass the value back to MoneyOffers.Choose.
    /// </summary>
    private void ShowMoneyOffers()
    {
        moneyOffers.Object.Active = MoneyOffers.AreSold;
        moneyOffers.SetValueWithoutNotify(MoneyOffers.AreShown);
    }

    protected override void LoadSettings()
    {
        LoadPlay();
        // Without a stored country the system language decides. SetCountry stores the result at
        // once, so later loads find it and no longer ask for the language. A number missing from
        // the list shows place 0 but stays stored as it is.
        var country = Store.Main.GetInt(SettingKeys.Country, OrvoDatabase.Instance.GetCountryIdBySystemLanguage());
        SetCountry(country);
        countryDD.SetSilently(countries.PlaceOf(country) ?? 0);
        LoadWindow();
        playfabIDText.Text = Identity.Now.Id ?? "";
        ShowAccount();
        ShowMoneyOffers();
        gameLog.SetValueWithoutNotify(Store.Main.GetBool(PlayfabController.ConsentKey));
        LoadVolumes();
        LoadGraphics();
        // Skid marks can't be switched off.
        Store.Main.Set(SettingKeys.Skidmarks, true);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // Forgets only itself: if the field already refers to another screen, that one stays
        // known.
        if (known == this) known = null;
    }

    /// <summary>
    /// The fields are assigned within the expression, while the page is being put together.
    /// </summary>
    private Component AccountPage() => Page(
        Text(size: Theme.Small, color: Theme.Muted).Says("nickname"),
        NicknameField.Make(),
        Line(),
        Item("playerId", Row(12).Holds(
            playfabIDText = Text(name: "playfabIDText").With(static text => text.Overflow = Overflow.Dots).Grow(),
            IconButton(Icon.Copy, CopyIdToClipboard, "Copy the id"))),
        moneyOffers = CustomToogleGame.Make("moneyOffers", MoneyOffers.Choose),
        gameLog = CustomToogleGame.Make("gameLog", PlayfabController.Allow),
        Item("dataFolder", Text(Store.Folder ?? "", Theme.Small, Theme.Muted, name: "dataFolder").Wrapped().With(static path => path.Plain = true)),
        garages = GarageList.Make(),
        elsewhere = Column(10, name: "Elsewhere").Holds(
            CarryField.Make("carryTakeHere", static () => PlayfabController.instance?.OpenGameAccount().Told().ByItself()),
            Line(),
            Item("gameAccount", linkB = Button("", Link, "linkB").Says("linkAccountToGoogle")),
            accountHint = Hint("linkHint"),
            Item("otherComputer", carryButton = Button("", ShowCarryCode, "carryButton").Says("carryGet")),
            Hint("carryHint")));

    private async Task Link()
    {
        if (PlayfabController.instance is not { } client) return;
        await (PlayfabController.AccountLinked ? client.UnlinkGooglePlayOrGameCenter() : client.LinkGooglePlayOrGameCenter());
        // The player may have left the garage during the wait, and then the controls are gone.
        if (!IsDestroyed) ShowAccount();
    }

    private async Task ShowCarryCode()
    {
        if (PlayfabController.instance is not { } client) return;
        // Keeps a second press from starting another request while the first is under way.
        carryButton.Usable = false;
        var code = await client.GetCarryCode();
        if (IsDestroyed) return;
        carryButton.Usable = true;
        // Has to come before the code is written, because ShowAccount sets the caption of this
        // button back to "carryGet". Without a code, that caption remains.
        ShowAccount();
        // The code stands on the button that was pressed, so that the player sees it however far the page is scrolled.
        if (code is not null) carryButton.Label!.Text = code;
    }
}
