using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Workshop.Carmaking.Shaping;
using Orvo.Workshop.Peoplemaking;

namespace Orvo.Workshop.Carmaking;

/// <summary>
/// Sits people in their seats: upright where the roof is high, leant back and a little smaller where it is low, with feet on the floor. It needs
/// only the car's measures, so that after a change here no car has to be built again.
/// </summary>
internal static class Seating
{
    // Metres for the roof's lining and a helmet below it.
    private const float Roof = 0.116f;
    // Metres from the cushion up to the hips.
    private const float Seat = 0.068f;
    // Metres from the seat's back to the hips.
    private const float Back = 0.065f;

    /// <summary>How much further forward on the seat a driver sits than a passenger, so that he reaches all of the wheel.</summary>
    private const float NearerToWheel = 0.06f;

    // Degrees that somebody in a seat leans back: at least, and at most below a low roof.
    private const float LeastLean = 14, MostLean = 27;

    // How much of a leg's length is used: fully straight limbs look like sticks.
    private const float Bent = 0.975f;

    // From the ankle to the tip of a shoe.
    private const float Shoe = 0.18f;
    // How far from the car's middle somebody's feet may stand to be between the wheels.
    private const float Between = BodyShop.WellDepth - 0.23f;

    public static void Fit(CarConfig config, CarDesign design)
    {
        var cabin = new BodyShell(design.Cabin);
        var roof = cabin.Height(0, design.Cabin.Front * 0.2f) - Roof;
        var (wheel, _, radius, _) = design.Wheels.Axle(front: true);
        var arch = wheel - radius - design.Wheels.Gap - Shoe;
        var headroom = new Headroom(cabin);
        SitAll(config.DriverPosition!, config.PassengerPositions, new Sitter(SkinType.Male));
        SitAll(config.FemaleDriverPosition!, config.FemalePassengerPositions, new Sitter(SkinType.Female));

        void SitAll(DriverPosition driver, List<DriverPosition> passengers, Sitter sitter)
        {
            Sink(driver, sitter, roof, headroom, arch);
            // The first passenger sits beside the driver.
            foreach (var (place, seat) in passengers.Index())
                if (place == 0 || !Duck(seat, sitter, roof, headroom, driver.Scale)) Sink(seat, sitter, roof, headroom, arch);
        }
    }

    /// <summary>Sits somebody lower where the roof over him is lower than in the middle, so that whatever he wears fits under it.</summary>
    private static void Sink(DriverPosition pose, Sitter sitter, float roof, Headroom headroom, float arch)
    {
        // How far behind the cushion's middle the head is when he leans back.
        const float Nape = 0.13f;
        Vector3 cushion = pose.PlayerTRS.position;
        var own = Math.Min(roof, headroom.Over(cushion.X, cushion.Z - Nape) - Roof ?? roof);
        pose.PlayerTRS = At(cushion with { Y = cushion.Y - (roof - own) });
        Sit(pose, sitter, own, arch);
    }

    /// <summary>
    /// Sits somebody upright, lower and nearer to the middle where the roof falls behind the front seats, so that nobody there is smaller than the
    /// driver. Where the roof does not fall, it changes nothing and returns false.
    /// </summary>
    private static bool Duck(DriverPosition pose, Sitter sitter, float roof, Headroom headroom, float size)
    {
        // How much lower the roof must be there.
        const float Fall = 0.08f;
        // How far the head is behind the cushion's middle.
        const float Nape = 0.1f;
        // Half the distance between two heads.
        const float Aside = 0.19f;
        Vector3 cushion = pose.PlayerTRS.position;
        cushion.X = Math.Clamp(cushion.X, -Aside, Aside);
        if (headroom.Over(cushion.X, cushion.Z - Nape) - Roof is not { } own || own > roof - Fall) return false;
        cushion.Y = Math.Clamp(own - sitter.Upright * size, pose.LeftLegTargetTRS.position.y, cushion.Y);
        pose.PlayerTRS = At(cushion);
        Sit(pose, sitter, own, float.MaxValue, mostLean: LeastLean);
        return true;
    }

    /// <param name="arch">Where the front wheels' arches begin: feet that reach them stand between them.</param>
    private static void Sit(DriverPosition pose, Sitter sitter, float roof, float arch, float mostLean = MostLean)
    {
        Vector3 cushion = pose.PlayerTRS.position;
        var room = roof - cushion.Y;
        // For each centimetre that he lacks below the roof he leans back by 0.7 degrees.
        var lean = Math.Clamp(LeastLean + (Seat + sitter.Torso - room) * 70, LeastLean, mostLean);
        var size = Math.Min(1, room / (Seat + sitter.Torso * MathF.Cos(lean * Maths.ToRadians)));
        var hips = cushion + new Vector3(0, Seat * size, pose.hasSteeringWheel ? Back + NearerToWheel : Back);
        var turn = Maths.AxisAngle(Vector3.UnitX, LeastLean - lean);
        (pose.Scale, pose.HeadRotateMultiplier) = (size, 1.5f);
        pose.PlayerTRS = new TRS(hips - Vector3.Transform(new Vector3(0, sitter.Hips.Y * size, 0), turn), turn);
        var aside = new Vector3(sitter.Hips.X * size, 0, 0);
        (pose.LeftPelvis, pose.RightPelvis) = (At(hips - aside), At(hips + aside));

        var ankle = pose.LeftLegTargetTRS.position.y + sitter.Ankle * size;
        var (down, leg) = (hips.Y - ankle, sitter.Leg * size * Bent);
        var ahead = Math.Min(pose.LeftLegTargetTRS.position.z, hips.Z + MathF.Sqrt(Math.Max(leg * leg - down * down, 0.04f)));
        var (foot, feet) = (Maths.AxisAngle(Vector3.UnitX, -24), ahead > arch ? Math.Clamp(hips.X, -Between, Between) : hips.X);
        pose.LeftLegTargetTRS = new TRS(new Vector3(feet - 0.11f, ankle, ahead), foot);
        pose.RightLegTargetTRS = new TRS(new Vector3(feet + 0.11f, ankle, ahead), foot);
        (pose.LeftLegHintTRS, pose.RightLegHintTRS) = (At(new(feet - 0.16f, hips.Y + 0.6f, ahead)), At(new(feet + 0.16f, hips.Y + 0.6f, ahead)));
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

        /// <summary>From the cushion to the top of the head when he leans back no more than he must.</summary>
        public float Upright => Seat + Torso * MathF.Cos(LeastLean * Maths.ToRadians);
        public float Leg => Vector3.Distance(Hips, bones["Leg"]) + Vector3.Distance(bones["Leg"], bones["Foot"]);
        public float Ankle => bones["Foot"].Y + Sole;
    }
}
