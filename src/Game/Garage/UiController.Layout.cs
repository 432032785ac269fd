using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Shell.Settings;
using Orvo.Game.Shell.SidePanels;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage;

// What stands above the screens. It stays while they change.
public sealed partial class UiController
{
    /// <summary>Margins between the window's edges and the screens.</summary>
    internal const float Side = 48, Top = 36, Bottom = 40;

    private const float HeaderHeight = 72;

    /// <summary>From the window's upper edge to the screens below the header.</summary>
    internal const float Above = Top + HeaderHeight + Theme.Gap;

    private Component header = null!, space = null!, ways = null!, wayOut = null!;

    /// <summary>Behind header and screens. What is put here with a <see cref="ScreenGround"/> is seen with its screen.</summary>
    internal Rect Ground { get; } = Area(name: "Ground").Fill();

    // Darkens the hall behind the header, whose white letters could not be read on lamps and windows.
    private readonly Component dusk = Shape(Theme.Ink.WithAlpha(0.7f), name: "Dusk").Height(200).Pin(Place.TopLeft).With(static dusk =>
        (dusk.Bottom, dusk.RectOf().AnchorMax) = (Theme.Ink.WithAlpha(0), Place.TopRight));
    private Label title = null!;

    public Button backButton { get; private set; } = null!;

    /// <summary>Asks for the shop; where there is none, there is no button.</summary>
    public Button shopButton { get; private set; } = null!;

    /// <summary>Leads to the player's friends; what they have sent is told here.</summary>
    public Button friendsButton { get; private set; } = null!;

    /// <summary>The player's money.</summary>
    public Component infoPanel { get; private set; } = null!;

    /// <summary>The player's name.</summary>
    public Label playfabID { get; private set; } = null!;

    /// <summary>The player's name, and what else is told of him beside it.</summary>
    internal Component Player { get; private set; } = null!;

    private Component Layout() => Column(name: "Screen").Fill(Side, Top, Side, Bottom).Holds(
        header = Row(14, name: "Header").Height(HeaderHeight).Holds(
            backButton = IconButton(Icon.Back, BackButtonClick, "backButton").AsBack(),
            title = Title().Shadowed(),
            // The widest names make room for money and buttons.
            Player = Row(14, name: "Player").With(static player => player.RectOf().GivesWay = true).Holds(playfabID = Title(name: "playfabID").Shadowed()
                .With(static name => (name.Plain, name.Overflow, name.Rect.GivesWay) = (true, Overflow.Shrink, true))),
            Space(),
            infoPanel = VirtualCurrencyController.Make(),
            shopButton = IconButton(Icon.Shop, static () => MessageBroker.Default.Publish(new OpenShopRequested(ShopTab.Chests)), "shop").Tells("iconShop").With(static button => button.IsAside = true),
            ways = Row(14, name: "Ways").Holds(
                IconButton(Icon.Person, () => SwitchScreen(ScreenId.OwnProfile), "Profile").Tells("screenOwnProfile"),
                friendsButton = IconButton(Icon.People, () => SwitchScreen(ScreenId.Friends), "Friends").Tells("screenFriends"),
                IconButton(Icon.Info, () => SwitchScreen(ScreenId.GameInfo), "About the game").Tells("iconAbout")),
            wayOut = Row(14, name: "Way out").Holds(
                IconButton(Icon.Settings, static () => SettingsManager.Instance?.Open(), "Open settings").Tells("settings"),
                IconButton(Icon.Power, () => WayOut.Ask(this), "Leave the game").AsBack().Tells("leaveGame"))),
        space = Area(name: "Space").Grow());

    /// <summary>The glow of a seasonal event, behind the money.</summary>
    private Image EventGlow()
    {
        var glow = Shape(Theme.Event.WithAlpha(0.5f), Theme.PanelRadius, "specialBG").Fill().Hidden();
        glow.Bottom = Theme.Event.WithAlpha(0.08f);
        infoPanel.Holds(glow);
        glow.Transform.ToFirst();
        return glow;
    }

    private void ShowHeader() => ShowHeader(GarageScreen.All.GetValueOrDefault(currentScreenID));

    private void ShowHeader(GarageScreen? screen)
    {
        var shown = screen?.Header ?? Header.None;
        header.Object.Active = dusk.Object.Active = shown != Header.None;
        backButton.Object.Active = shown.HasFlag(Header.Back);
        // In a waiting room this may be the only button. Without the focus nobody leaves the room by mistake.
        backButton.TakesFocus = screen?.Id != ScreenId.Room;
        infoPanel.Object.Active = shown.HasFlag(Header.Purse);
        shopButton.Object.Active = shown.HasFlag(Header.Shop) && MessageBroker.Default.IsHeard<OpenShopRequested>();
        Player.Object.Active = ways.Object.Active = shown.HasFlag(Header.Player);
        wayOut.Object.Active = ways.Object.Active || HasNoWayBack;
        title.Object.Active = shown.HasFlag(Header.Title);
        if (title.Object.Active) title.Text = LocalizationService.Instance.GetTextByKey(screen!.Title);
        if (Player.Object.Active) ShowPlayer();
    }

    /// <summary>Hides the header or shows it again. It also comes back when another screen opens.</summary>
    internal void SetHeaderVisible(bool isVisible)
    {
        if (isVisible) ShowHeader();
        else ShowHeader(null);
    }

    /// <summary>A screen that serves many kinds of things says which one is open.</summary>
    internal void Retitle(string key) => title.Text = LocalizationService.Instance.GetTextByKey(key);

    internal void ShowPlayer()
    {
        var name = string.IsNullOrEmpty(Identity.Now.DisplayName) ? Identity.Now.Id : Identity.Now.DisplayName;
        playfabID.Text = name?.ToUpperInvariant() ?? "";
    }
}
