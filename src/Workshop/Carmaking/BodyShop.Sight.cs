using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>What the driver sees from his seat: above all the road, then the upper half of the steering wheel with the instruments in it.</summary>
internal sealed partial class BodyShop
{
    /// <summary>Degrees above the horizon up to which nothing may hide the driver's view of the road.</summary>
    private const float Brow = 28.3f;

    private Vector3? eye;

    /// <summary>The driver's eye. Where the bonnet is high, he sits up to look over it.</summary>
    public Vector3 Eye => eye ??= FindEye();

    /// <summary>The middle of the steering wheel, low enough that its rim does not hide the road.</summary>
    public Vector3 SteeringWheel => Eye + new Vector3(0, -0.27f, 0.4f);

    /// <summary>Where a cat sits on the dashboard: the driver sees it beside the wheel and under the mirror.</summary>
    public Vector3 CatSeat
    {
        get
        {
            // How far aside of the eye it sits for each metre ahead, how tall it is, and how far ahead it may sit.
            const float Aside = 0.56f, Tall = 0.23f, Farthest = 0.95f, Nearest = 0.68f;
            for (var z = Math.Min(design.Cabin.Front - 0.12f, Eye.Z + Farthest); ; z -= 0.03f)
            {
                var x = Eye.X + Aside * (z - Eye.Z);
                var y = bodyShell.Height(x, z) + 0.005f;
                // Far from the eye the windscreen slopes down: the cat comes nearer until it fits under the glass.
                if (z < Eye.Z + Nearest || Ceiling(x, z) > y + Tall) return new Vector3(x, y, z);
            }
        }
    }

    private Vector3 FindEye()
    {
        // How far the eye lies above the seat, above the bonnet for each metre to it, and below the roof.
        const float OverSeat = 0.66f, OverBonnet = 0.2f, Hair = 0.07f;
        var (x, z) = (CabinHalf * 0.5f, design.Trim.SeatRows[0] + 0.15f);
        var cowl = design.Cabin.Front - 0.1f;
        var height = Math.Max(design.Trim.SeatHeight + OverSeat, bodyShell.Height(x, cowl) + OverBonnet * (cowl - z));
        return new Vector3(-x, Math.Min(height, cabinShell.Height(x, z) - Hair), z);
    }

    /// <summary>Adds to the lining of pillars and roof. What would hide the road is a separate piece that is not drawn for the driver.</summary>
    private void AddLining(Solid part, Patch lining, Swatch swatch)
    {
        var (sin, cos) = MathF.SinCos(Brow * Maths.ToRadians);
        var (ahead, above) = (lining.Where(place => place.Z > Eye.Z), new Vector3(0, cos, -sin));
        part.Add(lining.Where(place => place.Z <= Eye.Z), swatch);
        part.Add(ahead.Before(Eye, above), swatch);
        part.Add(ahead.Before(Eye, -above), Finish.Lining, swatch);
    }

    /// <summary>
    /// Slim pillars between windscreen and doors. They go on over the side windows until the lining begins, and around the windscreen where the roof can be
    /// taken off.
    /// </summary>
    private void Pillars()
    {
        var windows = design.Windows.Where(window => window is { Look: Look.Glass, View: View.Wrap }).OrderByDescending(window => window.Points[0][0]).ToList();
        var (screen, door) = (windows[0].Points, windows[1].Points);
        var (foot, head) = (Between(0), Between(1));
        var end = design.SoftTop.Length > 0 ? new Vector2(cabinShell.Along(0), screen[1][1]) : new Vector2(Eye.Z - 0.1f, head.Y + 0.015f);
        const int Pieces = 4;
        var (low, high) = (Vector2.Lerp(foot, head, 0.7f), Vector2.Lerp(head, end, 0.3f));
        var route = Run(foot, low).Concat(Enumerable.Range(1, Pieces - 1).Select(i => i / (float)Pieces)
            .Select(t => Vector2.Lerp(Vector2.Lerp(low, head, t), Vector2.Lerp(head, high, t), t))).Concat(Run(high, end));
        List<(Vector3 Place, Vector3 Normal)> path = [.. route.Select(point => cabin.Find(View.Wrap, point)).OfType<(Vector3, Vector3)>()];
        // The pillars go on down into the body.
        path.Insert(0, (path[0].Place + 0.15f * Vector3.Normalize(path[0].Place - path[1].Place), path[0].Normal));
        // A broad strip is flat although the skin over it bends, so it lies deeper and doesn't come through.
        var (half, thickness, under) = design.SoftTop.Length > 0 ? (0.017f, 0.014f, 0.004f) : (0.026f, 0.018f, 0.016f);
        this[Slot.Base].Add(Forms.Strip([.. path.Select((point, i) =>
        {
            var along = path[Math.Min(i + 1, path.Count - 1)].Place - path[Math.Max(i - 1, 0)].Place;
            return (point.Place - point.Normal * under, point.Normal, Vector3.Normalize(Vector3.Cross(along, point.Normal)));
        })], [new(0, -half), new(-thickness, -half / 2), new(-thickness, half / 2), new(0, half), new(0, -half)]).Both(), Swatch.Cloth);

        Vector2 Between(int corner) => new((screen[corner][0] + door[corner][0]) / 2, (screen[corner][1] + door[corner][1]) / 2);

        static IEnumerable<Vector2> Run(Vector2 from, Vector2 to) => Enumerable.Range(0, Pieces).Select(i => Vector2.Lerp(from, to, i / (Pieces - 1f)));
    }
}
