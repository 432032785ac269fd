/*
 * Registers a template for each skills-test course, which builds the whole course below the root
 * it is given. Build first draws the landscape and makes it solid, then adds start places, zones,
 * rides, boosts, block walls and the net for falling cars. Two methods serve the rest: At makes a
 * placed object from a Rib, and Draw gives one its meshes. Build ends with the SkillTestSettings
 * on the root, through which CourseDriver finds the rides.
 */
using Orvo.Engine.Physics;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match.SkillsTests;
using Orvo.Workshop.Coursemaking;
using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Places.Roads;

/// <summary>Puts the courses of a skills test into their scene; each is a template that the match asks for by its number.</summary>
internal static class CourseScene
{
    public static void Register()
    {
        // The course is fetched inside the lambda, so this happens when a template is built and
        // not when it is registered.
        foreach (var name in CourseWorkshop.Courses) Template.Register(name, root => Build(root, CourseWorkshop.Get(name)));
    }

    private static void Build(SceneObject root, CourseModel course)
    {
        var place = MapWorkshop.Design(CourseWorkshop.Map);
        // While the players wait for each other they look at the course.
        StartCam.Instance?.StartCam0.Transform.SetPose(course.Eye, Maths.LookRotation(course.Target - course.Eye));
        // A time of day chosen in the options wins over the map's own, and sets both the sky and
        // its light.
        var time = DriveOptions.Time.Value ?? place.Time;
        MapScene.Draw(root, new MapLooks(course.Map, place.Reach, MapSkies.Of(place, time), MapSkies.Find(time)));
        MapScene.Carry(root, course.Map, MapScene.Harden(course.Map));
        // Starts and zones each get a parent of their own, because the settings are handed these
        // two parents and no lists.
        var starts = new SceneObject("Start places", root);
        for (var i = 0; i < course.Starts.Count; i++) At("Place " + i, course.Starts[i], starts);
        var zones = new SceneObject("Zones", root);
        foreach (var zone in course.Zones)
            At("Zone", zone.Place, zones).Add<SkillZoneParameters>(parameters =>
            {
                (parameters.fullNitro, parameters.changeOrientation, parameters.teleport) = (zone.Nitro, zone.Turns, zone.Teleports);
                parameters.idCarSpawn = zone.Car ?? SkillZoneParameters.NoCar;
            });
        // Keep this order: CourseDriver uses one index for course.Rides and for the CourseRide
        // components it collects below the root.
        foreach (var ride in course.Rides) AddRide(ride, root);
        // The trigger is 2 high and raised by 1, so it reaches from the way's surface up to 2
        // above it.
        foreach (var (middle, length, speed) in course.Boosts)
            At("Boost", middle, root).Add<BoxCollider>(pad =>
                (pad.IsTrigger, pad.Size, pad.Center) = (true, new Vector3(middle.Width, 2, length), Vector3.UnitY))
                .Object.Add<BoostPad>(pad => pad.Speed = speed);
        foreach (var wall in course.Walls) Stack(wall, root);
        Catch(course, root);
        root.Add<SkillTestSettings>(settings => (settings.skillZoneParent, settings.playerSpawnsParent) = (zones.Transform, starts.Transform));
    }

    /// <summary>Whoever falls is caught below the lowest part of the way.</summary>
    private static void Catch(CourseModel course, SceneObject root)
    {
        const float Below = 7, Deep = 60, Beyond = 700;
        // Min throws on an empty line, so a course needs at least one point.
        var lowest = course.Line.Min(static point => point.Place.Y);
        var net = new SceneObject("Fail zone", root);
        // Half the depth is taken off so that the top lies exactly 7 below the lowest point: with
        // that at 3, the net reaches from -4 down to -64.
        net.Transform.Position = new Vector3(0, lowest - Below - Deep / 2, 0);
        net.Add<BoxCollider>(static zone => (zone.IsTrigger, zone.Size) = (true, new Vector3(Beyond * 2, Deep, Beyond * 2)));
        net.Add<TeleportationZone>();
    }

    /// <summary>Adds a thing that moves: a ferry, or something that hits cars.</summary>
    private static void AddRide(RidePlan plan, SceneObject root)
    {
        var ride = new SceneObject(plan.Kind.ToString(), root);
        var width = plan.From.Width;
        Draw(ride, CourseProps.Ride(plan));
        var surface = Surface.Named(plan.Kind == RideKind.Ferry ? "Asphalt" : "Barrier");
        switch (plan.Kind)
        {
            case RideKind.Ferry:
                // The deck's top is level with the ride's origin. The sides begin where the deck
                // ends and rise 0.5 above it.
                Box(new Vector3(0, -0.5f, 0), new Vector3(width, 1, CourseBuilder.FerryLength));
                foreach (var side in new[] { -1, 1 })
                    Box(new Vector3(side * (width / 2 + 0.2f), 0, 0), new Vector3(0.4f, 1, CourseBuilder.FerryLength));
                break;
            case RideKind.Pusher: Box(new Vector3(0, CourseProps.PusherSize.Y / 2, 0), CourseProps.PusherSize); break;
            case RideKind.Spinner:
                Box(new Vector3(0, CourseProps.BeamHeight, 0), CourseProps.BeamSize);
                Box(new Vector3(0, 1, 0), new Vector3(1.8f, 2, 1.8f));
                break;
            default:
                // The origin is the point from which the ball hangs, so its collider sits a rope's
                // length lower. Any kind without a case of its own ends up here.
                ride.Add<SphereCollider>(ball =>
                    (ball.Radius, ball.Center, ball.Surface) = (CourseProps.BallRadius, new Vector3(0, -RidePlan.BallRope, 0), surface));
                break;
        }
        ride.Add<Body>(static body => body.Kinematic = true);
        // CourseDriver asks the same plan.At where a ride will be, so its forecasts hold only
        // while the ride moves by this function.
        ride.Add<CourseRide>(moving => moving.Way = plan.At);

        void Box(Vector3 center, Vector3 size) => ride.Add<BoxCollider>(box => (box.Center, box.Size, box.Surface) = (center, size, surface));
    }

    /// <summary>Light blocks, one row upon the other, to be driven through.</summary>
    private static void Stack(Rib wall, SceneObject root)
    {
        const int Rows = 3;
        const float Weight = 9;
        // Each block takes 4 percent more than its size, which leaves gaps, and a rest too narrow
        // for a block stays empty: 6 metres with blocks of 1 metre give 5 columns.
        var columns = (int)(wall.Width / (CourseProps.BlockSize * 1.04f));
        for (var row = 0; row < Rows; row++)
            for (var column = 0; column < columns - row; column++)
            {
                // Centres each row, which has one block fewer than the row below. With 5 columns,
                // row 1 has 4 blocks at -1.5 to 1.5 steps, each above a gap of row 0.
                var aside = (column - (columns - row - 1) / 2f) * CourseProps.BlockSize * 1.04f;
                var block = At("Block", wall with { Place = wall.At(aside, CourseProps.BlockSize * (row + 0.5f) + 0.02f) }, root);
                Draw(block, CourseProps.Block(row * 2 + column));
                block.Add<BoxCollider>(static box => (box.Size, box.Surface) = (new Vector3(CourseProps.BlockSize), Surface.Named("Barrier")));
                block.Add<Body>(static body => body.Mass = Weight);
            }
    }

    private static SceneObject At(string name, Rib place, SceneObject parent)
    {
        var thing = new SceneObject(name, parent);
        thing.Transform.SetPose(place.Place, place.Turn);
        return thing;
    }

    private static void Draw(SceneObject thing, Clay clay)
    {
        foreach (var (material, mesh) in clay.Parts)
        {
            // Tangents hold the light that falls on each corner. It is all of the sun's, as nothing is high enough to shade a course.
            mesh.Tangents = new Vector4[mesh.Positions.Length];
            Array.Fill(mesh.Tangents, Vector4.UnitX);
            new SceneObject(material, thing).Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material) = (mesh, MapMaterials.Find(material)));
        }
    }
}
