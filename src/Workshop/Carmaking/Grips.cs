namespace Orvo.Workshop.Carmaking;

/// <summary>Hands closed round the rim of a steering wheel, for drivers to copy: a wrist with the joints of five fingers.</summary>
internal static class Grips
{
    private const int Joints = 4;

    // Where the rim lies in a hand, from the wrist: below the knuckles.
    public static readonly Vector3 Rim = new(0, -0.026f, 0.088f);

    // Degrees that each joint bends, from the knuckle on; the last is the tip. The thumb lies along the rim.
    private static readonly float[] Finger = [62, 74, 48, 0], Thumb = [8, 26, 22, 0];

    // Degrees that the hands hold the wheel above nine and three o'clock: where the driver sees them.
    private const float Raised = 10;

    /// <summary>Where a driver's wrist is while he holds the wheel, from the middle of the wheel. Its z leads away from him.</summary>
    /// <param name="side">-1 for the left hand, 1 for the right one.</param>
    public static (Vector3 Place, Quaternion Turn) Wrist(int side)
    {
        // Fingers reach round the rim, away from the driver and a little inwards; the back of the hand looks out and at him.
        var turn = Maths.LookRotation(new Vector3(-0.35f * side, 0, 1), new Vector3(side, 0.1f, 0.35f));
        var raised = Maths.AxisAngle(Vector3.UnitZ, Raised * side);
        return (Vector3.Transform(new Vector3(side * SteeringWheel.Radius, 0.02f, 0) - Vector3.Transform(Rim, turn), raised), raised * turn);
    }

    /// <summary>Puts a hand onto a steering wheel and returns its wrist.</summary>
    /// <param name="side">-1 for the left hand, 1 for the right one.</param>
    public static Transform Make(SceneObject wheel, string name, int side)
    {
        var wrist = new SceneObject(name, wheel);
        var (place, turn) = Wrist(side);
        wrist.Transform.SetLocalPose(place, turn);
        for (var finger = 0; finger < 5; finger++)
        {
            var parent = wrist;
            for (var joint = 0; joint < Joints; joint++)
            {
                parent = new SceneObject($"Finger {finger + 1}.{joint + 1}", parent);
                var bend = (finger == 0 ? Thumb : Finger)[joint];
                parent.Transform.LocalRotation = finger == 0 && joint == 0
                    ? Maths.FromAngles(bend, 18 * side, 0)
                    : Maths.AxisAngle(Vector3.UnitX, bend);
            }
        }
        return wrist.Transform;
    }
}
