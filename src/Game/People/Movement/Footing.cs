using Orvo.Engine.Animation;
using Orvo.Game.People.Bodies;

namespace Orvo.Game.People.Movement;

/// <summary>Keeps an avatar's feet from sliding: when he sets out, turns or stops, they stay where they stand until they are lifted.</summary>
public sealed class Footing : Component
{
    /// <summary>Metres: the height of the toes' joint in a standing foot.</summary>
    private const float Standing = 0.028f;
    /// <summary>How many metres higher it is when the foot is lifted.</summary>
    private const float Lifted = 0.03f;
    /// <summary>How many metres higher it is when the foot lands.</summary>
    private const float Touching = 0.014f;

    /// <summary>Metres that a foot may stay behind a standing avatar, and a running one.</summary>
    private const float Least = 0.05f, Most = 0.3f;
    /// <summary>A foot that is more metres behind shows that the avatar was put elsewhere.</summary>
    private const float Elsewhere = 0.8f;

    private const float SecondsOfStep = 0.22f, HighestStep = 0.06f;
    private static readonly int Magnitude = Animator.Id("Magnitude");

    private readonly Foot[] feet = [new(), new()];
    private Skin? tracked;

    private CharacterComponentHelper Helper => field ??= Object.Get<CharacterComponentHelper>()!;

    protected override void OnLateFrame()
    {
        var goes = Helper.Body is { FullBodyBipedIK.Weight: 0 } && Helper.Animator is { IsPosed: true, State.Name: "Locomotion" or "Sprint" };
        if (!goes || Helper.Body != tracked)
        {
            tracked = goes ? Helper.Body : null;
            foreach (var foot in feet) foot.IsPlanted = foot.Steps = false;
            if (tracked is null) return;
        }
        var reach = Maths.Lerp(Least, Most, Helper.Animator.GetFloat(Magnitude));
        var ik = tracked!.FullBodyBipedIK;
        Put(feet[0], feet[1], ik.LeftLeg, reach);
        Put(feet[1], feet[0], ik.RightLeg, reach);
    }

    private void Put(Foot foot, Foot other, Limb leg, float reach)
    {
        var toes = (leg.End.Children is [var joint, ..] ? joint : leg.End).Position;
        var height = toes.Y - Transform.Position.Y - Standing;
        if (foot.IsPlanted)
        {
            foot.Off = (foot.Place - toes) with { Y = 0 };
            var far = foot.Off.Length();
            if (far > Elsewhere) foot.Off = Vector3.Zero;
            // One foot waits for the other, but no longer than its leg can reach.
            if (height > Lifted || far > Elsewhere || far > (other.Steps ? Most : reach))
                (foot.IsPlanted, foot.Steps, foot.From, foot.Time) = (false, height <= Lifted && far <= Elsewhere, foot.Off, 0);
        }
        var lift = 0f;
        if (!foot.IsPlanted)
        {
            foot.Time = Math.Min(foot.Time + Clock.FrameTime / SecondsOfStep, 1);
            foot.Off = foot.From * (1 - Maths.Smooth(foot.Time));
            if (foot.Steps) lift = Math.Min(foot.From.Length() * 0.5f, HighestStep) * MathF.Sin(MathF.PI * foot.Time);
            if (height < Touching && (!foot.Steps || foot.Time >= 1)) (foot.IsPlanted, foot.Steps, foot.Place) = (true, false, toes + foot.Off);
        }
        // While one movement changes into another, the feet would sink into the ground.
        lift = Math.Max(lift, -height);
        if (foot.Off != Vector3.Zero || lift > 0) leg.Move(foot.Off + Vector3.UnitY * lift);
    }

    private sealed class Foot
    {
        /// <summary>The foot stands, and stays at its place until it is lifted.</summary>
        public bool IsPlanted;
        public Vector3 Place;

        /// <summary>The foot was left behind, and takes a step of its own to where the animation has it.</summary>
        public bool Steps;

        /// <summary>From where the animation has the foot to where it is shown.</summary>
        public Vector3 Off;
        /// <summary>The same when the foot left the ground.</summary>
        public Vector3 From;

        /// <summary>How much of the step is done, 0 to 1.</summary>
        public float Time = 1;
    }
}
