using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Graphics;
using Orvo.Engine.Physics;
using Orvo.Game.Car;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Car.Panels;
using Orvo.Game.Car.Performance;
using Orvo.Game.Car.VFXControllers;
using Orvo.Game.Data;
using Orvo.Online.Rooms;
using Orvo.Workshop.Carmaking;

namespace Orvo.Tests.Workshop.Carmaking;

/// <summary>Cars as players dress them.</summary>
public sealed class CarSkinTests : WholeGame
{
    private const string Car = "TOKARI_SARN";

    public static TheoryData<string> Cars => [.. CarWorkshop.Cars.Select(car => car.Id)];

    [Theory]
    [MemberData(nameof(Cars))]
    public void Every_part_and_kit_can_be_worn(string id)
    {
        CarVisuals body = null!;
        var car = CarSkin.Show(id, null, skin => skin.BodyChanged += built => body = built);
        for (var place = CarSpawner.TuningPointsNames.Count - 1; place >= 0; place--)
        {
            for (var part = car.CarConfig.CountAt(place) - 1; part >= 0; part--)
            {
                car.ReplaceOnePart(PartPlace.All[place].Type, part);
                Assert.Equal(part, car.Look.Parts[place]);
                var name = CarSpawner.TuningPointsNames[place];
                if (place > 1) Assert.Single(car.TuningContainer!.Children, child => child.Object.Name == name);
                // The pipes of a part go with it.
                Assert.DoesNotContain(body.Exhausts, static pipe => pipe.IsDestroyed);
                Assert.DoesNotContain(body.ExhaustsControllers, static pipes => pipes.IsDestroyed);
            }
        }
        foreach (var kit in Enumerable.Range(0, car.CarConfig.CountAt(1)))
        {
            var look = CarLook.Stock(id).With(TunningType.bKit, kit);
            CarSkin.Show(look, null, static skin => skin.IsSimple = true);
            var merged = CarSkin.Show(look, null, static skin => skin.IsMerged = true);
            // The plain twin, which is what remains of a car at any distance.
            var far = merged.Object.GetInChildren<MeshRenderer>().Select(static drawn => drawn.Levels.LastOrDefault().Mesh).OfType<Mesh>().ToArray();
            Assert.Equal(4, far.Length);
            Assert.InRange(far.Sum(static mesh => mesh.TriangleCount), 800, 2000);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void From_inside_the_car_all_three_mirrors_show_the_road_behind_whichever_are_fitted(bool isMerged)
    {
        var car = CarSkin.Show(Car, null, skin => skin.IsMerged = isMerged);
        Assert.Empty(Shown());
        car.OnCameraChanged(Tarvo_Camera.CameraMode.FPS, characterCameraActive: false);
        Assert.Equal(3, Shown().Count());
        if (!isMerged) car.ReplaceOnePart(TunningType.mirrors, 1);
        Assert.Equal(3, Shown().Count());
        car.OnCameraChanged(Tarvo_Camera.CameraMode.TPS, characterCameraActive: false);
        Assert.Empty(Shown());

        IEnumerable<MirrorGlass> Shown() => car.Object.GetInChildren<MirrorGlass>();
    }

    [Theory]
    [MemberData(nameof(Cars))]
    public void A_shield_goes_round_the_whole_car(string id)
    {
        var car = CarSkin.Show(id);
        var corners = car.Object.GetInChildren<MeshRenderer>()
            .SelectMany(static part => (part.Mesh?.Positions ?? []).Select(corner => part.Transform.PointToWorld(corner))).ToArray();
        var shield = car.CarVFX!.GetVFX<Shield>()!;
        shield.SetActive(true);
        var ball = shield.Object.FirstInChildren<MeshRenderer>()!.Transform;
        Assert.InRange(corners.Max(corner => ball.PointToLocal(corner).Length()), 0.8f, 1);
    }

    [Fact]
    public void In_a_merged_car_an_open_bonnet_moves_alone()
    {
        var car = CarSkin.Show(Car, null, static skin => skin.IsMerged = true);
        Assert.Empty(Moved());
        car.Open(1);
        Assert.Equal(["_Hood_"], Moved());

        string[] Moved() => [.. car.Visuals!.GetInChildren<SkinnedRenderer>().Where(static drawn => drawn.Bones.Length > 1).SelectMany(static drawn =>
            drawn.Bones.Where((bone, i) => !IsIdentity(drawn.Mesh!.BindPoses[i] * bone.Transform.World * drawn.Transform.WorldInverse))
                .Select(static bone => bone.Name)).Distinct()];

        static bool IsIdentity(Matrix4x4 m) => Vector3.Distance(Vector3.Transform(Vector3.One, m), Vector3.One) < 1e-3f;
    }

    [Theory]
    [MemberData(nameof(Cars))]
    public void The_players_own_car_has_a_lighter_form_for_the_lowest_detail_with_the_same_tail_and_no_hole(string id)
    {
        foreach (var part in new[] { 0, 2 })
        {
            var look = CarLook.Stock(id);
            look = look with { Parts = [0, 0, .. look.Parts.Select((_, place) => Math.Min(part, look.Config.CountAt(place) - 1)).Skip(2)] };
            var skin = DrivenCar.Build(look, Vector3.Zero, static skin => skin.IsMerged = true).Object.Get<CarSkin>()!;
            SkinnedRenderer[] drawn = [];
            DetailLevel[] light = [];
            Wait(() =>
            {
                drawn = [.. skin.Visuals?.GetInChildren<SkinnedRenderer>(hidden: true) ?? []];
                light = [.. drawn.SelectMany(static part => part.Levels).Where(static level => level.LowFrom < level.From)];
                return light.Length > 1;
            });

            Assert.Equal(2, light.Length);
            foreach (var level in light)
            {
                var whole = drawn.Single(part => part.Levels.Contains(level));
                var full = whole.Mesh!;
                Assert.InRange(level.Mesh!.TriangleCount, full.TriangleCount * 0.3f, full.TriangleCount * 0.99f);
                Assert.InRange(Tail(level.Mesh), Tail(full) * 0.9f, Tail(full));
                var there = Spread(level.Mesh).Select(Cell).ToHashSet();
                var missing = Spread(full).Where(point => !IsNear(point, there)).ToArray();
                // Of lamps, grilles and trim a few fine strips may go.
                Assert.True(missing.Length <= (whole.Material == skin.Visuals!.Get<Tarvo_LightsController>()!.CarTexturesMat ? 1500 : 0),
                    $"{missing.Length} places are missing near {missing.ElementAtOrDefault(missing.Length / 2)}.");
            }
            skin.Object.Destroy();
        }

        static int Tail(Mesh mesh) => mesh.Positions.Where(corner => corner.Z < mesh.Bounds.Min.Z + 0.3f).Distinct().Count();
    }

    /// <summary>Cubes of two centimetres.</summary>
    private static (int X, int Y, int Z) Cell(Vector3 point) =>
        ((int)MathF.Floor(point.X * 50), (int)MathF.Floor(point.Y * 50), (int)MathF.Floor(point.Z * 50));

    private static bool IsNear(Vector3 point, HashSet<(int X, int Y, int Z)> cells)
    {
        var (x, y, z) = Cell(point);
        for (var i = 0; i < 27; i++)
            if (cells.Contains((x + i % 3 - 1, y + i / 3 % 3 - 1, z + i / 9 - 1))) return true;
        return false;
    }

    /// <summary>Points all over a mesh, no farther apart than a cell.</summary>
    private static IEnumerable<Vector3> Spread(Mesh mesh)
    {
        foreach (var corners in mesh.Triangles.SelectMany(static list => list.Chunk(3)))
        {
            var (a, b, c) = (mesh.Positions[corners[0]], mesh.Positions[corners[1]], mesh.Positions[corners[2]]);
            var steps = (int)(Math.Max(Vector3.Distance(a, b), Math.Max(Vector3.Distance(b, c), Vector3.Distance(c, a))) * 50) + 1;
            for (var u = 0; u <= steps; u++)
                for (var v = 0; v <= steps - u; v++) yield return a + (b - a) * u / steps + (c - a) * v / steps;
        }
    }

    [Fact]
    public void Of_builds_that_overlap_the_last_one_counts()
    {
        var car = CarSkin.Show(Car);
        var builds = new[] { 1, 2, 3 }.Select(hood =>
        {
            car.Choose(car.Look.With(TunningType.bHood, hood));
            return car.SetSkin(useAsync: true, redrawVinyls: true);
        }).ToArray();
        var end = DateTime.UtcNow.AddMinutes(5);
        while (!Array.TrueForAll(builds, static build => build.IsCompleted) && DateTime.UtcNow < end) Loop.Advance(0.02);
        Assert.All(builds, static build => Assert.True(build.IsCompletedSuccessfully));
        Loop.Advance(0.02);
        Assert.Single(Scenes.Active.Roots.Concat(car.Transform.Children.Select(static child => child.Object)),
            static thing => thing.Name.EndsWith("_Visuals", StringComparison.Ordinal));
        // Place 4 is the bonnet's.
        var worn = car.TuningContainer!.Object.Find("_Hood_")!.GetInChildren<MeshRenderer>().Select(static drawn => drawn.Mesh);
        Assert.Equal([3], Enumerable.Range(0, 4)
            .Where(part => AssetsLoader.LoadAsset<TuningPart>(car.CarConfig.TuningPartsPaths![4][part])!.PaintableMeshes.Any(worn.Contains)));
    }

    [Fact]
    public void A_strangers_car_is_a_plain_shape_until_somebody_is_near()
    {
        var driving = StartCam.Create();
        driving.Object.Transform.Position = new Vector3(0, 3, 500);
        var thing = new SceneObject("Stranger");
        thing.Add<StrangersCar>();
        var controller = BareCar.Build(thing, new CarMeasures());
        var skin = thing.Add<CarSkin>();
        skin.InitBase(controller);
        skin.CreatePlaceholderMesh();
        Assert.True(controller.Init(useAsync: false).IsCompletedSuccessfully);
        var ready = skin.Init(useAsync: true, thing.Get<StrangersCar>()!.Destroyed);
        Wait(() => ready.IsCompleted);
        for (var i = 0; i < 100; i++) Loop.Advance(0.05);
        Assert.Equal((false, null), (skin.IsInitialize, skin.Visuals));
        var shape = thing.Find("Placeholder")!.Get<MeshRenderer>()!;
        Assert.True(shape.Enabled);

        skin.DisableAllRenderers();
        driving.Object.Transform.Position = new Vector3(0, 3, 20);
        Wait(() => skin.IsInitialize);
        Assert.Equal((Car, false, 0), (skin.CarName, shape.Enabled, Shown()));
        skin.EnableAllRenderers();
        Assert.Equal<Transform?>(skin.Wheels, controller.wheelTransforms);

        // At low quality only its plain twin is left, and the whole car can still be hidden.
        skin.SetCarQuality(isHighQuality: false, ignoreQualityControl: false);
        Assert.Equal(4, Shown());
        skin.DisableAllRenderers();
        skin.SetCarQuality(isHighQuality: true, ignoreQualityControl: false);
        Assert.Equal(0, Shown());

        int Shown() => skin.Visuals!.GetInChildren<MeshRenderer>().Concat(skin.Wheels[0].Parent!.Object.GetInChildren<MeshRenderer>())
            .Count(static drawn => drawn.Enabled && drawn.Shadows != Shadows.Only && drawn.Object.GetInParents<CarVFX>() is null);
    }

    [Fact]
    public void The_players_car_comes_back_with_the_light_that_he_picked()
    {
        Store.Main.Set("LightColor_Id7", "00FF00");
        var thing = new SceneObject("Own");
        var room = thing.Add<StrangersCar>(static car => car.IsMine = true);
        var controller = BareCar.Build(thing, new CarMeasures());
        var skin = thing.Add<CarSkin>();
        skin.InitBase(controller);
        Assert.True(controller.Init(useAsync: false).IsCompletedSuccessfully);
        Assert.True(skin.Init(useAsync: false, room.Destroyed).IsCompletedSuccessfully);
        var green = new Color(0, 1, 0);
        Assert.Equal((green, green), (skin.LightColor, skin.Lamps!.GetColor("_BeamColor")));

        // Another body has lamps of its own.
        Assert.True(skin.SetSkin(useAsync: false, redrawVinyls: false).IsCompletedSuccessfully);
        Assert.Equal(green, skin.Lamps!.GetColor("_BeamColor"));
    }

    [Fact]
    public void Whoever_is_lent_a_car_drives_the_same_one()
    {
        Assert.Equal(Lend("HALVREN_PIM"), Lend("BRANNOCK_DROVER"));

        static object Lend(string owned)
        {
            var thing = new SceneObject("Lent");
            thing.Add<StrangersCar>(car => (car.IsMine, car.CarName) = (true, owned));
            var controller = DrivenCar.BuildChassis(thing, CarSpawner.ReadCarConfig(owned)!);
            var skin = thing.Add<CarSkin>();
            skin.InitBase(controller);
            Assert.True(controller.Init(useAsync: false).IsCompletedSuccessfully);
            Assert.True(skin.InitSkillTest("tokari_sarn_7").IsCompletedSuccessfully);
            return (controller.CenterOfMass, controller.Outline, thing.FirstInChildren<Tarvo_HoodCamera>()!.Transform.LocalPosition,
                controller.fakeEngineInertia, controller.fakeRpmDropRatio);
        }
    }

    private sealed class StrangersCar : Component, IRoomCar
    {
        public Tarvo_CarControllerV3 Controller => Object.Get<Tarvo_CarControllerV3>()!;
        public RoomPlayer? Owner => null;
        public ICarBot? Bot => null;
        /// <summary>The car's own id, and its model.</summary>
        public IReadOnlyList<string> InstantiationData => ["7", CarName];
        public bool IsInitialized => true;
        public float UntouchableTime => 0;
        public CarVFX? CarVFX => Object.Get<CarSkin>()?.CarVFX;
        public CarUIController CarUI => field ??= CarUIController.Create(Object);
        public bool HasView => true;
        public bool IsMine { get; set; }
        public bool IsSceneView => false;
        public bool IsHighQuality => true;
        public string CarName { get; set; } = Car;
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 1)]
    [InlineData(1, 0)]
    public void However_a_car_is_set_up_it_stands_on_its_tyres(float front, float rear)
    {
        var look = CarLook.Stock(Car);
        look = look with
        {
            Front = look.Front with { Height = front, Stance = look.Front.Stance with { Height = front } },
            Rear = look.Rear with { Stance = look.Rear.Stance with { Height = rear } },
        };
        var shown = CarSkin.Show(look);
        Assert.All(Enumerable.Range(0, 4), i => Assert.Equal(Radius(shown, i), shown.Wheels[i].Position.Y, 0.01f));

        var ground = new SceneObject("Ground");
        ground.Add<BoxCollider>(box => (box.Size, box.Center, box.Surface) = (new Vector3(200, 1, 200), new Vector3(0, -0.5f, 0), Surface.Named("Asphalt")));
        var driven = DrivenCar.Build(look, new Vector3(20, 0.2f, 0));
        for (var i = 0; i < 200; i++) Loop.Advance(0.02);
        var skin = driven.Object.Get<CarSkin>()!;
        Assert.All(Enumerable.Range(0, 4), i => Assert.Equal(Radius(skin, i), skin.Wheels[i].Position.Y, 0.03f));
        // The body of the driven car, on its springs, is as high as that of the shown one.
        Assert.Equal(shown.Visuals!.Transform.PointToWorld(Vector3.Zero).Y, driven.Transform.Position.Y, 0.04f);

        static float Radius(CarSkin skin, int wheel) =>
            skin.CarConfig.wheels[wheel]!.position.y * skin.Wheels[wheel].LocalScale.Y / skin.CarConfig.wheels[wheel]!.scale.y;
    }

    private static void Wait(Func<bool> done)
    {
        for (var end = DateTime.UtcNow.AddMinutes(5); !done() && DateTime.UtcNow < end;) Loop.Advance(0.05);
        Assert.True(done());
    }
}
