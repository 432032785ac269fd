using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Garage;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using R3;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Home;

/// <summary>The player's own clan: a window of seven pages.</summary>
[OnScreens(ScreenId.Clan, ScreenId.ClanHome, ScreenId.ClanVersus, ScreenId.ClanMechanic, ScreenId.ClanCar, ScreenId.ClanRequests)]
public sealed class ClanScreen : LiveView, IScreenPart, ITakesBack
{
    public const int Home = 0, Levels = 1, Ranks = 2, Versus = 3, Rooms = 4, Control = 5, Chat = 6;

    /// <summary>The pages in their order: the key of the title, and what makes the page.</summary>
    private static readonly (string Key, Func<ClanTab> Make)[] Pages =
    [
        ("clanMainScreen", Make<ClanMainTab>), ("clanLevelScreen", Make<ClanLevelTab>), ("clanRankScreen", Make<ClanRankTab>),
        ("clanVersusScreen", Make<ClanVersusTab>), ("clanRoomScreen", Make<ClanRoomTab>), ("clanControlScreen", Make<ClanControlTab>),
        ("clanChatScreen", Make<ClanChatTab>),
    ];

    private readonly ClanTab?[] pages = new ClanTab?[Pages.Length];
    private readonly Badge unread = Badge(0), requests = Badge(0), challenges = Badge(0);
    private readonly Component space = Area(name: "Page");
    private ToggleGroup heads = null!;
    private RollingNumber balance = null!;
    private ScreenVisit visit;

    private static IClanService Clans => SocialServices.Now.Clan;

    private ClanTab Page => pages[heads.Value] ??= MakePage(heads.Value);

    public void Open(ScreenVisit opened)
    {
        if (!Clans.IsUserInClan.CurrentValue)
        {
            UiController.instance?.SwitchScreen(ScreenId.ClanWelcome, null, pushToStack: false);
            return;
        }
        visit = opened;
        var tab = opened.Screen switch
        {
            ScreenId.ClanHome => Home,
            ScreenId.ClanVersus => Versus,
            ScreenId.ClanMechanic or ScreenId.ClanCar => Levels,
            ScreenId.ClanRequests => Control,
            _ => heads.Value,
        };
        if (heads.Value == tab) Choose(tab);
        else heads.Value = tab;
    }

    /// <summary>Goes to another page of the window that is open.</summary>
    public void SelectTab(int tab)
    {
        heads.Value = tab;
        Focus.Lead(heads.Object.GetInChildren<Toggle>().ElementAt(tab));
    }

    public bool TakeBack() => pages[heads.Value] is ITakesBack page && page.TakeBack();

    protected override void OnWake()
    {
        // The headings have no panel of their own behind them, so the garage is darkened.
        Object.Add<ScreenGround>().Show(Theme.Ink.WithAlpha(0.84f), Theme.Ink.WithAlpha(0.92f));
        heads = Tabs([.. Pages.Select(static tab => ClanLabels.Say(tab.Key))]);
        heads.Changed.Bind(Choose);
        var headings = heads.Object.GetInChildren<Toggle>(hidden: true);
        headings[Chat].Holds(unread.Pin(Place.TopRight, 14, 4));
        headings[Control].Holds(requests.Pin(Place.TopRight, 14, 4));
        headings[Versus].Holds(challenges.Pin(Place.TopRight, 14, 4));
        this.Holds(
            Row(16, name: "Head").Height(Theme.Touch).Pin(Place.TopLeft).Holds(heads),
            Row(16, name: "Bank").Height(Theme.Touch).Pin(Place.TopRight).Holds(
                Text("<sprite=33>", Theme.Caption).WithClanSigns(),
                balance = Number(0, Theme.Caption, name: "Clan balance"),
                IconButton(Icon.Help, () => Page.Explain(Pages[heads.Value].Key), "Explain").Tells("clanExplain")),
            space.Fill(top: Theme.Touch + 24));
        var services = SocialServices.Now;
        Follow(Clans.UserClan.Select(static clan => clan is null ? Observable.Empty<Unit>()
            : Observable.Merge(clan.Balance.AsUnitObservable(), clan.RequestToJoin.ObserveCountChanged(notifyCurrentCount: true).AsUnitObservable(),
                clan.ReceivedVersusInvites.ObserveCountChanged().AsUnitObservable())).Switch());
        Follow(services.Chat.UnreadMessagesCount);
    }

    protected override void Draw()
    {
        if (Clans.UserClan.CurrentValue is not { } clan) return;
        balance.Value = clan.Balance.Value;
        unread.Count = SocialServices.Now.Chat.UnreadMessagesCount.CurrentValue;
        requests.Count = Clans.HasLocalPermission(RolePermission.AcceptingJoinRequest) ? clan.RequestToJoin.Count : 0;
        challenges.Count = Clans.HasLocalPermission(RolePermission.HandleVersus) ? clan.ReceivedVersusInvites.Count : 0;
    }

    private void Choose(int tab)
    {
        for (var i = 0; i < pages.Length; i++)
            if (i != tab) pages[i]?.Object.Active = false;
        Page.Object.Active = true;
        Page.Open(visit);
        visit = default;
    }

    private ClanTab MakePage(int tab)
    {
        var page = Pages[tab].Make();
        page.Window = this;
        space.Holds(page.Fill());
        return page;
    }

    private static ClanTab Make<T>() where T : ClanTab, new() => New<T>(typeof(T).Name);
}
