/*
 * Checks how the words of designers become places and things on a map, and which messages their
 * mistakes bring. Tests of places ask a PlaceFinder that Finder makes on a loaded scene. Tests of
 * things mostly call Write first, which points MapWorld.Folder to a temporary folder with
 * places.json and posts.json, and then check the map or drive on it. Post and RacePost are the
 * sample kinds, and the Sign that they build lets a test find them in the scene. The folder and
 * RoomClient.Current are shared by all tests, so Dispose sets them back.
 */
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Games.Football;
using Orvo.Game.Match;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Match.Routes;
using Orvo.Online.Rooms;
using Orvo.Places.Roads;
using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Roads;

namespace Orvo.Tests.Workshop.Places;

/// <summary>What designers put onto maps, with a bundle of posts for a sample.</summary>
public sealed class MapWorldTests : WholeGame
{
    /// <summary>
    /// Remembered before a test can call Write, so that Dispose can tell a temporary folder from
    /// the usual one.
    /// </summary>
    private readonly string usual = MapWorld.Folder;

    public override void Dispose()
    {
        // Deletes only a folder that Write has made, never the usual one, and does so before the
        // path to it is overwritten below.
        if (MapWorld.Folder != usual) Directory.Delete(MapWorld.Folder, recursive: true);
        MapWorld.Folder = usual;
        RoomClient.Current.LeaveRoom();
        RoomClient.Current.Offline = false;
        base.Dispose();
    }

    [Fact]
    public void A_place_is_found_by_what_a_designer_calls_it()
    {
        // The second name stands in its own description, so looking it up must end at the landmark
        // and not go round in a circle.
        var finder = Finder("Detroit", new() { ["Old quay"] = "Riverside@480, turn 180", ["drift lot"] = "drift lot, 10 ahead" });
        // Heading 0 looks along z and 90 along x. First & Main lies at z 60 and looks to 90, so 3
        // right of it is z 57. Turned by 180 it looks to 270, and then 3 left is z 57 too.
        foreach (var (words, x, y, z, heading) in new[]
        {
            ("Main & First", 0f, 0.5f, 60f, 180f),
            ("First & Main, 100 ahead, 3 right", 100, 0.5f, 57, 90),
            ("First & Main, 100 ahead, turn 180, 3 left", 100, 0.5f, 57, 270),
            ("First & Main, turn 90, 30 ahead", 0, 0.5f, 30, 180),
            // Coordinates lead to the height of what is there, from which one can go up, or down onto the water.
            ("0 -194", 0, 8.4f, -194, 180),
            ("-150 -20, 5 right, 2 up", -145, 2.5f, -20, 0),
            ("300 -250, afloat", 300, -2.4f, -250, 0),
            // This name leads to the landmark that is called the same.
            ("drift lot", 140, 0.4f, -406, 0),
            ("wheel, turn -135, 20 ahead", -150, 0.5f, -14, 0),
            ("FUEL 24H, 16 ahead", -435, 0.5f, -504, 180),
        })
        {
            var place = Assert.Single(finder.Find(words));
            Assert.True(Vector3.Distance(place.position, new Vector3(x, y, z)) < 1, $"\"{words}\" lies at {(Vector3)place.position}.");
            // Compares by the difference of angles, so that 359 and 1 are 2 degrees apart and not
            // 358.
            Assert.True(MathF.Abs(Maths.DeltaAngle(heading, Maths.ToAngles(place.rotation).Y)) < 4, $"\"{words}\" looks to {Maths.ToAngles(place.rotation).Y}.");
        }
        // The quay is at 480 but turned around, so 30 ahead of it leads back along the road to
        // 450.
        var (quay, along) = (finder.Find("Old quay, 30 ahead")[0], finder.Find("Riverside@450")[0]);
        Assert.True(Vector3.Distance(quay.position, along.position) < 0.1f);
        // The first of the three places is the starting point itself, hence 0, 6 and 12 and not 6,
        // 12 and 18.
        Assert.Equal([0, 6, 12], finder.Find("First & Main, 3 every 6 ahead").Select(static place => MathF.Round(place.position.x)));
        // The five places stand on a circle of radius 8 and look inwards, so 8 ahead of each is
        // the centre. The height is taken from the place itself and so is not compared.
        Assert.All(finder.Find("140 -440, 5 around 8"), static place =>
            Assert.True(Vector3.Distance((Vector3)place.position + 8 * place.Forward, new Vector3(140, place.position.y, -440)) < 0.1f));
        // Width goes to x and height to y, and the depth that nobody gave stays 1.
        Assert.Equal(new Vector3(12, 4, 1), (Vector3)finder.Find("Old quay, 12 wide, 4 high")[0].scale);
    }

    [Fact]
    public void A_designer_hears_by_name_what_is_wrong()
    {
        Scenes.Load("Detroit");
        Loop.Advance(0.02);
        // Nearly every entry has one mistake of its own. The first one is right and brings no
        // message, until a later entry takes its name. The donut brings two, for its unknown name
        // and for the grass below it.
        Write("Detroit", """{ "Old quay": "Riverside@480", "Nowhere": "Riverside@4800", "River": "300 -250" }""", """
            [
              { "kind": "post", "name": "good", "at": "Old quay", "line": { "over": ["140 -440", "140 -400"] } },
              { "kind": "ghost", "name": "unknown kind" },
              { "kind": "post", "name": "unknown place", "at": "Old key" },
              { "kind": "post", "name": "unknown setting", "at": "Old quay", "colour": 3 },
              { "kind": "post", "name": "unclear", "at": "Main & Ring" },
              { "kind": "post", "name": "two places", "at": "Old quay, 2 every 5 ahead" },
              { "kind": "post", "name": "in the air", "at": "-435 -504 30" },
              { "kind": "post", "name": "in a house", "at": "Foundry@100", "beside": ["Foundry@100, 20 right", "Main & First"] },
              { "kind": "post", "name": "far from roads", "line": { "through": ["Main & First", "-150 -20"] } },
              { "kind": "post", "name": "turns around", "line": { "through": ["Main & Second", "Main & First"], "looped": true } },
              { "kind": "post", "name": "through a house", "line": { "over": ["Foundry@100", "Foundry@100, 60 right"] } },
              { "kind": "post", "name": "no places", "at": "Old quay, 0 every 5 ahead" },
              { "kind": "post", "name": "good" },
              { "kind": "drift donut", "name": "A donut on a lawn", "at": "480 150", "ring": ["480 150, 8 around 5"] },
              { "kind": "task point", "at": "Old quay", "tasks": [{ "kind": "task", "name": "A race that nobody knows" }] }
            ]
            """);
        // The order counts too: first the entries of the bundle in their own order, then the named
        // places, then names missing from the settings, and last the ground under the donut.
        Assert.Equal(
        [
            "posts: unknown kind: there is no kind \"ghost\"",
            "posts: unknown place: there is no place \"Old key\"",
            "posts: unknown setting: a post has no \"colour\"",
            "posts: unclear: Main meets Ring at Main@0 and Main@1050",
            "posts: two places: \"Old quay, 2 every 5 ahead\" are 2 places where one is wanted",
            "posts: in the air: -435 -504 30 lies 30 m off the ground",
            "posts: in a house: 160 -24 lies in a wall of Concrete",
            "posts: far from roads: no road leads by -150 -20",
            "posts: turns around: a way comes back to its beginning from the other side: lead it through one more place",
            "posts: through a house: 153 -24 lies in a wall of Concrete",
            "posts: no places: \"Old quay, 0 every 5 ahead\" are 0 places where one is wanted",
            "posts: good: there are two of that name",
            "place \"Nowhere\": Riverside is 1316 m long",
            "place \"River\" lies under water or off the map, at <300, -7, -250>",
            "There is no \"A donut on a lawn\" in content/settings/Activities.",
            "There is no \"A race that nobody knows\" in content/settings/StreetTasks.",
            "A donut on a lawn lies on Grass, where no slide counts, at <480, 0, 154>",
        ], MapChecker.World(MatchMap.Instance!, Maps.Detroit));
    }

    [Fact]
    public void All_players_know_a_thing_by_one_number_even_one_within_another()
    {
        Scenes.Load("Stadium");
        Loop.Advance(0.02);
        var pitch = new MapWorld("Stadium", new RoadNet(MapWorkshop.Design("Stadium").Roads)).Things.OfType<FootballDesign>().Single();
        // The pitch comes before the ball that lies within it, so they get 0 and 1. Players agree
        // on a number only as long as they count in this order.
        Assert.Equal((SceneViews.OfDesign(0), SceneViews.OfDesign(1)), (pitch.ViewId, pitch.Ball.ViewId));
    }

    [Fact]
    public void A_player_who_comes_for_a_task_starts_there_once()
    {
        // The start is 20 m back along the road from a post that stands 9 m beside it, which makes
        // about 22 m and explains the limit of 25 below. The second post is of a kind for races
        // only, so free roam must show a single Sign.
        Write("Gymkhana", "{}", """
            [
              { "kind": "post", "name": "Gymkhana_Post_00", "at": "Circuit@150, 9 right", "start": "Circuit@130", "size": { "x": 1, "y": 3, "z": 1 } },
              { "kind": "race post", "name": "Gymkhana_Post_01", "at": "Circuit@500, 9 right" }
            ]
            """);
        RoomListController.spawnConfig = "Gymkhana_Post_00";
        // Start runs before the signs are looked up, as arguments are evaluated from left to
        // right, so the scene is loaded by then.
        Assert.True(Vector3.Distance(Start(), Assert.Single(Scenes.All<Sign>()).Transform.Position) < 25);
        Assert.Equal((new Vector3(1, 3, 1), SceneViews.OfDesign(0)), (Scenes.First<Sign>()!.Post.Size, Scenes.First<Sign>()!.Post.ViewId));
        // The wish is used up by the first start, so the second one below must lead somewhere
        // else.
        Assert.Null(RoomListController.spawnConfig);
        Assert.True(Vector3.Distance(Start(), Scenes.First<Sign>()!.Transform.Position) > 25);
    }

    /// <summary>Where the player's car comes to stand in free roam.</summary>
    private static Vector3 Start()
    {
        // Leaves the room of an earlier call first, so that a test can start twice. The room must
        // exist with its game and map before the scene loads, and the car's position can be read
        // only after the spawner has made it.
        var client = RoomClient.Current;
        client.LeaveRoom();
        client.Offline = true;
        CarPark.Now.Lend(CarList.All[0].Id);
        client.CreateRoom("TASK", new RoomOptions { MaxPlayers = 1 }, new PropertyTable
        {
            [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType.FreeRoam,
            [RoomPropsKey.MAP_KEY] = (int)Maps.Gymkhana,
        });
        Scenes.Load("Gymkhana");
        Until(static () => MatchCarSpawner.Instance?.PlayerCarLerpCar is not null);
        return MatchCarSpawner.Instance!.PlayerCarLerpCar!.Position;
    }

    private static PlaceFinder Finder(string map, Dictionary<string, string> names)
    {
        // The scene has to be there before places are sought, since coordinates without a height
        // take it from what stands on the map.
        Scenes.Load(map);
        Loop.Advance(0.02);
        return new PlaceFinder(MapWorkshop.Design(map), new RoadNet(MapWorkshop.Design(map).Roads), names);
    }

    private static void Write(string map, string places, string bundle)
    {
        // Call this once in a test: each call makes a new folder, and Dispose deletes only the one
        // that is set last.
        MapWorld.Folder = Directory.CreateTempSubdirectory("World").FullName;
        var folder = Directory.CreateDirectory(Path.Combine(MapWorld.Folder, map)).FullName;
        File.WriteAllText(Path.Combine(folder, "places.json"), places);
        // The name of this file is what the checker's messages begin with, as in "posts: good".
        File.WriteAllText(Path.Combine(folder, "posts.json"), bundle);
    }

    [OnMaps("post")]
    public class Post : MapThing
    {
        /// <summary>
        /// An entry sets these fields by their names in lower case, and a name without a field,
        /// such as "colour", is reported as a mistake.
        /// </summary>
        public Vector3 Size;
        public List<TRS> Beside = [];
        /// <summary>
        /// Stays null when the entry has no line.
        /// </summary>
        public CurvePath? Line;

        /// <summary>
        /// Hands the post itself to the sign, so that a test can read from the scene what was made
        /// of the entry.
        /// </summary>
        protected override void Build(SceneObject thing) => thing.Add<Sign>(sign => sign.Post = this);
    }

    [OnMaps("race post", GameType.Race)]
    public sealed class RacePost : Post;

    public sealed class Sign : Component
    {
        public Post Post { get; set; } = null!;
    }
}
