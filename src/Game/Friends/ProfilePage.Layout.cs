using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Clans;
using Orvo.Game.Data;
using Orvo.Game.Friends.Gifts;
using Orvo.Game.Garage;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Friends;

public sealed partial class ProfilePage
{
    private static readonly (StatKey Key, string Sign)[] Cells =
    [
        (StatKey.TotalRaces, Icon.Flag), (StatKey.TotalWins, Icon.Star), (StatKey.PercentWins, Icon.Chart),
        (StatKey.TotalDistance, Icon.Road), (StatKey.TotalTime, Icon.Clock), (StatKey.TotalWinsInRace, Icon.Speed),
        (StatKey.TotalWinsInDrift, Icon.Turn), (StatKey.TotalWinsInCrown, Icon.Star), (StatKey.TotalTimeInCrown, Icon.Timer),
        (StatKey.TotalWinsInBomb, Icon.Fire), (StatKey.TotalTimeInBomb, Icon.Timer), (StatKey.TotalWinsInHunter, Icon.Target),
        (StatKey.TotalWinsInSkillTests, Icon.Cone),
    ];

    private readonly Dictionary<StatKey, Label> values = [];
    private ServerPage page = null!;
    private CareerRank medal = null!;
    private Label nickname = null!, level = null!, experience = null!, tag = null!, whereabouts = null!, popularityLevel = null!, popularityPoints = null!, likes = null!, likesASecond = null!, nextPopularity = null!;
    private Progress career = null!, popularityProgress = null!;
    private Component popularity = null!, friendship = null!, bonus = null!;
    private ClanPanel clan = null!;
    private Badge rewards = null!;
    private Image emoji = null!;
    private Button add = null!, remove = null!;
    private ToggleGroup tabs = null!;

    public static ProfilePage Make()
    {
        var made = New<ProfilePage>("Profile");
        return made.Holds(made.page = ServerPage.Make(Row(24, across: Align.Start, name: "Profile").Holds(made.Person(), made.Deeds()), made.Load).Fill());
    }

    private Component Person() => Column(24, name: "Person").Width(620).Holds(
        Column(20, 28, name: "Standing").OnPanel().Holds(
            Row(20).Holds(
                medal = CareerRank.Make(104),
                Column(4).Grow().Holds(
                    nickname = Title("", Theme.Title).WithClanSigns().With(static name => name.Overflow = Overflow.Shrink),
                    tag = Text(color: Theme.Gold, name: "Clan tag").Typed(),
                    whereabouts = Text(size: Theme.Small, name: "Whereabouts").Typed())),
            Career(),
            clan = ClanPanel.Make()),
        popularity = Column(20, 28, name: "Popularity").OnPanel().Holds(
            Row().Holds(Sign(Icon.Heart, Theme.Caption, Theme.Accent), popularityLevel = Title("", Theme.Caption).Grow(), popularityPoints = Text("", Theme.Small, Theme.Muted)),
            popularityProgress = Progress(0, Theme.Accent),
            Column(4).Holds(likes = Text(), likesASecond = Text(size: Theme.Small, color: Theme.Muted)),
            bonus = Row().Holds(nextPopularity = Text(size: Theme.Small, color: Theme.Muted).Wrapped().Grow(), emoji = Picture(null, 72, 72))),
        friendship = Column(name: "Friendship").Holds(
            Button("", () => GiftController.CurrentGiftController?.ShowGiftSelectionPanel(id, playerName), "Give").Says("giveGift").WhileMoneyOffered(),
            add = MainButton("", () => AddFriend(), "addFriend").Says("addFriend"),
            remove = Button("", () => RemoveFriend(), "removeFriend").Says("removeFriend")));

    private Component Career()
    {
        var card = Column(10, (20, 14), name: "Standing").OnCard();
        // The career's screen is in the garage only.
        if (UiController.instance is { } garage) card.Object.Add<Button>().Clicked.Bind(_ => garage.SwitchScreen(ScreenId.Career));
        return card.Holds(
            Row().Holds(level = Title("", Theme.Normal).Grow(), experience = Text("", Theme.Small, Theme.Muted)),
            career = Progress(0, OrvoSettings.Instance.careerIndicatorColor),
            rewards = Badge(0));
    }

    // In his own profile the player can open the tables of the best.
    private Component Deeds()
    {
        var (statistics, leaders) = (Statistics(), LeadersPage.Make());
        return Column(20, 28, name: "Deeds").OnPanel().Grow().Holds(tabs = Tabs(StatTexts.Say("statistics"), StatTexts.Say("bestPlayers")).Switches(statistics, leaders),
            statistics, leaders);
    }

    private Component Statistics() => Grid(3, 0, 0, 16, name: "Statistics").Holds([.. Cells.Select(cell => Column(4, (20, 14), name: cell.Key.ToString())
        .OnCard().With(static card => card.RectOf().HugsHeight = true).Holds(
            Row(10).Holds(Sign(cell.Sign, Theme.Small, Theme.Accent), Text("", Theme.Small, Theme.Muted).Says(cell.Key.ToString()).With(static text => text.Overflow = Overflow.Shrink).Grow()),
            values[cell.Key] = Title("", Theme.Title - 8)))]);
}
