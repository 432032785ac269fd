using Orvo.Workshop.Mapmaking.Matches;

namespace Orvo.Workshop.Mapmaking.Lands;

/// <summary>A place above the clouds: islands that float, and what flies between them. It has no roads; courses are hung into it.</summary>
internal sealed class Skyland(MapDesign design)
{
    public const string Kind = "sky";

    /// <summary>Cars drive on the first island only: where its ring of road begins and ends, as shares of the island's radius.</summary>
    private const float RoadFrom = 0.5f, RoadTo = 0.74f;
    private const int ArenaPlaces = 16, PickupPlaces = 12;

    private readonly MeshBook book = new(design.Reach);

    public MapModel Build()
    {
        new CloudSea(design, book).Build();
        var islands = design.Landmarks.Where(landmark => landmark.Kind == "island").ToList();
        foreach (var island in islands) new Island(island, book, hasRoad: island == islands[0]).Build();
        // The Length of everything up here is the height at which it floats. Its place picks one of five variants; the 4000 keeps the sum above 0.
        foreach (var thing in design.Landmarks.Where(landmark => landmark.Kind != "island"))
            book.Stand(thing.Kind, (int)(thing.At[0] + thing.At[1] + 4000) % 5, new Vector3(thing.At[0], thing.Length, thing.At[1]), thing.Turn, thing.Size);
        var map = new MapModel
        {
            Pieces = book.ToPieces(),
            Solids = book.ToSolids(),
            Boxes = book.Boxes,
            Lamps = book.Lamps,
            Props = book.Props,
            // Nothing up here is large enough to shade the rest.
            Heights = new ShadeGrid { Side = 2, Tops = [CloudSea.Level, CloudSea.Level, CloudSea.Level, CloudSea.Level] },
            Plan = Plan(islands[0]),
        };
        return map with { Pieces = MapLight.Bake(map, design) };
    }

    private static MatchPlan Plan(LandmarkDesign home)
    {
        var middle = new Vector3(home.At[0], home.Length, home.At[1]);
        return new MatchPlan
        {
            // Cars and pickups both stand on the ring of road.
            Arena = [.. Enumerable.Range(0, ArenaPlaces).Select(i => On((i + 0.5f) / ArenaPlaces, 0.56f))],
            Pickups = [.. Enumerable.Range(0, PickupPlaces).Select(i => On(i / (float)PickupPlaces, 0.67f).Place)],
            // The square covers as much of the round island as it can.
            Ground = new Bounds(middle - new Vector3(home.Size * 0.62f, 6, home.Size * 0.62f), middle + new Vector3(home.Size * 0.62f, 30, home.Size * 0.62f)),
        };

        Stand On(float around, float share)
        {
            var (sin, cos) = MathF.SinCos(around * MathF.Tau);
            return new Stand(middle + new Vector3(sin, 0, cos) * (home.Size * share), around * 360 + 90);
        }
    }

    /// <summary>A round piece of land with a tail of rock.</summary>
    private sealed class Island(LandmarkDesign design, MeshBook book, bool hasRoad)
    {
        private const int Sides = 44;
        private static readonly Color Grass = Color.Hex("#A6CF5F"), DarkGrass = Color.Hex("#7FB152"), Slabs = Color.Hex("#F0DEC4"), RoadColor = Color.Hex("#F7E9D2");

        private readonly Vector3 middle = new(design.At[0], design.Length, design.At[1]);
        private readonly int seed = (int)(design.At[0] * 3 + design.At[1] * 7);

        public void Build()
        {
            Top();
            Rock();
            Plant();
        }

        /// <summary>How far the rim is from the middle; it varies less where cars drive.</summary>
        private float RimAt(int side)
        {
            var (sin, cos) = MathF.SinCos(Angle(side));
            return design.Size * (1 + (hasRoad ? 0.05f : 0.16f) * PlaneNoise.At(new Vector2(cos, sin) * 1.9f, seed));
        }

        private static float Angle(int side) => side % Sides * MathF.Tau / Sides;

        private Vector3 At(int side, float share, float height = 0)
        {
            var (sin, cos) = MathF.SinCos(Angle(side));
            return middle + new Vector3(sin, 0, cos) * (RimAt(side) * share) + Vector3.UnitY * height;
        }

        private void Top()
        {
            (float From, float To, string Surface, Color Color)[] rings = hasRoad
                ? [(0, 0.2f, "Concrete", Slabs), (0.2f, RoadFrom, "Grass", Grass), (RoadFrom, RoadTo, "Asphalt", RoadColor), (RoadTo, 1, "Grass", Grass)]
                : [(0, 0.55f, "Grass", Grass), (0.55f, 1, "Grass", DarkGrass)];
            foreach (var (from, to, surface, color) in rings)
                for (var side = 0; side < Sides; side++)
                {
                    var (a, b, c, d) = (At(side, from), At(side, to), At(side + 1, to), At(side + 1, from));
                    var page = book.At(Sight.Land, surface == "Grass" ? "Grass" : "Paving", middle).Near;
                    page.Quad(Corner(a), Corner(b), Corner(c), Corner(d));
                    if (from > 0) book.Solid(surface, a, c, d);
                    book.Solid(surface, a, b, c);

                    int Corner(Vector3 place) => page.Corner(place, Vector3.UnitY, new Vector2(place.X, place.Z) / 7, color);
                }
        }

        private void Rock()
        {
            (float Share, float Down)[] outline =
                [(1, 0), (1.03f, -0.035f), (0.94f, -0.1f), (0.86f, -0.26f), (0.6f, -0.5f), (0.36f, -0.78f), (0.1f, -1.08f), (0, -1.16f)];
            string[] tones = ["#8FB650", "#B98A68", "#A87A62", "#97708A", "#866585", "#755B80", "#6B5679"];
            for (var ring = 1; ring < outline.Length; ring++)
                for (var side = 0; side < Sides; side++)
                {
                    var (a, b, c, d) = (Point(ring - 1, side), Point(ring - 1, side + 1), Point(ring, side + 1), Point(ring, side));
                    Triangle(a, b, c);
                    Triangle(a, c, d);

                    void Triangle(Vector3 a, Vector3 b, Vector3 c)
                    {
                        var across = Vector3.Cross(b - a, c - a);
                        if (across.LengthSquared() < 1e-6f) return;
                        var page = book.At(Sight.Land, "Plain", middle).Near;
                        var (normal, color) = (Vector3.Normalize(across), Color.Hex(tones[ring - 1]));
                        page.Triangle(page.Corner(a, normal, default, color), page.Corner(b, normal, default, color), page.Corner(c, normal, default, color));
                    }
                }

            Vector3 Point(int ring, int side)
            {
                var (share, down) = outline[ring];
                var rough = ring is 0 ? 0 : 0.13f * PlaneNoise.At(new Vector2(side % Sides * 0.6f, ring * 1.7f), seed + 3);
                return At(side, share * (1 + rough), design.Size * down * (1 + rough));
            }
        }

        /// <summary>
        /// Trees and flowers by what the design names. Where there is a road, two of three stand outside it, near the rim, where they frame the island.
        /// </summary>
        private void Plant()
        {
            string[] kinds = design.Text switch
            {
                "blossom" => ["cherry", "cherry", "flower bed", "hedge"],
                "autumn" => ["maple", "maple", "plane tree", "hedge"],
                "" => [],
                _ => ["poplar", "plane tree", "cherry", "flower bed"],
            };
            var random = new Random(seed);
            var count = kinds.Length == 0 ? 0 : (int)(design.Size * (hasRoad ? 0.9f : 0.75f));
            var taken = new List<Vector3>();
            for (var tries = 0; tries < count * 6 && taken.Count < count; tries++)
            {
                var dice = random.NextSingle();
                var share = !hasRoad ? 0.2f + 0.58f * MathF.Sqrt(dice) : random.Next(3) == 0 ? 0.26f + dice * 0.16f : 0.8f + dice * 0.13f;
                var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
                var place = middle + new Vector3(sin, 0, cos) * (design.Size * share);
                if (taken.Exists(other => Vector3.Distance(other, place) < 4.2f)) continue;
                taken.Add(place);
                book.Stand(kinds[random.Next(kinds.Length)], random.Next(5), place, random.Next(360), 0.85f + random.NextSingle() * 0.5f);
            }
        }
    }
}
