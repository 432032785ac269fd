using Orvo.Engine.Ui;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Pickups;

namespace Orvo.Game.Games.Toolbox;

public enum ZoneState
{
    NotInZone,
    PartiallyInZone,
    FullyInZone,
}

/// <summary>Tells whether the player's own car stands in a box or a cylinder around this object: with all its wheels, or only with a part of it.</summary>
public sealed class EnterCarZone : Component
{
    /// <summary>The size in metres; X is the width of a round zone. The zone stands on the object's ground.</summary>
    public Vector3 Size { get; set; } = Vector3.One;

    /// <summary>Whether the zone is round, and not a box.</summary>
    public bool IsRound { get; set; }

    public ZoneState State { get; private set; }
    public Signal<ZoneState> StateChanged { get; } = new();

    /// <summary>Shows by a light how far the car is in the zone.</summary>
    /// <param name="free">The colour while the car is outside.</param>
    public void ShowBy(RayVFX light, RayVFX.Ring[] look, Color free)
    {
        StateChanged.Add(this, Show);
        Show(State);

        void Show(ZoneState state) => light.SetSettings(state switch
        {
            ZoneState.FullyInZone => Theme.Good,
            ZoneState.PartiallyInZone => Theme.Gold,
            _ => free,
        }, look);
    }

    protected override void OnPhysicsStep()
    {
        var state = GameManager.Instance?.currentGameMode.localPlayerCar.Alive() is { IsInitialized: true } car ? Look(car) : ZoneState.NotInZone;
        if (state == State) return;
        State = state;
        StateChanged.Raise(state);
    }

    private ZoneState Look(LerpCar car)
    {
        var (wheels, inside) = (car.Controller.wheelColliders, 0);
        foreach (var wheel in wheels)
            if (IsInside(wheel.Transform.Position)) inside++;
        return inside == wheels.Length ? ZoneState.FullyInZone : inside > 0 || IsInside(car.Position) ? ZoneState.PartiallyInZone : ZoneState.NotInZone;
    }

    private bool IsInside(Vector3 place)
    {
        var own = Transform.PointToLocal(place);
        return own.Y > -1 && own.Y <= Size.Y
            && (IsRound ? new Vector2(own.X, own.Z).Length() <= Size.X / 2 : MathF.Abs(own.X) <= Size.X / 2 && MathF.Abs(own.Z) <= Size.Z / 2);
    }
}
