/*
 * Checks two things that a mode decides: where its cars start, and how its name fits on its
 * button. The first test builds a map with an arena and two routes and lets the mode choose
 * through StartPlace, with the route taken from the properties of an offline room. The second
 * makes a button for every mode on offer and measures the titles after layout.
 */
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Lobby.Screens;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Game.Match;

/// <summary>What the kinds of match tell of themselves.</summary>
public sealed class ModeCardTests : FreshGame
{
    [Theory]
    [InlineData(GameType.Race, 1, "Route 1, place 1")]
    [InlineData(GameType.RedLightGreenLight, 9, "Route 1, place 2")]
    [InlineData(GameType.Bomb, 1, "Arena, place 1")]
    [InlineData(GameType.Event, 2, "Arena, place 2")]
    public void Cars_start_on_the_grid_of_their_route_or_in_the_arena(GameType mode, int place, string start)
    {
        var (client, map) = (RoomClient.Current, new SceneObject("Map").Add<MatchMap>());
        client.Offline = true;
        // The room names route 1, the second grid. A mode that ignored the property would most
        // likely give a place of "Route 0".
        client.CreateRoom("room", new RoomOptions(), new PropertyTable { [RoomPropsKey.PATH_KEY] = 1 });
        map.RespawnPositionArena = [.. Places("Arena")];
        map.pathConfigs = [.. Enumerable.Range(0, 2).Select(static route => new PathConfig { spawnPointsParent = Grid($"Route {route}") })];
        // A number beyond the last place means the last one.
        Assert.Equal(start, GameManager.Modes[mode].StartPlace(map, place).Object.Name);

        static IEnumerable<SceneObject> Places(string name, SceneObject? parent = null) =>
            Enumerable.Range(0, 3).Select(i => new SceneObject($"{name}, place {i}", parent));

        static Transform Grid(string name)
        {
            var grid = new SceneObject(name);
            // Places is lazy, so the objects come into being only when ToArray runs through it.
            // Without that the grid would stay empty.
            _ = Places(name, grid).ToArray();
            return grid.Transform;
        }
    }

    [Theory]
    [InlineData("Russian"), InlineData("English")]
    public void The_names_of_all_kinds_of_match_are_written_in_one_size(string language)
    {
        LocalizationService.Instance.Localization = language;
        var list = Canvas.Create("Kinds");
        foreach (var kind in OrvoSettings.Instance.gameTypeSettings.Where(static kind => GameManager.Modes[kind.gameType].IsOffered))
            list.Holds(RoomTypeButton.Make(kind.gameType));
        Play(2);
        var names = list.Object.GetInChildren<Label>().Where(static label => label.Object.Name == "Title").ToArray();
        // Assert.All passes on an empty list, so a renamed title would otherwise go unnoticed.
        Assert.NotEmpty(names);
        // The natural width is what the text needs at its full size. If it is wider than the
        // label, it would have to shrink or be cut, and the names would no longer look alike. The
        // lower limit of 1 rules out empty titles.
        Assert.All(names, static name => Assert.InRange(name.NaturalWidth!.Value, 1, name.RectOf().Width));
    }
}
