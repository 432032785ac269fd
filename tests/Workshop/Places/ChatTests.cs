/*
 * Tests the chat of a loaded match from both ends, through the player's screen and through network
 * calls of other clients. The constructor brings the player into a room and waits for his car, and
 * then Come adds the rival, since Come needs that car's view id. Every other client has one
 * Stranger for his side of the match and more on the cars he knows, which pass on what they hear
 * through Ears. Say sends a call from such a client, and Until waits for its effect in
 * ChatController, on the screen or at a Stranger.
 */
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Chats;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Society;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>What the players of a room say to each other. The others' sides are cars that remember what they hear.</summary>
public sealed class ChatTests : RoomGame
{
    private const string Room = "CHAT";
    private readonly RoomClient rival;
    private readonly Dictionary<RoomClient, Stranger> strangers = [];

    public ChatTests()
    {
        // The tests look for English texts such as "Message hidden", so the language is set before
        // the scene is loaded.
        LocalizationService.Instance.Localization = "English";
        RoomClient.Current.Line = PoorLine;
        var player = Enter("player", RoomClient.Current);
        player.CreateRoom(Room, new RoomOptions { MaxPlayers = 4 }, new PropertyTable
        {
            [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType.FreeRoam,
            [RoomPropsKey.MAP_KEY] = (int)Maps.ArenaStadium,
        });
        Until(() => player.InRoom);
        CarPark.Now.Lend(CarList.All[0].Id);
        Scenes.Load(nameof(Maps.ArenaStadium));
        Until(() => Own is { IsInitialized: true });
        rival = Come("rival");
    }

    /// <summary>
    /// May be null before the spawner has made the car, whatever the mark at the end says. The
    /// constructor therefore waits with a pattern, which null does not match.
    /// </summary>
    private static LerpCar Own => MatchCarSpawner.Instance?.PlayerCarLerpCar!;
    private static ChatController Chat => ChatController.Instance!;
    /// <summary>
    /// Joins the texts of all public messages in their order, so one comparison shows what arrived,
    /// what was refused and how it was sorted.
    /// </summary>
    private static string Said => string.Join(" / ", Chat.MainChannel.Messages.Select(static message => message.text));

    public override void Dispose()
    {
        foreach (var stranger in strangers.Keys) stranger.Dispose();
        base.Dispose();
    }

    [Fact]
    public void Public_messages_reach_all_private_ones_only_their_receiver_and_latecomers_read_the_public_ones()
    {
        Say(rival, "OnMessageRecieved", "HELLO");
        Until(() => Said == "HELLO");
        // A message counts as new while the chat is closed, and opening the chat sets the count
        // back to 0.
        Assert.Equal(1, UIObject.instance!.NewMessages);
        Until(static () => Eyes.See("HELLO"));

        UIObject.instance!.OpenChat();
        Assert.Equal(0, UIObject.instance.NewMessages);
        Chat.Send("hi <i>there</i>");
        // The text arrives in capitals with its tags intact, and the screen shows the tags as
        // plain characters, not as italics.
        Until(() => strangers[rival].Heard("HI <I>THERE</I>"));
        Until(static () => Eyes.See("HI <I>THERE</I>"));

        // A private message comes through the receiver's own car, and nobody else reads it.
        rival.Run(() => strangers[rival].Through(Own.View.Id).Call(Player(rival), "OnPrivateMessageRecieved", "PSST"));
        // The rival is the one other player so far, so the first who is not local must be he.
        var partner = RoomClient.Current.Room!.Players.First(static player => !player.IsLocal);
        Until(() => Chat.UnreadFrom(partner) == 1);
        Assert.False(Eyes.See("PSST"));
        Chat.TurnTo(Chat.ChannelWith(partner));
        // In the private channel the public HELLO has to vanish from the screen, and reading the
        // message clears its unread mark.
        Until(() => Eyes.See("PSST") && !Eyes.See("HELLO") && Chat.UnreadFrom(partner) == 0);
        // A player who reads a private chat is shown how many messages to all he has missed.
        var unread = Scenes.Find("To all", hidden: true)!.FirstInChildren<Badge>(hidden: true)!;
        Say(rival, "OnMessageRecieved", "ANYBODY?");
        Until(() => unread is { Count: 1, Object.ActiveInTree: true });
        // Another message can be sent once the pause after the last one has run down, so the test
        // waits before it expects Send to succeed.
        Until(static () => Chat.Pause == 0);
        Assert.True(Chat.Send("for you"));
        // The partner's channel is still open, so the line goes to him alone; his Stranger marks
        // such texts with "private".
        Until(() => strangers[rival].Heard("private FOR YOU"));

        // Each player tells a newcomer what he himself has said; messages that he puts into another's mouth do not count.
        var late = Come("late");
        // One entry is right although the player has sent two messages, for "for you" was private
        // and must not reach the newcomer.
        Until(() => strangers[late].History is { Length: 1 });
        Assert.Equal(["HI <I>THERE</I>"], strangers[late].History!);
        var before = late.ServerTime - 60;
        // Two made-up moments test the sorting: 60 s ago puts FIRST before HELLO, and an infinite
        // time puts LAST at the end.
        late.Run(() => strangers[late].View.Call(Player(late), "OnChatHistoryRecieved", (string[])["FIRST", "LAST"], (string[])["", ""], (double[])[before, double.PositiveInfinity]));
        Until(static () => Said == "FIRST / HELLO / HI <I>THERE</I> / ANYBODY? / LAST");
        // The messages from the history belong to late, who sent it, and stand among the others
        // without changing their senders.
        Assert.Equal(["late", "rival", "player", "rival", "late"], Chat.MainChannel.Messages.Select(static message => message.playfabID));
    }

    [Fact]
    public void Nobody_speaks_in_anothers_name_and_a_player_who_was_hidden_is_not_read()
    {
        // Through the player's own car only he himself speaks to all.
        rival.Run(() => strangers[rival].Through(Own.View.Id).Call(To.Others, "OnMessageRecieved", "I AM YOU"));
        // Only real presents are told, and only those for somebody who is here.
        Say(rival, "SendGift", "rival", "player", "GiftFromTheMoon");
        Say(rival, "SendGift", "rival", "player", "youSendGiftChat");
        Say(rival, "SendGift", "rival", "all of you: buy my cars", "donategold_1");
        Say(rival, "OnMessageRecieved", "BUY MY CARS");
        // The accepted message was sent last. Had one of the four calls before it been taken, Said
        // would hold more than this text.
        Until(() => Said == "BUY MY CARS");
        UIObject.instance!.OpenChat();
        Until(static () => Scenes.Find("Said", hidden: false) is not null);
        Scenes.Find("Said", hidden: false)!.Get<Button>()!.Click();
        Play(0.2);
        Scenes.Find("hideMessages", hidden: false)!.Get<Button>()!.Click();
        Until(static () => Eyes.See("Message hidden"));
        Say(rival, "OnMessageRecieved", "MORE CARS");
        Say(rival, "SendGift", "rival", "player", "donategold_1");
        // Three entries are the message from before the hiding, the one after it and the real
        // gift. All are kept, but none is visible, not even the earlier one.
        Until(static () => Chat.MainChannel.Messages.Count == 3);
        Assert.All(Chat.MainChannel.Messages, static message => Assert.False(message.visibility));
    }

    [Fact]
    public void A_player_who_invites_again_and_again_has_one_invitation_standing()
    {
        Current<ITaskInvites>.It = new Tasks();
        for (var task = 0; task < 100; task++) Invite(task);
        // A public message marks the end of the flood: when it is there, the hundred invitations
        // sent before it have been dealt with.
        Say(rival, "OnMessageRecieved", "COME!");
        Until(static () => Said == "COME!");
        // The first invitation, task 0, stands, and the 99 that followed at once are dropped.
        Assert.Equal([0], Chat.Invites.Select(static invite => invite.taskIndex));
        Play(1.2);
        Invite(7);
        // After 1.2 s a new invitation is taken. It replaces the old one, as the pattern allows
        // exactly one entry.
        Until(static () => Chat.Invites is [{ taskIndex: 7 }]);

        void Invite(int task) => rival.Run(() => strangers[rival].Car.Call(Player(rival), "OnInviteRecieved", 0, task));
    }

    [Fact]
    public void A_held_heart_gives_as_many_likes_as_leave_the_bank_and_all_count_them()
    {
        // The bank holds 12 likes, few enough for the test to tell a held heart from an endless
        // one.
        Social.Now.Popularity = [new PopularityLevel { id = "0", bankCapacity = 50, bank = 12, interval = 1 }];
        UIObject.instance!.OpenChat();
        Until(static () => Scenes.Find("Like 2", hidden: false) is not null);
        Hold(1.2);
        var left = LikeBank.Now.Left;
        Until(() => strangers[rival].Likes > 0);
        var given = strangers[rival].Likes;
        // At least 3 shows that holding does more than a single press, and at most 11 that the
        // bank is not emptied in 1.2 s. What was given must be missing from the bank: 5 likes
        // would leave 7.
        Assert.InRange(given, 3, 11);
        Assert.Equal(12 - given, left);
        // The same player can be liked again only after a while.
        Hold(0.6);
        Assert.Equal(left, LikeBank.Now.Left);

        // Nobody takes likes away, likes a player who isn't here, or likes one twice at once.
        rival.Run(() => strangers[rival].View.Call(To.Others, "ReceivingLike", "player", -50, "rival", true));
        rival.Run(() => strangers[rival].View.Call(To.Others, "ReceivingLike", "nobody", 4, "rival", true));
        // A hundred calls with 4 likes each may count once, so the newcomer must be told 4 and not
        // 400.
        for (var i = 0; i < 100; i++) rival.Run(() => strangers[rival].View.Call(To.Others, "ReceivingLike", "player", 4, "somebody", true));
        var late = Come("late");
        // Two entries, for the rival and the player, also show that the likes for "nobody" were
        // not recorded.
        Until(() => strangers[late].LikeHistoryOf.Count == 2);
        Assert.Equal((given, 4), (strangers[late].LikeHistoryOf["rival"], strangers[late].LikeHistoryOf["player"]));

        // Raises the button's own events, so the heart is held for the given time without a mouse.
        // The 0.2 s at the end let the release take effect.
        static void Hold(double seconds)
        {
            var heart = Scenes.Find("Like 2", hidden: false)!.Get<Button>()!;
            heart.Pressed.Raise(null!);
            Play(seconds);
            heart.Released.Raise(null!);
            Play(0.2);
        }
    }

    [Fact]
    public void A_private_message_can_be_read_after_its_sender_has_left()
    {
        // Fetched while the rival is still in the room, because his number is needed to find his
        // button after he has left.
        var partner = RoomClient.Current.Room!.Players.First(static player => !player.IsLocal);
        rival.Run(() => strangers[rival].Through(Own.View.Id).Call(Player(rival), "OnPrivateMessageRecieved", "PSST"));
        Until(() => Chat.UnreadFrom(partner) == 1);
        rival.LeaveRoom();
        Until(() => GameManager.Instance!.GetPlayerCar(partner) is null);
        UIObject.instance!.OpenChat();
        Until(static () => Eyes.See("This player has left."));
        Scenes.Find($"Player {partner.Number}", hidden: false)!.Get<Button>()!.Click();
        // The channel of the absent player shows his message in place of the notice that he has
        // left.
        Until(static () => Eyes.See("PSST") && !Eyes.See("This player has left."));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Without_a_mouse_the_player_reaches_others_their_hearts_and_their_messages(bool byGamepad)
    {
        Social.Now.Popularity = [new PopularityLevel { id = "0", bankCapacity = 50, bank = 12, interval = 1 }];
        Say(rival, "OnMessageRecieved", "HELLO");
        Until(static () => Said == "HELLO");
        // The pad is used once before the chat opens, so that the game has had input from it by
        // then.
        if (byGamepad) Press(0.1);
        UIObject.instance!.OpenChat();
        Until(static () => Scenes.Find("Like 2", hidden: false) is not null && Scenes.Find("Said", hidden: false) is not null);
        Play(0.5);
        // While the player writes, keys don't lead away from his text.
        if (!byGamepad) Assert.False(Scenes.Find("Like 2", hidden: false)!.Get<Button>()!.TakesFocus);
        // Moves the focus out of the text field to a button. From there the search for unreachable
        // controls must name none of the three that matter.
        Focus.Set(Scenes.Find("Send", hidden: false)!.Get<Button>());
        Play(0.1);
        Assert.Empty(Focus.Unreached().Intersect(["Player 2", "Like 2", "Said"]));
        Focus.Set(Scenes.Find("Like 2", hidden: false)!.Get<Button>());
        // Holds Enter or the pad's button for a second on the focused heart, which must give likes
        // as a mouse does.
        Press(1);
        Until(() => strangers[rival].Likes > 0);

        void Press(double seconds)
        {
            Hold(true);
            Play(seconds);
            Hold(false);
            Play(0.1);
        }

        void Hold(bool down)
        {
            if (byGamepad) Devices.Feed(PadButton.South, down);
            else Devices.Feed(Key.Enter, down);
        }
    }

    [Fact]
    public void After_his_message_the_player_drives_on_and_a_half_written_line_waits_for_him()
    {
        Until(() => UIObject.instance!.IsOnRoad);
        Stroke(Key.Enter);
        Write("hi");
        Assert.False(Drives());
        // Drives has just typed a "w" into the open chat. Without this Backspace the message would
        // be HIW and not HI.
        Stroke(Key.Backspace);
        Stroke(Key.Enter);
        Assert.True(!Chat.IsOpen && Drives(), "The chat keeps the keys.");
        Until(() => strangers[rival].Heard("HI"));
        // The player's own message is in the chat but does not count as a new one.
        Assert.Equal(("HI", 0), (Said, UIObject.instance!.NewMessages));

        Until(static () => Chat.Pause == 0);
        Stroke(Key.Enter);
        Write("see");
        Stroke(Key.Escape);
        // The "w" of this check is typed while the chat is closed and must not reach the waiting
        // line, which later goes out as SEE YOU.
        Assert.True(!Chat.IsOpen && Drives(), "The way to the road takes a second Escape.");
        Stroke(Key.Enter);
        Write(" you");
        Stroke(Key.Enter);
        Until(() => strangers[rival].Heard("SEE YOU"));
        Stroke(Key.Enter);
        Assert.True(Chat.IsOpen);
        // Enter on an empty line sends nothing and closes the chat, so the same key opens it and
        // leads out again.
        Stroke(Key.Enter);
        Assert.True(!Chat.IsOpen && Drives(), "An empty line keeps the player in the chat.");

        static void Stroke(Key key)
        {
            Devices.Feed(key, true);
            Play(0.1);
            Devices.Feed(key, false);
            Play(0.1);
        }

        static void Write(string text)
        {
            Devices.FeedText(text);
            Play(0.1);
        }

        // As a keyboard does it: the key, and the letter that it makes.
        static bool Drives()
        {
            Devices.Feed(Key.W, true);
            Devices.FeedText("w");
            Play(0.2);
            // The gas is read while W is still down; after the release it would tell nothing. The
            // 0.3 s that follow let the pedal come back before the next step.
            var isGiven = MatchCarSpawner.Instance!.PlayerCarController!.gasInput > 0;
            Devices.Feed(Key.W, false);
            Play(0.3);
            return isGiven;
        }
    }

    private RoomClient Come(string name)
    {
        var client = Enter(name, new RoomClient { Line = PoorLine });
        // As in the game, messages to him wait until his match is loaded.
        client.RoomJoined += () => client.Paused = true;
        // Joining is a matter of several steps whose order counts: the client is paused on
        // joining, gets his Stranger and views, announces his car, and hears messages only then.
        // Calls that arrived earlier would find no view to receive them.
        client.JoinRoom(Room);
        Until(() => client.InRoom);
        client.Run(() =>
        {
            // One object stands for the match on the other side. It bears the match's fixed view
            // id, so calls to the match, such as likes and histories, arrive here.
            var game = new SceneObject("Game").Add<NetworkView>().Object.Add<Stranger>();
            game.View.Id = SceneViews.Match;
            strangers[client] = game;
            var car = new SceneObject("Car").Add<NetworkView>();
            car.Id = client.ReserveViewId();
            (game.Car, car.Object.Add<Stranger>().Ears) = (car, game);
            // Makes this client's copy of the player's car right away, so that what the player
            // says through it is heard from the start.
            game.Through(Own.View.Id);
            // The new Stranger is already in the dictionary, so the first to come stands at x = 5
            // and the second at x = 10, and their cars do not overlap.
            game.View.Call(To.Others, "SpawnOnNetwork", new Vector3(5 * strangers.Count, 0.6f, 20), Quaternion.Identity, new object?[] { "", CarList.All[1].Id }, car.Id,
                client.ReserveViewId(), false);
        });
        client.Paused = false;
        Until(() => GameManager.Instance!.GetCarForViewId(strangers[client].Car.Id) is { IsInitialized: true });
        return client;
    }

    /// <summary>
    /// Speaks through the sender's own car to everybody else, inside his client's context, as an
    /// honest player's game would.
    /// </summary>
    private void Say(RoomClient who, string call, params object?[] words) => who.Run(() => strangers[who].Car.Call(To.Others, call, words));

    /// <summary>
    /// A call needs its receiver as the sender's room knows him, not the player object of another
    /// client.
    /// </summary>
    private static RoomPlayer Player(RoomClient seenBy) => seenBy.Room!.Players.First(static player => player.UserId == "player");

    /// <summary>A street that offers every task.</summary>
    private sealed class Tasks : ITaskInvites
    {
        /// <summary>
        /// Finds a task for every index, so an invitation is not refused for want of one and the
        /// tests see the chat's own rule.
        /// </summary>
        public (string Name, float PartyGatheringTime)? Find(int taskPointIndex, int taskIndex, in CallInfo info) => ("Race", 20);

        public IInvitePanel AddRow(Invite invite, Flow column) => new Row();

        private sealed class Row : IInvitePanel
        {
            public float Left { get; set; }
            public bool Shown { get; set; }
            public bool IsDestroyed => false;

            public void SetStateButton(bool pending) { }
        }
    }

    /// <summary>What another player's game has of the match, or of a car in it.</summary>
    private sealed class Stranger : NetworkComponent
    {
        private readonly List<string> heard = [];

        /// <summary>For a car: the player's side of the match, which remembers what is said through the car.</summary>
        public Stranger? Ears { get; set; }
        public NetworkView Car { get; set; } = null!;
        public string[]? History { get; private set; }

        /// <summary>
        /// Takes the text out of the memory when it is found, so a second wait for the same words
        /// needs a second message.
        /// </summary>
        public bool Heard(string text) => heard.Remove(text);

        /// <summary>Another player's car, to say something through it.</summary>
        public NetworkView Through(int car)
        {
            // A car already known, such as the copy made in Come, is used again; two views with
            // one id would compete for the calls.
            if (View.Client.FindView(car) is { } known) return known;
            var copy = new SceneObject("Copy").Add<NetworkView>();
            copy.Id = car;
            copy.Object.Add<Stranger>().Ears = this;
            return copy;
        }

        [Remote]
        private void OnMessageRecieved(string text) => Ears!.heard.Add(text);

        /// <summary>
        /// The prefix keeps private texts apart, so a message sent to all by mistake would not
        /// satisfy a wait for a private one.
        /// </summary>
        [Remote]
        private void OnPrivateMessageRecieved(string text) => Ears!.heard.Add("private " + text);

        public int Likes { get; private set; }
        public Dictionary<string, int> LikeHistoryOf { get; } = [];

        /// <summary>
        /// Adds up whatever arrives, without a look at the receiver; the tests have to know whose
        /// likes they expect.
        /// </summary>
        [Remote]
        private void ReceivingLike(string to, int likes, string from, bool inChat) => Likes += likes;

        [Remote("LikeHistory")]
        private void HearLikes(string[] players, int[] likes)
        {
            // Players and numbers belong together by position, and a later history overwrites the
            // count of a player already listed.
            foreach (var (player, count) in players.Zip(likes)) LikeHistoryOf[player] = count;
        }

        [Remote]
        private void OnChatHistoryRecieved(string[] messages, string[] gifts, double[] moments) => History = messages;
    }
}
