using Orvo.Engine.Ui;

namespace Orvo.Game.Car.Panels;

/// <summary>Where cars and people stand close together, a name that a nearer one covers fades until it can be read again.</summary>
internal static class NameCrowd
{
    /// <summary>Seconds in which a name comes and goes.</summary>
    private const float FadeTime = 0.2f;

    /// <summary>The share of its height by which a name may reach under a nearer one before it fades.</summary>
    private const float MostOverlap = 0.15f;
    /// <summary>The share of its height by which both must be apart before it comes back. The difference keeps it from flickering.</summary>
    private const float LeastGap = 0.1f;

    private static readonly Comparison<NamePlate> Nearest = static (one, other) => one.Away.CompareTo(other.Away);
    private static readonly List<NamePlate> plates = [], readable = [];
    private static long arranged = -1;

    public static void Add(NamePlate plate) => plates.Add(plate);
    public static void Remove(NamePlate plate) => plates.Remove(plate);

    /// <summary>Each name asks for this in each frame; only the first call does something.</summary>
    public static void Arrange()
    {
        if (arranged == Clock.Frame || Camera.Main is not { } camera) return;
        arranged = Clock.Frame;
        foreach (var plate in plates) plate.Measure(camera);
        plates.Sort(Nearest);
        readable.Clear();
        foreach (var plate in plates)
        {
            // What lies behind the camera covers nothing.
            if (plate.Away <= 0) continue;
            var margin = (plate.Group.Alpha < 0.5f ? LeastGap : -MostOverlap) * (plate.High.Y - plate.Low.Y);
            var isCovered = false;
            foreach (var nearer in readable) isCovered |= Touch(plate, nearer, margin);
            if (!isCovered) readable.Add(plate);
            plate.Group.Alpha = Maths.MoveTowards(plate.Group.Alpha, isCovered ? 0 : 1, Clock.FrameTime / FadeTime);
        }
    }

    private static bool Touch(NamePlate one, NamePlate other, float margin) =>
        one.Low.X - margin < other.High.X && other.Low.X < one.High.X + margin && one.Low.Y - margin < other.High.Y && other.Low.Y < one.High.Y + margin;
}
