/*
 * Checks two stores of street results. One is a table in the room's properties under the key
 * Camera, written through RecordsManager and shared by the clients in the room; the other is the
 * signed-in account's own best result and medals. Tests of the room table first enter a room,
 * either offline through Roam or with two clients on the test server, then write and compare the
 * text that Read makes of the table. The remaining tests cover the bytes of a result, the bounds
 * of medals and the state a player starts a free ride with.
 */
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Tasks;
using Orvo.Game.Tasks.Records;
using Orvo.Online.Backend;
using Orvo.Online.Rooms;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Tasks;

/// <summary>The best results in the street: the room's and the player's own.</summary>
public sealed class RecordTests : SignInWorld
{
    /// <summary>
    /// One key serves both stores: it names the room property and the entry in the player's own
    /// records.
    /// </summary>
    private const string Camera = "Detroit_03_Record";

    /// <summary>
    /// Runs before each test case, so RecordData is known to the packet code before a room property
    /// or a packet carries one.
    /// </summary>
    public RecordTests() => RecordData.Register();

    /// <summary>
    /// A later result that only equals an earlier one does not displace it: after 100 A and 120 B,
    /// 100 C changes nothing. Zero stands for no result even where less is better, so 0 B does not
    /// win against 10 A.
    /// </summary>
    [Theory]
    [InlineData(true, "100 A", "100 A")]
    [InlineData(true, "100 A, 120 B, 110 C", "120 B, 110 C")]
    [InlineData(true, "100 A, 120 B, 100 C", "120 B, 100 A")]
    // Names that differ only in capitals belong to the same player.
    [InlineData(true, "100 A, 90 a, 130 a", "130 a")]
    [InlineData(true, "0 A", "")]
    [InlineData(false, "10 A, 12 B, 8 C", "8 C, 10 A")]
    [InlineData(false, "10 A, 0 B, 12 a", "10 A")]
    public void The_room_shows_the_two_best_each_player_once(bool moreIsBetter, string results, string shown)
    {
        // The room must exist before the handler is attached and results are written. Being
        // offline also lets each write finish at once, which the loop asserts.
        Roam();
        var told = 0;
        RoomClient.Current.RoomPropertiesChanged += _ => told++;
        foreach (var result in results.Split(", ").Select(static text => text.Split(' ')))
            Assert.True(RecordsManager.WriteLocalPlayerRecordToRoomProps(Camera, new(float.Parse(result[0]), result[1]), moreIsBetter).IsCompletedSuccessfully);
        Assert.Equal(shown, Read(RoomClient.Current));
        // Only whether anyone was told matters, not how often. A result of 0 leaves the table
        // empty and must raise no event.
        Assert.Equal(shown.Length > 0, told > 0);
    }

    [Fact]
    public void Results_of_the_same_moment_both_stay_until_their_players_leave()
    {
        SignIn();
        // Bob needs a backend client of his own, because his room client enters with the session
        // of that account and not with Ann's.
        using var backendOfBob = new BackendClient(GameServer.Address);
        _ = Answered(backendOfBob.SignIn(new SignInRequest($"{Guid.NewGuid():N}{Guid.NewGuid():N}")));
        using var bob = new RoomClient { Door = ServerDoor.At(GameServer.Address, () => backendOfBob.Session) };
        var ann = RoomClient.Current;
        foreach (var player in new[] { ann, bob })
        {
            player.Connect("eu", "orvo", "1", "A DRIVER");
            PlayUntil(() => player.InLobby);
        }
        _ = ann.CreateRoom("RECORDS", new RoomOptions(), []);
        PlayUntil(() => ann.InRoom);
        bob.Run(() => _ = bob.JoinRoom("RECORDS"));
        // Ann must see both players before anyone writes, or the results would not meet in one
        // room.
        PlayUntil(() => bob.InRoom && ann.Room!.PlayerCount == 2);

        // Both write before another frame is played, so neither has seen the other's result. Run
        // makes the given client the current one, which RecordsManager works on without being
        // told.
        foreach (var player in new[] { ann, bob })
            player.Run(() => _ = RecordsManager.WriteLocalPlayerRecordToRoomProps(Camera, new(player == ann ? 140 : 150, player.LocalPlayer.Name), true));
        var (own, others) = ($"140 {ann.LocalPlayer.Name}", $"150 {bob.LocalPlayer.Name}");
        PlayUntil(() => new[] { ann, bob }.All(player => Read(player) == $"{others}, {own}"));
        // No player in the room has this name.
        bob.Run(() => _ = bob.Room!.Change<RecordData[]>(Camera, now => [new(999, "BUY GOLD HERE"), .. now!]));
        // The raw table is awaited first, to prove that the third row has reached Ann. Otherwise
        // the next check could pass merely because the row was still on its way.
        PlayUntil(() => ann.Room!.Properties.Get<RecordData[]>(Camera).Length == 3);
        Assert.Equal($"{others}, {own}", Read(ann));

        // The cleaner has to be in the scene before the next line, which uses
        // Current<IMatchRecords>.It without checking it for null.
        new SceneObject("Map").Add<RecordCleaner>();
        Current<IMatchRecords>.It!.ClearPlayer(ann.Room!.Players[1]);
        PlayUntil(() => new[] { ann, bob }.All(player => Read(player) == own));
    }

    [Fact]
    public void The_player_keeps_his_best_result_and_all_his_medals()
    {
        // Less is better here. 30 replaces 40, and 35 does not replace 30 but still adds its
        // bronze medal. A result of 0 without a medal changes nothing, so two bronze and one
        // silver remain.
        foreach (var (seconds, medal) in new[] { (40f, Medal.Bronze), (30, Medal.Silver), (35, Medal.Bronze), (0, Medal.None) })
            RecordsManager.WritePlayerRecordToPrefs(new(seconds, "A"), Camera, moreIsBetter: false, medal);
        Assert.Equal(30, RecordsManager.ReadPlayerRecordFromPrefs(Camera).RecordValue);
        Assert.Equal([2, 1, 0], RecordsManager.ReadMedalsCountFromPrefs(Camera));
        Assert.Equal([true, true, false], new[] { Medal.Bronze, Medal.Silver, Medal.Gold }.Select(static medal => RecordsManager.HasMedal(Camera, medal)));
        Assert.False(RecordsManager.HasMedal("Detroit_04_Record", Medal.Bronze));

        // The first account on a computer takes over what was earned before the sign-in. Another one has earned nothing yet.
        Identity.SignIn("ann");
        Assert.Equal([2, 1, 0], RecordsManager.ReadMedalsCountFromPrefs(Camera));
        Identity.SignIn("bob");
        Assert.Equal((0, false), (RecordsManager.ReadPlayerRecordFromPrefs(Camera).RecordValue, RecordsManager.HasMedal(Camera, Medal.Bronze)));
        RecordsManager.WritePlayerRecordToPrefs(new(50, "B"), Camera, moreIsBetter: false, Medal.Bronze);
        // Going back to the first account shows that the 50 and the bronze medal of the other one
        // were kept apart from it.
        Identity.SignIn("ann");
        Assert.Equal((30, 2), (RecordsManager.ReadPlayerRecordFromPrefs(Camera).RecordValue, RecordsManager.ReadMedalsCountFromPrefs(Camera)[0]));
    }

    [Fact]
    public void A_result_travels_as_the_length_of_its_name_its_value_and_its_name()
    {
        var packed = new PacketWriter().Value(new RecordData(12.5f, "Ann")).Written;
        // The last nine bytes are the row itself: two for the length 3, four for the float 12.5
        // with the highest byte first, and three for the letters.
        Assert.Equal("0003" + "41480000" + "416E6E", Convert.ToHexString(packed[^9..]));
        var reader = new PacketReader(packed);
        Assert.Equal(new RecordData(12.5f, "Ann"), Values.Read(ref reader));

        // One name claims to be longer than it is. The other rows can still be read, and the table passed on.
        var table = new PacketWriter().Value(new RecordData[] { new(12.5f, "Ann"), new(9, "Bob") }).Written.ToArray();
        // Bob's row fills the last nine bytes, so the eighth from the end is the low byte of his
        // name's length. It now claims nine bytes where three are left, and the name is read as
        // empty.
        table[^8] = 9;
        reader = new PacketReader(table);
        var read = (RecordData[])Values.Read(ref reader)!;
        Assert.Equal(["Ann", ""], read.Select(static row => row.PlayerNick));
        Assert.True(Values.AreEqual(read, read.ToArray()));
    }

    /// <summary>
    /// Bounds go from bronze to gold. Progress is 0 without a medal and 1 with gold, even beyond
    /// its bound. 250 lies halfway from 200 to 300, which gives 0.5; 275 is 25 below 300, and 25 /
    /// 300 gives 1/12.
    /// </summary>
    [Theory]
    [InlineData(true, "100 200 300", 99, Medal.None, 0)]
    [InlineData(true, "100 200 300", 100, Medal.Bronze, 0)]
    [InlineData(true, "100 200 300", 250, Medal.Silver, 0.5f)]
    [InlineData(true, "100 200 300", 400, Medal.Gold, 1)]
    [InlineData(false, "300 200 100", 350, Medal.None, 0)]
    [InlineData(false, "300 200 100", 275, Medal.Bronze, 1 / 12f)]
    [InlineData(false, "300 200 100", 100, Medal.Gold, 1)]
    public void A_result_earns_the_best_medal_whose_bound_it_reaches(bool moreIsBetter, string bounds, float result, Medal medal, float progress)
    {
        var table = new MedalTable { elements = [.. bounds.Split(' ').Select(static bound => new RewardTableElement { scoreAmount = int.Parse(bound) })] };
        Assert.Equal(medal, table.MedalFor(result, moreIsBetter));
        Assert.Equal(progress, table.GetProgress(medal, result), 0.001f);
    }

    [Fact]
    public void A_player_who_enters_a_free_ride_is_free_for_tasks()
    {
        Roam();
        var player = RoomClient.Current.LocalPlayer;
        // Busy and point 3 are set first, so that the values after the manager is added can only
        // come from its reset.
        TaskManager.SetLocalPlayerTaskState(PlayerTaskState.Busy);
        TaskManager.SetLocalPlayerTaskPoint(3);
        Assert.Equal((false, 3), (TaskManager.IsLocalPlayerFree(), TaskManager.GetPlayerTaskPoint(player)));
        new SceneObject("Map").Add<TaskManager>();
        Assert.Equal((true, -1), (TaskManager.IsLocalPlayerFree(), TaskManager.GetPlayerTaskPoint(player)));
    }

    /// <summary>
    /// Enters a room without a server. Offline has to be set before the room is created, or the
    /// client would need a connection.
    /// </summary>
    private static void Roam()
    {
        RoomClient.Current.Offline = true;
        _ = RoomClient.Current.CreateRoom("ROAM", new RoomOptions(), []);
    }

    /// <summary>
    /// Gives the table as a client sees it, best first. The table has a fixed number of rows, and
    /// those without a result hold 0 and are left out of the text.
    /// </summary>
    private static string Read(RoomClient player)
    {
        RecordData[] table = [];
        player.Run(() => table = RecordsManager.ReadTaskRecordsFromRoomProps(Camera));
        Assert.Equal(RecordsManager.SavedRecordsCount, table.Length);
        return string.Join(", ", table.Where(static row => row.RecordValue > 0).Select(static row => $"{row.RecordValue} {row.PlayerNick}"));
    }
}
