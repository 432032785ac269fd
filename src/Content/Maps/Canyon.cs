namespace Orvo.Content.Mapmaking;

/// <summary>Red rock in steps over a floor of sand.</summary>
internal sealed class Canyon(MapDesign design, RoadField roads) : Land(design, roads)
{
    // Away from the foot of the wall and up: scree, wall, ledge, wall, ledge, wall.
    private static readonly (float Away, float Height)[] Wall = [(0, 0), (5, 2), (9, 15), (14, 17), (18, 31), (25, 33.5f), (30, 50), (60, 58), (140, 90)];

    private static readonly Color Yard = Color.Hex("#77706A");
    private static readonly Color Sand = Color.Hex("#D89A66"), PaleSand = Color.Hex("#E8BC8A"), RedSand = Color.Hex("#B9683F"), Scrub = Color.Hex("#A89A5E"), Rock = Color.Hex("#E2A37E"), DarkRock = Color.Hex("#C67F5D");

    protected override float Wild(Vector2 place)
    {
        var plains = Maths.Smooth((Noise.Layers(place * 0.0016f, 2, Seed) + Numbers.Number("open", 0.1f)) * 2.5f + 0.5f);
        // Plateaus in steps: flat for a while, then up at once.
        var rough = (Noise.Layers(place * 0.0042f, 4, Seed + 3) * 0.5f + 0.5f) * Numbers.Number("height", 70);
        var step = Numbers.Number("step", 17);
        var (floor, part) = (MathF.Floor(rough / step), rough / step - MathF.Floor(rough / step));
        var plateau = (floor + Maths.Smooth((part - 0.72f) / 0.28f)) * step + part * 2.5f;
        var dunes = 2 + Noise.Layers(place * 0.009f, 3, Seed + 9) * 4;
        var away = Math.Max(MathF.Abs(place.X), MathF.Abs(place.Y)) - Design.Reach;
        // The rim keeps cars in: there the land is high whatever else it wanted to be.
        var rim = Maths.Smooth((away + 60) / 80);
        return Maths.LerpFree(Maths.LerpFree(plateau, dunes, plains), Math.Max(plateau, 34) + 12, rim);
    }

    protected override float Rise(float distance, Vector2 place)
    {
        var past = Past(distance, place);
        return past <= 0 ? distance * 0.03f : (distance - past) * 0.03f + WallAt(past);
    }

    public override IEnumerable<float> Folds(Vector2 edge, Vector2 outwards)
    {
        var next = 0;
        for (var away = 2f; away < 90 && next < Wall.Length - 1; away += 0.4f)
        {
            if (Past(away, edge + outwards * away) < Wall[next].Away) continue;
            next++;
            yield return away;
        }
    }

    /// <summary>How far behind the foot of the wall a place lies. The canyon is narrow here and wide there.</summary>
    private float Past(float distance, Vector2 place) =>
        distance - 7 - 26 * MathF.Pow(Noise.At(place * 0.0075f, Seed + 20) * 0.5f + 0.5f, 2) - Noise.At(place * 0.045f, Seed + 21) * 3;

    public override GroundLook Look(Vector3 place, Vector3 normal, float roadDistance)
    {
        var flat = new Vector2(place.X, place.Z);
        if (UseAt(flat) == "yard") return new GroundLook("Road", "Asphalt", Yard);
        if (normal.Y < RockFrom)
            return new GroundLook("Rock", "Concrete", Color.Lerp(Rock, DarkRock, 0.5f + 0.5f * Noise.At(flat * 0.03f, Seed + 30)));
        var patches = Noise.Layers(flat * 0.014f, 3, Seed + 31);
        var color = Color.Lerp(Color.Lerp(Sand, PaleSand, patches * 1.2f), RedSand, Math.Max(0, -patches * 1.6f));
        color = Color.Lerp(color, Scrub, Math.Clamp(Noise.Layers(flat * 0.02f, 2, Seed + 32) * 2 - 0.5f, 0, 0.55f));
        // Sand gathers on the road's edge, and what fell from the walls colours their feet.
        color = Color.Lerp(color, RedSand, Math.Clamp((0.9f - normal.Y) * 5, 0, 0.8f));
        return new GroundLook("Sand", "Sand", Color.Lerp(Color.Hex("#C58F63"), color, Math.Clamp(roadDistance / 6, 0, 1)));
    }

    private static float WallAt(float away)
    {
        var i = 1;
        while (i < Wall.Length - 1 && Wall[i].Away < away) i++;
        return Maths.Lerp(Wall[i - 1].Height, Wall[i].Height, Maths.Fraction(Wall[i - 1].Away, Wall[i].Away, away));
    }
}
