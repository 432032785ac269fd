using Orvo.Workshop.Peoplemaking;

namespace Orvo.Workshop.Carmaking;

/// <summary>A place for a hand with the fingers as they hold it: the wrist, and below it four joints for each finger, as hands have them.</summary>
internal static class HandGrip
{
    /// <summary>From the wrist to the middle of the palm, and from there to its skin.</summary>
    private const float Palm = 0.078f, Skin = 0.017f;

    // Degrees at each joint round a thin thing, and on a knob.
    private static readonly float[] Round = [52, 68, 48], Flat = [34, 44, 28];

    /// <param name="side">-1 and 1 hold the left and the right of a steering wheel; 0 rests on its top.</param>
    /// <param name="thick">Half the thickness of what is held.</param>
    public static Transform Make(string name, SceneObject wheel, int side, float thick)
    {
        var grip = new SceneObject(name, wheel).Transform;
        // Fingers lie round the rim from outside, the thumb along it; the wrist hangs a little.
        var (rim, back) = side == 0 ? (new Vector3(0, SteeringWheel.Radius, 0), Vector3.UnitY) : (new Vector3(side * SteeringWheel.Radius * 0.985f, 0.03f, 0), new Vector3(side, 0, -0.42f));
        var turn = Maths.LookRotation(Vector3.Normalize(new Vector3(-0.42f * side, 0.16f, 1)), back);
        grip.LocalRotation = turn;
        grip.LocalPosition = rim + Vector3.Transform(new Vector3(0, Skin + thick, -Palm), turn);
        foreach (var finger in BoneTree.Fingers)
        {
            var above = grip.Object;
            for (var joint = 0; joint < 4; joint++)
            {
                above = new SceneObject(finger + (joint + 1), above);
                if (joint < 3) above.Transform.LocalRotation = Bend(finger, joint, side);
            }
        }
        return grip;
    }

    private static Quaternion Bend(string finger, int joint, int side)
    {
        var bent = (side == 0 ? Flat : Round)[joint];
        // The thumb lies across the palm from the other side: towards +x on a right hand.
        return finger == "Thumb" ? Maths.FromAngles(bent * 0.25f, (side == 0 ? 1 : side) * bent * 0.3f, 0) : Maths.FromAngles(bent, 0, 0);
    }
}
