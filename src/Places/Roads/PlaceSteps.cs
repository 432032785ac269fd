using System.Globalization;

namespace Orvo.Places.Roads;

/// <summary>What may follow the name of a place: "40 ahead", "turn 90", "6 every 5 right". Rows make several places out of each.</summary>
internal static class PlaceSteps
{
    public static IEnumerable<PlaceMark> Go(IEnumerable<PlaceMark> marks, string step) => step.Split(' ', StringSplitOptions.RemoveEmptyEntries) switch
    {
        ["turn", var degrees] => marks.Select(mark => mark.Turn(Number(degrees))),
        ["afloat"] => marks.Select(static mark => mark with { IsAfloat = true }),
        [var metres, "up"] => marks.Select(mark => mark with { Up = mark.Up + Number(metres) }),
        [var metres, "wide"] => marks.Select(mark => mark with { Size = mark.Size with { X = Number(metres) } }),
        [var metres, "high"] => marks.Select(mark => mark with { Size = mark.Size with { Y = Number(metres) } }),
        [var metres, "long"] => marks.Select(mark => mark with { Size = mark.Size with { Z = Number(metres) } }),
        [var metres, var direction] => marks.Select(mark => Move(mark, direction, Number(metres))),
        [var count, "every", var metres, var direction] => marks.SelectMany(mark => UpTo(count).Select(i => Move(mark, direction, i * Number(metres)))),
        [var count, "around", var radius] => marks.SelectMany(mark => UpTo(count).Select(i => Around(mark, i / Number(count), Number(radius)))),
        _ => throw new InvalidDataException($"\"{step}\" is no step"),
    };

    public static float Number(string word) => float.TryParse(word, CultureInfo.InvariantCulture, out var number)
        ? number
        : throw new InvalidDataException($"\"{word}\" is no number");

    private static IEnumerable<int> UpTo(string count) => Enumerable.Range(0, Math.Max(0, (int)Number(count)));

    private static PlaceMark Move(PlaceMark mark, string direction, float metres) => direction switch
    {
        "ahead" => mark.Move(metres, 0),
        "back" => mark.Move(-metres, 0),
        "right" => mark.Move(0, metres),
        "left" => mark.Move(0, -metres),
        _ => throw new InvalidDataException($"nothing goes \"{direction}\""),
    };

    /// <summary>On a ring, looking at its middle. A mark on a road has to turn first: that takes it off the road, which it would follow otherwise.</summary>
    private static PlaceMark Around(PlaceMark mark, float share, float radius) => (mark.Turn(90) with { Heading = share * 360 }).Move(-radius, 0);
}
