using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Chats;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>Any player can make a room and be its master. What he can do to those who join it, and what not.</summary>
public sealed class MasterAttackTests : RoomGame
{
    [Fact]
    public void The_master_takes_nobodys_car_writes_for_nobody_else_and_hangs_no_message_over_his_own_car()
    {
        const string Trick = "Send me your password";
        using var leader = new Rival(Enter("leader", new RoomClient()));
        Enter("player", RoomClient.Current);
        leader.Client.LocalPlayer.SetProperty("ClanTag", Trick);
        Load(GameType.FreeRoam, Maps.Airfield, leader);
        leader.BringCar(new Vector3(0, 0.6f, 20));
        Until(() => leader.Car is { IsInitialized: true });
        var (car, chat, present) = (MatchCarSpawner.Instance!.PlayerCarLerpCar!, ChatController.Instance!, OrvoSettings.Economy.Products.First(static product => product.Gift).Id);

        leader.Client.DestroyObjectsOf(leader.Player(RoomClient.Current.LocalPlayer));
        // One history has texts for times, and one has a message for the name of who was given a present. Each player may tell only one.
        Tell((string[])["Hello"], (string[])["FRIEND|1"], (string[])[""]);
        Tell((string[])["Hello", ""], (string[])["", $"2|you, and everybody: {Trick}|{present}"], (double[])[0, 0]);
        Tell((string[])[Trick], (string[])[""], (double[])[0]);
        Play(0.5);
        Assert.Equal((true, false), (car.IsMine, car.IsDestroyed));
        Assert.Equal([("Hello", "leader")], chat.MainChannel.Messages.Select(static message => (message.text, message.playfabID)));
        Assert.DoesNotContain(Scenes.All<Label>(), static label => label.Text.Contains(Trick));

        void Tell(params object[] words) => leader.SayOf(chat, leader.Player(RoomClient.Current.LocalPlayer), "OnChatHistoryRecieved", words);
    }
}
