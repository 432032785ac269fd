using Orvo.Workshop.Mapmaking.Roads;
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Sights;

/// <summary>Things that span a race track.</summary>
internal sealed partial class Landmarks
{
    /// <summary>Half of a huge tyre over the road, with deep treads and the sponsor's name.</summary>
    private void TyreArch(Spot spot, string text)
    {
        const float Rise = 8.6f, Thick = 3.4f, Deep = 6;
        const int Pieces = 26;
        var (clay, reach, turn) = (new Clay(), spot.Half + 5.6f, Heading(spot));
        for (var i = 0; i < Pieces; i++)
        {
            Ring(i, 0, Thick, Deep, "#1D1F23");
            // Two lines around each sidewall, and blocks of tread that stand out.
            Ring(i, 0.5f, 0.8f, Deep + 0.12f, "#F7B51E");
            Ring(i, Thick - 1.1f, 0.35f, Deep + 0.12f, "#F3EFE4");
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                if ((i + (side > 0 ? 1 : 0)) % 2 == 0) Ring(i, Thick - 0.1f, 0.45f, Deep * 0.42f, "#2A2D33", side * Deep * 0.27f);
        }
        clay.Of("Signs");
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            clay.Add(Signs.Board(text, 12, 3), (side > 0 ? Matrix4x4.Identity : Matrix4x4.CreateRotationY(MathF.PI))
                * Matrix4x4.CreateTranslation(0, Rise + Thick * 0.5f, side * (Deep / 2 + 0.35f)), "#FFFFFF");
        Put(clay, spot.Place, turn);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var foot = spot.Place + spot.Side * (side * (reach + Thick / 2));
            book.Block("Rubber", foot, new Vector3(Thick, 6, Deep), turn);
            dresser.Take(new Vector2(foot.X, foot.Z), Deep * 0.7f);
        }

        // A point on the arch, at a distance outside its opening.
        Vector2 On(int i, float away)
        {
            var (sin, cos) = MathF.SinCos((i / (float)Pieces - 0.5f) * (MathF.PI + 0.12f));
            return new Vector2(sin * (reach + away), cos * (Rise + away));
        }

        // One piece of a ring that begins so many metres outside the opening.
        void Ring(int i, float from, float thick, float deep, string color, float at = 0)
        {
            var (a, b) = (On(i, from + thick / 2), On(i + 1, from + thick / 2));
            var way = b - a;
            clay.Box(color, new Vector3((a + b) / 2, at), new Vector3(way.Length() + 0.22f, thick, deep), 0, 0, MathF.Atan2(way.Y, way.X) * Maths.ToDegrees);
        }
    }

    /// <summary>A steel bridge for spectators, with stairs at both ends and people on it.</summary>
    private void Footbridge(Spot spot, string text)
    {
        const float Deck = 6.4f, Deep = 3.2f;
        const string Steel = "#E9E6DC", Blue = "#17324D";
        var (clay, reach, turn) = (new Clay(), spot.Half + 7, Heading(spot));
        clay.Box("#55606C", new Vector3(0, Deck, 0), new Vector3(reach * 2 + 3, 0.4f, Deep));
        var bays = (int)(reach * 2 / 3.4f);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var z = side * Deep / 2;
            clay.Box(Steel, new Vector3(0, Deck + 2.6f, z), new Vector3(reach * 2 + 3, 0.24f, 0.24f)).Box(Steel, new Vector3(0, Deck + 0.2f, z), new Vector3(reach * 2 + 3, 0.5f, 0.24f));
            for (var bay = 0; bay < bays; bay++)
            {
                var (from, to) = (-reach + bay * reach * 2 / bays, -reach + (bay + 1) * reach * 2 / bays);
                var (low, high) = (new Vector3(from, Deck + 0.3f, z), new Vector3(to, Deck + 2.6f, z));
                clay.Bar(Steel, bay % 2 == 0 ? low : low with { Y = high.Y }, bay % 2 == 0 ? high : high with { Y = low.Y }, 0.1f, 4);
            }
            clay.Box(Blue, new Vector3(0, Deck + 1.3f, side * (Deep / 2 + 0.2f)), new Vector3(13, 2.8f, 0.16f)).Of("Signs")
                .Add(Signs.Board(text, 10.4f, 2.5f), (side > 0 ? Matrix4x4.Identity : Matrix4x4.CreateRotationY(MathF.PI))
                    * Matrix4x4.CreateTranslation(0, Deck + 1.3f, side * (Deep / 2 + 0.3f)), "#FFFFFF").Of("Plain");
            var foot = side * (reach + 1);
            clay.Box(Blue, new Vector3(foot, Deck / 2, 0), new Vector3(2.4f, Deck, Deep - 0.4f)).Box("#F7B51E", new Vector3(foot, 0.6f, 0), new Vector3(2.5f, 1.2f, Deep - 0.3f));
            for (var step = 0; step < 12; step++)
                clay.Box("#8E969C", new Vector3(foot, Deck * (step + 0.5f) / 12, Deep / 2 + (11.5f - step) * 0.55f), new Vector3(2.2f, 0.2f, 0.6f));
            var place = spot.Place + spot.Side * foot;
            book.Block("Metal", place + spot.Forward * 3, new Vector3(2.5f, 5, Deep + 6.5f), turn);
            // Reserves no more than the stairs' own ground, so that tyre walls stand close up to them and leave no gap.
            for (var along = 1; along <= 5; along += 2)
            {
                var part = place + spot.Forward * along;
                dresser.Take(new Vector2(part.X, part.Z), 1);
            }
        }
        var random = new Random(4);
        // Nobody stands behind the boards in the middle.
        for (var x = -reach + 1; x < reach - 1; x += 0.8f + random.NextSingle() * 0.9f)
            if (MathF.Abs(x) > 6.8f) Fans.Stand(clay, new Vector3(x, Deck + 0.2f, random.NextSingle() - 0.3f), random);
        clay.Of("Plain");
        Put(clay, spot.Place, turn);
    }
}
