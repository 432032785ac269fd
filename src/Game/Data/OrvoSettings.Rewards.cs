using System.Text.Json.Serialization;
using Orvo.Contract;

namespace Orvo.Game.Data;

// What matches bring, and what lies on the road. Times are in seconds. What places and medals bring is read from economy/matches.json: the values for
// them here never count, except those for medals in event games.
public partial class OrvoSettings
{
    // By finishing place, the first at 0. Plain: silver; CP: case points; EXP: experience; SP: points for the special event; EP: for the race pass.
    public int[] awardsForRace = [];
    public int[] awardsCPForRace = [];
    public int[] awardsEXPForRace = [];
    public int[] awardsSPForRace = [];
    public int[] awardsEPForRace = [];
    public int[] awardsForRaceEventMode = [];
    public int[] awardsCPForRaceEventMode = [];
    /// <summary>Nothing in the game reads it.</summary>
    public int[] awardsEXPForRaceEventMode = [];
    public int[] awardsSPForRaceEventMode = [];
    public int[] awardsEPForRaceEventMode = [];
    /// <summary>The share of his place's reward that a player gets when he is alone in his match. In a full room he gets all of it.</summary>
    public float shareOfAwardAlone = 1;
    /// <summary>Silver for a video after a match.</summary>
    public int silverBonusAfterRace;

    // By medal. Plain here means case points; the other letters are as above.
    public int goldMedalAward = 10;
    public int silverMedalAward = 5;
    public int bronzeMedalAward = 2;
    public int goldMedalEXPReward = 200;
    public int silverMedalEXPReward = 150;
    public int bronzeMedalEXPReward = 100;
    public int goldMedalSPReward = 10;
    public int silverMedalSPReward = 7;
    public int bronzeMedalSPReward = 5;
    public int goldMedalEPReward = 10;
    public int silverMedalEPReward = 7;
    public int bronzeMedalEPReward = 5;
    /// <summary>These six, for event games, stand only here.</summary>
    public int goldMedalAwardEventMode = 10;
    public int silverMedalAwardEventMode = 5;
    public int bronzeMedalAwardEventMode = 2;
    public int goldMedalEPRewardEventMode = 10;
    public int silverMedalEPRewardEventMode = 7;
    public int bronzeMedalEPRewardEventMode = 5;

    /// <summary>Hundredths of career experience for a minute of play.</summary>
    public float timeAward;
    public int maxExpAwardForTime = 1000;
    /// <summary>Nothing reads these three.</summary>
    public int[] awardsForCoin = [];
    public int[] respawnTimeForCoin = [];
    public int[] numberOfCoinsToSpawn = [];
    /// <summary>Special points for a pickup that holds some.</summary>
    public int boosterPumpkinReward = 10;
    /// <summary>Special points for driving into a snowman or a ghost.</summary>
    public int snowmanGiftReward = 2;
    /// <summary>Special points for a pumpkin in a hunt.</summary>
    public int gearPumpkinReward = 1;

    public List<BoosterLifetimes> boosterLifetimes = [];
    public float boosterSpawnTimeoutBomb = 20;
    /// <summary>Nothing reads these two: all modes wait as long as the bomb's.</summary>
    public float boosterSpawnTimeoutFreeplay = 20;
    public float boosterSpawnTimeoutCrown = 15;
    public float untouchableTime = 10;
    public float antiOverheatTime = 5;
    /// <summary>For so long the pickup fills the nitro bottle. In spite of the name nothing cools down.</summary>
    public float nitroCooldownTime = 15;
    public float slowdownTime = 5;
    public float fistTime = 10;
    public float freezingTime = 5;
    public float speedUpTime = 7;
    public float selfFreezingTime = 5;
    /// <summary>Shares of a full bottle, for the two pickups with nitro.</summary>
    public float nitroBonus = 0.8f;
    public float nitroBonus50 = 0.5f;
    /// <summary>For a pickup that no match lays: the game's cars use no fuel.</summary>
    public int fuelBonus = 10;
    /// <summary>A pickup with silver or special points pays after this time. Until then, others can take it from the car.</summary>
    public int silverBonusTime = 5;
    public float bombardmentTime = 10;
    public float bombardmentEveryTime = 0.5f;
    /// <summary>How much longer the bomb's holder has to carry it when a blast catches him.</summary>
    public float bombardmentTimeAdd = 10;
    /// <summary>Nothing reads this.</summary>
    public float bombardmentFallSpeed = 20;
    public float forceBombKick = 50;
    public float forceBombRadius = 500;
    public float upWardsBomb = 1;
    /// <summary>Nothing reads these three.</summary>
    public float warningTimeForWrongWay = 3;
    public float respawnTimeForWrongWay = 10;
    public float timerEmoji;
    public int driftPointsBonus = 100;
    public int silverBonus = 1000;
    public int FreeRoamCoinsSaveTime = 60;

    /// <summary>Nothing in the game reads it.</summary>
    [JsonIgnore] public List<BoosterLifetimes> BoosterLifetimes => boosterLifetimes;
}

/// <summary>How long a pickup lies on the road.</summary>
public class BoosterLifetimes
{
    public Booster.BoosterType booster;
    public float lifetime;
    public List<LifetimeOverride> overrides = [];

    /// <summary>The seconds after which it goes; false when it stays in this game type.</summary>
    public bool TryGetLifetime(GameType gameType, out float value)
    {
        var special = overrides.Find(entry => entry.gameType == gameType);
        value = special?.lifetime ?? lifetime;
        return special?.hasLifetime ?? true;
    }
}

public class LifetimeOverride
{
    public GameType gameType;
    public bool hasLifetime;
    public float lifetime;
}
