/*
 * Plays a delivery task alone in an offline room, from the start of the task to its payment. The
 * room properties and the static spawnConfig have to be set before the map loads. The test then
 * starts the task through TaskManager and moves the car from place to place with Visit, without
 * driving.
 */
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Tasks;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>Cargo on the streets of a real map.</summary>
public sealed class DeliveryTests : RoomGame
{
    [Theory]
    [InlineData(Maps.Detroit, "0/2 0/1", 2300)]
    [InlineData(Maps.Tokyo, "0/2 0/1", 2200)]
    public void Cargo_is_fetched_where_it_lies_and_brought_to_the_gate_until_nothing_more_is_wanted(Maps map, string countsShown, int silver)
    {
        LocalizationService.Instance.Localization = "English";
        var client = RoomClient.Current;
        client.Offline = true;
        client.CreateRoom("CARGO", new RoomOptions { MaxPlayers = 1 }, new PropertyTable
        {
            [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType.FreeRoam,
            [RoomPropsKey.MAP_KEY] = (int)map,
        });
        CarPark.Now.Lend(CarList.All[0].Id);
        // For Detroit this gives "Detroit_Delivery_00".
        RoomListController.spawnConfig = $"{map}_Delivery_00";
        Scenes.Load(map.ToString());
        Until(static () => TaskManager.Instance?.TaskSystemUI.CurrentTaskInfoPanel is not null);
        var tasks = TaskManager.Instance!;
        Assert.True(tasks.OnTaskPointRequestTaskBeginning());
        Until(() => tasks.CurrentTask is { IsTaskActive: true });
        // Both counters have to be on the screen, so "0/2 0/1" is split into two texts to look
        // for.
        Until(() => Array.TrueForAll(countsShown.Split(' '), Eyes.See));

        var places = tasks.CurrentTask!.Config.Places;
        // Only what is earned from here on is compared with the expected silver, so pay for an
        // empty-handed visit to the gate would show up too.
        var before = GameManager.Instance!.currentGameMode.totalSL;
        foreach (var place in places.AllCollectables)
        {
            // The gate counts only for a player who brings something.
            Visit(places.FinishPlace);
            Visit(place);
            Visit(places.FinishPlace);
        }
        Until(static () => Eyes.See("Task done!"));
        Assert.Equal(before + silver, GameManager.Instance.currentGameMode.totalSL);
        Until(static () => TaskManager.IsLocalPlayerFree());

        static void Visit(TRS place)
        {
            // Set down a little above the place, so the car isn't put into the ground.
            MatchCarSpawner.Instance!.PlayerCarController!.RigidBody.Place(place.position + 0.5f * Vector3.UnitY, place.rotation);
            Play(0.4);
        }
    }
}
