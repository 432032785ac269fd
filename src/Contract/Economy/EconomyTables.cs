using System.Text.Json;

namespace Orvo.Contract;

/// <summary>
/// Everything that has a price or is a reward: the files of content/economy. The server judges by them, the game shows them.
/// </summary>
public sealed class EconomyTables
{
    // For the avatar file: only its whole looks are read here, so names that are unknown here are no mistakes.
    private static readonly JsonSerializerOptions lenient = new(ContractJson.Options)
    {
        PropertyNameCaseInsensitive = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
    };

    private static readonly JsonSerializerOptions strict = HandWritten.Strict(lenient);

    private readonly Dictionary<SkinType, AvatarLook[]> looks;
    private readonly Dictionary<string, CarOffer> carsById;
    private readonly Dictionary<string, CarPackData> packsById;

    private EconomyTables(string folder)
    {
        Models = Read<CarModel[]>(folder, "cars/list.json");
        Cars = Read<CarOffer[]>(folder, "economy/cars.json");
        Services = Read<ServicePrices>(folder, "economy/services.json");
        Tuning = Read<TuningTable>(folder, "economy/tuning.json");
        Chests = Read<ChestTable>(folder, "economy/chests.json");
        Career = Read<CareerReward>(folder, "economy/career.json");
        Vip = Read<VipTable>(folder, "economy/vip.json");
        RacePass = Read<RacePassTable>(folder, "economy/racepass.json");
        Events = Read<EventSeason[]>(folder, "economy/events.json");
        Tasks = Read<TaskTable>(folder, "economy/tasks.json");
        Rewards = Read<RewardTable>(folder, "economy/rewards.json");
        Roulettes = Read<RouletteConfigs>(folder, "economy/roulettes.json");
        Avatar = Read<AvatarTable>(folder, "economy/avatar.json");
        Challenges = Read<Dictionary<string, ChallengeGroup>>(folder, "economy/challenges.json");
        Collections = Read<Dictionary<string, RewardDetail>>(folder, "economy/collections.json");
        Packs = Read<CarPackData[]>(folder, "economy/packs.json");
        Products = Read<Product[]>(folder, "economy/products.json");
        Matches = Read<MatchTable>(folder, "economy/matches.json");
        looks = Read<AvatarLooks>(folder, "settings/OrvoDatabase/avatar.json", lenient).SkinPresets;
        Clans = Read<ClanTable>(folder, "economy/clans.json");
        carsById = Cars.ToDictionary(car => car.Id);
        packsById = Packs.ToDictionary(pack => pack.id, StringComparer.OrdinalIgnoreCase);
        AvatarOffers = Avatar.Offers;
        TuningItems = Tuning.Items(Models).ToDictionary(item => item.Id);
        Prizes = TuningItems.Keys.Where(IsPrize).ToHashSet();
    }

    public CarModel[] Models { get; }
    public CarOffer[] Cars { get; }
    public ServicePrices Services { get; }
    public TuningTable Tuning { get; }
    public ChestTable Chests { get; }
    public CareerReward Career { get; }
    public VipTable Vip { get; }
    public RacePassTable RacePass { get; }
    public EventSeason[] Events { get; }
    public TaskTable Tasks { get; }
    public RewardTable Rewards { get; }
    public RouletteConfigs Roulettes { get; }
    public AvatarTable Avatar { get; }
    public Dictionary<string, ChallengeGroup> Challenges { get; }
    /// <summary>What a player gets for completing each collection of the free ride.</summary>
    public Dictionary<string, RewardDetail> Collections { get; }
    public CarPackData[] Packs { get; }
    public Product[] Products { get; }
    public MatchTable Matches { get; }
    public ClanTable Clans { get; }

    /// <summary>The clothes and moves for sale, made once out of <see cref="Avatar"/>, whose own "Offers" makes a new list at each call.</summary>
    public CustomizationTitleData AvatarOffers { get; }

    /// <summary>Every tuning item of every car, by its id.</summary>
    public IReadOnlyDictionary<string, TuningOffer> TuningItems { get; }

    /// <summary>
    /// Tuning that events, roulettes and the purchase total give, and that is never for sale. What a race pass gives is no part of this, because it
    /// changes with the season: see <see cref="BattlePassSeason.HasPrize"/>.
    /// </summary>
    public IReadOnlySet<string> Prizes { get; }

    /// <summary>Reads the tables of a content folder. A name that no table knows is an error, so that a typing slip can't hide.</summary>
    public static EconomyTables Load(string contentFolder) => new(contentFolder);

    /// <summary>Reads one of the files, "economy/title.json", or says in which line it is wrong.</summary>
    public static T Read<T>(string contentFolder, string file) => Read<T>(contentFolder, file, strict);

    public CarOffer? Car(string id) => carsById.GetValueOrDefault(id);

    public CarPackData? Pack(string id) => packsById.GetValueOrDefault(id);

    public Product? Product(string id) => Array.Find(Products, product => product.Id == id);

    /// <summary>The garments of a prize: "preset-Male_3" is a whole look, any other prize a single garment.</summary>
    public IReadOnlyList<string> GarmentsOf(string prize)
    {
        const string Look = "preset-";
        if (!prize.StartsWith(Look, StringComparison.Ordinal)) return [prize];
        return prize[Look.Length..].Split('_') is [var body, var number] && Enum.TryParse<SkinType>(body, out var skin)
            && looks.GetValueOrDefault(skin)?.FirstOrDefault(look => look.Id.ToString() == number) is { } look
                ? [.. look.CharacterParts.Where(static part => part.Group != nameof(SkinPartGroup.Default)).Select(part => $"{skin}_{part.Group}_{part.Id}")]
                : throw new ArgumentException($"There is no look \"{prize}\".", nameof(prize));
    }

    /// <summary>What a player gets in place of an award of the race pass that he owns already.</summary>
    public CurrencyAmount? WorthOf(BattlePassAward award) => award.type == BattlePassAwardType.Item ? TuningItems[award.value].Price : AvatarOffers.PriceOf(award.value);

    /// <summary>What a player gets in place of a day's present that he owns already: for a car, what its model brings when it is sold.</summary>
    public CurrencyAmount? WorthOf(DailyReward present) => present.type switch
    {
        DailyRewardType.SkinPart or DailyRewardType.Animation => AvatarOffers.PriceOf(present.id),
        DailyRewardType.CarPack => new(Currency.SL, (int)Car(Pack(present.id)!.GetCarId())!.SalePrice(Services.Details)),
        _ => null,
    };

    private bool IsPrize(string item) => Array.Exists(Events, season => season.Pass.Tuning.Contains(item))
        || Roulettes.GetEnabled().Any(roulette => roulette.HasPrize(item)) || Rewards.PurchaseTotal.Exists(level => level.HasPrize(item));

    private static T Read<T>(string folder, string file, JsonSerializerOptions rules)
    {
        var path = Path.GetFullPath(Path.Combine(folder, file));
        using var stream = File.OpenRead(path);
        try
        {
            return JsonSerializer.Deserialize<T>(stream, rules) ?? throw new JsonException("there is nothing in it.");
        }
        catch (JsonException problem)
        {
            throw HandWritten.Fault(path, problem);
        }
    }
}
