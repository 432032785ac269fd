namespace Orvo.Game.Car.Looks;

/// <summary>Puts round signs over a picture so that each is seen whole and none lies upon another.</summary>
internal static class SignPlaces
{
    /// <summary>The free place that is nearest to where a sign belongs; the wanted place itself where nothing is free.</summary>
    /// <param name="taken">The middles of all signs that have their places.</param>
    /// <param name="size">How wide a sign is.</param>
    /// <param name="low">The lower corner of the area for the sign's middle; the other one is high.</param>
    public static Vector2 Find(Vector2 wanted, ReadOnlySpan<Vector2> taken, float size, Vector2 low, Vector2 high)
    {
        wanted = Vector2.Clamp(wanted, low, Vector2.Max(low, high));
        if (IsFree(wanted, taken)) return wanted;
        var (best, least) = (wanted, float.MaxValue);
        for (var i = 0; i < taken.Length; i++)
        {
            // Beside one sign ...
            var way = wanted - taken[i];
            Try(taken[i] + (way.Length() < 1 ? Vector2.UnitX : Vector2.Normalize(way)) * size, taken);
            // ... at the edge of the picture beside it ...
            foreach (var edge in (ReadOnlySpan<float>)[low.X, high.X])
                if (Reach(edge - taken[i].X) is { } rise) Both(new Vector2(edge, taken[i].Y), new Vector2(0, rise), taken);
            foreach (var edge in (ReadOnlySpan<float>)[low.Y, high.Y])
                if (Reach(edge - taken[i].Y) is { } aside) Both(new Vector2(taken[i].X, edge), new Vector2(aside, 0), taken);
            // ... or in the corner between two.
            for (var j = 0; j < i; j++)
            {
                var between = taken[j] - taken[i];
                if (between.Length() >= 1 && Reach(between.Length() / 2) is { } height)
                    Both((taken[i] + taken[j]) / 2, new Vector2(-between.Y, between.X) / between.Length() * height, taken);
            }
        }
        return best;

        // On a line that passes a sign at this distance: how far along it another sign just touches the first. Null where the line is too far away for that.
        float? Reach(float away) => MathF.Abs(away) < size ? MathF.Sqrt(size * size - away * away) : null;

        void Both(Vector2 middle, Vector2 aside, ReadOnlySpan<Vector2> taken)
        {
            Try(middle + aside, taken);
            Try(middle - aside, taken);
        }

        void Try(Vector2 place, ReadOnlySpan<Vector2> taken)
        {
            var away = Vector2.Distance(place, wanted);
            if (away >= least || Vector2.Clamp(place, low, high) != place || !IsFree(place, taken)) return;
            (best, least) = (place, away);
        }

        bool IsFree(Vector2 place, ReadOnlySpan<Vector2> taken)
        {
            foreach (var other in taken)
                if (Vector2.Distance(place, other) < size - 0.01f) return false;
            return true;
        }
    }
}
