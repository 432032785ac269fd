using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Modes;
using Orvo.Game.Match.Routes;

namespace Orvo.Game.Match.SkillsTests;

/// <summary>A course of zones that have to be reached in order, in cars that the course lends. The shortest time wins.</summary>
public sealed partial class SkillsTest : TimedMode
{
    /// <summary>Under this key a player's results say how often he was put back.</summary>
    private const string RespawnsKey = "endZone";

    private List<Transform> playerSpawns = [];

    /// <summary>Texts such as "0/8", made once because every row shows one of them ten times a second.</summary>
    private string[] progress = [];

    private Confetti confetti = null!;

    /// <summary>The number of the course.</summary>
    public int mapOption { get; private set; }

    public override bool HasStunts => true;
    public override string? LentCar => terms?.IdCar.FirstOrDefault();
    public override IReadOnlyList<ItemSettings> LentCards => PackCars.CardsOf(LentCar) ?? throw new InvalidOperationException($"Course {mapOption} has no car in mapsSettingsForSkillsTest (content/settings/OrvoSettings/modes.json).");
    protected override int Route => mapOption;

    private static string Course(int number) => $"Skilltest_{number}";

    public override void Init()
    {
        base.Init();
        SpawnAchievementZone();
        confetti = Object.Add<Confetti>();
        terms = OrvoSettings.Instance.CourseOf(Map, mapOption);
        progress = [.. Enumerable.Range(0, totalZones + 1).Select(passed => $"{passed}/{totalZones}")];
        Probes.Add("test.zones", () => activTotalZones);
        Probes.Add("test.respawns", () => respawnsNumber);
        Probes.Add("test.cars", () => string.Join(' ', listOfCars.Select(static car => $"{car.Owner?.Number}:{car.Skin.IdCar}").Order(StringComparer.Ordinal)));
    }

    public override void SpawnCars(MatchCarSpawner spawner, int startPlace) =>
        spawner.SpawnCar(playerSpawns[Math.Clamp(startPlace, 0, playerSpawns.Count - 1)]);

    // Nobody looks whether the car is stuck: the player is put back when he asks for it or falls off the course.
    public override RespawnLogic? RespawnOf(Tarvo_CarControllerV3 car) => null;

    public override void StartGame()
    {
        base.StartGame();
        UIObject.instance?.respawnButton.Object.Active = true;
        SetGoals();
        PlayfabController.ReportAppMetricaEvent("Skilltest", $"{mapOption}", "Start");
    }

    protected override void OnWake()
    {
        base.OnWake();
        mapOption = Client.Room!.Properties.Get<int>(RoomPropsKey.PATH_KEY);
        if (!Template.Exists(Course(mapOption)))
        {
            Log.Warn($"There is no course {mapOption}; the first one takes its place.");
            mapOption = 0;
        }
        var course = Template.Create<SkillTestSettings>(Course(mapOption))!;
        skillZoneParameters = [.. course.skillZoneParent.Object.GetInChildren<SkillZoneParameters>()];
        playerSpawns = [.. course.playerSpawnsParent.Children];
    }

    protected override void SortPlayersList() => listOfCars.Sort(ByProgress);

    protected override void Show(LerpCar car, PlayerLabel label) =>
        label.SetProgressSkillsTest(progress[Math.Clamp(car.Owner!.GetScore(), 0, totalZones)]);

    /// <summary>More zones first, then who reached the last of them sooner. Before the first zone, who came into the room sooner.</summary>
    private static int ByProgress(LerpCar a, LerpCar b)
    {
        if (a.Owner is not { } first || b.Owner is not { } second) return (a.Owner is null).CompareTo(b.Owner is null);
        var (own, other) = (first.GetScore(), second.GetScore());
        if (own != other) return other.CompareTo(own);
        // In this mode the time of the last gear is that of the last zone.
        var sooner = own > 0 ? a.TimeLastGearPickUp.CompareTo(b.TimeLastGearPickUp) : 0;
        return sooner != 0 ? sooner : first.Number.CompareTo(second.Number);
    }
}
