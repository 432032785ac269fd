namespace Orvo.Contract.Scripts;

/// <summary>Cars and their performance cards. Beware: some of these know a car as "id" and others as "cid".</summary>
public static class CarScripts
{
    /// <summary>Hands over a car that waits for the player: bought as a pack, won, or opened by his clan.</summary>
    public static readonly Script CheckPacks = new("car", "checkPacks");
    /// <summary>The game does not ask for this table.</summary>
    public static readonly Script GetPacks = new("car", "getPacks");
    public static readonly Script<ByIds> GetDefaultColors = new("car", "getDefColors");
    public static readonly Script GetDefaultCards = new("car", "getCarANOM");
    /// <summary>The models that are for sale.</summary>
    public static readonly Script GetAvailable = new("car", "getACars");
    public static readonly Script<Purchase> Buy = new("car", "buy");
    public static readonly Script<ById> Sell = new("car", "sell");

    public static readonly Script<Equipped> GetEquipped = new("car", "getEquipped");
    public static readonly Script<Equip> EquipDetail = new("car", "equipDetail");
    /// <summary>The game sells single cards by <see cref="SellDetails"/>, too.</summary>
    public static readonly Script<ById> SellDetail = new("car", "sellDetail");
    public static readonly Script<ByIds> SellDetails = new("car", "sellPackDetail");
    public static readonly Script<ByCar> WearDetail = new("car", "reduceDetailCond");
    public static readonly Script<DetailRepair> RepairDetail = new("car", "repairDetail");
    public static readonly Script<MechanicRepair> RepairDetailsByMechanic = new("car", "repairMechanicDetail");
    public static readonly Script<HurriedRepair> SpeedUpRepair = new("car", "speedUpDetailRepair");
    /// <summary>Gives back a card whose repair has taken its time.</summary>
    public static readonly Script<DetailRepair> CheckRepair = new("car", "checkDetailRepair");

    public static readonly Script<WearLevel> ReduceOil = new("car", "reduceOil");
    public static readonly Script<WearLevel> ReduceTires = new("car", "reduceTires");
    public static readonly Script<Purchase> FixOil = new("car", "fixOil");
    public static readonly Script<Purchase> FixTires = new("car", "fixTires");
    public static readonly Script<Distance> AddOdometer = new("car", "addOdometer");
    /// <summary>The game asks for the same by <see cref="UserScripts.GetRewardedVideoData"/>.</summary>
    public static readonly Script GetRewardedVideoData = new("car", "getRewardedVideoData");

    // Damage, chassis, gearbox and pumps: the server answers all that follows, but the game asks for none of it.
    public static readonly Script<ById> GetDamages = new("car", "getDmg");
    /// <summary>Breaks a part of the engine. The server draws which one.</summary>
    public static readonly Script<ById> AddDamage = new("car", "addDmg");
    public static readonly Script<ById> FixDamages = new("car", "fixDmg");
    /// <summary>Repairs the engine for nothing, as often as economy/matches.json allows.</summary>
    public static readonly Script<ById> FixDamagesFree = new("car", "fixDmgFree");
    /// <summary>Repairs the whole engine as a present, once for each player.</summary>
    public static readonly Script<ById> FixFirstDamage = new("car", "fixFirstDmg");

    public static readonly Script<ByCar> GetParameters = new("car", "prsGet");
    public static readonly Script<NewParameters> SetParameters = new("car", "prsSet");
    public static readonly Script<ByCar> GetGears = new("car", "grsGet");
    public static readonly Script<NewGears> SetGears = new("car", "grsSet");
    public static readonly Script<Pump> GetPump = new("car", "pmpGet");
    public static readonly Script<PumpPurchase> BuyPump = new("car", "pmpBuy");
}

/// <param name="id">A model to buy, or an own car to serve.</param>
public sealed record Purchase(string id, Currency c);

/// <param name="id">The car's model.</param>
public sealed record Equipped(string cid, string id);

/// <param name="did">The card.</param>
public sealed record Equip(string cid, string did);

/// <param name="id">The card.</param>
public sealed record DetailRepair(string id, string cid);

public sealed record MechanicRepair(string[] ids, string cid);

public sealed record HurriedRepair(string id, string cid, bool forGold);

/// <param name="v">What is left, 1 when new. It never rises by this.</param>
public sealed record WearLevel(string id, float v);

public sealed record Distance(string cid, float v);

/// <param name="prs">The JSON text of a number for each <see cref="CarParameter"/>, -1 for what stays.</param>
public sealed record NewParameters(string cid, string prs);

/// <param name="grs">The JSON text of a list of numbers: the settings of the gearbox.</param>
public sealed record NewGears(string cid, string grs);

public sealed record Pump(string cid, PumpParameter pmp);

public sealed record PumpPurchase(string cid, PumpParameter pmp, Currency c);

/// <summary>The cards that a model comes with, each as its parts with "^" between them.</summary>
public sealed record DefaultCards(string id, string[] anom);
