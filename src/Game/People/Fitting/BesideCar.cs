using Orvo.Game.Base;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Garage.Views;
using Orvo.Game.People.Movement;

namespace Orvo.Game.People.Fitting;

/// <summary>Where the player's avatar is in the garage: he leans on his car, and goes to the free place beside it to be dressed or when cars move.</summary>
internal sealed class BesideCar : Component
{
    private const float Speed = 2.8f, TurnSpeed = 600;

    /// <summary>At the door, so far ahead of the car's middle; his hips touch it at that height.</summary>
    private const float Ahead = -0.2f, Height = 0.86f;

    /// <summary>From the car's side to between his feet, and degrees by which he turns to it.</summary>
    private const float Off = 0.2f, Heading = -58;

    private GarageCar? measured;
    private float side;
    private bool wasHidden = true;

    public CharacterAnimationController Moves { get; set; } = null!;

    // The car may have been tuned meanwhile.
    protected override void OnEnabled() => (wasHidden, measured) = (true, null);

    protected override void OnFrame()
    {
        var (place, heading) = Choose();
        var leans = heading != 0;
        place -= CamGarage.AvatarPlace;
        // Nobody sees how he got there.
        if (wasHidden) Transform.SetLocalPose(place, Maths.AxisAngle(Vector3.UnitY, heading));
        wasHidden = false;
        var way = place - Transform.LocalPosition;
        var goes = way.Length() > 0.01f;
        // He ends his greeting first.
        if (goes && leans && Moves.IsCustomActive) return;
        if (goes) heading = MathF.Atan2(way.X, way.Z) * Maths.ToDegrees;
        Transform.LocalPosition = Maths.MoveTowards(Transform.LocalPosition, place, Speed * Clock.FrameTime);
        Transform.LocalAngles = new Vector3(0, Maths.MoveTowardsAngle(Transform.LocalAngles.Y, heading, TurnSpeed * Clock.FrameTime), 0);
        Moves.SetLeaning(leans && !goes);
        Moves.SetSpeed(1);
        Moves.SetDirection(goes ? 1 : 0, 0, goes ? 1 : 0);
    }

    /// <summary>Where he should be, seen from the middle of the stage.</summary>
    private (Vector3 Place, float Heading) Choose()
    {
        if (UiController.instance?.currentScreenID != ScreenId.Main || CarManager.instance?.currentCarInstance.Alive() is not { IsAtRest: true } car)
            return (CamGarage.AvatarPlace, 0);
        if (measured != car) (measured, side) = (car, car.SideAt(Height, Ahead));
        return side > 0 ? (new Vector3(-side - Off, 0, Ahead), Heading) : (CamGarage.AvatarPlace, 0);
    }
}
