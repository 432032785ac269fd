using Orvo.Contract;
using Orvo.Game.Base;

namespace Orvo.Game.Data;

// Sounds: events by their name, clips by their path below Sounds/.
public partial class OrvoSettings
{
    public List<MusicData> musics = [];
    public List<GameTypeMusicData> musicsForGameType = [];
    public string[] musicBankKey = [];
    public List<SoundBankData> _soundBanksData = [];
    public string masterBankKey = "";
    /// <summary>Nothing reads this.</summary>
    public float masterBusChangeVolumeDelta = 4;
    /// <summary>How loud the garage's surroundings are, by the number of the screen that is open.</summary>
    public Dictionary<int, float> ambienceSoundMap = [];
    /// <summary>The same for all other screens: a loudness too, in spite of its name.</summary>
    public float defaultAmbienceMute = 0.2f;
    /// <summary>The background sound of each map, by the map's name.</summary>
    public Dictionary<string, string> ambienceOfMaps = [];
    /// <summary>Nothing reads these three.</summary>
    public string[] garageTrackNames = [];
    public string[] inGameTrackNames = [];
    public string[] loadingScreenTrackNames = [];

    public string CarWaterImpact = "";
    /// <summary>Seconds after a splash until the next one can be heard.</summary>
    public float WaterImpactDelay = 0.5f;
    /// <summary>How much quieter the engine gets, from 0 to 1, by the seconds at the rev limiter.</summary>
    public Curve LimiterMuteCurve = new();
    public string CarCrashEventReference3d = "";
    public string CarCrashEventReference2d = "";
    public string CarOverheatEventReference = "";
    public string CarOverheatDamageEventReference = "";

    public string finishPanelGold = "";
    public string finishPanelSilver = "";
    public string finishPanelBronze = "";
    public string finishPanelNoMedal = "";

    public string buttonClickClip = "";
    public string errorClip = "";
    public string cancelClickClip = "";
    public string confrimClickClip = "";
    public string currencyDown = "";
    public string currencyUp = "";
    public string repairDetailButtonClip = "";
    public string sellDetailClip = "";
    public string taskComplete = "";
    public string newMessageClip = "";
    public string roulette_Tic = "";
    public string rouletteDropoutCar = "";
    public string rouletteDropoutDefault = "";
    public string inspectionOrdinaryChest = "";
    public string inspectionLegendaryChest = "";
    public string openingOrdinaryChest = "";
    public string openingLegendaryChest = "";

    public string driveSkillCompletion = "";
    public string goodDriftClip = "";
    public string badDriftClip = "";
    public string driftComboChangedClip = "";
    public string changeTCSClip = "";
    /// <summary>Not set at present: only the car itself is heard, by <see cref="CarOverheatDamageEventReference"/>.</summary>
    public string overheatClip = "";
    public string getCrownClip = "";
    public string looseCrownClip = "";
    public string looseCrownBoosterClip = "";
    public string getBombClip = "";
    public string getGumClip = "";
    public string getNitroCooldownBoosterClip = "";
    public string getNitroBoosterClip = "";
    public string getNitroX2BoosterClip = "";
    public string getUntouchableBoosterClip = "";
    public string getBombardmentBoosterClip = "";
    public string untouchableBoosterDurationClip = "";
    public string tookFist = "";
    public string tookFist2 = "";
    public string growingFist1 = "";
    public string iceSolidification2 = "";
    public string bombFallsClip = "";
    public string bombDrop0Clip = "";
    public string bombDrop1Clip = "";
    public string wellOpens = "";
    public string wellHasFinishedOpening = "";
    public string raisedGear1 = "";
    public string raisedGear2 = "";
    public string raisingGearPumpkins = "";
    /// <summary>Nothing reads these five.</summary>
    public string bugsInvers = "";
    public string bugsGhostWheels = "";
    public string bugsBigWheels = "";
    public string bugsSuspension = "";
    public string bugsBounce = "";

    /// <summary>The sound of a result.</summary>
    public string GetFinishMedalSound(Medal medal) => medal switch
    {
        Medal.Gold => finishPanelGold,
        Medal.Silver => finishPanelSilver,
        Medal.Bronze => finishPanelBronze,
        _ => finishPanelNoMedal,
    };

    /// <summary>The music of a place. Some scenes have their own.</summary>
    public bool TryGetMusicByLocation(MusicLocation location, out string music)
    {
        var data = musics.Find(entry => entry.location == location);
        music = data?.eventReference ?? "";
        if (data is { concreteScenes: true })
            music = data.concreteScenesEventReferences.LastOrDefault(scene => scene.Key == Scenes.Active.Name)?.Value ?? music;
        return data is not null;
    }

    public bool TryGetMusicByGameType(GameType gameType, out string music)
    {
        if (musicsForGameType.Find(entry => entry.gameType == gameType) is not { } data) return TryGetMusicByLocation(MusicLocation.Game, out music);
        music = data.eventReference;
        return true;
    }

    public IEnumerable<string> GetBankPath(string key) => _soundBanksData.Find(bank => bank.key == key)?.banksPath ?? [];
}

public class MusicData
{
    public MusicLocation location;
    public bool concreteScenes;
    public string eventReference = "";
    /// <summary>The music of single scenes, by their name.</summary>
    public SerializableKeyValue<string, string>[] concreteScenesEventReferences = [];
}

public class GameTypeMusicData
{
    public GameType gameType;
    public string eventReference = "";
}

/// <summary>Sound banks that are loaded together.</summary>
public class SoundBankData
{
    public string key = "";
    public List<string> banksPath = [];
}
