using Orvo.Game.Data;
using Orvo.Game.Match.Routes;

namespace Orvo.Game.World.Seasonal;

/// <summary>
/// Santa's whole way, known from the start. All games work it out from the same number, so nobody has to tell where he is, and whoever comes later finds
/// him there too.
/// </summary>
public sealed class SantaRide
{
    /// <summary>Metres up to which the ends of two ways count as meeting.</summary>
    private const float Crossing = 12;

    /// <summary>Seconds for which he is still seen behind his last gate.</summary>
    private const float Farewell = 4;

    private readonly SantaArrivalEventActivityConfig config;
    private readonly List<(float Metres, Vector3 Place)> line = [];
    private readonly float landing, takeOff;

    /// <param name="ways">Along roads, from crossing to crossing. He drives them in both directions.</param>
    /// <param name="gates">Where he comes from and leaves to.</param>
    /// <param name="number">Chooses the way: the same number always gives the same ride.</param>
    public SantaRide(IReadOnlyList<CurvePath> ways, IReadOnlyList<Vector3> gates, SantaArrivalEventActivityConfig config, int number)
    {
        this.config = config;
        var random = new Random(number);
        Go(gates[random.Next(gates.Count)]);
        var whole = MetresAfter(config.Duration);
        var ends = ways.SelectMany(static way => (IEnumerable<Vector3>)[way.curvePoints[0], way.curvePoints[^1]]);
        var (here, last) = (Nearest(ends), (CurvePath?)null);
        Go(here);
        landing = line[^1].Metres;
        // Santa drives his last way to its end, though his time may be over before.
        while (line[^1].Metres < whole)
        {
            var open = ways.Where(way => Vector3.Distance(way.curvePoints[0], here) < Crossing || Vector3.Distance(way.curvePoints[^1], here) < Crossing).ToList();
            // Santa turns back only in a dead end.
            if (open.Count > 1) open.Remove(last!);
            last = open[random.Next(open.Count)];
            var isForward = Vector3.Distance(last.curvePoints[0], here) < Crossing;
            foreach (var point in isForward ? last.curvePoints : Enumerable.Reverse(last.curvePoints)) Go(point);
            here = line[^1].Place;
        }
        takeOff = line[^1].Metres;
        Go(Nearest(gates));
        Seconds = TimeOf(line[^1].Metres) + Farewell;
    }

    /// <summary>Seconds after which the ride is over.</summary>
    public float Seconds { get; }

    /// <summary>Metres that Santa has come after some seconds. He becomes faster step by step.</summary>
    public float MetresAfter(float seconds)
    {
        var (metres, speed) = (0f, config.SpeedRange.From);
        for (; seconds > config.IncreaseSpeedInterval; seconds -= config.IncreaseSpeedInterval)
        {
            metres += speed * config.IncreaseSpeedInterval;
            speed = Faster(speed);
        }
        return metres + speed * Math.Max(seconds, 0);
    }

    /// <summary>How wide the circle behind the sleigh is after some seconds.</summary>
    public float DiameterAfter(float seconds) => Math.Clamp(
        config.AreaDiameter - config.DecreaseAreaDiameterInSpeedChange * (int)(seconds / config.IncreaseSpeedInterval), config.MinAreaDiameter, config.AreaDiameter);

    /// <summary>The place on the road below Santa. Before he lands and after he takes off, it is the place where he does so.</summary>
    public Vector3 RoadAt(float metres) => PlaceAt(Math.Clamp(metres, landing, takeOff));

    /// <summary>The place so many metres from the start of the ride.</summary>
    public Vector3 PlaceAt(float metres)
    {
        var (low, high) = (0, line.Count - 1);
        while (high - low > 1)
        {
            var middle = (low + high) / 2;
            if (line[middle].Metres <= metres) low = middle;
            else high = middle;
        }
        var ((from, start), (to, end)) = (line[low], line[high]);
        // Before its first point and after its last, the line goes straight on.
        return start + (end - start) * ((metres - from) / (to - from));
    }

    private float Faster(float speed) => Math.Min(speed * (1 + config.IncreaseSpeedPercentage / 100f), config.SpeedRange.To);

    private float TimeOf(float metres)
    {
        var (seconds, speed) = (0f, config.SpeedRange.From);
        for (; metres > speed * config.IncreaseSpeedInterval; seconds += config.IncreaseSpeedInterval)
        {
            metres -= speed * config.IncreaseSpeedInterval;
            speed = Faster(speed);
        }
        return seconds + metres / speed;
    }

    private void Go(Vector3 place)
    {
        if (line.Count == 0) line.Add((0, place));
        else if (Vector3.Distance(line[^1].Place, place) is > 0.01f and var step) line.Add((line[^1].Metres + step, place));
    }

    private Vector3 Nearest(IEnumerable<Vector3> places) => places.MinBy(place => Vector3.DistanceSquared(place, line[^1].Place));
}
