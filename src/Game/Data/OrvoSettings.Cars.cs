using System.Text.Json.Serialization;
using Orvo.Contract;

namespace Orvo.Game.Data;

// Cars, packs and bots; how the four stats, wear and nitro work.
public partial class OrvoSettings
{
    /// <summary>Ready-made cars that the shop sells.</summary>
    public List<CarPackData> carPacksForShop = [];
    public List<CarBundleData> carBundles = [];
    public List<CarPackData> carPacksForSkillTests = [];
    /// <summary>Nothing in the game reads it.</summary>
    public List<string> carsForSkillTests = [];
    /// <summary>The shop recommends these as a first car. The first of them is got ready while the game starts, if nobody has had a car here.</summary>
    public List<string> carsForNewcomers = [];
    public List<ConfiguringBots> configuringBots = [];
    public List<CarSoundData> CarSoundConfigs = [];
    public AccessoryRandomSound[] accessoryRandomSounds = [];

    /// <summary>What only police cars wear on their roofs, by the numbers of accessories.</summary>
    public int[] policeAccessories = [];
    /// <summary>Nothing reads these two.</summary>
    public int startPositionForCurrentBpCars;
    public bool ForcedStartDemoRace;

    // The sums of card values that count as the worst and the best car, for each stat: A is acceleration, N nitro, O cooling, M control.
    // The settings file replaces these values: there, all stats go from 9 to 350.
    public float maxA = 350;
    public float minA = 350;
    public float maxN = 350;
    public float minN = 9;
    public float maxO = 350;
    public float minO = 9;
    public float maxM = 350;
    public float minM = 350;

    /// <summary>The sum of card values from which on nitro pushes harder and harder.</summary>
    public float maxNOS = 100;
    /// <summary>The factor of its push up to that sum.</summary>
    public float boostMaxNOS = 2;
    /// <summary>The factor that it reaches at the highest sum.</summary>
    public float boostMaxN = 3;
    /// <summary>The lighter a car is for its power, the further its front wheels turn.</summary>
    public Curve coefAM = new();
    /// <summary>How fast oil and tyres wear on the way, and tyres in a drift.</summary>
    public float oilReduceCoef = 0.25f;
    public float tiresReduceCoef = 0.25f;
    public float tiresReduceCoefInDrift = 0.01f;
    /// <summary>How fast the engine heats up under gas.</summary>
    public float overheatCoef;
    /// <summary>How fast it cools down without.</summary>
    public float coolingCoef;
    /// <summary>A factor on the heating, by the car's cooling divided by its acceleration, each from 0 to 1.</summary>
    public Curve overheatCurve = new();
    /// <summary>The share of a full bottle that the pickup for it gives back each second.</summary>
    public float nitroCooldownSpeed = 0.05f;
    /// <summary>Factors on the force with which the engine drives the wheels, while a pickup makes the car slower or faster.</summary>
    public float slowdownCoef = 0.5f;
    public float speedUpCoef = 1.5f;
    /// <summary>How much nitro widens the driver's view, by the seconds for which it has burned.</summary>
    public Curve nosFOVEffectCurve = new();
    /// <summary>A factor on the push of nitro, by speed in km/h.</summary>
    public Curve nitroPowerCurve = new();
    /// <summary>By the square of the distance, as a share of the furthest from which a light is seen.</summary>
    public Curve lightFlaresBrightnessCurve = new();
    /// <summary>How much of a wheel's grip ahead its camber takes away, and how much grip it adds to the side.</summary>
    public float camberForwardStiffnesCoeffMutl = 0.2f;
    public float camberSidewaysStiffnesCoeffMutl = 2;
    /// <summary>How steady some jump mats keep a car in the air, by its speed.</summary>
    public Curve catPerkAcceleration = new();
    public Perk[] perks = [];
    public Collection[] collections = [];
    /// <summary>Nothing in the game reads this, nor the one after it.</summary>
    public float accelerationCoef;
    public float massCoef;

    /// <summary>The cars of a match are made on its loading screen.</summary>
    public bool useCarsPool = true;
    /// <summary>In rooms, the parts of each car are joined into a few meshes.</summary>
    public bool useMeshCombine = true;
    /// <summary>Other players' cars rest while they are far away: their springs do not work, and their engines are silent.</summary>
    public bool useOponentsPhysicDisable = true;
    /// <summary>How far from the camera that is, in metres. The CarsQualityController adds 60.</summary>
    public float oponentsPhysicDisableThreshold = 50;
    /// <summary>Draws all cars in their simple form, also the player's own. The settings file switches this off.</summary>
    public bool ForceUseLodMeshesForCars = true;
    /// <summary>Nothing reads this.</summary>
    public float oponentsParticleQuality = 0.5f;

    /// <summary>Nothing in the game reads it.</summary>
    [JsonIgnore] public Curve NosFOVEffectCurve => nosFOVEffectCurve;

    /// <summary>What a perk does, or none when it does nothing.</summary>
    public Perk? GetPerk(DetailPerk perkType) => Array.Find(perks, perk => perk.perkType == perkType);

    /// <summary>The engine's sound of a car model; one without a setting gets the usual one.</summary>
    public CarSoundConfig GetCarSoundConfig(string carName)
    {
        var data = CarSoundConfigs.Find(entry => entry.carName == carName);
        if (data is null) CarSoundConfigs.Add(data = new CarSoundData { carName = carName });
        return data.soundConfig;
    }

    /// <summary>The bundles that the shop shows now: one of each kind that changes with an offer, then the lasting ones.</summary>
    public List<CarBundleData> GetTargetBundlesForShop() =>
        CarBundleData.Choose(carBundles, Catalogue.Now.ChangingPacks, !Inventory.Now.HasStarterBundle);
}
