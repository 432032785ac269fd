using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Garage.Views;
using Orvo.Game.People.Movement;

namespace Orvo.Game.People.Fitting;

/// <summary>Where the avatar stands in the garage: leaning on the car, or at the free place beside it while he is dressed or cars move.</summary>
internal sealed class BesideCar : Component
{
    /// <summary>Metres a second: how fast the avatar goes to his place, and the speed of a full run, by which his steps are chosen.</summary>
    private const float Speed = 2.8f, Run = 3;

    /// <summary>Degrees a second.</summary>
    private const float TurnSpeed = 600;

    /// <summary>Where the avatar leans, in metres ahead of the car's middle: at the door.</summary>
    private const float Ahead = -0.2f;

    /// <summary>The direction in which the avatar looks while he leans, in degrees.</summary>
    private const float Heading = -58;

    /// <summary>The car that was measured.</summary>
    private GarageCar? measured;
    /// <summary>Metres from its middle to its side.</summary>
    private float side;
    private bool wasHidden = true;
    /// <summary>The avatar has walked to his place or made a gesture there, and does not lean yet.</summary>
    private bool hasCome;

    public CharacterAnimationController Moves { get; set; } = null!;

    // The car may have been tuned meanwhile.
    protected override void OnEnabled() => Appear();

    /// <summary>Lets the avatar be in his place from the first picture on, instead of walking there.</summary>
    public void Appear() => (wasHidden, measured) = (true, null);

    protected override void OnFrame()
    {
        var (place, heading) = Choose();
        var leans = heading != 0;
        place -= CamGarage.AvatarPlace;
        // The avatar was out of sight, so he need not walk.
        if (wasHidden)
        {
            Transform.SetLocalPose(place, Maths.AxisAngle(Vector3.UnitY, heading));
            if (leans) Moves.LeanAtOnce();
            hasCome = false;
        }
        wasHidden = false;
        var toPlace = place - Transform.LocalPosition;
        var goes = toPlace.Length() > 0.01f;
        // Before the avatar walks to the car, he ends his gesture.
        if (goes && leans && Moves.IsCustomActive) return;
        if (goes) heading = MathF.Atan2(toPlace.X, toPlace.Z) * Maths.ToDegrees;
        Transform.LocalPosition = Maths.MoveTowards(Transform.LocalPosition, place, Speed * Clock.FrameTime);
        Transform.LocalAngles = new Vector3(0, Maths.MoveTowardsAngle(Transform.LocalAngles.Y, heading, TurnSpeed * Clock.FrameTime), 0);
        // An avatar that has walked here or made a gesture is seen to lean back. A new body leans at once, as the last one did.
        hasCome = !Moves.IsLeaning && (hasCome || goes || Moves.IsCustomActive);
        if (leans && !goes && !hasCome) Moves.LeanAtOnce();
        Moves.SetLeaning(leans && !goes);
        Moves.SetSpeed(Speed / Run);
        Moves.SetDirection(goes ? 1 : 0, 0, goes ? 1 : 0);
    }

    /// <summary>Where the avatar should be, measured from the middle of the stage. A heading of 0 means that he does not lean.</summary>
    private (Vector3 Place, float Heading) Choose()
    {
        if (UiController.instance?.currentScreenID != ScreenId.Main || CarManager.instance?.currentCarInstance.Alive() is not { IsAtRest: true } car)
            return (CamGarage.AvatarPlace, 0);
        if (measured != car) (measured, side) = (car, car.SideAt(Flank.Hip, Ahead));
        return side > 0 ? (new Vector3(-side - Flank.Leaning, 0, Ahead), Heading) : (CamGarage.AvatarPlace, 0);
    }
}
