/*
 * Builds sample pages of the clan screens and widgets on invented data, and holds the helpers that
 * the other parts of this class use as well. Fill signs the player in and hands a whole clan to
 * SocialServices.Now, and Other adds one rival clan there. Widgets are then given their clan
 * directly, while screens are made by Open, or by Tab, which calls Fill first and selects a tab
 * afterwards. Since the data lives in shared services, a sample that needs the clan has to call
 * Fill before it reads UserClan.
 */
using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Clans;
using Orvo.Game.Clans.Founding;
using Orvo.Game.Clans.Home;
using Orvo.Game.Clans.Joining;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using Orvo.Online;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Lab;

/// <summary>What one sees of clans, with a clan of twelve.</summary>
internal static partial class ClanSamples
{
    /// <summary>
    /// The position counts: Fill turns it into the id, so "comet" is member2, and position 3 is the
    /// player himself. Very long names, Cyrillic ones and one with markup are there to try the
    /// layout.
    /// </summary>
    private static readonly string[] Names =
        ["Raven_09", "Илья Громов", "comet", "a very long nickname indeed", "Slick", "NomadTurbo", "Lynx", "<b>tags</b>", "Мара", "Halfmoon", "Dusty", "Orbit"];

    /// <summary>
    /// Other takes a position in this list, and the tag becomes the clan's id, so tags have to
    /// differ from each other.
    /// </summary>
    private static readonly (string Name, string Tag, string Region)[] Others =
        [("Canyon Foxes", "FOX", "Germany"), ("Полуночники", "НОЧЬ", "Russia"), ("Apex Hunters", "APX", "Brazil"), ("Slow Sunday", "SL", "Japan"), ("Iron Herd", "HERD", "Canada")];

    [Sample("Clan.Emblems")]
    private static Component Emblems()
    {
        var parts = ClanViewConfig.Emblems;
        // The first grid shows each logo once and the second each colour once, with the remainder
        // operator keeping the other indices in range. The factors 7 and 5 make neighbours differ:
        // colour 2 comes with logo 14 and background 10, each wrapped by the number there is.
        return Column(24, 48, name: "Emblems").Fill().Holds(
            Grid(12, 140, 140, 12).Holds([.. Enumerable.Range(0, parts.Logos.Length).Select(i =>
                Emblem(new(i, i % parts.Backgrounds.Length, i % parts.Colors.Length), 140))]),
            Grid(16, 96, 96, 12).Holds([.. Enumerable.Range(0, parts.Colors.Length).Select(i => Emblem(new((i * 7) % parts.Logos.Length, (i * 5) % parts.Backgrounds.Length, i), 96))]),
            Row(24).Holds([.. Ranks().Select(rank => Badge(rank, 130))]),
            Row(12).Holds([.. Ranks().Select(rank => Badge(rank, 56))]),
            Row(12).Holds([.. Enumerable.Range(0, 12).Select(i => Emblem(new(i, i, i), 48))]));

        // The empty rank has no steps and appears once; the other rarities appear with steps 0, 1
        // and 2.
        static IEnumerable<SeasonRank> Ranks() => from rarity in Enum.GetValues<RankRarity>() from step in Enumerable.Range(0, rarity == RankRarity.Empty ? 1 : 3) select new SeasonRank(rarity, step);
        static Component Emblem(Avatar avatar, float size) => ClanEmblem.Make(size).With(emblem => emblem.Show(avatar));
        static Component Badge(SeasonRank rank, float size) => RankBadge.Make(size).With(badge => badge.Show(rank));
    }

    [Sample("Clan.Rows")]
    private static Component Rows()
    {
        Fill();
        // The player's own clan comes first, followed by the five others, which makes six rows.
        var clans = Others.Index().Select(static entry => Other(entry.Index)).Prepend(SocialServices.Now.Clan.UserClan.CurrentValue!).ToArray();
        // The first rows carry an invite button. The four below are made without one and get a
        // place, counted from 0, and points: 48200, 39200, 30200 and 21200.
        return Column(12, 48, name: "Rows").Fill().Holds([
            .. clans.Select(clan => ClanRow.Make(null, static _ => Button("Invite")).With(row => row.Show(clan)).Height(ClanRow.Height)),
            .. clans.Take(4).Index().Select(entry => ClanRow.Make(null).With(row => row.Show(entry.Item, entry.Index, 48200 - 9000 * entry.Index)).Height(ClanRow.Height))]);
    }

    /// <summary>What profiles show of a clan: the player's own, another one, and none.</summary>
    [Sample("Clan.InProfiles")]
    private static Component InProfiles()
    {
        Fill();
        var services = SocialServices.Now;
        // Fill has created this profile from the third name, so it has to run first.
        services.Profile.TryGetProfile("member2", out var member);
        // This profile is made on the spot and not given to the services, so it belongs to nobody
        // in the clan.
        var stranger = new Profile("somebody");
        return Column(24, 48, name: "Panels").Width(660).Holds(
            Column(20, 28).OnPanel().Holds(ClanPanel.Make().With(panel => panel.Show(member!, services.Clan.UserClan.CurrentValue))),
            Column(20, 28).OnPanel().Holds(ClanPanel.Make().With(panel => panel.Show(member!, Other(2)))),
            Column(20, 28).OnPanel().Holds(ClanPanel.Make().With(panel => panel.Show(stranger, null))));
    }

    [Sample("Clan.Home")]
    private static Component Home() => Tab(ClanScreen.Home);

    [Sample("Clan.Levels")]
    private static Component Levels() => Tab(ClanScreen.Levels);

    [Sample("Clan.Ranks")]
    private static Component Ranks() => Tab(ClanScreen.Ranks);

    [Sample("Clan.Versus")]
    private static Component Versus() => Tab(ClanScreen.Versus);

    [Sample("Clan.Rooms")]
    private static Component Rooms() => Tab(ClanScreen.Rooms);

    [Sample("Clan.Control")]
    private static Component Control() => Tab(ClanScreen.Control);

    [Sample("Clan.Chat")]
    private static Component Chat()
    {
        // Tab comes first because it runs Fill, which signs the player in; two of the messages
        // below need his id.
        var screen = Tab(ClanScreen.Chat);
        var (said, now) = (SocialServices.Now.Chat.Messages, OnlineServices.Now);
        // The messages go from the oldest to the newest and mix system lines, text and smiles,
        // from the player and from others. The sender ids are those Fill gives, so member1 is the
        // second name in the list.
        said.Add(new ChatSystemMessage("1", now.AddDays(-2), SystemType.Join, ["Илья Громов"]));
        said.Add(new UserChatMessage("2", "member1", now.AddDays(-2).AddMinutes(4), "Привет всем! Кто сегодня на дрифт?"));
        said.Add(new UserChatMessage("3", Identity.Now.Id!, now.AddDays(-1), "Me, in an hour. Bring something with rear-wheel drive, and let us see who keeps the longest line around the whole harbour without touching a wall."));
        said.Add(new SmileChatMessage("4", "member5", now.AddHours(-3), 5));
        said.Add(new ChatSystemMessage("5", now.AddHours(-2), SystemType.BuyLevelAccess, ["Car_halvren_skerry_1"]));
        said.Add(new ChatSystemMessage("6", now.AddHours(-2), SystemType.ChangeRole, ["Илья Громов", "Moderator"]));
        said.Add(new UserChatMessage("7", "member7", now.AddMinutes(-5), "<b>Nice</b> car!"));
        said.Add(new SmileChatMessage("8", Identity.Now.Id!, now, 2));
        return screen;
    }

    [Sample("Clan.Emblem")]
    private static Component Emblem() => Open<EditLogoScreen>(ScreenId.NewClanLogo);

    [Sample("Clan.Name")]
    private static Component Name() => Open<CreateClanScreen>(ScreenId.ClanName);

    [Sample("Clan.Welcome")]
    private static Component Welcome()
    {
        // Only signs in and leaves out Fill, so this sample does not give the player a clan.
        if (Identity.Now.Id is null) Identity.SignIn("me");
        return Open<ClanWelcomeScreen>(ScreenId.ClanWelcome);
    }

    [Sample("Clan.Search")]
    private static Component Search() => Open<FindClanScreen>(ScreenId.ClanSearch);

    [Sample("Clan.About")]
    private static Component About()
    {
        Fill();
        // AboutClan is shown by a call and not returned as a component, so an otherwise empty area
        // carries the call.
        return Area(name: "Garage").And<Rect, Once>(static once => once.Does = static _ => AboutClan.Show(SocialServices.Now.Clan.UserClan.CurrentValue!));
    }

    private static Component Tab(int tab)
    {
        Fill();
        // The tab is passed as a follow-up, because it can be selected only on a screen that
        // exists and has been opened.
        return Open<ClanScreen>(ScreenId.Clan, screen => screen.SelectTab(tab));
    }

    /// <summary>A screen below the garage's header.</summary>
    private static Component Open<T>(int number, Action<T>? then = null) where T : Component, IScreenPart, new() => Area(name: "Garage").Fill(48, 124, 48, 40).Holds(
        New<T>(typeof(T).Name).Fill().And<T, Once>(once => once.Does = thing =>
        {
            var screen = thing.Get<T>()!;
            screen.Open(new(number, ScreenId.Main, null));
            // Runs after the screen has opened, so the caller may rely on that.
            then?.Invoke(screen);
        }));

    /// <summary>The player leads a clan in the middle of a season.</summary>
    private static void Fill()
    {
        // An identity that is already there is kept. The ids below need one.
        if (Identity.Now.Id is null) Identity.SignIn("me");
        // Without this, the screens would open with their lessons for newcomers.
        foreach (var page in (string[])["clanRankScreen", "clanVersusScreen"]) Store.Main.Set(page, true);
        const int Player = 3;
        var (services, now, roles) = (SocialServices.Now, OnlineServices.Now, OrvoSettings.Economy.Clans.RoleConfig);
        // The player's real id takes position 3, and the rest become member0, member1 and so on,
        // in the order of the names.
        var ids = Names.Index().Select(static entry => entry.Index == Player ? Identity.Now.Id! : $"member{entry.Index}").ToArray();
        // May be null when no season is running; the clan then gets empty season data.
        var season = OrvoSettings.Economy.Clans.At(now).SeasonConfig.GetCurrentSeason(now);
        // LoadVersus is off, so the clan starts without a contest and BeginContest can supply one.
        // The player leads, the member at position 1 has the second custom role, and the rest are
        // plain members. Experience is 900 * place * place, which gives the player 8100, and
        // season points are 5200 - 430 * place, which gives him 3910 and the last member 470.
        services.Pretend(new()
        {
            Id = "midnight",
            ClanConstraints = ClanConstraints.Full with { LoadVersus = false },
            ClanEntity = new()
            {
                Id = "midnight",
                Name = new("Midnight Club", "MNC", "We drive when others sleep. Drift on Fridays, races on Sundays."),
                Avatar = new(12, 9, 4),
                Region = "Germany",
                Balance = 19400,
                CreatedAt = now.AddDays(-96),
                MemberCounter = new(ids.Length, 20),
                Level = new() { Value = 3, AccessLevels = [new(2, 0), new(3, 0)] },
                Mechanic = new() { IsUnlock = true, Period = new(now.AddDays(-2), now.AddDays(2)) },
                Accesses = new() { Values = [new(AccessType.MembersCount, "20"), new(AccessType.Car, "halvren_skerry_1")] },
                Members = [.. ids.Select((id, place) => new ClanMemberDetail(id, place == Player ? roles.LeaderRole : place == 1 ? roles.CustomRoles[1] : roles.MemberRole))],
                Invites = new() { Received = [new("stranger1", "midnight", now.AddHours(-3), now.AddDays(5)), new("stranger2", "midnight", now.AddHours(-1), now.AddDays(5))] },
            },
            ProfileListDto = new()
            {
                Constraints = ProfileConstraints.Default,
                Profiles = [.. ids.Select((id, place) => Person(id, Names[place], 900 * place * place)), Person("stranger1", "Vesper", 5200), Person("stranger2", "Гость", 40)],
            },
            SeasonDto = season is null ? new() : new()
            {
                SeasonId = season.SeasonId,
                Participants =
                [
                    new() { Id = "midnight", SeasonId = season.SeasonId, Points = 26400, Position = 6, Rank = season.CalculateRank(26400, 6), Type = EntityType.Clan },
                    .. ids.Select((id, place) => new SeasonParticipantDetail { Id = id, ParentId = "midnight", SeasonId = season.SeasonId, Points = 5200 - 430 * place, Position = place }),
                ],
            },
        });

        static ProfileDetail Person(string id, string name, long experience) => new() { Id = id, Name = name, ClanId = "midnight", Career = new(experience, false) };
    }

    /// <summary>One of the <see cref="Others"/>, in which the player is not.</summary>
    private static Clan Other(int place)
    {
        // The position has to be from 0 to 4. The other values are derived from it, so the clans
        // differ but look the same on each call: position 2 gives 9 of 20 members and level 3.
        // Passing isOwn as false keeps the clan from becoming the player's.
        var (name, tag, region) = Others[place];
        return SocialServices.Now.Pretend(new()
        {
            Id = tag,
            ClanConstraints = ClanConstraints.Default,
            ClanEntity = new()
            {
                Id = tag,
                Name = new(name, tag),
                Avatar = new(place * 5 + 2, place + 1, place * 3),
                Region = region,
                Visibility = (ClanVisibility)(place % 2),
                MemberCounter = new(7 + place, 10 + 5 * place),
                Level = new() { Value = 1 + place },
            },
        }, isOwn: false);
    }
}
