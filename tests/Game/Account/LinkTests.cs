/*
 * Checks which garage opens after accounts are linked, unlinked, carried to another computer by a
 * code, or taken over elsewhere. The tests drive the client through its own buttons and tasks
 * against a real server, with StartElsewhere playing the part of a second computer. A change of
 * garage takes two steps: a task of the client ends the present session, then SocialLogin signs in
 * again and the test waits until Identity is loaded. Answer, Finish and StartAgain wrap these
 * waits. The server outlives a single test, so names and secrets that could collide must differ
 * between tests.
 */
using System.Net;
using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using Orvo.Online;
using Orvo.Online.Backend;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Game.Account;

/// <summary>Game accounts, and codes that open a garage at another computer.</summary>
public sealed class LinkTests : SignInWorld
{
    /// <summary>
    /// Four sign-ins are compared: the first as a guest, two while the account is linked, and one
    /// after unlinking. Only the middle two may carry a code, and the last must use the same secret
    /// as the first.
    /// </summary>
    [Fact]
    public void A_linked_game_account_opens_the_game_until_it_is_unlinked()
    {
        ConfirmationController.Create();
        SignIn();
        // Saying no must end the task as well, since Answer waits for its completion, and must
        // leave the account unlinked.
        Answer(Client.LinkGooglePlayOrGameCenter, "noButton");
        Assert.False(PlayfabController.AccountLinked);

        Answer(Client.LinkGooglePlayOrGameCenter, "yesButton");
        Assert.True(PlayfabController.AccountLinked);
        StartAgain();
        StartAgain();

        Answer(Client.UnlinkGooglePlayOrGameCenter, "yesButton");
        Assert.False(PlayfabController.AccountLinked);
        StartAgain();

        // Every code works once.
        Assert.Equal([false, true, true, false], backend.SignIns.Select(static signIn => signIn.Code is not null));
        Assert.NotEqual(backend.SignIns[1].Code, backend.SignIns[2].Code);
        Assert.Equal(backend.SignIns[0].Secret, backend.SignIns[3].Secret);
    }

    [Fact]
    public void An_account_that_belongs_to_somebody_else_is_not_linked()
    {
        ConfirmationController.Create();
        SignIn();
        // Only the link request is refused. For other names the function gives null, so they still
        // reach the server.
        backend.Answer = static name => name == BackendRoutes.Link ? Line.Failure(BackendErrorCode.LinkedAccountAlreadyClaimed) : null;
        Answer(Client.LinkGooglePlayOrGameCenter, "yesButton");
        Assert.False(PlayfabController.AccountLinked);
        // Nothing was linked, so there is nothing to undo, and a refusal must not set off an
        // unlink request.
        Assert.DoesNotContain(BackendRoutes.Unlink, backend.Asked);
    }

    [Fact]
    public void A_player_who_links_his_account_at_one_server_stays_a_guest_at_the_others()
    {
        SignIn();
        var guest = Identity.Now.Id;
        // The flag is written straight into the store while this server knows of no link. The next
        // sign-in must keep the guest's garage and report him as not linked, so this flag alone
        // does not decide.
        Store.Main.Set("AccountLinked", true);
        StartAgain();
        Assert.Equal((guest, false), (Identity.Now.Id, PlayfabController.AccountLinked));
    }

    /// <summary>
    /// Both buttons must lead to the same garage, so the test runs once for each.
    /// </summary>
    [Theory, InlineData("androidButton"), InlineData("googleButton")]
    public void A_player_who_has_played_alone_reads_at_his_first_own_server_that_he_keeps_his_garage_and_he_does(string way)
    {
        OnlineServices.IsShared = false;
        SocialLogin.Make().GoogleSignIn();
        PlayUntil(static () => Identity.Now.IsLoaded);
        var (own, here) = (Identity.Now.Id, OnlineServices.Address);

        OnlineServices.IsShared = true;
        OnlineServices.Backend.ForgetCredentials();
        // A friend's server, which he leaves without an answer, has no garage of his.
        OnlineServices.Address = new Uri("https://friend.example");
        Assert.False(IsTold());
        OnlineServices.Address = here;
        Assert.True(IsTold());
        Scenes.Find(way, hidden: false)!.Get<Button>()!.Click();
        // The sign-in made while playing alone is already in the list, so a count above one proves
        // that the button caused a new one.
        PlayUntil(() => backend.SignIns.Count > 1 && Client.IsSignedIn);
        Assert.Equal(own, Identity.Now.Id);

        // Builds the sign-in panel anew so that its text is made for the address set just before.
        // The question itself must appear in both cases; only the promise about the garage
        // differs, and that is the result.
        static bool IsTold()
        {
            Scenes.First<SocialLogin>(hidden: true)?.Object.Destroy();
            Canvas.Create("canvas").Holds(SocialLogin.Make());
            Scenes.First<SocialLogin>()!.GoogleSignIn();
            Play(3);
            Assert.True(Eyes.See("How do you want to sign in?"));
            return Eyes.See("You keep your garage");
        }
    }

    /// <summary>
    /// With null the game uses the server inside itself; with a name it addresses that host, and
    /// Line sends the request to this machine all the same. ServerName is read when the game
    /// starts, hence the StartElsewhere right after it is set.
    /// </summary>
    [Theory, InlineData(null), InlineData("friend.example")]
    public void A_code_opens_the_same_game_at_another_computer_once(string? server)
    {
        ServerName = server;
        StartElsewhere();
        ConfirmationController.Create();
        SignIn();
        var player = Identity.Now.Id;
        var code = "";
        // The lambda stores the code when its task ends. Answer returns only after that, so the
        // code can be read on the next line.
        Answer(async () => code = (await Client.GetCarryCode())!, "yesButton");
        Assert.Matches("^[2-9A-Z]{4}-[2-9A-Z]{4}-[2-9A-Z]{4}$", code);

        StartElsewhere();
        // A code may be typed in small letters and with spaces: "AB2C-DE3F-GH4J" becomes "ab2c
        // de3f gh4j" and must still open the garage.
        Type(code.ToLowerInvariant().Replace('-', ' '));
        PlayUntil(static () => Identity.Now.IsLoaded);
        Assert.Equal((player, true), (Identity.Now.Id, PlayfabController.AccountLinked));

        // A third computer tries the spent code. It must get the message and stay signed out,
        // rather than receive a new garage.
        StartElsewhere();
        Type(code);
        PlayUntil(static () => Scenes.Find("carryFault", hidden: true)!.Get<Label>()!.Text.StartsWith("This code was used", StringComparison.Ordinal));
        Assert.False(Client.IsSignedIn);

        static void Type(string code)
        {
            SocialLogin.Make().GoogleSignIn();
            Scenes.Find("carryCode", hidden: true)!.Get<TextInput>()!.Text = code;
            Scenes.Find("takeCarryCode", hidden: true)!.Get<Button>()!.Click();
        }
    }

    [Fact]
    public void A_guest_with_a_code_changes_to_his_own_garage()
    {
        ConfirmationController.Create();
        SignIn();
        var player = Identity.Now.Id;
        var code = "";
        Answer(async () => code = (await Client.GetCarryCode())!, "yesButton");

        StartElsewhere();
        Scenes.Register("StartMainMenu", static () => { });
        SignIn();
        Assert.NotEqual(player, Identity.Now.Id);
        var taken = Client.TakeGameAccount(code);
        // Waiting for success rather than mere completion makes a failed task run out of frames
        // and fail the test.
        PlayUntil(() => taken.IsCompletedSuccessfully);
        var opened = Client.OpenGameAccount();
        PlayUntil(() => opened.IsCompletedSuccessfully);
        // Opening the account only leaves the guest's garage. The player's own one is loaded by
        // the sign-in that follows.
        Assert.False(Identity.Now.IsLoaded);
        SocialLogin.Make().GoogleSignIn();
        PlayUntil(static () => Identity.Now.IsLoaded);
        Assert.Equal((player, true), (Identity.Now.Id, PlayfabController.AccountLinked));
    }

    /// <summary>
    /// The first player owns a clan, and the guest after him earns points that cannot be delivered.
    /// Once the first player is back, those points must end as a failure and not be sent again in
    /// his name.
    /// </summary>
    [Fact]
    public void Points_for_one_players_clan_never_go_to_the_clan_of_the_next_player_at_the_computer()
    {
        ConfirmationController.Create();
        SignIn();
        var tag = GameServer.NewTag();
        Assert.True(Answered(SocialServices.Now.Clan.CreateClan(new($"Next.{tag}", tag), new(1, 2, 3), ClanVisibility.Open)).IsSuccess);
        Finish(Client.TakeGameAccount(LeaveForAnotherComputer()));
        var guests = SocialServices.Now;
        var failed = 0;
        // The comparison is made at each request, not once: function calls fail only while the
        // guest's services are the current ones. After the change they get through, so points that
        // were wrongly sent again would arrive.
        backend.Answer = name =>
        {
            if (name != BackendRoutes.Function || SocialServices.Now != guests) return null;
            Interlocked.Increment(ref failed);
            return Line.Failure(BackendErrorCode.ServiceUnavailable);
        };
        var brought = guests.Season.AddPoints(40);
        // The change must come while the points are still undelivered, so the test first waits for
        // one refused attempt.
        PlayUntil(() => failed > 0);
        Finish(Client.OpenGameAccount());
        SocialLogin.Make().GoogleSignIn();
        PlayUntil(static () => Identity.Now.IsLoaded);
        Assert.NotNull(SocialServices.Now.Clan.UserClan.CurrentValue);
        Assert.True(Answered(brought).IsFailure);
    }

    [Fact]
    public void Every_garage_of_a_computer_can_be_reached_whatever_is_typed_linked_or_unlinked()
    {
        ConfirmationController.Create();
        SignIn();
        var own = Identity.Now.Id!;
        var code = LeaveForAnotherComputer();
        var guest = Identity.Now.Id!;
        // He has a game account here, too, before he thinks of his own garage.
        Answer(Client.LinkGooglePlayOrGameCenter, "yesButton");
        // An open connection to the rooms is needed here to show that a change of garage closes
        // it.
        RoomClient.Current.Connect("eu", "orvo", "1", "GUEST");
        PlayUntil(static () => RoomClient.Current.InLobby);
        Finish(Client.TakeGameAccount(code));
        Go(Client.OpenGameAccount);
        Assert.Equal((own, ClientState.Disconnected), (Identity.Now.Id, RoomClient.Current.State));
        // The garage that is open comes first in the list, so index 1 below is the guest's. Once
        // that is opened, the order is guest, own.
        Assert.Equal([(own, true), (guest, true)], Garages().Select(static garage => (garage.Player, garage.IsLinked)));

        Answer(Client.UnlinkGooglePlayOrGameCenter, "yesButton");
        Assert.False(PlayfabController.AccountLinked);
        Go(() => Client.OpenGarage(Garages()[1]));
        Assert.Equal(guest, Identity.Now.Id);
        // Unlinking and linking again must change only the open garage's account and keep the
        // other garage in the list.
        Answer(Client.UnlinkGooglePlayOrGameCenter, "yesButton");
        Answer(Client.LinkGooglePlayOrGameCenter, "yesButton");
        Assert.True(PlayfabController.AccountLinked);
        Assert.Equal([guest, own], Garages().Select(static garage => garage.Player));

        // A player who forgets his present garage goes on in the other one; when he forgets that too, he is asked like a newcomer.
        Go(() => Client.ForgetGarage(Garages()[0]));
        Assert.Equal(own, Identity.Now.Id);
        Finish(Client.ForgetGarage(Assert.Single(Garages())));
        SocialLogin.Make().GoogleSignIn();
        Play(3);
        Assert.False(Client.IsSignedIn);
        Scenes.Find("androidButton", hidden: true)!.Get<Button>()!.Click();
        PlayUntil(static () => Identity.Now.IsLoaded);
        Assert.DoesNotContain(Identity.Now.Id, new[] { own, guest });

        List<KeptGarage> Garages() => Answered(PlayfabController.GetGarages());

        // The sign-in must wait for the change to finish, or the condition could be met by the
        // garage that is still loaded.
        static void Go(Func<Task> change)
        {
            Finish(change());
            SocialLogin.Make().GoogleSignIn();
            PlayUntil(static () => Identity.Now.IsLoaded);
        }
    }

    [Fact]
    public void A_start_asks_before_it_ends_a_race_at_another_computer()
    {
        ConfirmationController.Create();
        SignIn();
        var (brother, code) = (Identity.Now.Id, "");
        Answer(async () => code = (await Client.GetCarryCode())!, "yesButton");
        // Both are read before StartElsewhere, which replaces the backend client and with it the
        // brother's session.
        var (race, secret) = (OnlineServices.Backend.Session!, DeviceAccount.PlatformSecret);

        StartElsewhere();
        Scenes.Register("StartMainMenu", static () => { });
        ConfirmationController.Create();
        SignIn();
        // The sister's garage is the last one that is found here, after her brother's.
        Answer(Client.LinkGooglePlayOrGameCenter, "yesButton");
        // This second room client enters with the brother's session while the game itself is
        // signed in as his sister, so two computers are played in one process.
        using var home = new RoomClient { Door = ServerDoor.At(OnlineServices.Address, () => race) };
        home.Connect("eu", "orvo", "1", "BROTHER");
        PlayUntil(() => home.InLobby);
        home.CreateRoom($"RACE OF {brother}", new(), []);
        // The rest of the server learns a moment later that he is in a room.
        PlayUntil(() => Answered(SignInAs(secret)).Driving is not null);
        var sister = Identity.Now.Id;
        Finish(Client.TakeGameAccount(code));
        Finish(Client.OpenGameAccount());
        SocialLogin.Make().GoogleSignIn();
        PlayUntil(() => screen.IsElsewhere);
        // Being asked must not cost anything yet: the brother's session still has to be accepted.
        Assert.Equal(HttpStatusCode.OK, Ask(race));

        Client.OpenAnother().ByItself();
        PlayUntil(static () => Identity.Now.IsLoaded);
        Assert.Equal((sister, HttpStatusCode.OK), (Identity.Now.Id, Ask(race)));

        var garage = Answered(PlayfabController.GetGarages()).Find(garage => garage.Player == brother)!;
        Finish(Client.OpenGarage(garage));
        SocialLogin.Make().GoogleSignIn();
        // The client is asked here and not the screen, whose IsElsewhere stays true from the first
        // question and would end the wait at once.
        PlayUntil(() => Client.IsElsewhere);
        Client.PlayHere();
        PlayUntil(static () => Identity.Now.IsLoaded);
        // Only the decision to play here ends the other session, so the same request that was
        // accepted before is now refused.
        Assert.Equal((brother, HttpStatusCode.Unauthorized), (Identity.Now.Id, Ask(race)));

        static async Task<SignInAnswer> SignInAs(string secret)
        {
            using var other = new BackendClient(GameServer.Address);
            return await other.SignIn(new SignInRequest(secret));
        }

        // Tries a session by a plain request past the game's own client, so that neither its
        // credentials nor its record of requests is touched.
        static HttpStatusCode Ask(string session)
        {
            using var http = new HttpClient { BaseAddress = GameServer.Address.Result };
            http.DefaultRequestHeaders.Authorization = new("Bearer", session);
            using var answer = http.PostAsync(BackendRoutes.Friends, new StringContent("null")).Result;
            return answer.StatusCode;
        }
    }

    /// <summary>Once his own server is back, the garage opens here again, also if another server has answered in its place meanwhile.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_player_whose_garage_has_moved_is_asked_for_a_code_and_gets_no_empty_garage(bool isBack)
    {
        Canvas.Create("canvas").Holds(SocialLogin.Make());
        SignIn();
        var own = Identity.Now.Id;
        using var other = new BackendClient(GameServer.Address);
        // The second client uses this installation's own secret, so it acts on the same account as
        // the game.
        var known = new SignInRequest(DeviceAccount.Secret);
        Answered(other.SignIn(known));
        // Each of the two cases moves its garage to an account of its own.
        var elsewhere = new SignInRequest(new string(isBack ? 'B' : 'A', 64));
        Finish(other.Link(elsewhere, known));
        // The game has not heard of the move, so it is made to send a request whose answer can
        // tell it.
        ServerApi.User.UpdateTS(2).ByItself();
        PlayUntil(() => screen.IsElsewhere);

        Client.PlayHere();
        PlayUntil(static () => Scenes.Find("loginTypePanel", hidden: false) is not null);
        // One sign-in with Create set is the very first. A second would mean that the player had
        // been given an empty garage without being asked.
        Assert.Equal((false, 1), (Client.IsSignedIn, backend.SignIns.Count(static signIn => signIn.Create)));
        // The same call with its arguments swapped brings the garage back to this installation's
        // secret.
        if (isBack) Finish(other.Link(known, elsewhere));
        Scenes.Find("googleButton", hidden: false)!.Get<Button>()!.Click();
        PlayUntil(static () => Identity.Now.IsLoaded);
        // If the garage is back, the button opens it under the old id; if not, the player gets
        // another id.
        Assert.Equal(isBack, own == Identity.Now.Id);
    }

    /// <returns>The code by which another computer opens the garage of this one. The player goes on there as a guest.</returns>
    private string LeaveForAnotherComputer()
    {
        var code = "";
        Answer(async () => code = (await Client.GetCarryCode())!, "yesButton");
        // The code must be fetched before this, as the new start knows nothing of the player. It
        // also replaces backend, so its lists begin empty.
        StartElsewhere();
        ConfirmationController.Create();
        SignIn();
        return code;
    }

    private static void Finish(Task done)
    {
        PlayUntil(() => done.IsCompleted);
        // Shows the task's own exception in the report if it failed.
        Assert.Null(done.Exception);
    }

    /// <summary>Begins something that asks the player first, and answers by this button.</summary>
    private static void Answer(Func<Task> ask, string button)
    {
        var asked = ask();
        // One frame lets the question appear before its button is looked for.
        Play();
        Scenes.Find(button, hidden: true)!.Get<Button>()!.Click();
        // Waits for the end, not for success, so callers must check the outcome themselves, as the
        // test of a refused link does.
        PlayUntil(() => asked.IsCompleted);
    }

    /// <summary>Signs in anew without ending the game.</summary>
    private void StartAgain()
    {
        // Counted before the credentials are dropped: with one sign-in so far, the wait ends only
        // at the second and cannot be met by the old state.
        var times = backend.SignIns.Count;
        OnlineServices.Backend.ForgetCredentials();
        SocialLogin.Make().GoogleSignIn();
        PlayUntil(() => backend.SignIns.Count > times && Client.IsSignedIn);
    }
}
