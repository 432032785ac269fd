using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Props;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using Orvo.Workshop;
using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Lands;
using Orvo.Workshop.Mapmaking.Matches;
using Orvo.Workshop.Mapmaking.Props;
using Orvo.Workshop.Mapmaking.Roads;
using Orvo.Workshop.Mapmaking.Sights;
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Places.Roads;

/// <summary>Puts a finished map into a scene.</summary>
internal static class MapScene
{
    /// <summary>The distance from which the simpler mesh is drawn, and the one from which nothing is drawn.</summary>
    private static (float Simple, float End) RangeOf(Sight sight) => sight switch
    {
        Sight.Cliff => (130, float.MaxValue),
        Sight.Road => (70, float.MaxValue),
        Sight.Building => (130, float.MaxValue),
        Sight.Dressing => (55, 500),
        Sight.Small or Sight.Lush => (float.MaxValue, 100),
        Sight.Forest => (45, float.MaxValue),
        Sight.Mirror => (float.MaxValue, 80),
        _ => (float.MaxValue, float.MaxValue),
    };

    /// <summary>The distance from which a tree of a wood is hardly more than a point.</summary>
    private const float Distant = 120;

    /// <summary>Metres from which waves are heard.</summary>
    private const float AudibleWaves = 90;

    /// <summary>How far below the ground the mirror images of low signs begin.</summary>
    private const float MirrorDepth = 6;

    /// <summary>How far a map is seen at the shortest and at the longest view distance. Short ones draw its haze nearer.</summary>
    private const float NearSight = 800, FarSight = 1650;

    /// <summary>A map that is ready to be put into a scene.</summary>
    internal sealed record Parts(string Name, MapDesign Design, MapModel Map, SkyLook Sky, MapLooks Looks, SolidMesh[] Ground);

    /// <summary>Reads and prepares all that can be made ready on another thread, while another scene is shown.</summary>
    public static Parts Gather(string name)
    {
        var design = MapWorkshop.Design(name);
        var map = MapWorkshop.Get(name);
        var hour = MapSkies.Find(DriveOptions.Time.Value ?? design.Time);
        var look = MapSkies.Of(design, MapSkies.Times[hour]);
        var ground = Task.Run(() => Harden(map));
        return new Parts(name, design, map, look, new MapLooks(map, design.Reach, look, hour), ground.GetAwaiter().GetResult());
    }

    public static MatchMap Build(string name) => Build(Gather(name));

    public static MatchMap Build(Parts parts)
    {
        var (name, design, map, look, looks, ground) = parts;
        new SceneObject("Sky").Add<Sky>(sky => sky.Look = look);
        Material.Global.Set("_LampColor", look.LampColor).Set("_Sides", look.LampSides);
        var root = new SceneObject("Map");
        root.Add<CustomRenderDistances>(range => (range.MinClipDistance, range.MaxClipDistance) = (NearSight, FarSight));
        Draw(root, looks);
        Carry(root, map, ground);
        root.Add<StuckCarRescue>();
        foreach (var area in design.Land.Areas)
            if (area.Kind == "puddle") Wet(root, area);
        var (heights, isWet) = (map.Heights, design.Land.Numbers.ContainsKey("rain"));
        var litter = root.Add<Litter>(litter =>
        {
            (litter.Colors, litter.IsWet) = (isWet ? Litter.Petals : design.Stadium is not null ? Litter.Confetti : design.Land.Kind == "canyon" ? Litter.Earth : Litter.Leaves, isWet);
            litter.SnowFrom = design.IsSnowy ? float.MinValue : design.Land.Number("snow line", float.MaxValue);
            litter.IsCovered = place => heights.At(place.X, place.Z) > place.Y + 3;
        });
        foreach (var stand in map.Props) Loosen(root, stand, litter);
        Breakables.AddTo(root, map.Props, looks, litter);
        Probes.Add("knocked", static () => Scenes.All<CollisionHandler>().Count(static thing => thing.IsReturning));
        if (map.Hills.Side > 0) root.Add<ShownHills>(shown => shown.Hills = new Hills(map.Hills.Tops, map.Hills.Side, ShadeGrid.Spacing));
        var shining = map.Lamps.Where(lamp => lamp.Range > MapLamp.Window && (look.Night > 0 || lamp.IsAlwaysOn)).ToArray();
        if (shining.Length > 0) root.Add<LampsOnCars>(lamps => (lamps.Lamps, lamps.Look) = (shining, look));
        var vents = map.Props.Where(stand => stand.Kind == "steam vent").Select(stand => stand.Place + Vector3.UnitY * (PropShop.VentHeight * stand.Size))
            .ToArray();
        if (vents.Length > 0) root.Add<Steam>(steam => steam.Vents = vents);
        if (design.Stadium is { } stadium)
        {
            root.Add<Cheering>();
            root.Add<StadiumLights>(lights => lights.Design = stadium);
        }
        var stops = map.Props.Where(stand => stand.Kind == CableRide.Stop).Select(stand => stand.Place + Vector3.UnitY * stand.Size).ToArray();
        if (stops.Length > 0) new SceneObject("Cable car", root).Add<CableRide>(ride => ride.Stops = stops);
        CrossingLights.AddTo(root, map.Props);
        var portals = map.Props.Where(stand => stand.Kind == RailwayTrain.Portal).Select(stand => stand.Place).ToArray();
        if (portals.Length > 0) new SceneObject("Train", root).Add<RailwayTrain>(train => train.Portals = portals);
        root.Add<StreetMirror>();
        if (design.IsSnowy)
        {
            root.Add<SnowyRoads>();
            root.Add<Snowfall>();
        }
        root.Add<Wake>(wake => (wake.IsWet, wake.Color, wake.Strength, wake.Rise) = isWet ? (true, Color.Hex("#A8B4D8"), 0.11f, 2.6f)
            : design.IsSnowy ? (false, Color.Hex("#EEF3FA"), 0.15f, 0.9f)
            : design.Land.Kind == "canyon" ? (false, Color.Hex("#E8B98A"), 0.26f, 1)
            : HasGround("beach") ? (false, Color.Hex("#70502E"), 1, 1.6f)
            : HasGround("clay") ? (false, Color.Hex("#FFF6E2"), 0.36f, 1.2f)
            : HasGround("apron") ? (false, Color.Hex("#F0E2C4"), 0.4f, 1) : (false, Color.Hex("#D8D2C6"), 0.15f, 0.8f));
        root.Add<AirStreaks>();
        if (isWet) root.Add<Drizzle>();
        if (OrvoSettings.Instance.ambienceOfMaps.GetValueOrDefault(name) is { } air)
            new SceneObject("Ambience", root).Add<SoundEmitter>(bed => (bed.Event, bed.PlaysWhenShown) = (air, true));
        Vector3[][] shores = [.. design.Land.Areas.Where(static area => area.Kind == "water").Select(static water =>
            water.Points.Select(point => new Vector3(point[0], water.Height, point[1])).ToArray())];
        if (shores.Length > 0)
        {
            var waves = new SceneObject("Waves", root) { Active = false };
            waves.Add<SoundEmitter>(static waves => (waves.Event, waves.PlaysWhenShown) = ("event:/Ambience/SeaShore", true));
            root.Add<MoveToClosestPoint>(shore => (shore.Moved, shore.Shores, shore.BoundsThreshold) = (waves, shores, AudibleWaves));
        }
        root.Add<FirstLook>(look => look.Reach = design.Reach);
        var shots = StartCam.Create().Object.Get<StartCam>()!;
        var view = design.Views.FirstOrDefault() ?? [0, 80, -200, 0, 0, 0];
        shots.AddShots(new Vector3(view[0], view[1], view[2]), new Vector3(view[3], view[4], view[5]));
        // These cameras stay this side of the boards, because people stand behind them.
        if (design.Stadium is not null) shots.orbitCam.Obstacles = shots.mainCamera.Obstacles = GameLayers.HidesCars;
        var veils = new Veils(map.Props);
        shots.IsVeiled = veils.AreBetween;
        root.Add<SeeThrough>(view => view.Veils = veils);
        var match = MatchSetter.Set(map.Plan, design.Reach, map.Heights);
        if (match.training is { } training) ReplayMaker.Load(name, training);
        match.SurfaceFile = MapWorkshop.PathOf(name, name + " surface", ".nav", typeof(PhysicsWorld), typeof(MatchMap));
        MadeThings.Use(match.SurfaceFile);
        match.IsLost = new MapRim(design, map.Hills).IsLost;
        match.IsTaken = root.Get<Breakables>()!.IsTaken;
        match.IsSnowy = design.IsSnowy;
        return match;

        bool HasGround(string kind) => design.Land.Areas.Any(area => area.Kind == kind);
    }

    internal static void Draw(SceneObject root, MapLooks looks)
    {
        var (lush, images) = (new List<SceneObject>(), new List<SceneObject>());
        foreach (var piece in looks.Pieces)
        {
            var (simple, end) = RangeOf(piece.Sight);
            // What has no simpler form is too fine to be seen from afar.
            if (piece is { Sight: Sight.Dressing, Far: null }) end = simple * 1.5f;
            var isSmall = piece.Sight is Sight.Dressing or Sight.Small or Sight.Lush;
            var thing = new SceneObject(piece.Sight + " " + piece.Material, root) { Layer = isSmall ? GameLayers.Dressing : 0 };
            if (piece.Sight == Sight.Lush) lush.Add(thing);
            if (piece.Sight == Sight.Image) images.Add(thing);
            thing.Add<MeshRenderer>(drawn =>
            {
                (drawn.Mesh, drawn.Material) = (piece.Mesh, looks[piece.Material]);
                drawn.Shadows = piece.Sight is Sight.Land or Sight.Cliff or Sight.Road or Sight.Small or Sight.Lush or Sight.Mirror or Sight.Image ? Shadows.Off : Shadows.On;
                drawn.ReceivesShadows = piece.Sight is not (Sight.Mirror or Sight.Image);
                // Cars throw shadows and neon onto what they stand on. They stand on none of these, though their boxes reach over the road.
                drawn.ReceivesProjections = piece.Sight is not (Sight.Cliff or Sight.Dressing or Sight.Small or Sight.Lush or Sight.Forest);
                // Firs, awnings and lanterns fade where they hide the player's car.
                drawn.GivesWay = piece.Sight is Sight.Dressing or Sight.Forest or Sight.Small;
                // Mirror images lie below the ground, but are seen on it.
                if (piece.Sight == Sight.Mirror) drawn.LocalBounds = new Bounds(piece.Mesh.Bounds.Min, piece.Mesh.Bounds.Max + Vector3.UnitY * MirrorDepth);
                var levels = new List<DetailLevel>();
                if (piece.Far is { } far && simple < float.MaxValue) levels.Add(new DetailLevel(simple, far));
                if (piece.Distant is { } distant) levels.Add(new DetailLevel(Distant, distant));
                if (end < float.MaxValue) levels.Add(new DetailLevel(end, null));
                drawn.Levels = [.. levels];
            });
        }
        // Plants are shown from high detail on, reflections already at the middle one.
        if (lush.Count > 0) root.Add<FineThings>(plants => plants.Things = lush);
        if (images.Count > 0) root.Add<FineThings>(reflections => (reflections.Things, reflections.From) = (images, 1));
    }

    /// <summary>Cones and the like are bodies of their own; a few things move by themselves.</summary>
    private static void Loosen(SceneObject root, PropStand stand, Litter litter)
    {
        var prop = stand.Prop;
        if (prop.AddMovingParts is { } addTo)
        {
            var moving = new SceneObject(stand.Kind, root);
            moving.Transform.SetLocalPose(stand.Place, Maths.FromAngles(0, stand.Turn, 0));
            addTo(moving);
        }
        if (prop.Weight == 0 || prop.Solid is not { } size) return;
        var thing = new SceneObject(stand.Kind, root);
        thing.Transform.SetLocalPose(stand.Place, Maths.FromAngles(0, stand.Turn, 0));
        thing.Transform.LocalScale = new Vector3(stand.Size);
        var (material, mesh) = prop.Near[0];
        thing.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material, drawn.Levels) = (mesh, MapMaterials.Find(material), [new DetailLevel(140, null)]));
        thing.Add<BoxCollider>(box => (box.Size, box.Center, box.Surface) = (size, new Vector3(0, size.Y / 2 + 0.01f, 0), Surface.Named(prop.Surface)));
        thing.Add<Body>(body => (body.Mass, body.CenterOfMass) = (prop.Weight, new Vector3(0, size.Y * 0.25f, 0)));
        litter.LieAround(thing.Add<CollisionHandler>(static hit => (hit.ResetOnLowVelocity, hit.CrashSound) = (true, false)));
        thing.Add<Splinters>(made => made.Material = prop.Surface);
        thing.Add<Tumbler>();
    }

    /// <summary>Adds a puddle. Tyres that roll through it stay wet for a while.</summary>
    private static void Wet(SceneObject root, AreaDesign puddle)
    {
        const float Deep = 0.8f;
        var (low, high) = Areas.Reach(puddle.Points);
        var (middle, size) = ((low + high) / 2, high - low);
        var water = new SceneObject("Puddle", root) { Layer = GameLayers.WetZone };
        water.Transform.LocalPosition = new Vector3(middle.X, puddle.Height, middle.Y);
        water.Add<BoxCollider>(wet => (wet.IsTrigger, wet.Size) = (true, new Vector3(size.X, Deep, size.Y)));
    }

    /// <summary>Makes the ground of a map ready to be driven on, a mesh for each of its solids.</summary>
    internal static SolidMesh[] Harden(MapModel map) =>
        [.. map.Solids.AsParallel().AsOrdered().Select(static solid => new SolidMesh(new Mesh { Positions = solid.Corners, Triangles = [solid.Triangles] }))];

    /// <summary>Adds what cars drive on and bump into.</summary>
    /// <param name="ground">What <see cref="Harden"/> has made of the map.</param>
    internal static void Carry(SceneObject root, MapModel map, SolidMesh[] ground)
    {
        // Set before anything is made of these surfaces: a solid thing keeps the friction that it begins with.
        foreach (var name in (ReadOnlySpan<string>)["Barrier", Roadside.RailEnd]) Surface.Named(name).Friction = BareCar.Smooth;
        Surface.Named(Roadside.RailEnd).Deflects = true;
        foreach (var (solid, mesh) in map.Solids.Zip(ground))
            new SceneObject("Solid " + solid.Surface, root).Add<MeshCollider>(ground => (ground.Solid, ground.Surface) = (mesh, Surface.Named(solid.Surface)));
        foreach (var box in map.Boxes)
        {
            var thing = new SceneObject("Box " + box.Surface, root);
            thing.Transform.SetLocalPose(box.Center, Maths.FromAngles(0, box.Turn, 0));
            thing.Add<BoxCollider>(wall => (wall.Size, wall.Surface) = (box.Size, Surface.Named(box.Surface)));
        }
    }
}
