using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.People.Movement;
using Orvo.Game.People.Panels;
using Orvo.Game.People.Seats;

namespace Orvo.Game.People.States;

/// <summary>On foot.</summary>
/// <param name="car">The car that the avatar gets out of; null if it is gone.</param>
/// <param name="exit">The number of the car's exit that he takes.</param>
public sealed class WalkingState(LerpCharacter character, LerpCar? car, int exit) : CharacterState(character)
{
    /// <summary>The ground is looked for from this many metres above the exit to this many below it.</summary>
    private const float Above = 1.5f, Below = 3;

    public override void Enter()
    {
        var (place, heading) = FindPlace();
        CharacterFactory.Stand(Character.Object, place, Maths.AxisAngle(Vector3.UnitY, heading));
        Character.Object.Get<CharacterAnimatorView>()!.IsOn = true;
        // His own car stands now, so fewer of its states are sent.
        Character.OwnerCar.SetCarSynchronization(false);
        if (IsPlayer) WalkAway(place);
        else if (HasName) ShowName();
    }

    public override void Exit()
    {
        Character.AnimationController.StopWalking();
        Character.Object.Get<CharacterAnimatorView>()!.IsOn = false;
        if (!IsPlayer)
        {
            if (HasName) Character.CharacterUI.SetActive(false);
            return;
        }
        StartCam.Instance?.DisableCharacterCamera();
    }

    public override void PlayAnimation(CharacterAnimationGroup group, int id)
    {
        Character.AnimationController.PlayAnimation(group, id);
        if (Character.IsLocal) Journal.Count(Feat.Emote);
    }

    // The place is not sent: every client finds the same ground below the same exit.
    private (Vector3 Place, float Heading) FindPlace()
    {
        // If the car is gone, or has no exits, the avatar stands up where he sat.
        var place = Character.Transform.PointToWorld(Character.PoseConstructor.Player.LocalPosition);
        var heading = Maths.ToAngles(Character.Transform.Rotation).Y;
        if (car.Alive()?.Object.Get<PassengerPlacement>()?.CarConfig?.AllExitPoints is { Count: > 0 } exits)
        {
            var point = exits[exit >= 0 && exit < exits.Count ? exit : 0];
            place = car!.Transform.PointToWorld(point.position);
            heading = Maths.ToAngles(car.Transform.Rotation * point.rotation).Y;
        }
        var isGround = PhysicsWorld.Ray(place + Vector3.UnitY * Above, -Vector3.UnitY, Above + Below, out var ground,
            Character.ThirdPersonController.GroundLayers & ~(1 << GameLayers.CarCollider | 1 << GameLayers.CarOtherCollider));
        return (isGround ? ground.Point : place, heading);
    }

    private void ShowName()
    {
        Character.OwnerCar.CarUI.PlayerNamePanel.SetActive(false);
        Character.CharacterUI.SetActive(true);
    }

    private void WalkAway(Vector3 place)
    {
        var own = Character.OwnerCar.Controller;
        // The handbrake holds his own car while he is out of it.
        own.HandbrakeUp();
        (own.canControl, own.brakeInput, own.gearDirection) = (false, 0, 0);
        Character.ThirdPersonController.Begin(place);
        // The camera looks along the car, which would otherwise stand between it and the avatar.
        var heading = Maths.ToAngles((car.Alive()?.Transform ?? Character.Transform).Rotation).Y;
        StartCam.Instance?.EnableCharacterCamera(Character.Transform, Character.ThirdPersonController.CameraTarget, heading);
        PeopleHud.Instance?.Show(Character);
    }
}
