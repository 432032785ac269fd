using Orvo.Contract;
using Orvo.Engine.Graphics;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Bots;
using Orvo.Places.Roads;
using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Lands;
using Orvo.Workshop.Mapmaking.Props;
using Orvo.Workshop.Mapmaking.Roads;

namespace Orvo.Tests.Workshop.Mapmaking;

/// <summary>Every map of the game, as matches find it and as a driver feels it.</summary>
public sealed class MapTests(ITestOutputHelper output) : WholeGame
{
    private const double Step = 0.02;

    public static TheoryData<string> Maps => [.. MapWorkshop.Maps];

    [Fact]
    public void The_settings_suit_the_maps() => Assert.Empty(MapChecker.CheckSettings());

    [Fact]
    public void A_survey_finds_holes_and_hollows_without_a_way_out()
    {
        Ground("Asphalt", new Vector3(-60, 0, 0), new Vector3(40, 1, 160));
        Ground("Sand", new Vector3(0, -3, 0), new Vector3(80, 1, 80));
        Ground("Sand", new Vector3(0, 0, 60), new Vector3(80, 1, 40));
        Loop.Advance(Step);
        var found = GroundSurvey.Survey(new Bounds(new Vector3(-80, -10, -80), new Vector3(40, 10, 80))).ToList();
        Assert.Collection(found, hole => Assert.StartsWith("the ground has 200 holes", hole), hollow => Assert.StartsWith("no car gets out", hollow));

        static void Ground(string surface, Vector3 place, Vector3 size)
        {
            var thing = new SceneObject("Ground");
            thing.Transform.Position = place;
            thing.Add<BoxCollider>(box => (box.Size, box.Surface) = (size, Surface.Named(surface)));
        }
    }

    [Fact]
    public void Leaves_sway_by_their_height_above_the_foot_of_their_tree()
    {
        var map = new MapModel { Props = [new PropStand("fir", 0, new Vector3(0, 150, 0), Turn: 0, Size: 1)] };
        foreach (var piece in PropField.Merge(map, reach: 100, new MapLight(map, SkyLook.Day)))
            foreach (var mesh in new[] { piece.Mesh, piece.Far!, piece.Distant! })
                Assert.InRange(mesh.Positions.Zip(mesh.Tangents, static (place, baked) => place.Y - baked.Z).Max(), 5, 15);
    }

    [Fact]
    public void Branches_rise_above_the_lens_and_hedges_duck_below_it_but_beds_and_what_is_hung_with_bulbs_stay()
    {
        foreach (var (kind, givesWay) in new[] { ("fir", 1), ("cherry", 1), ("yucca", 1), ("hedge", -1), ("high grass", -1), ("flower bed", 0), ("lit fir", 0) })
        {
            var map = new MapModel { Props = [.. Enumerable.Range(0, 5).Select(variant => new PropStand(kind, variant, Vector3.Zero, Turn: 0, Size: 1.3f))] };
            foreach (var piece in PropField.Merge(map, reach: 100, new MapLight(map, SkyLook.Day)).Where(static piece => piece.Material == "Leaves"))
                foreach (var mesh in new[] { piece.Mesh, piece.Far, piece.Distant }.OfType<Mesh>())
                    Assert.All(mesh.Tangents, baked => Assert.Equal(givesWay, baked.W));
        }
    }

    [Theory]
    [InlineData("lit fir", 0.1f)]
    [InlineData("christmas tree", 0.2f)]
    public void Bulbs_touch_the_branches_of_their_fir_near_and_far(string kind, float size)
    {
        var found = new List<Collider>();
        foreach (var fir in PropShop.Find(kind))
            foreach (var (parts, bulb) in new[] { (fir.Near, size), (fir.Far, size * 2) })
            {
                var branches = parts.Single(static part => part.Material == "Leaves").Mesh;
                var tree = new SceneObject(kind);
                tree.Add<MeshCollider>(skin => skin.Mesh = branches);
                Loop.Advance(Step);
                // The star stands on the tip.
                foreach (var place in parts.Single(static part => part.Material == "Lamps").Mesh.Positions.Where(place => place.Y < branches.Bounds.Max.Y * 0.95f))
                {
                    found.Clear();
                    PhysicsWorld.InBox(place, new Vector3(bulb * 2.5f), Quaternion.Identity, found);
                    Assert.NotEmpty(found);
                }
                tree.Destroy();
                Loop.Advance(Step);
            }
    }

    [Fact]
    public void A_ring_may_have_a_bridge_at_each_corner_but_its_first()
    {
        float[][] corners = [[-100, -100], [100, -100], [100, 100], [-100, 100]];
        foreach (var corner in corners[1..]) Assert.InRange(BridgeAt(corner), 100, 130);
        Assert.Throws<InvalidDataException>(() => BridgeAt(corners[0]));

        float BridgeAt(float[] corner)
        {
            var design = new RoadDesign { Closed = true, Points = corners, Bridges = [[[corner[0] * 0.4f, corner[1]], [corner[0], corner[1] * 0.4f]]] };
            var (from, to) = Assert.Single(new RoadCurve(design).Bridges);
            return to - from;
        }
    }

    [Fact]
    public void A_ring_has_a_junction_wherever_a_road_crosses_it()
    {
        var ring = new RoadDesign { Closed = true, Points = [[-100, -100], [100, -100], [100, 100], [-100, 100]] };
        var line = new RoadCurve(ring).Points;
        // The ring closes behind its last point.
        foreach (var i in new[] { 0, line.Count / 2, line.Count - 1 })
        {
            var (from, to) = (line[i], line[(i + 1) % line.Count]);
            var (middle, across) = ((from + to) / 2, 40 * Vector3.Normalize(Vector3.Cross(Vector3.UnitY, to - from)));
            var road = new RoadDesign { Points = [[middle.X - across.X, middle.Z - across.Z], [middle.X + across.X, middle.Z + across.Z]] };
            foreach (var roads in new[] { new[] { ring, road }, [road, ring] })
                Assert.Equal((i, 4), (i, Assert.Single(new RoadNet(roads).Junctions).Arms.Length));
        }
    }

    [Fact]
    public void A_tunnel_leads_through_a_hill_that_stays_whole()
    {
        const float End = 180, Mouth = 60;
        var map = MapBuilder.Build(new MapDesign
        {
            Reach = 200,
            Land = new LandDesign { Kind = "city", Numbers = { ["hill height"] = 24, ["hill radius"] = 90, ["meadow"] = 1 } },
            Roads = [new RoadDesign { Kind = "highway", Points = [[-End, 0, 0], [End, 0, 0]], Tunnels = [[[-Mouth, 0], [Mouth, 0]]] }],
        });
        foreach (var solid in map.Solids)
            new SceneObject("Ground").Add<MeshCollider>(ground =>
                (ground.Mesh, ground.Surface) = (new Mesh { Positions = solid.Corners, Triangles = [solid.Triangles] }, Surface.Named(solid.Surface)));
        Loop.Advance(Step);

        Assert.False(PhysicsWorld.Ray(new Vector3(-End + 20, 1.5f, 2.3f), Vector3.UnitX, End * 2 - 40, out _), "Something stands in the way.");
        for (var x = -End + 12.3f; x < End - 12; x += 5)
        {
            Assert.True(PhysicsWorld.Ray(new Vector3(x, 100, 2.3f), -Vector3.UnitY, 200, out var above));
            Assert.Equal(MathF.Abs(x) < Mouth, above.Point.Y > 7);
            Assert.True(PhysicsWorld.Ray(new Vector3(x, 2, 2.3f), -Vector3.UnitY, 5, out var road) && road.Collider.Surface!.Name == "Asphalt");
        }
    }

    /// <summary>Cars pass between the parts of a landmark and through none, and no tree grows through one.</summary>
    [Fact]
    public void Landmarks_stop_cars_where_they_are_solid()
    {
        (string Kind, Vector2 At, float[] Solid, float[] Open)[] landmarks =
        [
            ("station", new Vector2(-60, -60), [-7, -5, 0, 5, 7, 11], [-9, 9]), ("stand", new Vector2(60, -60), [-11.5f, 0, 11.5f], [-13, 13]),
            ("drive-in", new Vector2(-60, 60), [-9, -3, 3, 9, 14], [-6, 0, 6]), ("crane", new Vector2(60, 60), [-7, 7], [-4, 0, 4]),
        ];
        var map = MapBuilder.Build(new MapDesign
        {
            Reach = 150,
            Land = new LandDesign { Kind = "city" },
            Roads = [new RoadDesign { Kind = "highway", Points = [[-140, 0, 0], [140, 0, 0]] }],
            Landmarks = [.. landmarks.Select(static landmark => new LandmarkDesign { Kind = landmark.Kind, At = [landmark.At.X, landmark.At.Y], Turn = 90, Text = "ORVO" })],
            Dressing = [new DressingDesign { Kind = "plane tree", Spacing = 3, To = 150, Share = 2 }],
        });
        foreach (var box in map.Boxes.Where(static box => box.Surface == "Concrete"))
        {
            var thing = new SceneObject("Box");
            thing.Transform.SetLocalPose(box.Center, Maths.FromAngles(0, box.Turn, 0));
            thing.Add<BoxCollider>(collider => collider.Size = box.Size);
        }
        Loop.Advance(Step);

        var turn = Maths.FromAngles(0, 90, 0);
        foreach (var (kind, at, solid, open) in landmarks)
            foreach (var across in solid.Concat(open))
            {
                var from = new Vector3(at.X, 0.9f, at.Y) + Vector3.Transform(new Vector3(across, 0, 25), turn);
                Assert.Equal((kind, across, solid.Contains(across)), (kind, across, PhysicsWorld.Ray(from, Vector3.Transform(-Vector3.UnitZ, turn), 40, out _)));
            }
        Assert.NotEmpty(map.Props);
        Assert.DoesNotContain(map.Props, static tree => PhysicsWorld.Ray(tree.Place + Vector3.UnitY * 20, -Vector3.UnitY, 20, out _));
    }

    [Fact]
    public void Cones_stand_until_a_car_hits_them()
    {
        Scenes.Load("Detroit");
        for (var i = 0; i < 100; i++) Loop.Advance(Step);
        var cones = Scenes.All<Body>().Where(body => body.Object.Name == "cone").ToList();
        Assert.NotEmpty(cones);
        Assert.All(cones, cone => Assert.True(cone.Transform.Up.Y > 0.98f));

        var car = Tarvo_SceneManager.Instance.activePlayerVehicle!;
        var cone = cones[0];
        var target = cone.Position;
        car.RigidBody.Rotation = Maths.LookRotation(Vector3.UnitX);
        car.RigidBody.Position = target - Vector3.UnitX * 6 + Vector3.UnitY * 0.1f;
        for (var i = 0; i < 30; i++)
        {
            car.RigidBody.Velocity = Vector3.UnitX * 15;
            Loop.Advance(Step);
        }
        Assert.True(Vector3.Distance(cone.Position, target) > 1);
    }

    [Fact]
    public void The_proving_ground_has_every_ground_to_try_and_wets_the_tyres()
    {
        Scenes.Load("Gymkhana");
        Loop.Advance(Step);
        var car = Tarvo_SceneManager.Instance.activePlayerVehicle!;
        var wheel = car.RearLeftWheelCollider;
        foreach (var (x, z, ground) in new[] { (-61, 12, "Gravel"), (-61, 55, "Sand"), (-61, 93, "Snow"), (30, 60, "Asphalt"), (-100, 0, "Grass"),
            (-14, 34, "WetAsphalt") })
        {
            car.Respawn(new Transformation(new Vector3(x, 0.8f, z), Quaternion.Identity));
            for (var i = 0; i < 60; i++) Loop.Advance(Step);
            Assert.Equal(ground, Tarvo_GroundMaterials.Instance.groundMaterials[wheel.GroundIndex].surface);
            Assert.Equal(ground == "WetAsphalt", wheel.CurrentWetAmount > 0.5f);
        }
    }

    [Fact]
    public void A_car_that_does_not_turn_at_a_corner_of_the_proving_ground_ends_in_its_tyres()
    {
        // A road that turns by so many radians in a metre is a corner. The rest are metres.
        const float Corner = 0.012f, Sight = 170, HalfCar = 0.8f;
        Scenes.Load("Gymkhana");
        Loop.Advance(Step);
        var gaps = new List<string>();
        foreach (var section in new RoadNet(MapWorkshop.Design("Gymkhana").Roads).Sections.Where(static section => section.Road.Kind.IsTrack))
            foreach (var spots in new[] { section.Spots, [.. section.Spots.Reverse().Select(static spot => spot.Reversed())] })
                for (var i = 12; i < spots.Length; i++)
                {
                    if (MathF.Abs(spots[i].Bend) < Corner || MathF.Abs(spots[i - 1].Bend) >= Corner) continue;
                    for (var before = 0; before <= 12; before++)
                    {
                        var from = spots[i - before];
                        var direction = Vector3.Normalize(from.Forward with { Y = 0 });
                        if (!new[] { -HalfCar, 0, HalfCar }.Any(aside => IsCaught(from.At(aside) + Vector3.UnitY * 0.9f, direction)))
                            gaps.Add($"Straight on from {from.Place:0} nothing stops a car.");
                    }

                    bool IsCaught(Vector3 eye, Vector3 direction)
                    {
                        if (!PhysicsWorld.Ray(eye, direction, Sight, out var hit) || hit.Collider.Surface?.Name is not ("Rubber" or "Metal")) return false;
                        var nearest = spots.MinBy(spot => Vector3.DistanceSquared(spot.Place, hit.Point));
                        return MathF.Abs(Vector3.Dot(hit.Point - nearest.Place, nearest.Side)) < nearest.Half + section.Road.Kind.SideWidth + 5;
                    }
                }
        Assert.True(gaps.Count == 0, string.Join("\n", gaps));
    }

    [Theory]
    [MemberData(nameof(Maps))]
    public void A_map_holds_all_that_matches_need(string name)
    {
        Scenes.Load(name);
        Loop.Advance(Step);
        var problems = MapChecker.Check(MatchMap.Instance!, Enum.Parse<Maps>(name)).ToList();
        Assert.True(problems.Count == 0, string.Join("\n", problems));
    }

    [Theory]
    [MemberData(nameof(Maps))]
    public void A_bot_drives_every_route_without_leaving_the_road(string name)
    {
        Scenes.Load(name);
        Loop.Advance(Step);
        var map = MatchMap.Instance!;
        var car = Tarvo_SceneManager.Instance.activePlayerVehicle!;
        var settings = OrvoSettings.Instance.MapsSettingsForRaceAndDrift.Find(entry => entry.map == Enum.Parse<Maps>(name));
        var driver = car.Object.Add<RouteDriver>();
        for (var i = 0; i < map.pathConfigs.Count; i++)
        {
            var route = map.pathConfigs[i];
            var start = route.spawnPointsParent.Children[0];
            car.Respawn(new Transformation(start.Position, start.Rotation));
            for (var wait = 0; wait < 50; wait++) Loop.Advance(Step);
            driver.Follow(route);
            var (time, worst, still) = (0.0, 0f, 0.0);
            var goal = route.isLooped ? route.lapCount : 0.985f;
            while (driver.Laps < goal && time < 600)
            {
                Loop.Advance(Step);
                time += Step;
                worst = Math.Max(worst, driver.OffRoad);
                still = car.Speed < 3 && time > 4 ? still + Step : 0;
                Assert.True(still < 4, $"Route {i}: stuck at {car.RigidBody.Position} after {driver.Laps:0.00} laps.");
                Assert.True(worst < 3.5f, $"Route {i}: off the road at {car.RigidBody.Position} with {car.Speed:0} km/h after {driver.Laps:0.00} laps.");
            }
            output.WriteLine($"{name}, route {i}: {time:0.0} s for {route.lapCount} laps, {worst:0.0} m off the asphalt at most");
            // A careful driver earns the last medal at least. Under the doll's eyes nobody drives in one go.
            var path = settings!.pathConfigDatas[i];
            if (!path.availableModes.SequenceEqual([GameType.RedLightGreenLight])) Assert.InRange(time, path.goldMedalTime * 0.8, path.bronzeMedalTime);
        }
    }

    /// <summary>A driver who has no plan, backs away from every wall and never asks for help still gets on.</summary>
    [Theory]
    [InlineData("ArenaStadium")]
    [InlineData("Airfield")]
    public void Bad_drivers_get_stuck_nowhere(string name)
    {
        // In seconds. Some cars are wedged in for a minute by chance, above all on rough ground. Only a trap holds them for good.
        const float Drive = 120, Wedged = 20, ForGood = 300;
        Scenes.Load(name);
        Loop.Advance(Step);
        var map = MatchMap.Instance!;
        var car = Tarvo_SceneManager.Instance.activePlayerVehicle!;
        var driver = car.Object.Add<StrayDriver>(static driver => driver.Chance = new Random(4));
        var problems = new List<string>();
        foreach (var start in map.RespawnPositionArena)
        {
            driver.Begin(new Transformation(start.Transform));
            for (var time = 0.0; (time < Drive || driver.Held > Wedged) && map.IsLost?.Invoke(car.RigidBody.Position) != true; time += Step)
            {
                Loop.Advance(Step);
                if (driver.IsHelped) break;
                if (driver.Held < ForGood) continue;
                problems.Add($"stuck at {car.RigidBody.Position:0}");
                break;
            }
        }
        Assert.True(problems.Count == 0, string.Join("\n", problems));
    }

    [Fact]
    public void A_car_that_hangs_on_an_edge_gets_off_it()
    {
        Scenes.Load("Gymkhana");
        Loop.Advance(Step);
        var car = Tarvo_SceneManager.Instance.activePlayerVehicle!;
        car.externalController = true;
        var start = car.RigidBody.Position;
        var beam = new SceneObject("Beam");
        beam.Transform.SetLocalPose(start + Vector3.UnitY * 0.35f, car.RigidBody.Rotation);
        beam.Add<BoxCollider>(static box => box.Size = new Vector3(1, 0.7f, 1.6f));
        car.Respawn(new Transformation(start + Vector3.UnitY * 0.8f, car.RigidBody.Rotation));
        for (var time = 0.0; time < 15; time += Step)
        {
            car.gasInput = time < 2 ? 0 : 1;
            Loop.Advance(Step);
            if (time < 4) Assert.True(Vector3.Distance(car.RigidBody.Position, start) < 2, "The car does not hang.");
        }
        Assert.True(Vector3.Distance(car.RigidBody.Position, start) > 10, $"The car got to {car.RigidBody.Position} from {start}.");
    }

    /// <summary>If anything stood elsewhere, tasks and hidden things would hang in the air, or lie in a wall.</summary>
    [Fact]
    public void Everything_of_a_map_stands_in_its_place_in_winter()
    {
        var (usual, winter) = (MapWorkshop.Get("Detroit"), MapWorkshop.Get("Detroit_Winter"));
        Assert.Equal(usual.Solids.Sum(static solid => solid.Triangles.Length), winter.Solids.Sum(static solid => solid.Triangles.Length));
        Assert.Empty(usual.Boxes.Except(winter.Boxes));
        Assert.Empty(usual.Props.Except(winter.Props.Select(static stand => stand with { IsSnowy = false })));
    }

    /// <summary>If it were not, doors and windows would sink into the pavement, and signs would hang behind the awnings.</summary>
    [Theory]
    [InlineData("Detroit", "Street floors", 4)]
    [InlineData("Tokyo", "Night floors", 3)]
    public void The_front_of_a_shop_is_as_high_as_it_is_painted(string city, string fronts, int rowsOfPicture)
    {
        const float Height = 4.4f;
        var heights = new List<float>();
        foreach (var mesh in MapWorkshop.Get(city).Pieces.Where(piece => piece.Material == fronts).SelectMany(static piece => new[] { piece.Mesh, piece.Far }).OfType<Mesh>())
            foreach (var corners in mesh.Triangles.SelectMany(static list => list.Chunk(3)))
                for (var i = 0; i < 3; i++)
                {
                    var (a, b) = (corners[i], corners[(i + 1) % 3]);
                    var painted = Math.Abs(mesh.Uv[a].Y - mesh.Uv[b].Y) * rowsOfPicture;
                    if (painted > 0.05f) heights.Add(Math.Abs(mesh.Positions[a].Y - mesh.Positions[b].Y) / painted);
                }
        Assert.NotEmpty(heights);
        Assert.InRange(heights.Max(), Height - 0.2f, Height + 0.2f);
    }

    /// <summary>Free roam has no routes: players may drive every road.</summary>
    [Theory]
    [InlineData("Detroit")]
    [InlineData("Detroit_Winter")]
    [InlineData("Tokyo")]
    public void Every_street_of_a_city_can_be_driven_from_end_to_end(string city)
    {
        Scenes.Load(city);
        Loop.Advance(Step);
        var car = Tarvo_SceneManager.Instance.activePlayerVehicle!;
        var driver = car.Object.Add<RouteDriver>();
        var problems = new List<string>();
        foreach (var road in new RoadNet(MapWorkshop.Design(city).Roads).Roads)
        {
            var spots = Enumerable.Range(2, (int)(road.Length / 4) - 4).Select(i => road.At(i * 4)).ToList();
            car.Respawn(new Transformation(spots[1].Place, Maths.LookRotation(spots[1].Forward)));
            for (var wait = 0; wait < 40; wait++) Loop.Advance(Step);
            driver.Follow(new PathConfig
            {
                leftBorderSpline = new BorderSpline([.. spots.Select(spot => spot.At(-spot.Half))]),
                rightBorderSpline = new BorderSpline([.. spots.Select(spot => spot.At(spot.Half))])
            });
            var (time, worst, where, still) = (0.0, 0f, Vector3.Zero, 0.0);
            // The last metres lie on the road that it leads to.
            var goal = 1 - 16 / road.Length;
            while (driver.Laps < goal && still < 4 && time < 300)
            {
                Loop.Advance(Step);
                time += Step;
                if (driver.OffRoad > worst) (worst, where) = (driver.OffRoad, car.RigidBody.Position);
                still = car.Speed < 3 && time > 4 ? still + Step : 0;
            }
            output.WriteLine($"{road.Design.Name}: {road.Length:0} m in {time:0} s, {worst:0.0} m off the asphalt at most");
            if (driver.Laps < goal) problems.Add($"{road.Design.Name}: stuck at {car.RigidBody.Position:0} after {driver.Laps:0.00} of it");
            if (worst > 3.5f) problems.Add($"{road.Design.Name}: {worst:0} m off the road at {where:0}");
        }
        Assert.True(problems.Count == 0, string.Join("\n", problems));
    }

    [Theory]
    [InlineData("Detroit", 2)]
    [InlineData("Tokyo", 4)]
    public void A_car_climbs_to_the_roof_of_the_car_park(string city, int decks)
    {
        Scenes.Load(city);
        Loop.Advance(Step);
        var park = MapWorkshop.Design(city).Landmarks.Single(landmark => landmark.Kind == "car park");
        // Up along the first side, across the deck, up along the other one, and in.
        Vector2[] first = [new(-42, -24), new(14, -24), new(14, -6), new(26, 6), new(26, 24), new(-25, 24), new(-25, 8)],
            further = [new(-26, -8), new(-26, -24), new(24, -24), new(24, -8), new(26, 8), new(26, 24), new(-25, 24), new(-25, 8)];
        Vector2[] corners = [.. first, .. decks > 2 ? further : [], new(10, 0)];
        var path = new List<Vector2>();
        for (var i = 1; i < corners.Length; i++)
            for (var t = 0f; t < 1; t += 3 / Vector2.Distance(corners[i - 1], corners[i]))
                path.Add(Vector2.Lerp(corners[i - 1], corners[i], t) + new Vector2(park.At[0], park.At[1]));
        var car = Tarvo_SceneManager.Instance.activePlayerVehicle!;
        car.Respawn(new Transformation(new Vector3(path[0].X, 0.4f, path[0].Y), Maths.FromAngles(0, 90, 0)));
        for (var wait = 0; wait < 40; wait++) Loop.Advance(Step);
        // Heights do not matter to the driver.
        BorderSpline Side(float across) => new([.. path.Select((place, i) =>
        {
            var ahead = Vector2.Normalize(path[Math.Min(i + 1, path.Count - 1)] - path[Math.Max(i - 1, 0)]);
            return new Vector3(place.X + ahead.Y * across, 4, place.Y - ahead.X * across);
        })]);
        var driver = car.Object.Add<RouteDriver>();
        driver.SideGrip = 3;
        driver.Follow(new PathConfig { leftBorderSpline = Side(-2.5f), rightBorderSpline = Side(2.5f) });
        for (var time = 0.0; time < 30 * decks && driver.Laps < 0.95f; time += Step) Loop.Advance(Step);
        Assert.True(car.RigidBody.Position.Y > 4.3f * decks, $"The car got to {car.RigidBody.Position}.");
    }

    [Fact]
    public void Nobody_is_lost_in_the_river_or_behind_the_city()
    {
        Scenes.Load("Detroit");
        Loop.Advance(Step);
        var car = Tarvo_SceneManager.Instance.activePlayerVehicle!;
        var start = new Transformation(car.RigidBody.Position, car.RigidBody.Rotation);
        foreach (var (where, from, speed) in new[]
        {
            ("the river", new Vector3(60, 4, -200), new Vector3(0, 0, -10)), ("the northern edge", new Vector3(60, 3, 560), new Vector3(0, 0, 75)),
            ("the eastern edge", new Vector3(610, 3, 250), new Vector3(75, 0, 0)), ("the river's end", new Vector3(600, 2, -240), new Vector3(60, 0, 0)),
        })
        {
            car.Respawn(start);
            Run(3);
            (car.RigidBody.Position, car.RigidBody.Velocity) = (from, speed);
            Run(9);
            // Stopped by the bank that ends the city, or brought back to where the car last had a road.
            var place = car.RigidBody.Position;
            Assert.True(Vector3.Distance(place, start.Position) < 5
                || (place.Y is > -0.5f and < 14 && Math.Max(MathF.Abs(place.X), MathF.Abs(place.Z)) < 700), $"In {where} the car ended at {place}.");
        }

        static void Run(double seconds)
        {
            for (var time = 0.0; time < seconds; time += Step) Loop.Advance(Step);
        }
    }
}
