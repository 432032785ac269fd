using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.Match.Routes;

/// <summary>The line at the end of a route, under a lit arch.</summary>
public sealed class PathFinish : Component
{
    private const float FadeSeconds = 0.4f;

    private readonly HashSet<CarTag> crossed = [];
    private List<MeshRenderer>? arch;
    private float presence = 1;

    public event Action? OnFinished;

    public bool EndsGame { get; set; } = true;

    // The last shot circles the car right behind the line, and the posts of the arch would stand in its way.
    protected override void OnLateFrame()
    {
        var isFilmed = StartCam.Instance is { FinishCam.Active: true } or { FinishcTraningRace.Active: true };
        var now = Maths.MoveTowards(presence, isFilmed ? 0 : 1, Clock.FrameTime / FadeSeconds);
        if (now == presence) return;
        presence = now;
        // The flag on the road stays.
        arch ??= Object.GetInChildren<MeshRenderer>().FindAll(static part => part.WorldBounds.Size.Y > 0.1f);
        foreach (var part in arch) part.Presence = now;
    }

    protected override void OnTriggerEnter(Collider other)
    {
        // A car has several colliders and finishes once.
        if (!CarTag.IsCar(other, out var car) || crossed.Contains(car)) return;
        if (GameManager.Instance!.currentGameMode.TakeFinish(car))
        {
            crossed.Add(car);
            return;
        }
        // If the mode leaves it to the line, only the player's own car finishes. On a route it has to come along it, the right way and without a short cut.
        if (!car.LerpCar.IsMine || PathManager.instance is not (null or { carOnPath: true, WrongDirection: false, TryingToCut: false })) return;
        crossed.Add(car);
        if (EndsGame) GameManager.Instance!.currentGameMode.EndGame();
        OnFinished?.Invoke();
    }
}

/// <summary>The same line while laps are left.</summary>
public sealed class LapCheckpoint : Component
{
    private int shown;

    public Text3D? Sign { get; set; }

    public void Show(int lap)
    {
        shown = lap;
        Object.Active = true;
        Write();
    }

    protected override void OnWake() => LocalizationService.Instance.OnChangeLocalization.Add(this, Write);

    private void Write()
    {
        if (Sign is { } sign) sign.Text = $"{LocalizationService.Instance.GetTextByKey("lap")} {shown}";
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (!CarTag.IsLocalPlayerCar(other) || PathManager.instance is not { IsCorrectWay: true } path) return;
        Object.Active = false;
        path.StartNewLapTracking();
    }
}
