using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Workshop.Peoplemaking;

namespace Orvo.Workshop.Carmaking;

/// <summary>
/// Sits people in their seats: upright where the roof is high, leant back and a little smaller where it is low, with feet on the floor. It needs no new body of
/// the car, only its measures.
/// </summary>
internal static class Seating
{
    // The lining of the roof and a helmet below it; how thick one is that sits, and how far his hips are from the seat's back.
    private const float Roof = 0.118f, Seat = 0.085f, Back = 0.065f;

    /// <summary>By so much a driver sits nearer to his wheel, so that he holds all of it.</summary>
    private const float Eager = 0.035f;

    // Degrees. Whoever sits leans back as far as the first by himself.
    private const float LeastLean = 14, MostLean = 27;

    // Straight limbs look like sticks.
    private const float Bent = 0.975f;

    public static void Fit(CarConfig config)
    {
        var roof = config.accessoriesPoints[0].position.y - Roof;
        var (him, her) = (new Sitter(SkinType.Male), new Sitter(SkinType.Female));
        Sit(config.DriverPosition!, him, roof);
        Sit(config.FemaleDriverPosition!, her, roof);
        foreach (var seat in config.PassengerPositions) Sit(seat, him, roof);
        foreach (var seat in config.FemalePassengerPositions) Sit(seat, her, roof);
    }

    private static void Sit(DriverPosition pose, Sitter sitter, float roof)
    {
        Vector3 cushion = pose.PlayerTRS.position;
        var room = roof - cushion.Y;
        var lean = Math.Clamp(LeastLean + (Seat + sitter.Torso - room) * 70, LeastLean, MostLean);
        var size = Math.Min(1, room / (Seat + sitter.Torso * MathF.Cos(lean * Maths.ToRadians)));
        var hips = cushion + new Vector3(0, Seat * size, pose.hasSteeringWheel ? Back + Eager : Back);
        var turn = Maths.AxisAngle(Vector3.UnitX, LeastLean - lean);
        (pose.Scale, pose.HeadRotateMultiplier) = (size, 1.5f);
        pose.PlayerTRS = new TRS(hips - Vector3.Transform(new Vector3(0, sitter.Hips.Y * size, 0), turn), turn);
        var aside = new Vector3(sitter.Hips.X * size, 0, 0);
        (pose.LeftPelvis, pose.RightPelvis) = (At(hips - aside), At(hips + aside));

        var ankle = pose.LeftLegTargetTRS.position.y + sitter.Ankle * size;
        var (down, leg) = (hips.Y - ankle, sitter.Leg * size * Bent);
        var ahead = Math.Min(pose.LeftLegTargetTRS.position.z, hips.Z + MathF.Sqrt(Math.Max(leg * leg - down * down, 0.04f)));
        var foot = Maths.AxisAngle(Vector3.UnitX, -24);
        pose.LeftLegTargetTRS = new TRS(new Vector3(hips.X - 0.11f, ankle, ahead), foot);
        pose.RightLegTargetTRS = new TRS(new Vector3(hips.X + 0.11f, ankle, ahead), foot);
        (pose.LeftLegHintTRS, pose.RightLegHintTRS) = (At(new(hips.X - 0.16f, hips.Y + 0.6f, ahead)), At(new(hips.X + 0.16f, hips.Y + 0.6f, ahead)));
        if (pose.hasSteeringWheel) return;
        // Hands rest on the thighs.
        var thigh = hips + new Vector3(0, 0.215f, 0.26f) * size;
        (pose.LeftHandTargetTRS, pose.RightHandTargetTRS) = (At(thigh - new Vector3(0.1f, 0, 0)), At(thigh + new Vector3(0.1f, 0, 0)));
    }

    private static TRS At(Vector3 place) => new(place, Quaternion.Identity);

    /// <summary>The measures of a body in metres.</summary>
    private sealed class Sitter(SkinType type)
    {
        private const float Sole = 0.015f;
        private readonly BoneTree bones = Anatomy.Of(type).Bones;

        /// <summary>The right hip from the soles.</summary>
        public Vector3 Hips => bones["UpLeg"];

        /// <summary>From the hips to the top of the head.</summary>
        public float Torso => Anatomy.Of(type).Design.Height - Hips.Y;
        public float Leg => Vector3.Distance(Hips, bones["Leg"]) + Vector3.Distance(bones["Leg"], bones["Foot"]);
        public float Ankle => bones["Foot"].Y + Sole;
    }
}
