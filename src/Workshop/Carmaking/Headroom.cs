using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>How high the skin of a cabin is over the places inside it.</summary>
internal sealed class Headroom(BodyShell cabin)
{
    // One half of the cabin, from its front to its rear (0 to 3), and from near its lower edge up to the middle of the roof.
    private readonly Vector3[] skin = [.. from around in Enumerable.Range(0, 61)
                                          from up in Enumerable.Range(2, 27)
                                          select cabin.Point(new Vector2(around / 20f, up / 28f * cabin.Up))];

    /// <summary>The lowest point over a head's breadth; null where nothing of the skin was measured.</summary>
    public float? Over(float x, float z)
    {
        float? lowest = null;
        foreach (var place in skin)
            if (MathF.Abs(place.X - MathF.Abs(x)) < 0.1f && MathF.Abs(place.Z - z) < 0.06f && !(place.Y >= lowest)) lowest = place.Y;
        return lowest;
    }
}
