using Orvo.Workshop.Mapmaking.Lands;
using Orvo.Workshop.Mapmaking.Roads;
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Sights;

/// <summary>Builds the single large things by which players remember a map and find their way.</summary>
internal sealed partial class Landmarks(MapDesign design, RoadNet net, Floor floor, MeshBook book, Dresser dresser)
{
    /// <summary>An arch longer than this, in metres, is a tunnel: a block of rock with lamps inside.</summary>
    private const float LongestOpenArch = 25;

    /// <summary>How far round the solid parts of a landmark the ground stays free, in metres: as far as the roof of a stand reaches over its steps.</summary>
    private const float Aside = 0.5f;

    public void Build()
    {
        foreach (var landmark in design.Landmarks)
        {
            var place = new Vector2(landmark.At[0], landmark.At[1]);
            switch (landmark.Kind)
            {
                case "arch": Arch(OnRoad(place), landmark.Size, landmark.Length > 0 ? landmark.Length : 5 + landmark.Size * 5); break;
                case "butte": LightButte(landmark, place); break;
                case "railway": Railway(OnRoad(place)); break;
                case "gantry": Gantry(OnRoad(place), landmark.Text); break;
                case "suspension": Suspension(OnRoad(place)); break;
                case "car park": CarPark(landmark, place); break;
                case "drift lot": DriftLot(landmark, place); break;
                case "ship" or "boat": Float(landmark, place); break;
                case "kicker": Kicker(landmark, place); break;
                case "gates": Gates(landmark, place); break;
                case "road gates": RoadGates(landmark, OnRoad(place)); break;
                case "street gate": StreetGate(OnRoad(place), landmark.Text); break;
                case "bays": Bays(landmark, place); break;
                case "hangar": Hangar(landmark, place); break;
                case "wreck": Wreck(landmark, place); break;
                case "freighter": Freighter(landmark, place); break;
                case "pier": Pier(landmark, place); break;
                case "sea stack": SeaStack(landmark, place); break;
                case "coaster": Coaster(landmark, place); break;
                case "tyre arch": TyreArch(OnRoad(place), landmark.Text); break;
                case "footbridge": Footbridge(OnRoad(place), landmark.Text); break;
                case "airliner": Airliner(landmark, place); break;
                case "thing": Thing(landmark, place); break;
                case "row": Row(landmark, place); break;
                case "cable car": CableCar(landmark, place); break;
                default: Stand(landmark, place); break;
            }
        }
    }

    private void Stand(LandmarkDesign landmark, Vector2 place)
    {
        if (!floor.At(place, out var height, out _)) throw new InvalidDataException($"The {landmark.Kind} at {place} stands on a road, or outside of the map.");
        var clay = new Clay();
        // The size of the box that stops cars; none for things that cars can drive through or under, or whose parts stop them.
        Vector3? solid = landmark.Kind switch
        {
            "station" => Station(clay, landmark.Text),
            "billboard" => Billboard(clay, landmark.Text),
            "water tower" => WaterTower(clay, landmark.Text),
            "wind pump" => WindPump(clay),
            "drive-in" => DriveIn(clay, landmark.Text),
            "stand" => Grandstand(clay),
            "mast" => Mast(clay),
            "wheel" => WheelLegs(clay),
            "crane" => Crane(clay),
            "fountain" => Fountain(clay),
            "monument" => Monument(clay),
            "tower" => Tower(clay),
            "pavilion" => Pavilion(clay),
            "control tower" => ControlTower(clay),
            "lighthouse" => Lighthouse(clay),
            "beacon" => Beacon(clay),
            "signboard" => Signboard(clay, landmark.Text),
            "church" => Church(clay),
            "lodge" => Lodge(clay, landmark.Text),
            _ => throw new InvalidDataException($"There is no landmark \"{landmark.Kind}\"."),
        };
        Put(clay, new Vector3(place.X, height, place.Y), landmark.Turn, landmark.Size);
        if (solid is { } box) book.Block("Concrete", new Vector3(place.X, height, place.Y), box * landmark.Size, landmark.Turn);
        if (landmark.Kind == "beacon") BlockLegs(new Vector3(place.X, height, place.Y), landmark);
        if (landmark.Kind is "pavilion" or "monument" or "fountain" or "wheel" or "station" or "drive-in" or "church" or "lodge")
            book.Lamps.Add(new MapLamp(new Vector3(place.X, height + 7, place.Y), 26));
        if (landmark.Kind == "lighthouse") book.Stand("sweeping light", 0, new Vector3(place.X, height, place.Y), 0);
        if (landmark.Kind == "wheel") book.Stand("big wheel", 0, new Vector3(place.X, height, place.Y), landmark.Turn);
        // Whatever is set up later, such as plants, keeps away from the landmark.
        dresser.Take(place, solid is { } wide ? Math.Max(wide.X, wide.Z) * landmark.Size / 2 : 2);
        foreach (var (foot, size) in SolidParts(landmark.Kind))
        {
            var at = new Vector3(place.X, height, place.Y) + Vector3.Transform(foot * landmark.Size, Maths.FromAngles(0, landmark.Turn, 0));
            // A stand is so wide that a slope falls off below its ends.
            book.Block("Concrete", at, size * landmark.Size, landmark.Turn, depth: 3);
            dresser.Clear(new Vector2(at.X, at.Z), new Vector2(size.X, size.Z) * landmark.Size + new Vector2(2 * Aside), landmark.Turn);
        }
    }

    /// <summary>The boxes that stop cars where one round the whole landmark would also stand in the gaps: the middle of each one's foot, and its size.</summary>
    private static (Vector3 Foot, Vector3 Size)[] SolidParts(string kind) => kind switch
    {
        "station" => StationParts,
        "drive-in" => DriveInParts,
        "stand" => GrandstandParts,
        "crane" => CraneParts,
        _ => [],
    };

    private void Put(Clay clay, Vector3 place, float turn, float size = 1)
    {
        var pose = Maths.Pose(place, Maths.FromAngles(0, turn, 0), new Vector3(size));
        foreach (var (material, mesh) in clay.Parts) book.At(Sight.Building, material, place).Near.Add(mesh, pose, Color.White);
        foreach (var (material, mesh) in clay.BoldParts) book.At(Sight.Building, material, place).Far.Add(mesh, pose, Color.White);
    }

    /// <summary>The spot nearest to a place, on the road nearest to it.</summary>
    private Spot OnRoad(Vector2 place)
    {
        var road = net.Roads.MinBy(road =>
        {
            road.Nearest(place, out var away);
            return away;
        })!;
        return road.At(road.Nearest(place, out _));
    }

    /// <summary>The direction in which the road leads, in degrees.</summary>
    private static float Heading(Spot spot) => MathF.Atan2(spot.Forward.X, spot.Forward.Z) * Maths.ToDegrees;

    /// <summary>A wall of rock across the road with a hole that wind and water left.</summary>
    private void Arch(Spot spot, float size, float length)
    {
        // A long arch has more corners inside, for the light of its lamps.
        var ring = 12 + (int)(length / 12) * 8;
        var opening = spot.Half + 7;
        var ceiling = 8.5f + size * 3;
        var reach = opening + 16 + size * 10;
        var columns = new List<float>();
        for (var x = -reach; x <= reach; x += MathF.Abs(MathF.Abs(x) - opening) < 4 ? 1.1f : 3.2f) columns.Add(x);
        var seed = (int)(spot.Place.X * 3 + spot.Place.Z);
        var mesh = new Mesh { Positions = new Vector3[columns.Count * ring] };
        for (var column = 0; column < columns.Count; column++)
        {
            var x = columns[column];
            var side = MathF.Abs(x) / opening;
            var bottom = side < 1 ? ceiling * MathF.Pow(1 - side * side, 0.42f) : -4;
            var shoulder = Maths.Smooth((reach - MathF.Abs(x)) / (reach - opening));
            var top = Math.Max(bottom + 3.5f, (ceiling + 5 + size * 4 + PlaneNoise.At(new Vector2(x * 0.09f, seed), 1) * 3) * shoulder - 3 * (1 - shoulder));
            var depth = length * (0.75f + 0.25f * shoulder) + PlaneNoise.At(new Vector2(x * 0.12f, seed), 2) * 1.5f;
            for (var i = 0; i < ring; i++)
            {
                var (y, z) = Around(i / (float)ring, length);
                var height = (bottom + top) / 2 + y * (top - bottom) / 2;
                var rough = side < 1.05f && y < 0 ? 0.25f : 0.9f;
                mesh.Positions[column * ring + i] = new Vector3(x, height, z * depth / 2 * (1 + 0.12f * Math.Min(1, 10 / length)
                    * MathF.Sin(height * 1.1f + seed))) + new Vector3(0, 0, PlaneNoise.At(new Vector2(x * 0.3f, height * 0.35f), seed) * rough * 1.3f);
            }
        }
        var triangles = new List<int>();
        for (var column = 0; column + 1 < columns.Count; column++)
            for (var i = 0; i < ring; i++)
            {
                var (a, b) = (column * ring + i, column * ring + (i + 1) % ring);
                triangles.AddRange([a, b + ring, b, a, a + ring, b + ring]);
            }
        mesh.Triangles = [[.. triangles]];
        var turn = Heading(spot);
        var rock = Clay.Faceted(mesh);
        // The arch's layers lie level with those in the walls beside it.
        for (var i = 0; i < rock.Uv.Length; i++) rock.Uv[i].Y -= spot.Place.Y / Strata.Period;
        // Rounded like the walls, as if by wind: flat faces would look like dark splinters in a low sun.
        mesh.ComputeNormals();
        for (var i = 0; i < triangles.Count; i++) rock.Normals[i] = Vector3.Normalize(Vector3.Lerp(rock.Normals[i], mesh.Normals[triangles[i]], 0.85f));
        Put(new Clay().Of("Rock").Add(rock, Matrix4x4.Identity, "#F6E6DA"), spot.Place, turn);
        var pose = Maths.Pose(spot.Place, Maths.FromAngles(0, turn, 0), Vector3.One);
        for (var i = 0; i < triangles.Count; i += 3)
            book.Solid("Sand", Vector3.Transform(mesh.Positions[triangles[i]], pose), Vector3.Transform(mesh.Positions[triangles[i + 1]], pose),
                Vector3.Transform(mesh.Positions[triangles[i + 2]], pose));
        var crest = ceiling + 4 + size * 4;
        book.Shades.Add(new MapBox(Surface: "", spot.Place + Vector3.UnitY * (crest / 2), new Vector3((opening + reach) * 0.95f, crest, length), turn));
        if (length > LongestOpenArch) LightTunnel(spot, length, ceiling);
        for (var across = -reach; across <= reach; across += 1)
            for (var along = -length / 2 - 3; along <= length / 2 + 3; along++)
            {
                var point = spot.Place + spot.Side * across + spot.Forward * along;
                dresser.Take(new Vector2(point.X, point.Z), 0.4f);
            }
    }

    /// <summary>
    /// A point of the arch's outline, seen from the side; both parts from -1 to 1. Short arches are round, long ones blocks with evenly spaced
    /// corners.
    /// </summary>
    private static (float Y, float Z) Around(float share, float length)
    {
        if (length > LongestOpenArch)
        {
            const float End = 0.1f;
            // Up at the far end, back along the top, down at the near one, and through the hole.
            if (share < End) return (share / End * 1.8f - 0.9f, 1);
            if (share < 0.5f) return (1, 0.97f - (share - End) / (0.5f - End) * 1.94f);
            if (share < 0.5f + End) return (0.9f - (share - 0.5f) / End * 1.8f, -1);
            return (-1, -0.97f + (share - 0.5f - End) / (0.5f - End) * 1.94f);
        }
        var (sin, cos) = MathF.SinCos(share * MathF.Tau);
        return (MathF.CopySign(MathF.Pow(MathF.Abs(sin), 0.6f), sin), MathF.CopySign(MathF.Pow(MathF.Abs(cos), 0.6f), cos));
    }

    private void LightTunnel(Spot spot, float length, float ceiling)
    {
        var clay = new Clay();
        for (var along = -length / 2 + 6; along < length / 2; along += 11)
        {
            clay.Of("Plain").Box("#343A41", new Vector3(0, ceiling - 0.75f, along), new Vector3(0.9f, 0.5f, 2.6f)).Of("Lamps")
                .Box("#FFF3DC", new Vector3(0, ceiling - 1.04f, along), new Vector3(0.6f, 0.1f, 2.3f));
            book.Lamps.Add(new MapLamp(spot.Place + spot.Forward * along + Vector3.UnitY * (ceiling - 1.4f), 16));
        }
        Put(clay, spot.Place, Heading(spot));
    }

    /// <summary>Two towers and a beam over the road, with lamps and a banner on both sides.</summary>
    private void Gantry(Spot spot, string text)
    {
        const string Steel = "#2A3038";
        var reach = spot.Half + 3.4f;
        var clay = new Clay();
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            clay.Box("#FF7A1A", new Vector3(side * reach, 0, 0), new Vector3(1.5f, 2, 1.5f))
                .Box(Steel, new Vector3(side * reach, 4.2f, 0), new Vector3(0.7f, 8.4f, 0.7f));
            var corner = spot.Place + spot.Side * (side * reach);
            book.Block("Metal", corner, new Vector3(1.4f, 4.5f, 1.4f), 0);
        }
        clay.Box(Steel, new Vector3(0, 8, 0), new Vector3(reach * 2 + 1.4f, 0.4f, 0.9f)).Box(Steel, new Vector3(0, 6, 0), new Vector3(reach * 2, 0.25f, 0.9f));
        // Over a runway the banner is larger, because it is read from farther away.
        var large = Math.Clamp(spot.Half / 8, 1, 2.2f);
        var (width, height) = (7.2f * large, 1.8f * large);
        clay.Of("Signs").Add(Signs.Board(text, width, height), Matrix4x4.CreateTranslation(0, 7, 0.48f), "#FFFFFF")
            .Add(Signs.Board(text, width, height), Matrix4x4.CreateRotationY(MathF.PI) * Matrix4x4.CreateTranslation(0, 7, -0.48f), "#FFFFFF");
        clay.Of("Lamps");
        for (var i = -3; i <= 3; i++) clay.Box("#FFF3DC", new Vector3(i * reach / 3.6f, 5.8f, 0), new Vector3(0.9f, 0.12f, 0.4f));
        Put(clay, spot.Place, Heading(spot));
        foreach (var x in (ReadOnlySpan<float>)[-0.5f, 0, 0.5f]) book.Lamps.Add(new MapLamp(spot.At(x * reach) + Vector3.UnitY * 5.6f, 17));
    }
}
