/*
 * Follows a shared tree from the moment one client puts it up until the other takes it away. The
 * gardener creates the room and sends the spawn calls before the player joins, so they reach the
 * player as kept messages. The gardener then leaves, and the player, now master and owner of the
 * tree, removes it.
 */
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Online.Rooms;
using Orvo.Workshop.Carmaking;

namespace Orvo.Tests.Workshop.Places;

/// <summary>Things that one player puts into the world of all.</summary>
public sealed class SharedThingTests : RoomGame
{
    private const string Room = "WORLD";

    [Fact]
    public void A_shared_thing_outlives_the_player_who_put_it_up_and_goes_for_all_when_it_is_taken_away()
    {
        // Only Tree is registered under the prefix for custom templates. Secret exists without it,
        // so a refusal of the two Secret paths is not just a template that could not be found.
        Template.Register(GameManager.CustomTemplates + "Tree", static _ => { });
        Template.Register("Secret", static _ => { });
        using var gardener = Enter("gardener", new RoomClient());
        gardener.CreateRoom(Room, new RoomOptions { MaxPlayers = 2 }, new PropertyTable
        {
            [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType.FreeRoam,
            [RoomPropsKey.MAP_KEY] = (int)Maps.ArenaStadium,
        });
        Until(() => gardener.InRoom);
        gardener.Run(() =>
        {
            var game = new SceneObject("Game").Add<NetworkView>();
            // The calls are addressed by view id, so this bare object must carry the id of the
            // match for the player's GameManager to receive them.
            game.Id = SceneViews.Match;
            // Only the tree is meant to be put up by players.
            foreach (var path in (string[])["Tree", "../Secret", "Secret"])
                game.Call(To.AllKept, "SpawnCustomOnNetwork", path, gardener.ReserveViewId(), new object?[] { "oak" }, 1, new Vector3(0, 0, 9));
        });

        CarPark.Now.Lend(CarList.All[0].Id);
        var player = Enter("player", RoomClient.Current);
        // Earlier messages wait until the map is loaded.
        player.RoomJoined += () => player.Paused = true;
        player.JoinRoom(Room);
        Until(() => player.InRoom);
        Scenes.Load(nameof(Maps.ArenaStadium));
        Until(static () => GameManager.Instance is not null);
        player.Paused = false;
        Until(static () => GameManager.Instance?.GetSpawnedCustom.Any() == true);
        // Three spawn calls were sent, and exactly one object may come of them.
        var tree = Assert.Single(GameManager.Instance!.GetSpawnedCustom);
        Assert.Equal(("Tree", "oak", 9f), (tree.Object.Name, tree.Data[0], tree.Transform.Position.Z));

        gardener.LeaveRoom();
        // Leaving passes both the role of master and the tree to the player; the half second after
        // it would show a tree that vanishes late.
        Until(() => player.LocalPlayer.IsMaster && tree.OwnerNumber == player.LocalPlayer.Number);
        Play(0.5);
        Assert.Equal([tree], GameManager.Instance.GetSpawnedCustom);
        // A second tree with other data shows that only the object handed over is removed: elm
        // stays and oak goes.
        GameManager.Instance.SpawnCustomObject("Tree", 0, ["elm"], 2, Vector3.Zero);
        GameManager.Instance.DeSpawnCustomObject(tree.Object);
        Assert.True(tree.Object.IsDestroyed);
        Assert.Equal("elm", Assert.Single(GameManager.Instance.GetSpawnedCustom).Data[0]);
    }
}
