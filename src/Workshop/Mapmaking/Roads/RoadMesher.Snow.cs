namespace Orvo.Workshop.Mapmaking.Roads;

// Roads in winter: ploughed, driven on, and never quite clear.
internal sealed partial class RoadMesher
{
    /// <summary>Metres after which the picture of the tracks repeats.</summary>
    private const float Stretch = 16;

    private static readonly Color Banked = Color.Hex("#DCE5EF"), Sprayed = Color.Hex("#99A2AE");

    /// <summary>The material of the road between its kerbs.</summary>
    private string Paved => book.IsSnowy ? "Tracks" : "Road";

    /// <summary>A corner of a snowy road: every lane has two tracks in which asphalt shows through, and painted lines only shimmer.</summary>
    private static int Driven(MeshPage page, RoadKind kind, in Spot spot, float across, Color? line, float strength)
    {
        var lane = kind.LaneLine is null ? spot.Half : spot.Half / 2;
        var color = Color.White * (0.93f + 0.09f * PlaneNoise.At(new Vector2(spot.Distance * 0.03f, MathF.Round(across / lane)), 47));
        if (line is { } paint) color = Color.Lerp(color, paint, 0.3f * strength);
        return page.Corner(spot.At(across), spot.Up, new Vector2(across / lane, spot.Distance / Stretch), color.WithAlpha(spot.Sky));
    }

    /// <summary>The snow that the plough has pushed aside, along both kerbs and grey towards the road. Cars roll through it.</summary>
    private void Bank(RoadSection section)
    {
        const float Foot = 0.35f, Wide = 1.25f, Least = 0.12f, Most = 0.42f;
        var (spots, strips) = (section.Spots, section.Road.Kind.Strips);
        if (section.IsTunnel || strips.Length < 3 || spots.Length < 8) return;
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            for (var i = 1; i + 2 < spots.Length; i++)
            {
                var (near, far) = book.At(Sight.Road, "Drifts", spots[i].Place);
                Piece(near, i, i + 1);
                if (i % 2 == 1) Piece(far, i, Math.Min(i + 2, spots.Length - 2));
            }

            void Piece(MeshPage page, int from, int to)
            {
                var (a, b) = (Ridge(page, from), Ridge(page, to));
                for (var k = 0; k + 1 < a.Length; k++)
                    if (side > 0) page.Quad(a[k], b[k], b[k + 1], a[k + 1]);
                    else page.Quad(a[k + 1], b[k + 1], b[k], a[k]);
            }

            int[] Ridge(MeshPage page, int i)
            {
                var spot = spots[i];
                var row = RoadNet.SideOf(spot, side, strips);
                var outwards = spot.Side * side;
                // The bank runs out towards junctions, so that people can cross there.
                var ends = Maths.Smooth(Math.Min(i - 1, spots.Length - 2 - i) / 2f);
                var high = ends * (Least + (Most - Least) * Math.Clamp(0.5f + 0.8f * PlaneNoise.At(new Vector2(spot.Distance * 0.11f, side * 5), 48), 0, 1));
                var (foot, kerb) = (row[0] - outwards * (Foot * ends), row[1]);
                var uv = new Vector2(spot.Distance / 9, 0);
                return
                [
                    page.Corner(foot + Vector3.UnitY * 0.012f, Vector3.Normalize(Vector3.UnitY - outwards * 0.8f), uv, Sprayed.WithAlpha(spot.Sky)),
                    page.Corner(kerb + outwards * 0.22f + Vector3.UnitY * high, Vector3.Normalize(Vector3.UnitY - outwards * 0.25f), uv + Vector2.UnitY * 0.06f,
                        Banked.WithAlpha(spot.Sky)),
                    page.Corner(row[2] + outwards * Wide * (0.4f + high) + Vector3.UnitY * 0.02f, Vector3.Normalize(Vector3.UnitY + outwards * 0.5f),
                        uv + Vector2.UnitY * 0.15f, Banked.WithAlpha(spot.Sky)),
                ];
            }
        }
    }
}
