/*
 * Describes a right hand as lumps hung on bones, for placing at a wrist. The table of fingers is
 * worked out once through Finger, in unscaled hand coordinates. Lumps then yields the palm pieces
 * and three pieces a finger, and its local Piece scales, turns and moves each one as it is
 * enumerated.
 */
namespace Orvo.Workshop.Peoplemaking;

/// <summary>A right hand: the wrist at the origin, z along the fingers, y out of its back, the thumb towards -x.</summary>
internal static class HandShape
{
    /// <summary>For each finger, the thumb first, its three joints and its tip.</summary>
    public static readonly (string Name, Vector3[] Joints, float Thickness)[] Fingers =
    [
        Finger("Thumb", new(-0.024f, -0.008f, 0.024f), new(-0.7f, -0.28f, 0.66f), [0.042f, 0.034f, 0.026f], 0.0122f),
        Finger("Index", new(-0.031f, 0.001f, 0.096f), new(-0.07f, -0.05f, 1), [0.043f, 0.026f, 0.019f], 0.0102f),
        Finger("Middle", new(-0.0095f, 0.003f, 0.1f), new(-0.01f, -0.05f, 1), [0.047f, 0.029f, 0.02f], 0.0105f),
        Finger("Ring", new(0.0125f, 0.001f, 0.096f), new(0.05f, -0.05f, 1), [0.043f, 0.027f, 0.019f], 0.0099f),
        Finger("Little", new(0.033f, -0.003f, 0.087f), new(0.12f, -0.05f, 1), [0.033f, 0.021f, 0.017f], 0.0088f),
    ];

    /// <summary>The pieces of the hand on the body.</summary>
    public static IEnumerable<Lump> Lumps(Vector3 wrist, Quaternion turn, float size)
    {
        var across = Vector3.Transform(Vector3.UnitX, turn);
        yield return Piece("Hand", new(-0.003f, 0, -0.005f), new(-0.004f, 0, 0.03f), new(0.03f, 0.022f), new(0.036f, 0.018f), 0.02f);
        yield return Piece("Hand", new(0, 0, 0.035f), new(0.001f, 0, 0.088f), new(0.038f, 0.0165f), new(0.042f, 0.0125f), 0.02f, 0.4f);
        yield return Piece("Hand", new(-0.02f, -0.008f, 0.028f), new(-0.03f, -0.007f, 0.052f), new(0.018f, 0.016f), new(0.014f, 0.012f), 0.018f);
        foreach (var (name, joints, thickness) in Fingers)
            for (var i = 0; i < 3; i++)
            {
                // The pieces taper so that neighbours nearly meet in thickness: 1 to 0.93, 0.93 to
                // 0.85, then 0.86 to 0.77 of the finger's thickness.
                var (first, last) = (thickness * (1 - 0.07f * i), thickness * (0.93f - 0.08f * i));
                yield return Piece($"{name}{i + 1}", joints[i], i == 2 ? Vector3.Lerp(joints[2], joints[3], 0.75f) : joints[i + 1], new(first), new(last),
                    i == 0 ? 0.012f : 0.004f);
            }

        // Size must act before the wrist is added, or the wrist would move too. "square" stays
        // unscaled, unlike the lengths. Bones are looked up by name, such as "RightIndex1", so
        // finger names must match the bone tree.
        Lump Piece(string bone, Vector3 from, Vector3 to, Vector2 first, Vector2 last, float melt, float square = 0) => new(BoneTree.Find("Right" + bone),
            wrist + Vector3.Transform(from * size, turn), wrist + Vector3.Transform(to * size, turn), first * size, last * size, melt * size, across, square);
    }

    private static (string, Vector3[], float) Finger(string name, Vector3 knuckle, Vector3 way, float[] lengths, float thickness)
    {
        // With a unit direction, each length is the true distance between two joints.
        way = Vector3.Normalize(way);
        var joints = new Vector3[4];
        joints[0] = knuckle;
        for (var i = 0; i < 3; i++)
        {
            // Stepping before bending keeps the first bone on the given direction; the third has
            // bent twice, about 5 degrees each time.
            joints[i + 1] = joints[i] + way * lengths[i];
            // Fingers that rest are a little bent.
            way = Vector3.Normalize(way + new Vector3(0, -0.09f, 0));
        }
        return (name, joints, thickness);
    }
}
