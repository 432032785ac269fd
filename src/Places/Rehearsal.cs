using Orvo.Engine.Input;
using Orvo.Game.Garage;
using Orvo.Game.Shell;
using Orvo.Places.Halls;
using Orvo.Workshop.Carmaking;
using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Roads;
using Orvo.Workshop.Peoplemaking;

namespace Orvo.Places;

/// <summary>
/// What the copy of the game behind <see cref="Backstage"/> plays:
/// it looks at the garage, makes and drives the places of --places, then makes all cars and people.
/// </summary>
[Scene("Rehearsal", Furniture.None)]
public static class Rehearsal
{
    public static void Build()
    {
        var stagehand = new SceneObject("Stagehand");
        stagehand.Survive();
        stagehand.Add<Stagehand>();
    }

    private sealed class Stagehand : Component
    {
        private const int FramesOfStanding = 3;
        private const int FramesOfDriving = 50;
        /// <summary>Metres of road from one look to the next.</summary>
        private const float Step = 110;

        protected override void OnStart()
        {
            // The game that started this copy holds the other end of its input. When that closes, nobody needs the copy any more.
            new Thread(static () =>
            {
                while (Console.In.Read() >= 0)
                {
                }
                App.Leave(0);
            })
            { IsBackground = true }.Start();
            StartRoutine(Work());
        }

        private IEnumerator Work()
        {
            try
            {
                // The garage is first, because the player comes there within seconds.
                foreach (var _ in OldGarage.Room(new SceneObject("Stage").Transform))
                {
                }
                for (var i = 0; i < FramesOfStanding; i++) yield return null;
                GarageReferences.Instance!.Open(isShowRoom: true);
                for (var i = 0; i < FramesOfStanding; i++) yield return null;
                PeopleWorkshop.MakeAll(onlyStock: true);
                foreach (var place in DriveOptions.Places.Value.Split(','))
                {
                    MapWorkshop.Get(place);
                    Backstage.Tell(MapOf(place));
                    Scenes.Load(place);
                    yield return Drive();
                    yield return Look(place);
                    Backstage.Tell(place);
                    // Prepares what was not seen on this drive, such as a flash that lights up everything. Nobody has to wait for that.
                    Warmup.Begin(SceneLoader.Draws, place);
                    while (Warmup.IsUnderWay) yield return null;
                }
                // The next start shows the player's own car at the road, which has to be drawn once, too.
                Clear();
                StartMainMenu.Road();
                for (var i = 0; i < FramesOfDriving; i++) yield return null;
                Clear();
                CarWorkshop.MakeAll(atOnce: 2);
                PeopleWorkshop.MakeAll();
                Backstage.TellEnd();
            }
            finally
            {
                // Whatever went wrong, the game itself will do the rest.
                App.Quit();
            }
        }

        private static void Clear()
        {
            foreach (var thing in Scenes.Active.Roots.ToArray()) thing.Destroy();
        }

        /// <summary>Full gas, nitro and then the brake bring smoke, marks, flames and lamps into the picture.</summary>
        private static IEnumerator Drive()
        {
            Key[] gasAndNitro = [Key.W, Key.F];
            foreach (var key in gasAndNitro) Devices.Feed(key, true);
            for (var i = 0; i < FramesOfDriving; i++) yield return null;
            foreach (var key in gasAndNitro) Devices.Feed(key, false);
            Devices.Feed(Key.S, true);
            for (var i = 0; i < FramesOfDriving / 3; i++) yield return null;
            Devices.Feed(Key.S, false);
        }

        /// <summary>All that stands along the roads, from where a driver sees it.</summary>
        private static IEnumerator Look(string map)
        {
            foreach (var other in Scenes.All<Camera>()) other.Enabled = false;
            var eye = new SceneObject("Eye").Add<Camera>(camera => (camera.FieldOfView, camera.Far) = (60, 1500)).Transform;
            foreach (var road in new RoadNet(MapWorkshop.Design(map).Roads).Roads)
                for (var away = 0f; away < road.Length; away += Step)
                {
                    eye.Position = road.At(away).Place + Vector3.UnitY * 2.3f;
                    eye.LookAt(road.At(away + 14).Place + Vector3.UnitY);
                    yield return null;
                }
        }
    }

    /// <summary>What <see cref="Backstage"/> is told once a place's map is made. The place's own name follows when its roads have been driven, too.</summary>
    internal static string MapOf(string place) => "Map of " + place;
}
