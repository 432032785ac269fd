/*
 * Asserts on three singletons that hold the shipped tables (OrvoSettings.Instance,
 * EventActivitiesConfig.Instance and OrvoDatabase.Instance), mostly by comparing one table with
 * another or with the values of an enum. So a new enum value or a new item for sale can break a
 * test here until its table has an entry for it. The other tests build small settings by hand,
 * with just the entries that a lookup rule needs, and pin which entry wins and what comes back
 * when none fits. Tests that change shared state such as ServerRules.Now put it back themselves.
 */
using System.Text.Json;
using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Data.EventGames;

namespace Orvo.Tests.Game.Data;

/// <summary>The game's own tables in content/: that they are whole, and what the game reads from them.</summary>
public class SettingsTests : FreshGame
{
    [Fact]
    public void The_shipped_settings_are_whole()
    {
        var settings = OrvoSettings.Instance;
        // Sequences are compared with their order, so the settings need one entry for each game
        // type but Unknown, in the order of the enum's values. A duplicate or a swapped pair fails
        // as much as a gap.
        Assert.Equal(Enum.GetValues<GameType>().Where(type => type != GameType.Unknown), settings.gameTypeSettings.Select(entry => entry.gameType));
        Assert.All(settings.gameTypeSettings, entry => Assert.NotEmpty(entry.maps!));
        Assert.All(settings.gameTypeSettings, entry => Assert.InRange(entry.minPlayersCount, 1, entry.maxPlayersCount));
        // Strictly above zero: a range whose ends are equal fails too.
        Assert.All([settings.maxA - settings.minA, settings.maxN - settings.minN, settings.maxO - settings.minO, settings.maxM - settings.minM],
            range => Assert.True(range > 0));
        // Ties the currency table to the text of a price: five of a currency must come out as the
        // coloured number, a space and the icon from the same row.
        foreach (var (code, icon, color) in settings.currenciesVisual.Select(visual => (visual.Code, visual.IconCode, visual.Color)))
            Assert.Equal($"<#{color.ToHex()}>5</color> {icon}", new Price(code, 5).ToString());
        Assert.Equal((new Color(1, 0, 1), ""), settings.GetCurrencyVisual("RV"));

        var economy = OrvoSettings.Economy;
        Assert.All(settings.configuringBots, bot => Assert.NotNull(economy.Car(bot.carPackData.id)));
        // Stats is read from the first card only, so a bot's car pack must have at least one card,
        // and that card must convert to ItemSettings.
        Assert.All(settings.configuringBots, bot => Assert.NotEqual(0, ((ItemSettings)bot.carPackData.cardsData![0]).Stats));
        Assert.All(settings.carBundles, bundle => Assert.NotNull(economy.Pack(bundle.carPackId)));
        // Works in both directions: a category without a gift is missing from the right side, and
        // a gift of the Roulette category is one too many there. Order() makes the order of the
        // gifts in the table irrelevant.
        Assert.Equal(Enum.GetValues<GiftCategory>().Where(category => category != GiftCategory.Roulette),
            settings.giftStoreData.Select(gift => settings.GetGiftCategory(gift.giftId)).Distinct().Order());
        Assert.Throws<ArgumentException>(() => settings.GetGiftCategory("nothing"));
    }

    /// <summary>
    /// Height is required, so an entry without it can't be read; the case with an empty "Main"
    /// rests on that.
    /// </summary>
    private sealed record Post
    {
        public required int Height { get; init; }
    }

    /// <summary>
    /// Both tables are required, but they may come from different files: the test keeps lamps in
    /// one file and signs in another, and only together do they make a Street.
    /// </summary>
    private sealed record Street
    {
        public required Dictionary<string, Post> Lamps { get; init; }
        public required Dictionary<string, Post> Signs { get; init; }
    }

    [Theory]
    [InlineData("{ \"signs\": {\n\"Main\": { \"hieght\": 3 } } }", "signs.json, line 2, signs.Main.hieght: there is no \"hieght\" here.")]
    [InlineData("{ \"signs\": {\n\"Main\": {} } }", "signs.json, line 2, signs.Main: ")]
    [InlineData("{ \"sings\": {} }", "signs.json, line 1, sings: there is no \"sings\" here.")]
    [InlineData("{}", "'signs'")]
    [InlineData("""{ "signs": {}, "lamps": {} }""", "signs.json: ")]
    public void Of_settings_in_several_files_the_one_with_the_mistake_is_named(string signs, string told)
    {
        var folder = Directory.CreateTempSubdirectory("orvo-settings");
        File.WriteAllText(Path.Combine(folder.FullName, "lamps.json"), """{ "lamps": {} }""");
        File.WriteAllText(Path.Combine(folder.FullName, "signs.json"), signs);
        // Throws accepts this very exception type and no derived one. Contains lets a case give
        // only the part of the message that matters.
        Assert.Contains(told, Assert.Throws<InvalidDataException>(() => SettingsFolder.Read<Street>(folder.FullName)).Message);
        folder.Delete(recursive: true);
    }

    [Fact]
    public void The_games_of_the_season_are_whole()
    {
        var season = EventActivitiesConfig.Instance;
        var cocktail = season.assembleCocktailMiniGameConfig;
        Assert.Equal(Enum.GetValues<IngredientType>(), cocktail.IngredientsMap.Keys);
        // Looks each kind up backwards: it must lead to the ingredient under which it is listed. A
        // kind listed under two ingredients would fail for one of them.
        Assert.All(cocktail.IngredientsMap, part => Assert.All(part.Value,
            kind => Assert.Equal((true, part.Key), (cocktail.TryGetIngredientType(kind, out var found), found))));
        Assert.False(cocktail.TryGetIngredientType(Booster.BoosterType.Nitro, out _));
        Assert.Equal((3, 6), (cocktail.GetMostOfAKind(2), cocktail.GetMostOfAKind(8)));

        // Collects the names of all things that stand in the world files. Each file but
        // places.json must hold an array of objects; a thing without a name adds only a null to
        // the set.
        var standing = Directory.EnumerateFiles(Path.Combine(ContentFolder.Path, "world"), "*.json", SearchOption.AllDirectories)
            .Where(static file => Path.GetFileName(file) != "places.json")
            .SelectMany(static file => (JsonElement[])DataFile.Read(file, typeof(JsonElement[]))!).Select(static thing => thing.TryGetProperty("name", out var name) ? name.GetString() : null).ToHashSet();
        // Only variants marked as available need something of that name in the world; the others
        // may stay in the table without it.
        Assert.All(season.availableActivities.Values.SelectMany(static kinds => kinds.Values).SelectMany(static variants => variants).Where(static variant => variant.Available),
            variant => Assert.Contains(variant.Key, standing));

        var laps = season.assembleCocktail2Config;
        Assert.All([laps.Scores, laps.NitroPercentageByAssembleGrade], table => Assert.Equal(Enum.GetValues<CocktailGrade>(), table.Keys));
        // The chances are added up over the whole table, so raising one may require lowering
        // another to stay within 100.
        Assert.InRange(season.brownBallMiniGameConfig.ChancesBooster.Values.Sum(), 1, 100);
    }

    [Fact]
    public void The_catalogue_lists_what_the_server_sells()
    {
        var database = OrvoDatabase.Instance;
        var items = OrvoSettings.Economy.TuningItems.Values;
        var shared = items.Where(item => item.Car is null).Select(item => database.GetGeneralTuningItem(item.Id)).ToList();
        Assert.DoesNotContain(null, shared);
        // Two ids that lead to the same catalogue entry would pass the check for null, but leave
        // fewer distinct entries than ids. Rims could do that, as their groups 0 to 2 share one
        // list.
        Assert.Equal(shared.Count, shared.Distinct().Count());
        // Items bound to a car are sought under that car and kind. Enum.Parse throws if the kind
        // is not the name of a TunningType.
        Assert.All(items.Where(item => item.Car is not null), item =>
            Assert.Contains(database.GetCarTuningItems(item.Car!, Enum.Parse<TunningType>(item.Kind)), part => part.itemName == item.Id));

        var offers = OrvoSettings.Economy.Avatar.Offers;
        // The group isn't part of the offer: SkinPartData works it out from the id, and the
        // catalogue must have the item under just that group.
        foreach (var (skin, sold) in new[] { (SkinType.Male, offers.maleItems), (SkinType.Female, offers.femaleItems) })
            Assert.All(sold.Select(item => new SkinPartData(item.id)),
                item => Assert.NotNull(database.GetCharacterCustomizationItem(skin, item.group, item.id)));
        Assert.Equal(offers.maxSamplesCount, database.maxSamplesCount);
        // The position of a part in CharacterParts is its SkinPartType: the part at index 0
        // belongs to the type with the value 0. Reordering the list would therefore look the items
        // up in the wrong place.
        Assert.All(Enum.GetValues<SkinType>().Where(skin => skin != SkinType.Default), skin =>
            Assert.All(database.GetSkinPresetsForType(skin), look => Assert.All(look.CharacterParts.Index(), part =>
                Assert.NotNull(database.GetCharacterCustomizationItem(skin, (SkinPartType)part.Index, part.Item.group, part.Item.id)))));
    }

    [Fact]
    public void Bundles_follow_the_running_offer()
    {
        CarBundleData Bundle(string id, ChangeType type, int change) =>
            new() { id = id, changeData = new ChangeCarPackData { changeType = type, changeId = change } };
        CarBundleData[] all = [Bundle("lasting", ChangeType.None, 0), Bundle("demo 0", ChangeType.DemoRace, 0), Bundle("demo 1", ChangeType.DemoRace, 1)];
        // Joins the ids in the order in which Choose returns them, so the expected texts pin the
        // order as well as the choice.
        string Chosen(ChangeCarPackData[] offers, bool canBuyStarter) =>
            string.Join(", ", CarBundleData.Choose(all, offers, canBuyStarter).Select(bundle => bundle.id));

        // With no offer running, the demo bundle with change 0 is taken, and it comes before the
        // lasting one though it stands after it in the list.
        Assert.Equal("demo 0, lasting", Chosen([], true));
        // A running offer with change 1 brings its own bundle in place of "demo 0"; the two are
        // not shown together.
        Assert.Equal("demo 1, lasting", Chosen([new() { changeType = ChangeType.DemoRace, changeId = 1 }], true));
        // A player who can't buy the starter loses "demo 0" too, and only the bundle without a
        // change type remains.
        Assert.Equal("lasting", Chosen([], false));
    }

    [Fact]
    public void Music_belongs_to_places_scenes_and_game_types()
    {
        var settings = new OrvoSettings
        {
            musics = [new MusicData
            {
                // "Beach" is listed twice on purpose: the later entry has to win, which is why
                // "waves" and not "sea" is expected below.
                location = MusicLocation.Game, eventReference = "any", concreteScenes = true,
                concreteScenesEventReferences = [new() { Key = "Beach", Value = "sea" }, new() { Key = "Beach", Value = "waves" }],
            }],
            musicsForGameType = [new GameTypeMusicData { gameType = GameType.Drift, eventReference = "drift" }],
        };
        Scenes.Register("Beach", () => { });
        // Race has no music of its own and Beach isn't loaded yet, so the general reference of the
        // Game location is the answer.
        Assert.True(settings.TryGetMusicByGameType(GameType.Race, out var music));
        Assert.Equal("any", music);
        Scenes.Load("Beach");
        settings.TryGetMusicByGameType(GameType.Race, out music);
        Assert.Equal("waves", music);
        settings.TryGetMusicByGameType(GameType.Drift, out music);
        // Beach is still loaded here, so the music of a game type goes before that of a scene.
        Assert.Equal("drift", music);
        Assert.False(settings.TryGetMusicByLocation(MusicLocation.Garage, out _));
    }

    [Fact]
    public void A_pickup_may_stay_in_some_game_types()
    {
        // The general lifetime holds unless an override names the game type. For Bomb, hasLifetime
        // is false, so its 3 seconds must not count and the lookup returns false.
        var lifetimes = new BoosterLifetimes
        {
            booster = Booster.BoosterType.Nitro,
            lifetime = 45,
            overrides = [new LifetimeOverride { gameType = GameType.Bomb, hasLifetime = false, lifetime = 3 }]
        };
        Assert.True(lifetimes.TryGetLifetime(GameType.Race, out var seconds));
        Assert.Equal(45, seconds);
        Assert.False(lifetimes.TryGetLifetime(GameType.Bomb, out _));
    }

    [Fact]
    public void Nonsensical_countries_from_other_players_do_no_harm()
    {
        var database = OrvoDatabase.Instance;
        var (russia, kazakhstan, brazil) = (database.allCountries.IndexOf("Russia"), database.allCountries.IndexOf("Kazakhstan"),
            database.allCountries.IndexOf("Brazil"));
        // Countries are known by their index in allCountries, so a name in a language group that
        // is not in that list could never be matched.
        Assert.Empty(database.languageGroups.SelectMany(group => group.countries).Except(database.allCountries));
        Assert.True(database.IsMyLanguageGroupHasCID(kazakhstan, russia));
        Assert.False(database.IsMyLanguageGroupHasCID(brazil, russia));
        // One index below the list and one far beyond it: both must fall back to "ENG" and belong
        // to no group, without an exception.
        foreach (var nonsense in new[] { -5, 100_000 })
        {
            Assert.Equal("ENG", database.GetLanguageGroupShortNameByCID(nonsense));
            Assert.False(database.IsMyLanguageGroupHasCID(nonsense, russia));
        }
    }

    [Fact]
    public void Tuning_is_found_by_id_and_shown_only_while_its_events_run()
    {
        // Two conditions at once: the item belongs to Halloween2025, and it is locked behind the
        // pass of SoccerEvent2026.
        var item = new OrvoDatabase.TuningItem
        {
            itemName = "CAR_ONE_splr_0_7",
            onlyForEvent = SpecialEvent.Halloween2025,
            isEventLock = true,
            lockEvent = SpecialEvent.SoccerEvent2026
        };
        OrvoDatabase.TuningItem Named(string name) => new() { itemName = name };
        var database = new OrvoDatabase
        {
            generalTuning = [new() { tunningType = TunningType.discs, groups = [new() { items = [Named("0"), Named("1")] }, new() { items = [Named("3")] }] }],
            carsTuning = [new() { carName = "CAR_ONE", groups = [new() { tunningType = TunningType.splr, items = [item] }] }],
        };
        // Groups 0 to 2 in the ids of rims mean the first group here, and 3 the second.
        Assert.Equal("1", database.GetGeneralTuningItem("Any_discs_1_1")?.itemName);
        // Group 3 is the second list and 0 the position in it, which holds the item named "3".
        Assert.Equal("3", database.GetGeneralTuningItem("Any_discs_3_0")?.itemName);
        Assert.Null(database.GetGeneralTuningItem("Any_discs_9_0"));
        // The part id is the last number of the name; the underscore inside "CAR_ONE" must not
        // shift it.
        Assert.Equal(7, item.GetPartId());
        try
        {
            ServerRules.Now.SpecialEvent = SpecialEvent.Halloween2025;
            // The server's event alone is not enough, as the pass for the lock isn't running yet.
            Assert.False(item.CanShow());
            Passes.Now.EventPasses = Running(SpecialEvent.SoccerEvent2026);
            Assert.True(item.CanShow());
        }
        finally
        {
            // Both objects are reached through a static Now, so the event and the passes are reset
            // even if an assertion fails.
            ServerRules.Now.SpecialEvent = SpecialEvent.None;
            Passes.Now.EventPasses = null;
        }
    }

    [Fact]
    public void Worn_clothes_block_others_by_place_group_and_item()
    {
        // The three ways to block: the helmet blocks the whole Hair place, the suit blocks the
        // group Shorts and the one item Hat 2, and the plain item blocks nothing.
        OrvoDatabase.CustomizationItem plain = new(), helmet = new() { blockedType = [new() { blockedType = SkinPartType.Hair }] }, suit = new()
        {
            blockedGroup = [new() { blockedGroup = SkinPartGroup.Shorts }],
            blockedItem = [new() { group = SkinPartGroup.Hat, id = 2 }],
        };
        // An item's id is its position in the group, so the only item of each place here has the
        // id 0.
        OrvoDatabase.SkinCustomization Place(SkinPartType part, SkinPartGroup group, params OrvoDatabase.CustomizationItem[] items) =>
            new() { skinPartType = part, groups = [new() { group = group, items = [.. items] }] };
        var database = new OrvoDatabase
        {
            characterCustomizations =
            [
                new()
                {
                    skin = SkinType.Male,
                    customization =
                    [
                        Place(SkinPartType.Hair, SkinPartGroup.Cap, plain),
                        Place(SkinPartType.Face, SkinPartGroup.Helmet, helmet),
                        Place(SkinPartType.FaceAccessories, SkinPartGroup.Costume, suit),
                    ],
                },
            ],
        };
        SkinPart[] worn = [new() { Group = SkinPartGroup.Cap }, new() { Group = SkinPartGroup.Helmet }, new() { Group = SkinPartGroup.Costume }];

        // The answer names the places of the worn items that object, not the blocked ones. Hat 2
        // in the Hair place is refused by the helmet (Face) for its place and by the suit
        // (FaceAccessories) for its id.
        Assert.Equal([SkinPartType.Face, SkinPartType.FaceAccessories],
            database.GetTypeBlockedItem(SkinType.Male, SkinPartType.Hair, SkinPartGroup.Hat, 2, worn));
        Assert.Equal([SkinPartType.FaceAccessories], database.GetTypeBlockedItem(SkinType.Male, SkinPartType.Pants, SkinPartGroup.Shorts, 0, worn));
        Assert.Null(database.GetCharacterCustomizationItem(SkinType.Male, SkinPartGroup.Default, 5));
        Assert.Same(helmet, database.GetCharacterCustomizationItem(SkinType.Male, SkinPartGroup.Helmet, 0));
    }

    /// <summary>
    /// Starts a day ago and ends a day ahead in UTC, so the pass runs for the whole test, even
    /// across midnight.
    /// </summary>
    private static EventPassTable Running(SpecialEvent now) =>
        new() { EventPass = [new EventDetail { Event = now, StartDate = DateTime.UtcNow.AddDays(-1), EndDate = DateTime.UtcNow.AddDays(1) }] };
}
