using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.Match.Routes;

/// <summary>The line at the end of a route, under a lit arch.</summary>
public sealed class PathFinish : Component
{
    private readonly HashSet<CarTag> crossed = [];

    public event Action? OnFinished;
    /// <summary>The training race counts everybody who comes in.</summary>
    public static event Action<CarTag>? CarFinished;

    static PathFinish() => Loop.Restarted += static () => CarFinished = null;

    public bool EndsGame { get; set; } = true;

    protected override void OnTriggerEnter(Collider other)
    {
        // A car has several colliders and finishes once.
        if (!CarTag.IsCar(other, out var car) || crossed.Contains(car)) return;
        if (GameManager.Instance!.currentGameType == GameType.TrainingRace)
        {
            crossed.Add(car);
            CarFinished?.Invoke(car);
            return;
        }
        if (!car.LerpCar.IsMine || PathManager.instance is not (null or { carOnPath: true, WrongDirection: false, TryingToCut: false })) return;
        crossed.Add(car);
        if (EndsGame) GameManager.Instance!.currentGameMode.EndGame();
        OnFinished?.Invoke();
    }
}

/// <summary>The same line while laps are left.</summary>
public sealed class LapCheckpoint : Component
{
    public Text3D? Sign { get; set; }

    public void Show(int lap)
    {
        Object.Active = true;
        if (Sign is { } sign) sign.Text = $"{LocalizationService.Instance.GetTextByKey("lap")} {lap}";
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (!CarTag.IsLocalPlayerCar(other) || PathManager.instance is not { IsCorrectWay: true } path) return;
        Object.Active = false;
        path.StartNewLapTracking();
    }
}
