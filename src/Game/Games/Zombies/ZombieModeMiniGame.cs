using Orvo.Contract.Rooms;
using Orvo.Engine.Audio;
using Orvo.Engine.Ui;
using Orvo.Game.Car.Panels;
using Orvo.Game.Data;
using Orvo.Game.Data.EventGames;
using Orvo.Game.Games.Toolbox;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Party;
using Orvo.Online.Rooms;

namespace Orvo.Game.Games.Zombies;

/// <summary>All players hide. Then some become zombies and ram the others. Whoever was rammed too often becomes a zombie, too.</summary>
public sealed class ZombieModeMiniGame : BaseMiniGame
{
    private const string ScoreKey = "zombieModeScore", InfectedKey = "infectedPlayers", BitesKey = "tastedPlayers", LostKey = "lostHealths", IsZombieKey = "isZombie";
    private const int SurvivorsWin = 0, ZombiesWin = 1;

    /// <summary>A player whose shield lasts no longer than these seconds can be bitten again.</summary>
    private const float Safe = 0.1f;
    private const int BitesThatCount = 2, SecondsOfWarning = 5;

    /// <summary>Metres from which a zombie sees the shields that lie about, as they tell where the living go.</summary>
    private const float Visible = 25;
    /// <summary>Metres at which they have faded, as he comes near.</summary>
    private const float Gone = 5;

    // How often the player has bitten each of the others, by their numbers.
    private readonly Dictionary<int, int> bites = [];

    // The zombies who still have lives: those from the start, and those who replace one who has left. The master chooses them, but no more than the rules allow.
    private readonly HashSet<RoomPlayer> chosen = [];
    private readonly NoColorEffect noColor = new();
    private PlayersHealth health = null!;
    private PlayersValue score = null!, tastes = null!, infected = null!;
    private NegativeTimer hideTimer = null!, gameTimer = null!;
    private PlayerTeams teams = null!;
    private PlayerTeams.Team zombies = null!, survivors = null!;
    private ScorePopUp? popUp;
    private bool isDealt, hasBegun, isFair, wasZombie;
    /// <summary>Seconds since the player last earned points for staying alive.</summary>
    private float secondsAlive;
    /// <summary>The share of its speed that the player's car has lost as a zombie's.</summary>
    private float slowness;

    public override float PlayTime => Config.HideTime + Config.PlayTime;
    public override float SecondsLeft => hasBegun ? gameTimer.Remain : hideTimer.Remain;
    public override bool PlaysInTeams => true;
    public override string TrophyKey => IsZombie(LocalPlayer) ? "Zombie" : "Surviver";

    public override EndTexts EndTexts { get; } = new()
    {
        Value = "points",
        Record = "personalRecord",
        Write = static points => RollingNumber.Grouped((int)points),
        Reached = static row => EndTexts.Count(row, ScoreKey),
        Second = "side",
        More = static row => Say(row.endData.Get<bool>(IsZombieKey) ? "zombies" : "survivors"),
    };

    /// <summary>Leads a simulated zombie to the living, and a simulated survivor away from the nearest zombie.</summary>
    public override Vector3? Goal
    {
        get
        {
            if (OwnCar is not { } own || !hasBegun) return Design.Starts[LocalPlayer.Number % Design.Starts.Count].position;
            var isZombie = IsZombie(LocalPlayer);
            var other = Mode.listOfCars.Where(car => !car.IsDestroyed && !car.IsMine && IsZombie(car.Owner!) != isZombie)
                .MinBy(car => Vector3.DistanceSquared(car.Position, own.Position));
            if (isZombie || other is null) return other?.Position;
            return Design.Starts.MaxBy(place => Vector3.DistanceSquared(place.position, other.Position))!.position;
        }
    }

    /// <summary>Seconds to hide: less than usual where the whole match was made shorter.</summary>
    private static float HideTime => Math.Min(Config.HideTime, Mode.PlayTime / 3);
    private static ZombieModeConfig Config => EventActivitiesConfig.Instance.zombieModeConfig;

    /// <summary>The fewest zombies of a hunt. In a small room that is half of the players, rounded down, so none for a player who is alone.</summary>
    internal static int MinZombiesCount(int players) => Math.Min(Config.MinZombiesCount, players / 2);

    public override void Initialize()
    {
        health = Object.Add<PlayersHealth>(made => (made.Lives, made.SafeTime, made.MayHit) = (Config.SurvivorLives, Config.SurvivorShieldDuration, MayBite));
        health.HasHit.Add(this, OnBitten);
        (score, tastes, infected) = (new("ZombieModeScore"), new("ZombiesTastes"), new("PlayersInfected"));
        (hideTimer, gameTimer) = (Object.Add<NegativeTimer>(static timer => timer.RoomKey = "HideTimer"), Object.Add<NegativeTimer>(static timer => timer.RoomKey = "GameTimer"));
        teams = new PlayerTeams(this);
        (zombies, survivors) = (teams.Create(RoomTeam.red), teams.Create(RoomTeam.blue));
        if (Hud is { } hud) popUp = ScorePopUp.Make(hud);
    }

    public override void StartGame()
    {
        hideTimer.Tick.Add(static left => Hud?.Counter.SetValue(left is > 0 and <= SecondsOfWarning ? left : -1, isModest: true));
        hideTimer.Completed.Add(Begin);
        hideTimer.StartTimer(HideTime);
        OwnCar?.Object.Add<CarsCrackController>().CarCrackedOtherCarLocally.Add(Bite);
        if (Hud is not { } hud) return;
        hud.infoLabels[1].SetSign(Icon.Heart, Theme.Bad);
        hud.infoLabels[1].SetText(RollingNumber.Grouped(Config.SurvivorLives));
        hud.infoLabels[1].SetActive(true);
    }

    protected override int CountOf(RoomPlayer player) => score.GetValue(player);

    /// <summary>The fastest way to earn: one bite after another, each as soon as the victim's shield is gone.</summary>
    protected override float BestPace => (Config.ScoreRules.ZombieTasteWithTransformation + Config.ScoreRules.PerOneTaste) / Config.SurvivorShieldDuration;

    // The living also earn points unseen, by staying alive.
    protected override int MoreOf(RoomPlayer player)
    {
        var rules = Config.ScoreRules;
        return rules.StartZombieHelp + rules.SurvivorWinBonus + ((int)(Mode.Judges.Passed / rules.SurvivorPeriod) + 1) * rules.SurvivorScorePerPeriod;
    }

    /// <summary>If there were too many or too few zombies at the start, nobody has won.</summary>
    public override int GetRank(PropertyTable endData) => isFair ? endData.Get<int>(ScoreKey) : 0;

    public override PropertyTable GetEndData(RoomPlayer player) => new()
    {
        [ScoreKey] = GetScore(player),
        [InfectedKey] = infected.GetValue(player),
        [BitesKey] = tastes.GetValue(player),
        [LostKey] = health.GetLostHealth(player),
        [IsZombieKey] = IsZombie(player),
    };

    public override Medal GetMedal(PropertyTable endData) => !isFair ? Medal.None
        : MedalFor(endData.Get<bool>(IsZombieKey), endData.Get<int>(InfectedKey), endData.Get<int>(BitesKey), endData.Get<int>(LostKey), Config.Medal);

    internal static Medal MedalFor(bool isZombie, int infected, int bites, int lostLives, ZombieModeMedalConfig medal)
    {
        if (!isZombie) return Medals.ForPoints(-lostLives, -medal.Survivor.MaxLostLivesGold, -medal.Survivor.MaxLostLivesSilver, -medal.Survivor.MaxLostLivesBronze);
        return infected >= medal.Zombie.InfectedTargetGold ? Medal.Gold : infected >= medal.Zombie.InfectedTargetSilver ? Medal.Silver
            : bites >= medal.Zombie.TastesTargetBronze ? Medal.Bronze : Medal.None;
    }

    /// <summary>The living also read what staying alive has earned them.</summary>
    public override (string Text, Color Color) Outcome => (
        Say(HaveZombiesWon ? "zombiesWin" : "survivorsWin") + (IsZombie(LocalPlayer) ? "" : $"\n<size=56><color=white>{Say("survivorBonus")} +{Config.ScoreRules.SurvivorWinBonus}</color></size>"),
        HaveZombiesWon ? Config.Visual.Zombies : Config.Visual.Survivors);

    /// <summary>The hunt ends when nobody is alive, when only one player is left in the room, or when the time is up.</summary>
    public override int? Judge() => !hasBegun ? null
        : Room.Players.All(player => chosen.Contains(player) || health.HasFallen(player)) ? ZombiesWin
        : Room.PlayerCount == 1 || !gameTimer.IsTiming && IsTimeUp ? SurvivorsWin : null;

    public override void EndGame()
    {
        var (isZombie, rules) = (IsZombie(LocalPlayer), Config.ScoreRules);
        score.Own += isZombie ? tastes.Own * rules.PerOneTaste : rules.SurvivorWinBonus;
        gameTimer.Stop();
        hideTimer.Stop();
        SlowDown(0);
        noColor.Disable();
        OwnCar?.CarVFX?.SetOccluderActive(false);
        foreach (var car in Mode.listOfCars)
            if (!car.IsDestroyed) CarMark.Show(car, ColorOf(car));
        Sound.Play(HaveZombiesWon ? Config.Audio.ZombiesWin : Config.Audio.SurvivorsWin);
    }

    public override void Show(LerpCar car, PlayerLabel label)
    {
        base.Show(car, label);
        var (owner, color) = (car.Owner!, ColorOf(car));
        label.SetMark(color);
        CarMark.Show(car, color, isPrey: IsZombie(LocalPlayer) && !car.IsMine && !IsZombie(owner));
        if (car.IsMine) return;
        ShowHead(car, IsZombie(owner));
        car.CarUI.GetOrCreatePanelOfType<LivesPanel>().Show(hasBegun && !IsZombie(owner) ? health.GetValue(owner) : 0, Config.SurvivorLives);
    }

    public override void UpdateUi()
    {
        if (IsMaster) Lead();
        if (!hasBegun) return;
        UpdateChosen();
        var isZombie = IsZombie(LocalPlayer);
        if (isZombie != wasZombie) Turn(isZombie);
        if (isZombie) Hunt();
        else Live();
        Hud?.infoLabels[1].SetText(isZombie ? RollingNumber.Grouped(tastes.Own) : RollingNumber.Grouped(health.GetValue(LocalPlayer)));
    }

    private bool HaveZombiesWon => Mode.Verdict == ZombiesWin && (!Mode.Judges.HasSeenAll || Room.Players.All(IsZombie));

    /// <summary>Whether a player is a zombie. A player without lives is one even before the master has noted it.</summary>
    private bool IsZombie(RoomPlayer player) => hasBegun && (chosen.Contains(player) || health.IsDead(player));
    private Color? ColorOf(LerpCar car) =>
        !hasBegun ? null : IsZombie(car.Owner!) ? Config.Visual.Zombies : IsDefended(car) ? Config.Visual.Shield : Config.Visual.Survivors;

    private bool IsDefended(LerpCar car) => car.UntouchableTime > Safe || health.IsDefended(car.Owner!);

    private bool MayBite(RoomPlayer by) => IsZombie(by) && !IsZombie(LocalPlayer) && OwnCar is { UntouchableTime: <= Safe };

    // The master deals the sides once, and replaces zombies who leave.
    private void Lead()
    {
        var players = Room.Players;
        if (!isDealt)
        {
            isDealt = true;
            if (players.Any(survivors.IsParticipant)) return;
            // The last side gets all who are left, whatever its count.
            PlayerTeams.FillAllPlayers((zombies, MinZombiesCount(players.Count)), (survivors, 0));
            return;
        }
        if (!hasBegun) return;
        foreach (var player in players)
            if (survivors.IsParticipant(player) && health.IsDead(player)) zombies.Join(player);
        if (zombies.Count >= MinZombiesCount(players.Count)) return;
        if (players.FirstOrDefault(player => !player.IsInactive && survivors.IsParticipant(player)) is { } next) zombies.Join(next);
    }

    private void UpdateChosen()
    {
        chosen.RemoveWhere(static player => !Room.Players.Contains(player));
        foreach (var player in Room.Players)
            if (chosen.Count < MinZombiesCount(Room.PlayerCount) && IsHealthyZombie(player)) chosen.Add(player);
    }

    private bool IsHealthyZombie(RoomPlayer player) => zombies.IsParticipant(player) && !health.IsDead(player);

    private void Begin()
    {
        hasBegun = true;
        isFair = teams.IsFair(Room.Players.Count(IsHealthyZombie), MinZombiesCount);
        UpdateChosen();
        gameTimer.StartTimer(Mode.PlayTime - HideTime);
        Sound.Play(Config.Audio.StartEvent);
        if (IsZombie(LocalPlayer))
        {
            // The player first reads that he is a zombie.
            After(SecondsOfStart, () => Earn("firstInfected", Config.ScoreRules.StartZombieHelp));
            return;
        }
        Sound.Play(Config.Audio.TransformedIntoSurvivor);
        popUp?.Show(Say("youSurvive"), Config.Visual.Survivors, Config.Visual.RoleViewDelay);
    }

    private void Turn(bool isZombie)
    {
        wasZombie = isZombie;
        if (!isZombie) return;
        noColor.Enable();
        // The player's own car hides the marks of others behind it.
        OwnCar?.CarVFX?.SetOccluderActive(true);
        Sound.Play(Config.Audio.SurvivorTransformed);
        popUp?.Show(Say("youAreZombie"), Config.Visual.Zombies, Config.Visual.RoleViewDelay);
        Hud?.infoLabels[1].SetSign(Icon.Heart, Config.Visual.Zombies);
        Hud?.ShowHint("zombie_hunt");
        After(6, static () => Hud?.EndHint("zombie_hunt"));
    }

    private void Live()
    {
        secondsAlive += Passed;
        if (secondsAlive < Config.ScoreRules.SurvivorPeriod) return;
        secondsAlive -= Config.ScoreRules.SurvivorPeriod;
        score.Own += Config.ScoreRules.SurvivorScorePerPeriod;
    }

    // The more zombies there are, the slower they get. Shields are not for them.
    private void Hunt()
    {
        SlowDown(Room.Players.Count(IsZombie) * Config.ZombiesSpeedModifier / 100);
        foreach (var pickup in Mode.GetSpawnedBoosters())
        {
            if (pickup.boosterType != Booster.BoosterType.Untouchable) continue;
            pickup.SetIgnored(LocalPlayer);
            pickup.SetAlpha(OwnCar is { } own ? Maths.Fraction(Gone, Visible, Vector3.Distance(own.Position, pickup.Transform.Position)) : 0);
            pickup.SetRayActive(false);
        }
    }

    private void SlowDown(float share)
    {
        if (slowness == share) return;
        slowness = share;
        OwnCar?.View.Call(To.All, "SetStaticCoefficient", 1 - share);
    }

    private void Bite(LerpCar other)
    {
        if (!hasBegun || other.Owner is not { } victim || !IsZombie(LocalPlayer) || IsZombie(victim) || IsDefended(other)) return;
        health.Hit(victim);
    }

    private void OnBitten((RoomPlayer Victim, RoomPlayer By) bite)
    {
        var (victim, rules) = (bite.Victim, Config.ScoreRules);
        Seen.Add(bite.By, rules.ZombieTasteWithTransformation + rules.PerOneTaste);
        if (victim.IsLocal) Suffer();
        if (!bite.By.IsLocal) return;
        Sound.Play(Config.Audio.ZombieTaste);
        var count = bites.GetValueOrDefault(victim.Number);
        if (health.IsDead(victim))
        {
            infected.Own++;
            Taste("infection", rules.ZombieTasteWithTransformation);
        }
        // A bite that leaves the victim alive earns points only if it is one of the player's first on him.
        else if (count < BitesThatCount) Taste("taste", rules.ZombieTasteWithoutTransformation);
        bites[victim.Number] = count + 1;

        void Taste(string key, int points)
        {
            tastes.Own++;
            Earn(key, points);
        }
    }

    private void Earn(string key, int points)
    {
        score.Own += points;
        popUp?.Show($"{Say(key)} +{points}", Config.Visual.Zombies);
    }

    private void Suffer()
    {
        if (health.IsDead(LocalPlayer)) return;
        Sound.Play(Config.Audio.SurvivorGotTaste);
        popUp?.Show(Say("bitten"), Theme.Bad);
        Hud?.ShowBoosterOnCar(Booster.BoosterType.Untouchable, Config.SurvivorShieldDuration);
        Hud?.infoLabels[1].NotifyChange(Theme.Bad);
    }

    // Shows a skull over a zombie's car, but not over the player's own, where it would hide the road.
    private static void ShowHead(LerpCar car, bool isShown)
    {
        const string Name = "Zombie sign";
        var sign = car.Transform.Children.FirstOrDefault(static child => child.Object.Name == Name)?.Object;
        if (isShown == sign is not null) return;
        sign?.Destroy();
        if (!isShown) return;
        sign = new SceneObject(Name, car.Object);
        sign.Transform.LocalPosition = new Vector3(0, car.TriggerSize.Y + 0.4f, 0);
        PartyLooks.Show(sign, "Zombie", 0, 0.75f).Object.Get<Hover>()!.FacesCamera = true;
        car.CarUI.Raise(1.1f);
    }
}
