using Orvo.Engine.Physics;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Games.Castles;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;
using Orvo.Places;
using Orvo.Places.Roads;
using Orvo.Workshop.Coursemaking;

namespace Orvo.Lab;

/// <summary>The best moment of a party mode: --moment crown, bomb or hunt in the arena, hoop on a course of the skills test, castles on the beach.</summary>
[Scene("PartyMoments", Furniture.None)]
public static class PartyMoments
{
    public static void Build()
    {
        if (LabOptions.Moment == "hoop")
        {
            BuildCourse();
            return;
        }
        if (LabOptions.Moment == "castles")
        {
            BuildCastles();
            return;
        }
        var map = MapScene.Build("ArenaStadium");
        LabPicture.WithoutDrivingCamera();
        LabPicture.WithEffects(new Effects());
        PartyTemplates.Register();
        new SceneObject("Director").Add<Director>(director => director.Map = map);
    }

    /// <summary>Castles of all heights as a driver sees them from his own one, and a heap from which sand flies to a car.</summary>
    private static void BuildCastles()
    {
        MapScene.Build("Beach");
        LabPicture.WithoutDrivingCamera();
        LabPicture.WithEffects(new Effects());
        foreach (var (x, z, level, look) in (ReadOnlySpan<(float, float, int, string)>)[(-26, 100, 0, "Red"), (-9, 100, 1, "Blue"), (9, 100, 2, "Red"), (28, 100, 4, "Blue"), (15, 38, 1, "Red")])
        {
            var thing = new SceneObject("Castle");
            thing.Transform.Position = Ground(x, z);
            Castle.Make(thing, "Castle" + look, Color.Hex(look == "Red" ? "#FF4B5C" : "#3D8BFF")).Show(level, isSafe: look == "Red" && level > 0);
        }
        var car = CarSkin.Show(CarList.All[4].Id);
        car.Transform.SetPose(Ground(-3, 12) + 0.3f * Vector3.UnitY, Maths.FromAngles(0, 30, 0));
        var heap = new SceneObject("Heap");
        heap.Transform.Position = Ground(6, 16);
        heap.Add<Digger>(digger => digger.Car = car.Transform);
        var camera = new SceneObject("Camera").Add<Camera>(static camera => (camera.FieldOfView, camera.Far) = (52, 1500));
        camera.Transform.Position = Ground(0, 0) + 3.2f * Vector3.UnitY;
        camera.Transform.LookAt(Ground(0, 100) + 3 * Vector3.UnitY);
    }

    private static Vector3 Ground(float x, float z) =>
        PhysicsWorld.Ray(new Vector3(x, 60, z), -Vector3.UnitY, 100, out var hit) ? hit.Point : new Vector3(x, 0, z);

    /// <summary>Throws one load after the other.</summary>
    private sealed class Digger : Component
    {
        public Transform Car { get; set; } = null!;

        protected override void OnStart() => StartRoutine(Dig());

        private IEnumerator Dig()
        {
            while (true)
            {
                SandFlight.Show(Transform, Car);
                yield return Wait.Seconds(SandFlight.Seconds / 2);
            }
        }
    }

    private static void BuildCourse()
    {
        const int Course = 3;
        MapScene.Build(CourseWorkshop.Map);
        CourseScene.Register();
        Template.Create(CourseWorkshop.Courses[Course]);
        LabPicture.WithoutDrivingCamera();
        LabPicture.WithEffects(new Effects());
        Fly(CourseWorkshop.Get(CourseWorkshop.Courses[Course]));
    }

    /// <summary>A car in the middle of the longest jump.</summary>
    private static void Fly(CourseModel course)
    {
        // Where two cuts lie 40 metres apart or more, nobody jumps: the course goes on somewhere else.
        var (from, to) = course.Way.Zip(course.Way.Skip(1)).Where(static cut => Vector3.Distance(cut.First.Place, cut.Second.Place) < 40)
            .MaxBy(static cut => Vector3.Distance(cut.First.Place, cut.Second.Place));
        var ahead = Vector3.Normalize((to.Place - from.Place) with { Y = 0 });
        var (halfGap, slope) = (Vector3.Distance(from.Place, to.Place) / 2, MathF.Asin(from.Forward.Y));
        var speed = course.Line.Where(static point => point.Exact).MinBy(point => Vector3.Distance(point.Place, from.Place)).Speed;
        var seconds = halfGap / (speed * MathF.Cos(slope));
        // 4.9 is half of gravity.
        var place = from.Place + ahead * halfGap + Vector3.UnitY * (halfGap * MathF.Tan(slope) - 4.9f * seconds * seconds);
        CarSkin.Show(CarList.All[4].Id).Transform.SetPose(place, Maths.LookRotation(ahead));
        var camera = new SceneObject("Camera").Add<Camera>(static camera => (camera.FieldOfView, camera.Far) = (52, 1500));
        camera.Transform.Position = place + ahead * 13 + Vector3.Cross(Vector3.UnitY, ahead) * 5 + Vector3.UnitY * 0.6f;
        camera.Transform.LookAt(place + Vector3.UnitY * 1.4f);
    }

    /// <summary>Sets the cars up for the crown, the bomb or the hunt, and the camera before them.</summary>
    private sealed class Director : Component
    {
        // The first car is the one that all others are after.
        private static readonly (float X, float Z, float Turn)[] Cars =
            [(0, 0, 8), (-3.4f, -8, 2), (2.6f, -10, 5), (7, -7, -6), (-7.5f, -13, 9), (0.5f, -18, 1)];

        private Vector3 middle;

        public MatchMap Map { get; set; } = null!;

        protected override void OnStart()
        {
            var moment = LabOptions.Moment.Value;
            // Every mode's data has the places of all party modes.
            var places = Map.gameModesData[(int)Contract.GameType.Hunt];
            var wellPlace = places.gearsSpawnPoint!.Position;
            middle = moment == "hunt" ? wellPlace + new Vector3(-1, 0, 8) : places.crownSpawnsParent!.Children[0].Position;
            for (var i = 0; i < Cars.Length; i++)
            {
                var car = CarSkin.Show(CarList.All[(i * 5 + 4) % CarList.All.Count].Id);
                car.Transform.SetPose(At(Cars[i].X, Cars[i].Z), Maths.FromAngles(0, Cars[i].Turn, 0));
                var sign = (moment, i) switch { ("crown", 0) => "CrownOnRoof", ("bomb", 0) => "BombOnRoof", ("hunt", 1) => "HunterOnRoof", _ => null };
                if (moment == "hunt" && (i == 0 || i == 3)) GearHoard.Show(car.Object, car.CarConfig.triggerTRS.scale.y, i == 0 ? 10 : 3);
                if (sign is not null)
                    Template.Create(sign, car.Object)!.Transform.LocalPosition = new Vector3(0, car.CarConfig.triggerTRS.scale.y + 0.35f, 0);
            }
            if (moment == "bomb")
                foreach (var (x, z, height) in ((float, float, float)[])[(-7, -9, 21), (12, -20, 20), (4.5f, 0.5f, 37)])
                    Template.Create("Game/Bombardment")!.Transform.Position = At(x, z) + height * Vector3.UnitY;
            if (moment == "hunt") OpenWell(wellPlace);
            var camera = new SceneObject("Camera").Add<Camera>(static camera => (camera.FieldOfView, camera.Far) = (52, 1500));
            camera.Transform.Position = At(-3.6f, 6.4f) + 1.3f * Vector3.UnitY;
            camera.Transform.LookAt(At(1, -3) + 1.5f * Vector3.UnitY);
        }

        /// <summary>Gears fly out of the well, and out of the first car.</summary>
        private void OpenWell(Vector3 place)
        {
            var well = Template.Create<Well>("Well")!;
            well.Transform.Position = place;
            well.Open(() =>
            {
                for (var i = 0; i < 12; i++) Throw(well.Mouth);
            });
            for (var i = 0; i < 9; i++) Throw(At(0, 0));
        }

        private void Throw(Vector3 from)
        {
            var gear = Template.Create<BoosterGear>("NewBoosters/BoosterGear")!;
            gear.Throw(number: 1, from, At(Draw.Float(-1, 10), Draw.Float(-10, 4)), lowest: 4, highest: 7);
            gear.GearsOfHunter(false);
        }

        /// <summary>A place on the ground, so many metres from the middle.</summary>
        private Vector3 At(float x, float z)
        {
            var place = middle + new Vector3(x, 0, z);
            return PhysicsWorld.Ray(place + 4 * Vector3.UnitY, -Vector3.UnitY, 40, out var hit) ? hit.Point : place;
        }
    }
}
