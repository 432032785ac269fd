using Orvo.Game.Widgets;

namespace Orvo.Game.Car.Driving;

/// <summary>Checks once a frame what covers the road. Only this component shows and hides the driving screen, and turns the driving keys on and off.</summary>
public sealed class RoadWatch : Component
{
    /// <summary>The driving screen, if it has to make room for panels.</summary>
    public SceneObject? Screen { get; set; }

    /// <summary>There is something to drive.</summary>
    public Func<bool> IsDriving { get; set; } = static () => true;

    /// <summary>Nothing lay over the road when the frame began, so that the key that closes a panel does nothing else.</summary>
    public bool IsClear { get; private set; }

    protected override void OnLateFrame()
    {
        Screen?.Active = IsDriving() && !OverRoad.HidesScreen;
        InputManager.Game.Actions.AreOn = !OverRoad.TakesKeys;
        IsClear = !OverRoad.IsAny;
    }

    protected override void OnDestroyed() => InputManager.Game.Actions.AreOn = true;
}
