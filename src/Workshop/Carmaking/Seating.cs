using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Workshop.Peoplemaking;

namespace Orvo.Workshop.Carmaking;

/// <summary>
/// Sits people in their seats: upright where the roof is high, leant back and a little smaller where it is low, with feet on the floor and the steering
/// wheel within reach. It needs no new body of the car, only its measures.
/// </summary>
internal static class Seating
{
    // The lining of the roof and the hair below it; how thick one is that sits.
    private const float Roof = 0.085f, Seat = 0.085f;
    private const float LeastLean = 14, MostLean = 27;

    /// <summary>From the hips to the shoulders; how far a wrist then reaches with a bent elbow, and how far it lies before the wheel's rim.</summary>
    private const float Shoulders = 0.5f, Reach = 0.47f, Wrist = 0.065f;

    public static void Fit(CarConfig config)
    {
        var roof = config.accessoriesPoints[0].position.y - Roof;
        var (him, her) = (new Sitter(SkinType.Male), new Sitter(SkinType.Female));
        Fit(config.DriverPosition!, him, roof);
        Fit(config.FemaleDriverPosition!, her, roof);
        foreach (var seat in config.PassengerPositions) Fit(seat, him, roof);
        foreach (var seat in config.FemalePassengerPositions) Fit(seat, her, roof);
    }

    private static void Fit(DriverPosition pose, Sitter sitter, float roof)
    {
        Vector3 cushion = pose.PlayerTRS.position;
        var room = roof - cushion.Y;
        var lean = Math.Clamp(LeastLean + (Seat + sitter.Torso - room) * 70, LeastLean, MostLean);
        var size = Math.Min(1, room / (Seat + sitter.Torso * MathF.Cos(lean * Maths.ToRadians)));
        var turn = Maths.AxisAngle(Vector3.UnitX, -lean);
        var hips = cushion + new Vector3(0, Seat * size, 0.065f);
        (pose.Scale, pose.HeadRotateMultiplier) = (size, 1.5f);
        pose.PlayerTRS = new TRS(hips - Vector3.Transform(new Vector3(0, sitter.Hips.Y * size, 0), turn), turn);
        var aside = new Vector3(sitter.Hips.X * size, 0, 0);
        (pose.LeftPelvis, pose.RightPelvis) = (At(hips - aside), At(hips + aside));

        var floor = pose.LeftLegTargetTRS.position.y + sitter.Ankle * size;
        var (down, leg) = (hips.Y - floor, sitter.Leg * size * 0.97f);
        var ahead = Math.Min(pose.LeftLegTargetTRS.position.z, hips.Z + MathF.Sqrt(Math.Max(leg * leg - down * down, 0.04f)));
        var foot = Maths.AxisAngle(Vector3.UnitX, -24);
        pose.LeftLegTargetTRS = new TRS(new Vector3(hips.X - 0.11f, floor, ahead), foot);
        pose.RightLegTargetTRS = new TRS(new Vector3(hips.X + 0.11f, floor, ahead), foot);
        (pose.LeftLegHintTRS, pose.RightLegHintTRS) = (At(new(hips.X - 0.16f, hips.Y + 0.6f, ahead)), At(new(hips.X + 0.16f, hips.Y + 0.6f, ahead)));
        if (pose.hasSteeringWheel)
        {
            Bring(pose, hips + Vector3.Transform(new Vector3(0, Shoulders * size, 0), turn), size);
            return;
        }
        // Hands rest on the thighs.
        var knee = Vector3.Lerp(hips, new Vector3(hips.X, hips.Y + 0.16f * size, hips.Z + 0.36f * size), 0.72f) + new Vector3(0, 0.1f * size, 0);
        (pose.LeftHandTargetTRS, pose.RightHandTargetTRS) = (At(knee - new Vector3(0.1f, 0, 0)), At(knee + new Vector3(0.1f, 0, 0)));
    }

    // A steering wheel stands where its driver reaches it.
    private static void Bring(DriverPosition pose, Vector3 shoulders, float size)
    {
        var high = shoulders.Y - pose.LeftWheelPointTRS.position.y;
        var ahead = shoulders.Z + Wrist + MathF.Sqrt(Math.Max(Reach * Reach * size * size - high * high, 0.04f));
        foreach (var grip in new[] { pose.LeftWheelPointTRS, pose.RightWheelPointTRS }) grip.position.z = Math.Min(grip.position.z, ahead);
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
