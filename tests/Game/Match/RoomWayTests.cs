/*
 * Checks how rooms are chosen, filtered, described and refused, and how a server region and an
 * event's game are picked. Most tests build their rooms with the Room helper, which turns key and
 * value pairs into a RoomModel, and hand them to RoomSearch, RoomFilter, RoomTexts or
 * RoomAdmission. A base search is varied through "with", so two results differ by the one property
 * that was changed. Scenes, the running passes, the language, the online statuses and the kept
 * region are reached through static members, so a test sets up what it relies on before it asks.
 */
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Game.Friends;
using Orvo.Game.Match;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Match.Lobby.Screens;
using Orvo.Game.Society;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Game.Match;

/// <summary>Which rooms a player is led to, shown and let into.</summary>
public class RoomWayTests
{
    /// <summary>
    /// Rooms carry a country as its index in this list. A name that the list lacks would give -1,
    /// and two such names would pass for the same country.
    /// </summary>
    private static readonly int England = CountryOf("United Kingdom"), Ireland = CountryOf("Ireland"), Spain = CountryOf("Spain"), Peru = CountryOf("Peru");

    /// <summary>
    /// The wish is a race for class B. The rooms that must be passed over for their mode, class,
    /// password or clan hold 5 players, more than the expected winner, so dropping one of these
    /// rules would change the result. The full room has 6 of 6 seats taken, and the lonely one
    /// loses by number alone.
    /// </summary>
    [Fact]
    public void Quick_play_enters_the_fullest_open_room_of_its_kind_and_class()
    {
        RoomModel[] rooms =
        [
            Room("drift", 5, GameType.Drift, Class("B")), Room("full", 6, GameType.Race, Class("B")), Room("stronger", 5, GameType.Race, Class("A")),
            Room("anybody", 5, GameType.Race), Room("locked", 5, GameType.Race, Class("B"), (RoomPropsKey.PASSWORD_KEY, "*")),
            Room("clan", 5, GameType.Race, Class("B"), (RoomPropsKey.TYPE_KEY, 1)), Room("lonely", 1, GameType.Race, Class("B")),
            Room("busy", 4, GameType.Race, Class("B")), Room("as busy", 4, GameType.Race, Class("B")),
        ];
        // Both "busy" and "as busy" hold 4 players, and the one later in the list wins the tie.
        Assert.Equal("as busy", new RoomSearch(GameType.Race, CarClass.B).Choose(rooms)?.Name);
        // Class D finds nothing: no race here has D as its upper limit, and the room without a
        // limit does not tell which cars are present.
        Assert.Null(new RoomSearch(GameType.Race, CarClass.D).Choose(rooms));
        Assert.Null(new RoomSearch(GameType.Hunt, CarClass.B).Choose(rooms));

        // Where all classes may come, it depends on whose cars are there.
        foreach (var (present, isFound) in new[] { ("D", true), ("DD", true), ("DB", false) })
            Assert.Equal(isFound, new RoomSearch(GameType.Race, CarClass.D).Choose([Room("friend's", 2, GameType.Race, (RoomPropsKey.CAR_CLASS_KEY, present))]) is not null);
    }

    /// <summary>In a room without such places a player would have no car until he leaves.</summary>
    [Theory]
    [InlineData(GameType.Race, Maps.Gymkhana, true)]
    [InlineData(GameType.Race, Maps.Stadium, false)]
    [InlineData(GameType.Race, Maps.Airfield, false)]
    [InlineData(GameType.SkillsTest, Maps.Gymkhana, false)]
    [InlineData((GameType)77, Maps.Gymkhana, false)]
    // No event runs.
    [InlineData(GameType.Event, Maps.Stadium, true)]
    [InlineData(GameType.FreeRoam, Maps.Detroit_Winter, true)]
    [InlineData(GameType.SkillsTest, Maps.Skilltest, true)]
    [InlineData(GameType.SkillsTest, Maps.Skilltest, false, 9999)]
    [InlineData(GameType.SkillsTest, Maps.Skilltest, false, -1)]
    public void A_room_counts_only_where_its_map_has_places_for_its_match(GameType mode, Maps map, bool isPlayable, int route = 0)
    {
        // Registered for every row, so that a false answer comes from the mode, map or route and
        // not from a missing scene.
        Scenes.Register(map.ToString(), static () => { });
        // The route is 0 unless a row names one. The skills test on its own map is playable with 0
        // but not with 9999 or -1, so the number is checked against the routes of the map.
        var room = Room("any", 1, mode, (RoomPropsKey.MAP_KEY, (int)map), (RoomPropsKey.PATH_KEY, route));
        Assert.Equal(isPlayable, room.IsPlayable);
        // The room's master can still change it to anything while a player waits there.
        Assert.DoesNotContain("ERROR", RoomTexts.PlaceOf(room));
    }

    /// <summary>
    /// The number goes after SUNSET but stays after ROOM, where the name would otherwise say
    /// nothing. A rude word becomes three asterisks and the rest of the name stands.
    /// </summary>
    [Theory]
    [InlineData("SUNSET 4711", "SUNSET"), InlineData("FUCK YOU 12", "*** YOU"), InlineData("ROOM 12", "ROOM 12")]
    public void A_room_is_shown_without_its_number_and_without_rude_words(string name, string shown) => Assert.Equal(shown, RoomTexts.NameOf(name));

    [Fact]
    public void Free_roam_leads_to_players_of_the_same_language_and_first_to_countrymen()
    {
        // The expected room has the fewest players, so country must outrank number. The two other
        // English rooms hold 5 and are left out for the club flag and the collision flag.
        RoomModel[] rooms =
        [
            Free("spain", 5, Spain, Maps.Detroit), Free("ireland", 4, Ireland, Maps.Desert), Free("england", 2, England, Maps.Detroit),
            Free("club", 5, England, Maps.Detroit, (RoomPropsKey.PREMIUM_KEY, true)),
            Free("ghosts", 5, England, Maps.Detroit, (RoomPropsKey.COLLISION_KEY, true)),
        ];
        var english = new RoomSearch(GameType.FreeRoam, CarClass.D) { Country = England };
        Assert.Equal("england", english.Choose(rooms)?.Name);
        // Only the Irish room is on Desert, and it is accepted for its language although the
        // country differs.
        Assert.Equal("ireland", (english with { OnlyOn = [Maps.Desert] }).Choose(rooms)?.Name);
        // The same wish with career level 2 finds nothing, so naming a map in OnlyOn does not lift
        // the limit of the level.
        Assert.Null((english with { OnlyOn = [Maps.Desert], CareerLevel = 2 }).Choose(rooms));
        // For a member the club's room competes and wins with 5 players against 2, while the room
        // with the collision flag stays out.
        Assert.Equal("club", (english with { AsMember = true }).Choose(rooms)?.Name);
        // Peru has no room of its own here, so the Spanish one is the nearest by language.
        Assert.Equal("spain", (english with { Country = Peru }).Choose(rooms)?.Name);

        // Newcomers are led to where others begin.
        Scenes.Register(nameof(Maps.Detroit), static () => { });
        // An Irish newcomer is sent to the English room on Detroit although a room of his own
        // country is open on Desert. On the first day the map comes before the country, and
        // ChooseMap must name the same map.
        var first = english with { Country = Ireland, IsFirstDay = true };
        Assert.Equal(("england", Maps.Detroit), (first.Choose(rooms)?.Name, first.ChooseMap()));

        static RoomModel Free(string name, int players, int country, Maps map, params (string, object)[] more) =>
            Room(name, players, GameType.FreeRoam, [(RoomPropsKey.LOCATION_KEY, country), (RoomPropsKey.MAP_KEY, (int)map), .. more]);
    }

    /// <summary>With many players about, those of another class, strangers and members of the club would each have rooms of their own.</summary>
    [Theory]
    [InlineData(GameType.Race, "anybody")]
    [InlineData(GameType.Bomb, "anybody")]
    [InlineData(GameType.FreeRoam, "spain")]
    public void When_few_players_are_online_all_who_may_drive_together_do(GameType mode, string found)
    {
        // "lcl" is the lowest class that may come.
        RoomModel[] rooms =
        [
            Room("weak", 3, mode, Class("D")), Room("anybody", 1, mode, ("lcl", "D"), Class("S"), (RoomPropsKey.CAR_CLASS_KEY, "D"), (RoomPropsKey.LOCATION_KEY, Spain)),
            Room("spain", 2, GameType.FreeRoam, (RoomPropsKey.LOCATION_KEY, Spain)), Room("locked", 3, mode, (RoomPropsKey.PASSWORD_KEY, "*")),
        ];
        // Nine players online are enough for the strict rules, and nothing fits them. The next
        // assertions change only the number to 8, which is where the rules loosen.
        var wish = new RoomSearch(mode, CarClass.C) { Country = England, AsMember = true, Online = 9 };
        Assert.Null(wish.Choose(rooms));
        // Loosened rules still respect class limits and passwords: "weak" admits no class above D
        // and "locked" has a password, so both lose in spite of their 3 players. In free roam
        // "spain" beats "anybody" by 2 players to 1.
        Assert.Equal(found, (wish with { Online = 8 }).Choose(rooms)?.Name);
        // The added room has one player but matches class, country and, in free roam, membership.
        // It must win even against the 2 players of "spain", so a good match still comes before
        // company.
        Assert.Equal("equal", (wish with { Online = 8 }).Choose([.. rooms,
            Room("equal", 1, mode, Class("C"), (RoomPropsKey.LOCATION_KEY, England), (RoomPropsKey.PREMIUM_KEY, mode == GameType.FreeRoam))])?.Name);
    }

    [Fact]
    public void When_few_players_are_online_a_quick_room_has_seats_for_all_and_lets_all_in()
    {
        Scenes.Register(nameof(Maps.Gymkhana), static () => { });
        Scenes.Register(nameof(Maps.Detroit), static () => { });
        // With 5 online the new room gets 5 seats, no upper class and no club flag. With 9 it has
        // 4 seats, takes the player's class C as its upper limit, and in free roam is for members.
        foreach (var (online, seats, upper, isForMembers) in new[] { (5, 5, "", false), (9, 4, "C", true) })
        {
            var wish = new RoomSearch(GameType.Race, CarClass.C) { AsMember = true, Online = online };
            var race = QuickRoom.For(wish);
            Assert.Equal((seats, upper), (race.MaxPlayers, race.GenerateBaseOptions()[RoomPropsKey.UPPER_CAR_CLASS_KEY]));
            Assert.Equal(isForMembers, QuickRoom.For(wish with { Mode = GameType.FreeRoam }).IsPremium);
        }
    }

    [Fact]
    public void Of_two_who_each_wait_alone_one_goes_to_the_other_and_both_go_where_there_is_company()
    {
        RoomModel[] rooms = [Room("GAME 1", 1, GameType.Race, Class("C")), Room("GAME 2", 1, GameType.Race, Class("C"))];
        var wish = new RoomSearch(GameType.Race, CarClass.C);
        // Exactly one of the two may move. If both followed the other they would swap rooms and
        // miss each other again, so the owner of GAME 1 gets null and stays.
        Assert.Equal((null, "GAME 1"), (From("GAME 1"), From("GAME 2")));
        // A player who has not come by now cannot come.
        Assert.Equal("GAME 2", From("GAME 1", isPatient: true));
        // A room with two players draws both, whichever of them would have stayed before.
        rooms = [.. rooms, Room("GAME 3", 2, GameType.Race, Class("C"))];
        Assert.Equal(("GAME 3", "GAME 3"), (From("GAME 1"), From("GAME 2")));

        // Reads the variable when it is called, so the last assertion sees the list with GAME 3 in
        // it.
        string? From(string own, bool isPatient = false) => wish.ChooseInstead(own, rooms, isPatient)?.Name;
    }

    [Theory]
    [InlineData(SpecialEvent.TuningChristmas2026, Maps.Detroit_Winter)]
    [InlineData(SpecialEvent.SoccerEvent2026, Maps.Detroit)]
    public void Free_roam_follows_the_season_of_the_running_event(SpecialEvent running, Maps expected)
    {
        // Both forms of Detroit are registered, so the event alone decides between them.
        foreach (var map in (Maps[])[Maps.Detroit, Maps.Detroit_Winter, Maps.Mountains]) Scenes.Register(map.ToString(), static () => { });
        // The event lasts from yesterday to tomorrow, so it runs whenever the test does.
        Passes.Now.EventPasses = new()
        {
            EventPass = [new EventDetail { Event = running, StartDate = DateTime.UtcNow.AddDays(-1), EndDate = DateTime.UtcNow.AddDays(1) }],
        };
        try
        {
            var maps = ModePlaces.MapsOf(GameType.FreeRoam);
            // Exactly one form may remain: offering both would split the players of one town,
            // offering none would close it.
            Assert.Equal([expected], maps.Intersect([Maps.Detroit, Maps.Detroit_Winter]));
            // Nobody has built the mountains in winter.
            Assert.Contains(Maps.Mountains, maps);
            Assert.Equal(expected, new RoomSearch(GameType.FreeRoam, CarClass.D) { IsFirstDay = true }.ChooseMap());
            // The destination keeps the place name Detroit in either season, and only the scene
            // behind it changes.
            Assert.Equal(expected.ToString(), Destinations.All.Single(static place => place.Place == nameof(Maps.Detroit)).Scene);
            // The season applies to free roam; the bomb mode keeps the ordinary Detroit even while
            // the winter event runs.
            Assert.Contains(Maps.Detroit, ModePlaces.MapsOf(GameType.Bomb));
        }
        finally
        {
            // The passes are shared by the whole process, so the event must be taken away even
            // after a failed assertion, or it would steer the maps of later tests.
            Passes.Now.EventPasses = null;
        }
    }

    [Fact]
    public void The_list_shows_what_the_player_asks_for_and_what_is_near_him_first()
    {
        RoomModel[] rooms =
        [
            Room("spain", 2, GameType.Race, (RoomPropsKey.LOCATION_KEY, Spain)), Room("england", 2, GameType.Race, (RoomPropsKey.LOCATION_KEY, England)),
            Room("peru", 2, GameType.Race, (RoomPropsKey.LOCATION_KEY, Peru)), Room("full", 6, GameType.Race, (RoomPropsKey.LOCATION_KEY, Peru)),
            Room("secret", 2, GameType.Race, (RoomPropsKey.LOCATION_KEY, Peru), (RoomPropsKey.PASSWORD_KEY, "*"), (RoomPropsKey.LOWER_CAR_CLASS_KEY, "A")),
        ];
        // For a player from Peru the rooms of his country come first, then the one that shares his
        // language, then the rest. The default filter hides the full room but shows the locked
        // one.
        Assert.Equal(["peru", "secret", "spain", "england"], Shown(new RoomFilter()));
        Assert.Equal(["peru", "spain", "england"], Shown(new RoomFilter { HidesLocked = true }));
        // The secret room disappears here for its class, not its password: it starts at A, and the
        // filter asks for B.
        Assert.Equal(["peru", "spain", "england"], Shown(new RoomFilter { Class = CarClass.B }));
        // The name is matched without its leading space and without regard to case. The room has 6
        // of 6 seats taken, so it appears only because HidesFull is off.
        Assert.Equal(["full"], Shown(new RoomFilter { HidesFull = false, Name = " FUL" }));

        IEnumerable<string> Shown(RoomFilter filter) => filter.Apply(rooms, Peru).Select(static room => room.Name);
    }

    [Theory]
    [InlineData(GameType.Race, "", "BA?SB", "", "All classes, so far S, A, B")]
    [InlineData(GameType.Race, "S", "", "", "All classes")]
    [InlineData(GameType.Race, "B", "BA?SB", "D – B", "")]
    [InlineData(GameType.Race, "D", "D", "D", "")]
    [InlineData(GameType.FreeRoam, "", "B", "", "")]
    public void The_list_tells_which_classes_may_come_and_if_all_may_which_are_there(GameType mode, string upper, string present, string only, string rivals)
    {
        // A row with an upper class also gets D as its lower one. "BA?SB" is read as S, A, B: the
        // repeated B counts once, the unknown sign is dropped and the strongest comes first. D to
        // S counts as no limit, D to D is written as one letter, and free roam shows neither text.
        var room = Room("room", 4, mode, Class(upper), (RoomPropsKey.LOWER_CAR_CLASS_KEY, upper.Length > 0 ? "D" : ""), (RoomPropsKey.CAR_CLASS_KEY, present));
        Assert.Equal((only, rivals), (RoomTexts.ClassesOf(room), RoomTexts.RivalsOf(room)));
    }

    [Theory]
    [InlineData(CarClass.C, "D", "B", false, null)]
    [InlineData(CarClass.A, "", "B", false, "classLockUpperPopUp")]
    [InlineData(CarClass.D, "C", "", false, "classLockLowerPopUp")]
    [InlineData(CarClass.A, "B", "B", false, "classLockCurrentPopUp")]
    [InlineData(CarClass.C, "", "", true, "noPremiumPopUp")]
    public void A_room_tells_why_it_does_not_let_in(CarClass car, string lower, string upper, bool isForMembers, string? reason)
    {
        var room = Room("room", 1, GameType.Race, (RoomPropsKey.LOWER_CAR_CLASS_KEY, lower), (RoomPropsKey.UPPER_CAR_CLASS_KEY, upper),
            (RoomPropsKey.PREMIUM_KEY, isForMembers));
        // The result is the key of a message, or null for a player who may enter. Lower and upper
        // limits have keys of their own, and a third is used where both name the same class. The
        // car is front driven in every row, which a race does not mind.
        Assert.Equal(reason, RoomAdmission.RefusalOf(room, car, isFrontDriven: true, isMember: false, clan: null));
    }

    [Theory]
    [InlineData("foxes", false, null)]
    [InlineData("foxes", true, "noFWDcars")]
    [InlineData("wolves", false, "noValidClanToJoinRoom")]
    [InlineData(null, false, "noValidClanToJoinRoom")]
    public void Following_a_friend_leads_neither_into_another_clans_room_nor_into_a_drift_with_front_wheel_drive(string? clan, bool isFrontDriven, string? reason)
    {
        // The room is a drift that belongs to the foxes, so both refusals can arise. A player
        // without a clan gets the same answer as one from another clan.
        var room = Room("den", 1, GameType.Drift, (RoomPropsKey.TYPE_KEY, (int)RoomType.Clan), (RoomPropsKey.CLAN_ID_KEY, "foxes"));
        Assert.Equal(reason, RoomAdmission.RefusalOf(room, CarClass.C, isFrontDriven, isMember: false, clan));
    }

    /// <summary>The list of rooms no longer shows a room whose match runs.</summary>
    [Fact]
    public void Friends_read_what_somebody_plays_whose_match_runs()
    {
        // The text is made in the current language, so that has to be set before it is compared.
        LocalizationService.Instance.Localization = "English";
        // The status carries the full room name and the mode as a number; the text drops the
        // trailing 4 and names the mode.
        OnlineStatusService.Now.GetOrCreateStatus("ann").Take(new("ann", true, "ANN_RAY 4", (int)GameType.Bomb));
        Assert.Equal("Bomb / ANN_RAY", Whereabouts.Of("ann").Text);
    }

    /// <summary>The rooms know only of those who drive with others.</summary>
    [Theory]
    [InlineData(true, true, "In the garage")]
    [InlineData(false, true, "Drives alone")]
    [InlineData(false, false, "Offline")]
    public void Friends_read_whether_somebody_drives_alone_or_has_gone(bool isInRooms, bool hasGameOpen, string read)
    {
        LocalizationService.Instance.Localization = "English";
        var ann = OnlineStatusService.Now.GetOrCreateStatus("ann");
        // Two sources are joined here: Hear tells whether the game is open, Take what the rooms
        // know. Presence in the rooms is looked at first, and only without it does the open game
        // divide "Drives alone" from "Offline".
        ann.Hear(hasGameOpen);
        ann.Take(new("ann", isInRooms, ""));
        Assert.Equal(read, Whereabouts.Of("ann").Text);
    }

    [Fact]
    public void The_players_region_stands_until_the_settings_for_his_country_change()
    {
        // DE has a rule in each list, us in the first and cae in the second, both numbered 1. The
        // player who is not new gets cae.
        ServerConnectionConfig config = new("eu", 1, 3, [new("DE", "us", 1)], [new("DE", "cae", 1)]);
        Assert.Equal(CloudRegionCode.cae, RegionChoice.Choose(config, "DE", isNewUser: false));
        // The steps build on each other: the kept region has to beat the cae rule first, so that
        // the raised rule can then be seen to beat the kept region.
        RegionChoice.Keep(CloudRegionCode.@in);
        Assert.Equal(CloudRegionCode.@in, RegionChoice.Choose(config, "DE", isNewUser: false));
        // Only the number of the us rule rises, from 1 to 2, and that is enough to set the kept
        // region aside.
        var raised = config with { regionsData = [new("DE", "us", 2)] };
        Assert.Equal(CloudRegionCode.us, RegionChoice.Choose(raised, "DE", isNewUser: false));
        // Elsewhere no rule is known yet.
        Assert.Equal(CloudRegionCode.eu, RegionChoice.Choose(raised, null, isNewUser: true));
    }

    // Draws by weight from the games that the player has not played yet, or from all that are open once he has played them.
    [Theory]
    [InlineData("", 0, "buns")]
    [InlineData("", 0.74f, "buns")]
    [InlineData("", 0.76f, "castles")]
    [InlineData("buns", 0, "castles")]
    [InlineData("buns castles", 0, "buns")]
    [InlineData("buns castles", 0.99f, "castles")]
    public void An_event_room_plays_what_is_new_to_its_player(string played, float dice, string game) =>
        Assert.Equal(game, MiniGameChoice.Draw(new Dictionary<string, BaseMiniGameConfig>
        {
            ["closed"] = new(9, Available: false),
            ["buns"] = new(3),
            ["castles"] = new(1),
        }, played.Split(' '), dice));

    /// <summary>
    /// The mode is written first and the extra pairs after it, so a pair with the same key replaces
    /// what stood before. All rooms have 6 seats, which makes one with 6 players full.
    /// </summary>
    private static RoomModel Room(string name, int players, GameType mode, params (string Key, object Value)[] more)
    {
        var properties = new PropertyTable { [RoomPropsKey.GAME_TYPE_KEY] = (int)mode };
        foreach (var (key, value) in more) properties[key] = value;
        return RoomModel.Of(new ListedRoom(name, players, new RoomOptions { MaxPlayers = 6 }, properties));
    }

    /// <summary>
    /// Sets the upper limit alone; a test that needs a lower one adds it itself.
    /// </summary>
    private static (string, object) Class(string letter) => (RoomPropsKey.UPPER_CAR_CLASS_KEY, letter);

    private static int CountryOf(string name) => OrvoDatabase.Instance.allCountries.IndexOf(name);
}
