using Orvo.Engine.Animation;
using Orvo.Engine.Physics;
using Orvo.Game.People.Bodies;
using Orvo.Game.People.Walking;

namespace Orvo.Game.People.Movement;

/// <summary>Switches what an avatar needs at the wheel, on foot and beside a driver, and binds each new body to it.</summary>
public sealed class CharacterComponentHelper : Component
{
    private StatesType? state;

    public enum StatesType { Driver, Walker, Passenger }

    public Animator Animator { get; set; } = null!;
    /// <summary>What is seen of the avatar. The component <see cref="Engine.Physics.Body"/>, with which he walks, is another thing.</summary>
    public Skin? Body { get; private set; }

    public bool IsInitialized => Body.Alive() is not null;

    public void InitComponents(CharacterBodyConfig config, Skin skin)
    {
        Body = skin;
        (Animator.Plan, Animator.Shows) = (config.AnimatorController, skin.Renderers);
        Animator.Rebind();
        var (ik, seat) = (skin.FullBodyBipedIK, Object.Get<PoseConstructor>());
        if (seat is not null)
        {
            (ik.LeftLeg.Target, ik.LeftLeg.BendGoal) = (seat.LeftLeg, seat.LeftLegHint);
            (ik.RightLeg.Target, ik.RightLeg.BendGoal) = (seat.RightLeg, seat.RightLegHint);
            (ik.LeftArm.BendGoal, ik.RightArm.BendGoal, ik.Head.Target) = (seat.LeftHandHint, seat.RightHandHint, seat.HeadAim);
            (ik.LeftThighTarget, ik.RightThighTarget, ik.Animator) = (seat.LeftPelvis, seat.RightPelvis, Animator);
            HoldNothing();
        }
        if (state is { } known) SetComponents(known);
        else SetStaticViewerComponents();
    }

    /// <summary>Takes the hands from the steering wheel: they rest where the seat's pose has them.</summary>
    public void HoldNothing()
    {
        if (Body.Alive() is not { } body || Object.Get<PoseConstructor>() is not { } seat) return;
        (body.FullBodyBipedIK.LeftArm.Target, body.FullBodyBipedIK.RightArm.Target) = (seat.LeftHand, seat.RightHand);
        (body.LeftHand.Weight, body.RightHand.Weight) = (0, 0);
    }

    public void SetComponents(StatesType type)
    {
        state = type;
        var walks = type == StatesType.Walker;
        Switch<ThirdPersonController>(walks);
        Switch<StarterAssetsInputs>(walks);
        Switch<BasicRigidBodyPush>(walks);
        Switch<CapsuleCollider>(walks);
        Switch<Body>(walks);
        Switch<WheelLooker>(type == StatesType.Driver);
        Sit(!walks);
    }

    /// <summary>Only to be looked at: nothing moves it but its animation.</summary>
    public void SetStaticViewerComponents()
    {
        Switch<WheelLooker>(false);
        Sit(false);
    }

    private void Sit(bool sits)
    {
        if (Body.Alive() is not { } body) return;
        body.FullBodyBipedIK.Weight = sits ? 1 : 0;
        if (!sits) (body.LeftHand.Weight, body.RightHand.Weight) = (0, 0);
        body.ShadowProjector?.Active = !sits;
    }

    private void Switch<T>(bool on) where T : Component => Object.Get<T>()?.Enabled = on;
}
