using Orvo.Game.Base;
using Orvo.Game.Car.Looks;

namespace Orvo.Workshop.Carmaking;

/// <summary>
/// Sits people in their seats: upright where the roof is high, leant back and a little smaller where it is low, with feet on the floor. It needs no new body of
/// the car, only its measures.
/// </summary>
internal static class Seating
{
    /// <summary>A sitter's measures in metres: from the soles to the hips, and from there to the top of the head; thighs and shins; from the soles to the ankles.</summary>
    private sealed record Sitter(float Hips, float Torso, float Leg, float Ankle, float Width);

    private static readonly Sitter Male = new(0.915f, 0.885f, 0.83f, 0.1f, 0.09f), Female = new(0.875f, 0.825f, 0.8f, 0.095f, 0.088f);

    // The lining of the roof and the hair below it; how thick one is that sits.
    private const float Roof = 0.085f, Seat = 0.085f;
    private const float LeastLean = 14, MostLean = 27;

    /// <summary>From the hips to the shoulders; how far a wrist then reaches with a bent elbow, and how far it lies before the wheel's rim.</summary>
    private const float Shoulders = 0.5f, Reach = 0.47f, Wrist = 0.065f;

    public static void Fit(CarConfig config)
    {
        var roof = config.accessoriesPoints[0].position.y - Roof;
        Fit(config.DriverPosition!, Male, roof);
        Fit(config.FemaleDriverPosition!, Female, roof);
        foreach (var seat in config.PassengerPositions) Fit(seat, Male, roof);
        foreach (var seat in config.FemalePassengerPositions) Fit(seat, Female, roof);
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
        pose.PlayerTRS = new TRS(hips - Vector3.Transform(new Vector3(0, sitter.Hips * size, 0), turn), turn);
        var aside = new Vector3(sitter.Width * size, 0, 0);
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
}
