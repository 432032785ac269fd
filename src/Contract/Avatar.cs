namespace Orvo.Contract;

public enum SkinType
{
    Default = -1,
    Male = 0,
    Female = 1,
}

public enum SkinPartGroup
{
    Default,
    Costume,
    Dress,
    Outwear,
    Shirt,
    African,
    Asian,
    European,
    Latin,
    FaceMask,
    Glasses,
    Makeup,
    Cap,
    Hairstyle,
    Hat,
    Helmet,
    Mask,
    Backpack,
    Decorations,
    Gloves,
    Watch,
    OtherHair,
    Beard,
    Pants,
    Shorts,
    Boots,
    Shoes,
    Slippers,
    Sneakers,
    SlimPants,
    Tatoo,
    Skirts,
}

public enum CharacterAnimationGroup
{
    Default,
    Static,
    Dance,
    Emoji,
    IndoorDance,
    IndoorStatic,
    Cabriolet,
}

/// <summary>What an avatar owns; each item is a group's name, an underscore and a number.</summary>
public class CustomizationPlayerData
{
    public List<string> maleItems = [];
    public List<string> femaleItems = [];
    public List<string> animations = [];
    /// <summary>The slots for saved looks that the player has bought.</summary>
    public List<int> samples = [];
}

/// <summary>What an avatar owns, its items read from their names.</summary>
public class CharacterData(CustomizationPlayerData owned)
{
    public List<SkinPartData> maleParts = owned.maleItems.ConvertAll(id => new SkinPartData(id));
    public List<SkinPartData> femaleParts = owned.femaleItems.ConvertAll(id => new SkinPartData(id));
    public List<AnimationData> AnimationDatas = owned.animations.ConvertAll(id => new AnimationData(id));
    public List<int> samples = owned.samples;
}

public class SkinPartData(SkinPartGroup group, int id)
{
    public SkinPartGroup group = group;
    public int id = id;

    public SkinPartData(string serverId) : this(Enum.Parse<SkinPartGroup>(serverId.Split('_')[0]), int.Parse(serverId.Split('_')[1]))
    {
    }
}

public class AnimationData(CharacterAnimationGroup group, int id)
{
    public CharacterAnimationGroup group = group;
    public int id = id;

    public AnimationData(string serverId) : this(Enum.Parse<CharacterAnimationGroup>(serverId.Split('_')[0]), int.Parse(serverId.Split('_')[1]))
    {
    }
}

/// <summary>How a player gets a garment or a move; by default he buys it.</summary>
public enum ReceivingType
{
    Default,
    Career,
    Roulette,
    BattlePass,
    Collection,
    DailyReward,
    DonateReward,
    HamsterClicker,
    CurrentSeasonBp,
    Event,
    RouletteNew,
}

public class CustomizationItem
{
    public string id = "";
    public CurrencyAmount price = new();
    /// <summary>Where the item is won, if it is not for sale.</summary>
    public ReceivingType receivingType;
}

/// <summary>What the avatar shop sells. The slots for saved looks are told here, too, but all who need them read <see cref="AvatarTable"/>.</summary>
public class CustomizationTitleData
{
    public List<CustomizationItem> maleItems = [];
    public List<CustomizationItem> femaleItems = [];
    public List<CustomizationItem> animations = [];
    /// <summary>The price of one more slot for a saved look.</summary>
    public CurrencyAmount increaseSamplesCountPrice = new(Currency.GL, 100);
    public int maxSamplesCount = 5;

    /// <summary>The price of a garment, "Male_Cap_3", or of a move, "Dance_1".</summary>
    public CurrencyAmount? PriceOf(string item)
    {
        var (items, id) = item.Split('_', 2) switch
        {
            [nameof(SkinType.Male), var part] => (maleItems, part),
            [nameof(SkinType.Female), var part] => (femaleItems, part),
            _ => (animations, item),
        };
        return items.Find(offer => offer.id == id)?.price;
    }
}
