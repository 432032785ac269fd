namespace Orvo.Game.Data.EventGames;

/// <summary>Zombies hunt the living, and whoever is caught too often becomes one of them.</summary>
public sealed record ZombieModeConfig
{
    /// <summary>Seconds to hide.</summary>
    public required float HideTime { get; init; }
    /// <summary>Seconds of the hunt after that.</summary>
    public required float PlayTime { get; init; }

    public required int MinZombiesCount { get; init; }
    public required int SurvivorLives { get; init; }

    /// <summary>Seconds for which nobody can catch a survivor again.</summary>
    public required float SurvivorShieldDuration { get; init; }

    /// <summary>By how many per cent each zombie makes all zombies slower.</summary>
    public required float ZombiesSpeedModifier { get; init; }

    public required ZombieModeScoreRules ScoreRules { get; init; }
    public required ZombieModeVisualConfig Visual { get; init; }
    public required ZombieModeMedalConfig Medal { get; init; }
    public required ZombieModeAudioConfig Audio { get; init; }
}

/// <param name="SurvivorPeriod">Seconds after which a survivor earns his points again.</param>
/// <param name="ZombieTasteWithoutTransformation">For a catch; the last one, which turns the survivor, brings more.</param>
/// <param name="PerOneTaste">At the end, for each catch that has counted.</param>
/// <param name="StartZombieHelp">For those who were zombies from the start.</param>
/// <param name="SurvivorWinBonus">For those who are alive at the end.</param>
public sealed record ZombieModeScoreRules(int SurvivorPeriod, int SurvivorScorePerPeriod, int ZombieTasteWithoutTransformation,
    int ZombieTasteWithTransformation, int PerOneTaste, int StartZombieHelp, int SurvivorWinBonus);

/// <param name="RoleViewDelay">Seconds for which the player reads what he is.</param>
/// <param name="Shield">The colour of survivors who cannot be caught for now.</param>
public sealed record ZombieModeVisualConfig(float RoleViewDelay, Color Zombies, Color Survivors, Color Shield);

/// <param name="Zombie">Gold and silver ask for survivors turned, bronze for catches.</param>
/// <param name="Survivor">The most lives that a survivor may lose for each medal.</param>
public sealed record ZombieModeMedalConfig(ZombieMedalConfig Zombie, SurvivorMedalConfig Survivor);

public sealed record ZombieMedalConfig(int InfectedTargetGold, int InfectedTargetSilver, int TastesTargetBronze);

public sealed record SurvivorMedalConfig(int MaxLostLivesGold, int MaxLostLivesSilver, int MaxLostLivesBronze);

/// <param name="StartEvent">The hunt begins.</param>
/// <param name="ZombieTaste">The player has caught somebody.</param>
/// <param name="SurvivorGotTaste">The player was caught.</param>
/// <param name="SurvivorTransformed">The player is a zombie now.</param>
/// <param name="TransformedIntoSurvivor">The player is one of the living.</param>
public sealed record ZombieModeAudioConfig(string StartEvent, string ZombieTaste, string SurvivorGotTaste, string SurvivorTransformed,
    string TransformedIntoSurvivor, string ZombiesWin, string SurvivorsWin);
