using System.Collections.Immutable;
using System.Globalization;
using Orvo.Game.Base;
using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Lands;
using Orvo.Workshop.Mapmaking.Roads;

namespace Orvo.Places.Roads;

/// <summary>
/// Finds the places of a map that stands in the scene by what a designer writes: "Old bridge, 40 ahead, 6 right". content/world/README.md explains the
/// words.
/// </summary>
/// <param name="names">Places that have a name, by words like all others.</param>
internal sealed class PlaceFinder(MapDesign design, RoadNet net, IReadOnlyDictionary<string, string> names)
{
    /// <summary>How far from a given height a road or the ground may lie.</summary>
    private const float Level = 3;

    /// <summary>All places that the words mean: one, or a row of them.</summary>
    /// <exception cref="InvalidDataException">There is no such place; the message says why.</exception>
    public IReadOnlyList<TRS> Find(string words) => [.. Marks(words, []).Select(Ground)];

    /// <param name="asked">
    /// The explanations of names that are being read. A name that stands in its own explanation means a landmark, such as "drift lot".
    /// </param>
    private IEnumerable<PlaceMark> Marks(string words, ImmutableHashSet<string> asked)
    {
        var parts = words.Split(',', StringSplitOptions.TrimEntries);
        return parts.Skip(1).Aggregate(Begin(parts[0], asked), PlaceSteps.Go);
    }

    private IEnumerable<PlaceMark> Begin(string words, ImmutableHashSet<string> asked)
    {
        if (names.TryGetValue(words, out var others) && !asked.Contains(others)) return Marks(others, asked.Add(others));
        if (words.Split('@', StringSplitOptions.TrimEntries) is [var road, var metres]) return [Along(Road(road), PlaceSteps.Number(metres))];
        if (words.Split('&', StringSplitOptions.TrimEntries) is [var one, var other]) return [Crossing(Road(one), Road(other))];
        return [Spot(words) ?? Landmark(words) ?? throw new InvalidDataException($"there is no place \"{words}\"")];
    }

    private RoadCurve Road(string name) =>
        net.Roads.FirstOrDefault(road => road.Design.Name == name) ?? throw new InvalidDataException($"there is no road \"{name}\"");

    private static PlaceMark Along(RoadCurve road, float metres) => metres >= 0 && metres <= road.Length
        ? PlaceMark.On(road, metres)
        : throw new InvalidDataException($"{road.Design.Name} is {road.Length:0} m long");

    private PlaceMark Crossing(RoadCurve road, RoadCurve other)
    {
        var (name, second) = (road.Design.Name, other.Design.Name);
        var meetings = net.Junctions.Where(junction => junction.Arms.Any(arm => arm.Road == other))
            .Select(junction => junction.Arms.FirstOrDefault(arm => arm.Road == road)?.At).OfType<float>().Order().ToList();
        return meetings switch
        {
            [var at] => PlaceMark.On(road, at),
            [] => throw new InvalidDataException($"{name} does not meet {second}"),
            _ => throw new InvalidDataException($"{name} meets {second} at {string.Join(" and ", meetings.Select(at => $"{name}@{at:0}"))}"),
        };
    }

    /// <summary>"x z", or "x z height".</summary>
    private PlaceMark? Spot(string words)
    {
        var numbers = words.Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select(static word => float.TryParse(word, CultureInfo.InvariantCulture, out var number) ? number : float.NaN).ToArray();
        if (numbers.Length is not (2 or 3) || numbers.Contains(float.NaN)) return null;
        if (numbers.Length == 2) return At(numbers[0], numbers[1]);
        var mark = At(numbers[0], numbers[1], numbers[2]);
        var above = numbers[2] - SceneGround.At(mark.Place, numbers[2]);
        return MathF.Abs(above) < Level ? mark : throw new InvalidDataException($"{words} lies {above:0} m off the ground");
    }

    /// <summary>A place on a road faces along it. Of roads above each other the lowest is meant, unless there is a height.</summary>
    private PlaceMark At(float x, float z, float? height = null)
    {
        var place = new Vector3(x, 0, z);
        var found = new PlaceMark(place, 0) { Height = height };
        var lowest = float.MaxValue;
        foreach (var road in net.Roads)
        {
            var at = road.Nearest(new Vector2(x, z), out var away);
            var spot = road.At(at);
            if (away > road.Half || spot.Place.Y > lowest) continue;
            if (height is { } wanted && MathF.Abs(spot.Place.Y - wanted) > Level) continue;
            (found, lowest) = (PlaceMark.On(road, at, beside: Vector3.Dot(place - spot.Place, spot.Side)), spot.Place.Y);
        }
        return found;
    }

    /// <summary>Finds a landmark by its kind or by what is written on it; "crane 2" is the second one.</summary>
    private PlaceMark? Landmark(string words)
    {
        var found = Called(words);
        if (found.Count == 0 && words.LastIndexOf(' ') is > 0 and var end && int.TryParse(words[(end + 1)..], out var number))
            found = [.. Called(words[..end]).Skip(number - 1).Take(1)];
        return found switch
        {
            [] => null,
            // Only in the sky does a design say how high they stand.
            [var landmark] => At(landmark.At[0], landmark.At[1], design.Land.Kind == Skyland.Kind ? landmark.Length : null).Turn(landmark.Turn),
            _ => throw new InvalidDataException($"there are {found.Count} of \"{words}\": write \"{words} 1\" to \"{words} {found.Count}\""),
        };

        List<LandmarkDesign> Called(string name) => [.. design.Landmarks.Where(landmark => landmark.Kind == name || landmark.Text == name)];
    }

    private TRS Ground(PlaceMark mark)
    {
        var ground = mark.IsAfloat ? WaterAt(mark.Place) : SceneGround.At(mark.Place, mark.Height);
        return new TRS(mark.Place with { Y = ground + mark.Up }, Maths.FromAngles(0, mark.Heading, 0), mark.Size);
    }

    private float WaterAt(Vector3 place) =>
        design.Land.Areas.FirstOrDefault(area => area.Kind == "water" && Areas.Distance(area.Points, new Vector2(place.X, place.Z)) < 0)?.Height
            ?? throw new InvalidDataException($"there is no water at {place.X:0} {place.Z:0}");
}
