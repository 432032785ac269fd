using Orvo.Workshop.Mapmaking.Roads;
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Sights;

internal sealed partial class Landmarks
{
    /// <summary>Lamps at the foot of a rock tower, so that players see it at night. The tower itself is part of the land.</summary>
    private void LightButte(LandmarkDesign tower, Vector2 place)
    {
        for (var i = 0; i < 6; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 6 + 0.3f);
            var at = place + new Vector2(sin, cos) * (tower.Size * 1.25f + 8);
            if (!floor.At(at, out var height, out _)) continue;
            Put(new Clay().Box(Dark, new Vector3(0, 0.4f, 0), new Vector3(1.6f, 0.8f, 1)).Of("Lamps")
                .Box("#FFE2B0", new Vector3(0, 0.85f, 0), new Vector3(1.4f, 0.1f, 0.8f)), new Vector3(at.X, height, at.Y), i * 60);
            book.Lamps.Add(new MapLamp(new Vector3(at.X, height + 4, at.Y), tower.Length * 0.9f));
        }
    }

    /// <summary>A railway that comes out of one wall of the canyon, passes high over the road, and goes into the other.</summary>
    private void Railway(Spot spot)
    {
        const string Iron = "#6E4B3F", Wall = "#B9A58F";
        var (height, span) = (13f, spot.Half + 7.5f);
        var panel = span / 3;
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            if (Ground(side * (spot.Half + 19)) is { } ledge) height = Math.Max(height, ledge - spot.Place.Y + 1.2f);
        var (left, right) = (-End(-1), End(1));
        var clay = new Clay();
        clay.Box(Iron, new Vector3((left + right) / 2, height - 0.5f, 0), new Vector3(right - left, 1, 3.4f));
        foreach (var z in (ReadOnlySpan<float>)[-0.75f, 0.75f])
            clay.Box(Steel, new Vector3((left + right) / 2, height + 0.08f, z), new Vector3(right - left, 0.16f, 0.12f));
        // A lattice between the piers carries the deck.
        foreach (var z in (ReadOnlySpan<float>)[-1.5f, 1.5f])
        {
            clay.Box(Iron, new Vector3(0, height - 3.6f, z), new Vector3(span * 2, 0.35f, 0.35f));
            for (var i = -3; i < 3; i++)
                clay.Bar(Iron, new Vector3(i * panel, height - (i % 2 == 0 ? 3.6f : 0.8f), z),
                    new Vector3((i + 1) * panel, height - (i % 2 == 0 ? 0.8f : 3.6f), z), 0.16f, 4);
        }
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var foot = spot.At(side * span);
            clay.Box(Wall, new Vector3(side * span, (height - 3.6f) / 2 - 1, 0), new Vector3(2, height - 1.8f, 4.4f))
                .Box(Wall, new Vector3(side * span, height - 3.9f, 0), new Vector3(2.8f, 0.8f, 5));
            book.Boxes.Add(new MapBox("Concrete", foot + Vector3.UnitY * 4, new Vector3(2, 12, 4.4f), Heading(spot)));
            dresser.Take(new Vector2(foot.X, foot.Z), 3);
            Portal(side, side < 0 ? left : right);
        }
        foreach (var x in (ReadOnlySpan<float>)[left, right]) book.Stand(RailwayTrain.Portal, 0, spot.At(x) + Vector3.UnitY * (height + 0.16f), 0);
        Put(clay, spot.Place, Heading(spot));
        foreach (var x in (ReadOnlySpan<float>)[left + 3, 0, right - 3]) book.Lamps.Add(new MapLamp(spot.At(x) + Vector3.UnitY * (height - 5), 22));

        float? Ground(float across)
        {
            var place = spot.At(across);
            return floor.At(new Vector2(place.X, place.Z), out var found, out _) ? found : null;
        }

        // How far the rails go on to this side, until the rock is higher than a train.
        float End(int side)
        {
            var away = span + 4;
            while (away < 90 && !(Ground(side * away) > spot.Place.Y + height + 5)) away += 1;
            return away;
        }

        void Portal(int side, float at)
        {
            clay.Box(Wall, new Vector3(at, height + 2.6f, 0), new Vector3(5, 7.4f, 7))
                .Box("#17130F", new Vector3(at - side * 2.45f, height + 2.3f, 0), new Vector3(0.2f, 4.7f, 4.2f));
            clay.Box("#8F7C69", new Vector3(at - side * 2.5f, height + 5.4f, 0), new Vector3(0.5f, 0.8f, 7.6f));
        }
    }

    /// <summary>The kiosk, the screen's legs and the feet of their struts. Between them cars pass below the screen.</summary>
    private static readonly (Vector3, Vector3)[] DriveInParts =
    [
        (new Vector3(14.5f, 0, 15), new Vector3(4, 3, 4)),
        .. from x in new[] { -9, -3, 3, 9 }
           from part in new[] { (new Vector3(x, 0, -0.6f), new Vector3(0.5f, 4, 0.5f)), (new Vector3(x, 0, -5.4f), new Vector3(0.4f, 1.6f, 1.2f)) }
           select part,
    ];

    /// <summary>An open-air cinema: a white screen with a film on it, and a kiosk.</summary>
    /// <returns>Null: its parts stop cars.</returns>
    private static Vector3? DriveIn(Clay clay, string text)
    {
        foreach (var x in (ReadOnlySpan<float>)[-9, -3, 3, 9]) clay.Bar(Dark, new Vector3(x, -0.5f, -0.6f), new Vector3(x, 13, -0.6f), 0.25f, 5)
            .Bar(Dark, new Vector3(x, -0.5f, -6), new Vector3(x, 9, -0.8f), 0.18f, 4);
        clay.Box("#EFE9DB", new Vector3(0, 8.6f, -0.3f), new Vector3(21, 11, 0.3f));
        clay.Of("Posters").Add(Posters.Wide("ORVO", 20, 10), Matrix4x4.CreateTranslation(0, 8.6f, -0.1f), "#FFFFFF");
        clay.Of("Plain").Box("#7A1630", new Vector3(14.5f, 1.5f, 15), new Vector3(4, 3, 4))
            .Box("#F3EFE4", new Vector3(14.5f, 3.1f, 15), new Vector3(4.6f, 0.3f, 4.6f));
        clay.Of("Lamps").Box("#FFE2B0", new Vector3(12.46f, 1.8f, 15), new Vector3(0.1f, 1.1f, 2.6f));
        clay.Of("Signs").Add(Signs.Board(text, 5, 1.3f), Matrix4x4.CreateTranslation(14.5f, 4.1f, 15), "#FFFFFF").Of("Plain");
        return null;
    }
}
