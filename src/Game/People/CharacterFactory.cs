using Orvo.Engine.Animation;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.People.Looks;
using Orvo.Game.People.Movement;
using Orvo.Game.People.Walking;
using Orvo.Online.Rooms;
using StatesType = Orvo.Game.People.Movement.CharacterComponentHelper.StatesType;

namespace Orvo.Game.People;

/// <summary>Puts avatars together: for a match, where they drive and walk, or only to be looked at.</summary>
public static class CharacterFactory
{
    private const float Height = 1.8f, Radius = 0.28f, Chest = 1.35f;

    /// <summary>An avatar that is not dressed yet, hidden until it is told what to do.</summary>
    /// <param name="viewId">The number under which everybody in the room knows it.</param>
    public static LerpCharacter Create(int viewId)
    {
        var avatar = new SceneObject("Avatar") { Layer = GameLayers.Character };
        avatar.Add<NetworkView>(view => view.Id = viewId);
        var figure = AddFigure(avatar);
        figure.Active = false;
        avatar.Add<Walker>(static walker =>
            (walker.Height, walker.Radius, walker.Center, walker.DetectsCollisions) = (Height, Radius, new Vector3(0, Height / 2, 0), false));
        LetSit(avatar, figure);
        avatar.Add<StarterAssetsInputs>();
        var sight = new SceneObject("Sight", avatar).Transform;
        sight.LocalPosition = new Vector3(0, Chest, 0);
        avatar.Add<ThirdPersonController>(walking => walking.CameraTarget = sight);
        avatar.Add<BasicRigidBodyPush>();
        avatar.Add<Footing>();
        avatar.Add<CharacterAudioController>(steps => steps.Animator = figure.Get<Animator>()!);
        avatar.Add<CharacterAnimatorView>(view => view.Animator = figure.Get<Animator>()!);
        return avatar.Add<LerpCharacter>();
    }

    /// <summary>An avatar for the driver of a car that only this client has. It is not dressed yet.</summary>
    public static SceneObject CreateDriver()
    {
        var avatar = new SceneObject("Driver") { Layer = GameLayers.Character };
        LetSit(avatar, AddFigure(avatar));
        return avatar;
    }

    /// <summary>Puts an avatar into a car.</summary>
    /// <param name="parent">Stands at the car's origin.</param>
    public static void Seat(SceneObject avatar, DriverPosition pose, StatesType type, Transform parent, Tarvo_CarControllerV3 car)
    {
        avatar.Get<CharacterComponentHelper>()!.SetComponents(type);
        avatar.Transform.SetParent(parent, keepWorld: false);
        avatar.Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        avatar.Get<PoseConstructor>()!.SetPose(pose);
        var moves = avatar.Get<CharacterAnimationController>()!;
        moves.StopWalking();
        moves.SetDriving(true);
        if (type == StatesType.Driver && pose.hasSteeringWheel) avatar.Get<WheelLooker>()!.Init(car, pose);
    }

    /// <summary>Puts an avatar on its feet.</summary>
    public static void Stand(SceneObject avatar, Vector3 place, Quaternion rotation)
    {
        avatar.Transform.SetParent(null);
        avatar.Transform.LocalScale = Vector3.One;
        avatar.Transform.SetPose(place, rotation);
        avatar.Get<PoseConstructor>()!.Stand();
        avatar.Get<CharacterComponentHelper>()!.SetComponents(StatesType.Walker);
        var skin = avatar.Get<CharacterSkin>()!;
        skin.SetHairForState(StatesType.Walker);
        skin.UpdateStateType(StatesType.Walker);
        avatar.Get<CharacterAnimationController>()!.SetDriving(false);
    }

    /// <summary>A figure that stands somewhere and wears what it is given.</summary>
    public static CharacterSkin CreateFigure(Transform place)
    {
        var avatar = new SceneObject("Avatar");
        avatar.Transform.SetPose(place.Position, place.Rotation);
        AddFigure(avatar);
        return avatar.Get<CharacterSkin>()!;
    }

    private static void LetSit(SceneObject avatar, SceneObject figure)
    {
        avatar.Add<PoseConstructor>(seat => seat.Player = figure.Transform);
        avatar.Add<WheelLooker>();
    }

    private static SceneObject AddFigure(SceneObject avatar)
    {
        var figure = new SceneObject("Figure", avatar);
        var animator = figure.Add<Animator>();
        avatar.Add<CharacterAnimationController>(controller => controller.Animator = animator);
        avatar.Add<CharacterComponentHelper>(helper => helper.Animator = animator);
        avatar.Add<CharacterSkin>(skin => skin.SkinParent = figure);
        return figure;
    }
}
