/*
 * Plays clans with several players on real server processes, and checks the answers as well as the
 * news that reaches the others. Start launches one process on a database file or several on one
 * Postgres database; Person then signs players in at these servers in turn, and Done or Refused
 * judges an answer. Each player keeps a push connection whose messages are queued by signal, so
 * Hears also finds news that came before it was called. Changed tables must be in the folder
 * before Start, because Launch looks for them there. At the end the players are disposed first,
 * then the processes are killed and the folder is deleted.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using Microsoft.AspNetCore.SignalR.Client;
using Orvo.Contract;
using Orvo.Contract.Hub;
using Orvo.Contract.Scripts;
using Orvo.Contract.Social;
using Orvo.Online.Backend;
using Orvo.Online.Hub;
using Orvo.Online.Voice;
using Orvo.Tests.Online.Backend;
using ErrorCode = Orvo.Contract.Social.ErrorCode;

namespace Orvo.Tests.Online.Clans;

/// <summary>Clans as their members see them: on one server with its own file, and on two that share a database.</summary>
public sealed class ClanTests : IAsyncLifetime
{
    private readonly string folder = Directory.CreateTempSubdirectory("orvo-clans").FullName;
    /// <summary>
    /// Same order as addresses: a process stands at the index of the address it listens on, also
    /// after a restart.
    /// </summary>
    private readonly List<Process> servers = [];
    private readonly List<Uri> addresses = [];
    private readonly List<Person> people = [];
    private string database = "";

    /// <summary>
    /// Nothing is started here, because the tests differ in the number of servers and some must
    /// first change the tables.
    /// </summary>
    public ValueTask InitializeAsync() => ValueTask.CompletedTask;

    public async ValueTask DisposeAsync()
    {
        foreach (var person in people) await person.DisposeAsync();
        // Servers that a test has killed already are passed over.
        foreach (var server in servers.Where(server => !server.HasExited))
        {
            server.Kill();
            // A process that is still ending may hold files open, and the folder could then not be
            // deleted.
            await server.WaitForExitAsync();
        }
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// With two servers Ann and Cat begin at the first and Bob at the second, so most of the news
    /// here has to cross from one server to the other.
    /// </summary>
    [Theory, InlineData(1), InlineData(2)]
    public async Task A_clan_is_founded_found_joined_and_ruled_and_everybody_sees_the_same(int count)
    {
        await Start(count);
        var (ann, bob, cat) = (await Person("Ann"), await Person("Bob"), await Person("Cat"));
        // The three numbers are the clan's emblem.
        var clan = await Done(ann.Do(SocialFunctions.CreateClan, new("Road.Kings", "RKG", 3, 4, 5, ClanVisibility.Open, "Italy")));
        // The founder counts as the first member.
        Assert.Equal(("Road.Kings", "RKG", 1), (clan.ClanEntity.Name.DisplayName, clan.ClanEntity.Name.Tag, clan.ClanEntity.MemberCounter.Current));
        Assert.Equal("leader", Assert.Single(clan.ClanEntity.Members).Role.Id);

        // Part of the tag is enough, in capitals or not, and other capitals make no new name.
        var found = await Done(bob.Do(SocialFunctions.GetClansDetailByFilter, new(new() { Signature = new(false, "kg") }, ClanConstraints.ForList, 10, null)));
        Assert.Equal(clan.Id, Assert.Single(found.Clans).Id);
        await Refused(ErrorCode.INVALID_DISPLAY_NAME, bob.Do(SocialFunctions.CreateClan, new("ROAD.kings", "OTH", 1, 1, 1, ClanVisibility.Open, "Italy")));
        await Refused(ErrorCode.INVALID_TAG, bob.Do(SocialFunctions.CreateClan, new("Others", "rkg", 1, 1, 1, ClanVisibility.Open, "Italy")));

        await Done(bob.Do(SocialFunctions.JoinToClan, new(clan.Id)));
        await ann.Hears(SocialSignals.ClanMemberJoined, joined => joined.Dto.Id == bob.Id && joined.Dto.ProfileEntity.Name == "Bob");
        await ann.Hears(SocialSignals.MembersCountChanged, counted => counted.MemberCounter.Current == 2);

        // A closed clan is asked, and its leader answers.
        await Done(ann.Do(SocialFunctions.ChangeVisibility, new(ClanVisibility.Closed)));
        await bob.Hears(SocialSignals.VisibilityChanged, changed => changed.Visibility == ClanVisibility.Closed);
        // Joining directly needs an open clan; after the change Cat has to send a request.
        await Refused(ErrorCode.CONDITION_FAILED, cat.Do(SocialFunctions.JoinToClan, new(clan.Id)));
        await Done(cat.Do(SocialFunctions.SendJoinRequestToClan, InviteCommand.FromClan(clan.Id)));
        // A second request to the same clan is refused while the first is waiting.
        await Refused(ErrorCode.ALREADY_EXISTS_INVITE, cat.Do(SocialFunctions.SendJoinRequestToClan, InviteCommand.FromClan(clan.Id)));
        await ann.Hears(SocialSignals.JoinRequestReceived, asked => asked.Invite.SenderId == cat.Id);
        await Done(ann.Do(SocialFunctions.AcceptJoinRequest, InviteCommand.FromProfile(cat.Id)));
        // The one who was let in gets the whole clan, with all three members, and also the news of
        // her own joining.
        await cat.Hears(SocialSignals.ClanDetailChanged, changed => changed.Dto.ClanEntity.Members.Count == 3);
        await cat.Hears(SocialSignals.ClanMemberJoined, joined => joined.Dto.Id == cat.Id);

        // The clan's news stands in the chat, also for those who open it later, and no player can forge it.
        await bob.Reads(addresses[^1], clan.Id, SystemType.Join, "Cat");
        await using (var chat = await bob.OpenChat(addresses[^1]))
        {
            var channel = ClanChannel.Of(clan.Id);
            await chat.Join(channel, ChatCapability.TextOnly);
            // Exactly the content of the genuine notice, which Bob now sends himself and marks as
            // coming from the system.
            var news = ContractJson.Write(new ChatSystemMessageDetail(SystemType.Join, ["Cat"]));
            await chat.Send(channel, ContractJson.Write(new ChatMessageDetail(new("", ChatTarget.System), news)));
            var said = await chat.GetHistory(channel, 10);
            // The message before the last is the server's own notice, the last one is Bob's
            // imitation.
            Assert.Equal(news, ContractJson.Read<ChatMessageDetail>(said[^2].Text)!.Content);
            // The imitation keeps its text, but its sender is Bob's id and not the system's.
            // Readers can tell the two apart by the sender.
            Assert.Equal([ClanChannel.System, bob.Id], said.TakeLast(2).Select(message => message.Sender));
        }

        var sentAway = new TaskCompletionSource();
        await using var line = cat.Line(addresses[0]);
        // Registered before the connection starts, so the call cannot arrive unheard.
        line.On<string>(nameof(IChatClient.Left), _ => sentAway.SetResult());
        await line.StartAsync(TestContext.Current.CancellationToken);
        await line.InvokeAsync(nameof(IChatHub.Join), ClanChannel.Of(clan.Id), ChatCapability.TextOnly);
        // A plain member may not remove anybody, so Bob needs this role before he can send Cat
        // away.
        await Done(ann.Do(SocialFunctions.ChangeMemberRole, new(bob.Id, "moderator")));
        await cat.Hears(SocialSignals.MemberRoleChanged, changed => (changed.MemberId, changed.RoleId) == (bob.Id, "moderator"));
        await Done(bob.Do(SocialFunctions.KickMember, new(cat.Id, null)));
        await cat.Hears(SocialSignals.KickedFromClan, kicked => kicked.ClanId == clan.Id);
        // Being removed from the clan must also end Cat's place in its chat, though she did not
        // leave the channel herself.
        await sentAway.Task.WaitAsync(TimeSpan.FromMinutes(2));
        await Refused(ErrorCode.RECENTLY_KICK, cat.Do(SocialFunctions.SendJoinRequestToClan, InviteCommand.FromClan(clan.Id)));

        // The member with the highest role becomes the new leader, even when the old leader's server has died.
        if (count > 1) await Kill(0);
        await Done(ann.Do(SocialFunctions.LeaveClan, new()));
        // Ann's and Cat's clients go on at the second server if the first was killed, because each
        // was given both addresses.
        var left = await Done(bob.Do(SocialFunctions.GetUserClanDetail, new(bob.Id, ClanConstraints.Full)));
        Assert.Equal((bob.Id, "leader", 1), (left.ClanEntity.Members[0].Id, left.ClanEntity.Members[0].Role.Id, left.ClanEntity.MemberCounter.Current));
        await Done(bob.Do(SocialFunctions.LeaveClan, new()));
        // When the last member leaves, the clan is gone.
        await Refused(ErrorCode.CLAN_NOT_FOUND, cat.Do(SocialFunctions.GetClanDetail, new(clan.Id, ClanConstraints.Default)));
        // Name and tag are free again, in the same spelling that was refused to others while the
        // clan existed.
        await Done(cat.Do(SocialFunctions.CreateClan, new("Road.Kings", "RKG", 3, 4, 5, ClanVisibility.Open, "Italy")));
    }

    /// <summary>
    /// Bob tries a long list of commands as a plain member, and then the ones that an admin may not
    /// use either. Cat leads another clan, so she can be invited and can also try to rule where she
    /// does not belong.
    /// </summary>
    [Fact]
    public async Task What_a_role_does_not_allow_is_refused_whoever_asks_and_however()
    {
        await Start(1);
        var (ann, bob, cat) = (await Person("Ann"), await Person("Bob"), await Person("Cat"));
        var clan = await Done(ann.Do(SocialFunctions.CreateClan, new("Guarded", "GRD", 1, 1, 1, ClanVisibility.Open, "Italy")));
        await Done(cat.Do(SocialFunctions.CreateClan, new("Rivals", "RIV", 1, 1, 1, ClanVisibility.Open, "Italy")));
        await Done(bob.Do(SocialFunctions.JoinToClan, new(clan.Id)));
        // The requests start as the array is built and run side by side; the loop then collects
        // their answers. Some would fail for other reasons as well, such as an empty bank, so the
        // missing permission must be found first.
        foreach (var forged in new Task<Result>[]
        {
            bob.Do(SocialFunctions.KickMember, new(ann.Id, null)),
            bob.Do(SocialFunctions.ChangeMemberRole, new(bob.Id, "leader")),
            bob.Do(SocialFunctions.ChangeVisibility, new(ClanVisibility.Closed)),
            bob.Do(SocialFunctions.ChangeRegion, new("Spain")),
            Plain(bob.Do(SocialFunctions.Customize, new() { Name = "Stolen" })),
            Plain(bob.Do(SocialFunctions.SendInviteToClan, InviteCommand.FromProfile(cat.Id))),
            Plain(bob.Do(SocialFunctions.AcceptJoinRequest, InviteCommand.FromProfile(cat.Id))),
            bob.Do(SocialFunctions.DeclineJoinRequest, InviteCommand.FromProfile(cat.Id)),
            Plain(bob.Do(SocialFunctions.BuyLevel, new(2))),
            Plain(bob.Do(SocialFunctions.BuyLevelAccess, new(2, 0))),
            Plain(bob.Do(SocialFunctions.ExtendMechanicAccess, new())),
            Plain(bob.Do(SocialFunctions.SendVersusInvite, new(clan.Id))),
            Plain(bob.Do(SocialFunctions.AcceptVersusInvite, new(clan.Id))),
            bob.Do(SocialFunctions.DeclineVersusInvite, new(clan.Id)),
            Plain(bob.Do(SocialFunctions.StartQuickSearchOpponent)),
            Plain(bob.Do(SocialFunctions.CancelQuickSearchOpponent)),
        })
            await Refused(ErrorCode.NOT_ENOUGHT_PERMISSION, forged);

        // An admin may do most of it, but not put himself in the leader's place.
        await Done(ann.Do(SocialFunctions.ChangeMemberRole, new(bob.Id, "admin")));
        // The same command that made Bob an admin is refused when he uses it on himself to become
        // leader.
        await Refused(ErrorCode.NOT_ENOUGHT_PERMISSION, bob.Do(SocialFunctions.ChangeMemberRole, new(bob.Id, "leader")));
        // A young clan pays nothing for another emblem.
        Assert.Equal(7, (await Done(bob.Do(SocialFunctions.Customize, new() { LogoId = 7 }))).ClanEntity.Avatar.LogoId);
        // An admin can neither lower the leader's role nor remove her.
        await Refused(ErrorCode.NOT_ENOUGHT_PERMISSION, bob.Do(SocialFunctions.ChangeMemberRole, new(ann.Id, "members")));
        await Refused(ErrorCode.NOT_ENOUGHT_PERMISSION, bob.Do(SocialFunctions.KickMember, new(ann.Id, null)));
        // Nobody rules in a clan that is not his.
        await Refused(ErrorCode.MEMBER_NOT_FOUND, cat.Do(SocialFunctions.KickMember, new(bob.Id, null)));

        // Task is invariant, so a Task of Result<T> does not fit into an array of Task<Result>.
        // Awaiting it here turns the result into its base type.
        static async Task<Result> Plain<T>(Task<Result<T>> asked) => await asked;
    }

    /// <summary>
    /// Ann and Bob begin at different servers, so a lock inside one process would not be enough to
    /// keep the two acceptances apart.
    /// </summary>
    [Fact]
    public async Task A_player_whom_two_clans_let_in_at_once_is_in_one_of_them()
    {
        await Start(2);
        var (ann, bob, cat) = (await Person("Ann"), await Person("Bob"), await Person("Cat"));
        var first = await Done(ann.Do(SocialFunctions.CreateClan, new("First", "ONE", 1, 1, 1, ClanVisibility.Closed, "Italy")));
        var second = await Done(bob.Do(SocialFunctions.CreateClan, new("Second", "TWO", 1, 1, 1, ClanVisibility.Closed, "Italy")));
        foreach (var clan in new[] { first, second }) await Done(cat.Do(SocialFunctions.SendJoinRequestToClan, InviteCommand.FromClan(clan.Id)));

        // Both acceptances are under way before either answer is awaited.
        var answers = await Task.WhenAll(
            ann.Do(SocialFunctions.AcceptJoinRequest, InviteCommand.FromProfile(cat.Id)), bob.Do(SocialFunctions.AcceptJoinRequest, InviteCommand.FromProfile(cat.Id)));
        var refused = Assert.Single(answers, answer => answer.IsFailure);
        // The error depends on timing: the loser finds Cat in a clan already, or finds her request
        // gone.
        Assert.True(refused.Error!.ErrorCode is ErrorCode.ALREADY_EXISTS_CLAN or ErrorCode.NOT_FOUND, refused.Error.Message);
        var counts = await Done(cat.Do(SocialFunctions.GetClansDetails, new([first.Id, second.Id], ClanConstraints.Default)));
        // Two leaders and Cat once make 3. A sum of 4 would mean that she is in both clans, 2 that
        // she is in neither.
        Assert.Equal(3, counts.Clans.Sum(clan => clan.MemberCounter.Current));
    }

    [Fact]
    public async Task A_clans_savings_buy_emblems_and_levels_and_its_members_get_what_these_unlock()
    {
        // Prices are cut so that one player's 50 points pay for all that follows: 10 for the
        // emblem leaves 40, 20 for the level leaves 20, and 20 for the access leaves 0. With no
        // free days the emblem costs something from the start.
        ServerProcess.CopyTables(folder, ("\"Price\": 2000,", "\"Price\": 20,"), ("\"Price\": 3000,", "\"Price\": 20,"),
            ("\"FreeDays\": 7, \"Logo\": 1000", "\"FreeDays\": 0, \"Logo\": 10"));
        await Start(1);
        var (ann, bob) = (await Person("Ann"), await Person("Bob"));
        var clan = await Done(ann.Do(SocialFunctions.CreateClan, new("Savers", "SAV", 1, 1, 1, ClanVisibility.Open, "Italy")));
        await Done(bob.Do(SocialFunctions.JoinToClan, new(clan.Id)));

        // Playing brings at most 50 points in ten minutes, to the season and to the clan's bank.
        await Refused(ErrorCode.ENOUGH_CURRENCY, ann.Do(SocialFunctions.BuyLevel, new(2)));
        Assert.Equal(40, await Done(bob.Do(SocialFunctions.AddSeasonPoints, new(40))));
        // Of these 40 points only 10 fit under the limit of 50, and the answer is what was really
        // added. After that even one point is refused.
        Assert.Equal(10, await Done(bob.Do(SocialFunctions.AddSeasonPoints, new(40))));
        await Refused(ErrorCode.LIMIT, bob.Do(SocialFunctions.AddSeasonPoints, new(1)));
        await ann.Hears(SocialSignals.SeasonParticipantChanged, scored =>
            (scored.Dto.RootParticipant.Points, scored.Dto.SubParticipants.Single().Id, scored.Dto.SubParticipants.Single().Points) == (50, bob.Id, 50));
        // The clan's bank received the same 50 points as the season.
        await ann.Hears(SocialSignals.ClanDetailChanged, told => told.Dto.ClanEntity.Balance == 50);

        // The clan never pays more than the player was told, and only for what changes.
        await Refused(ErrorCode.CONDITION_FAILED, ann.Do(SocialFunctions.Customize, new() { LogoId = 2, Payment = 9 }));
        // Background and colour are those the clan was founded with, so only the logo has to be
        // paid for.
        var (painted, emblem) = (new Avatar(2, 1, 1), new ClanCustomizationRequest { LogoId = 2, BackgroundId = 1, ColorId = 1, Payment = 10 });
        // The second pass sends the same order again. Nothing changes any more, so the balance
        // stays at 40 although a payment of 10 is offered.
        foreach (var _ in (string[])["bought", "had already"])
        {
            var own = (await Done(ann.Do(SocialFunctions.Customize, emblem))).ClanEntity;
            Assert.Equal((painted, 40), (own.Avatar, own.Balance));
        }

        await Refused(ErrorCode.NOT_ENOUGHT_PERMISSION, bob.Do(SocialFunctions.BuyLevel, new(2)));
        // What belongs to level 2 cannot be bought before the clan has reached that level.
        await Refused(ErrorCode.NEED_MORE_LEVEL, ann.Do(SocialFunctions.BuyLevelAccess, new(2, 0)));
        var levelled = await Done(ann.Do(SocialFunctions.BuyLevel, new(2)));
        // The level costs 20 of the 40 and raises the number of places to 15.
        Assert.Equal((2, 20, 15), (levelled.ClanEntity.Level.Value, levelled.ClanEntity.Balance, levelled.ClanEntity.MemberCounter.Max));
        Assert.Equal(0, (await Done(ann.Do(SocialFunctions.BuyLevelAccess, new(2, 0)))).ClanEntity.Balance);
        await bob.Reads(addresses[0], clan.Id, SystemType.BuyLevelAccess, "Car_halvren_skerry_1");
        await bob.Hears(SocialSignals.ClanDetailChanged, changed => changed.Dto.ClanEntity.Accesses.Values.Contains(new(AccessType.Car, "halvren_skerry_1")));

        // The bank is empty by now, so another logo is refused although the offered payment would
        // be right.
        await Refused(ErrorCode.ENOUGH_CURRENCY, ann.Do(SocialFunctions.Customize, new() { LogoId = 3, Payment = 10 }));

        // The clan's car comes to each member, once.
        Assert.Contains("halvren_skerry_1", (await bob.Run(CarScripts.CheckPacks)).Response!.d);
        // The car was handed out by the call above, so the same call finds nothing more to give.
        Assert.False((await bob.Run(CarScripts.CheckPacks)).Response!.s);
    }

    [Fact]
    public async Task A_season_and_a_contest_end_exactly_once_even_while_the_server_is_away()
    {
        // Contests of one minute in place of one to three days.
        const string Short = "\"Value\": 1, \"Factor\": 100";
        // One-minute periods let the test live through an end, and the first target falls from
        // 1000 to 50. The day limits are raised to 1000 so that they do not stop so many short
        // rounds.
        ServerProcess.CopyTables(folder, ("\"Minutes\": 40320", "\"Minutes\": 1"), ("\"index\": 0, \"target\": 1000,", "\"index\": 0, \"target\": 50,"),
            ("\"DayLimit\": 300000,", "\"DayLimit\": 1000,"), ("\"DayLimit\": 10,", "\"DayLimit\": 1000,"), ("\"DayLimit\": 20,", "\"DayLimit\": 1000,"), ("\"DayLimit\": 60,", "\"DayLimit\": 1000,"),
            ("\"Value\": 1440, \"Factor\": 1000", Short), ("\"Value\": 2880, \"Factor\": 1800", Short), ("\"Value\": 4320, \"Factor\": 2500", Short));
        await Start(1);
        var (ann, bob, cat) = (await Person("Ann"), await Person("Bob"), await Person("Cat"));
        var (first, second) = (await Done(ann.Do(SocialFunctions.CreateClan, new("First", "ONE", 1, 1, 1, ClanVisibility.Open, "Italy"))),
            await Done(bob.Do(SocialFunctions.CreateClan, new("Second", "TWO", 1, 1, 1, ClanVisibility.Open, "Italy"))));
        var third = await Done(cat.Do(SocialFunctions.CreateClan, new("Third", "TRE", 1, 1, 1, ClanVisibility.Open, "Italy")));
        // All that they do from here on belongs to one season, even on a busy computer.
        ann.Forget(SocialSignals.SeasonStarted);
        // Hears also looks through news that has come already, so the queue had to be emptied
        // first. This now waits for the next start, and nearly a whole season lies ahead.
        await ann.Hears(SocialSignals.SeasonStarted, _ => true);

        // This invitation is left unanswered. It must be declined by itself when the first clan
        // enters a contest with the second.
        await Done(cat.Do(SocialFunctions.SendVersusInvite, new(first.Id)));
        await Done(ann.Do(SocialFunctions.SendVersusInvite, new(second.Id)));
        await bob.Hears(SocialSignals.VsInviteReceived, invite => invite.Invite.SenderId == first.Id);
        var versus = await Done(bob.Do(SocialFunctions.AcceptVersusInvite, new(first.Id)));
        await ann.Hears(SocialSignals.VersusStarted, started => started.Dto.Id == versus.Id && started.Dto.Participants.Count == 4);
        await cat.Hears(SocialSignals.VsInviteDeclined, ended => (ended.ClanId, ended.OpponentId) == (first.Id, third.Id));
        await Done(ann.Do(SocialFunctions.AddVersusPoints, new(7)));
        await Done(bob.Do(SocialFunctions.AddVersusPoints, new(3)));
        await bob.Hears(SocialSignals.VsParticipantChanged, scored => (scored.Dto.RootId, scored.Dto.RootParticipant.Points) == (first.Id, 7));
        // These 10 points come back twice below: in the season's result on top of the contest's
        // reward, and in the clan's balance.
        await Done(ann.Do(SocialFunctions.AddSeasonPoints, new(10)));

        // The server is killed while the contest is running and stays away until three seconds
        // after its end, so the end has to be made up for after the restart.
        await Kill(0);
        while (DateTime.UtcNow < versus.Versus.Period.EndDate + TimeSpan.FromSeconds(3)) await Task.Delay(100, TestContext.Current.CancellationToken);
        // The new process gets the same address and the same database, and takes the dead one's
        // place in the list.
        servers[0] = Launch(0);
        await ServerProcess.Answers(addresses[0]);

        ClanDetailsDto own;
        // Asks until the season stands in the clan's history, since the restarted server may
        // answer before it has closed it.
        do own = await Done(ann.Do(SocialFunctions.GetUserClanDetail, new(ann.Id, ClanConstraints.Full)));
        while (own.ClanEntity.SeasonHistory.Value.Count == 0);
        var other = await Done(ann.Do(SocialFunctions.GetClanDetail, new(second.Id, ClanConstraints.Full)));
        // Exactly one entry on either side: the contest was neither lost nor closed twice.
        var (won, lost) = (Assert.Single(own.ClanEntity.VersusHistory.Value), Assert.Single(other.ClanEntity.VersusHistory.Value));
        // Each side records the other's points, so the loser's entry shows 7 and the winner's
        // shows 3.
        Assert.Equal((VsResult.Win, VsResult.Lose, 7L, 3L), (won.GetState(), lost.GetState(), lost.OpponentVsPoints, won.OpponentVsPoints));
        var reward = versus.Versus.Reward.Find(reward => reward.ParticipantId == first.Id)!.Amount;
        Assert.Equal((reward, 0, null), (won.SeasonPoints, lost.SeasonPoints, own.ClanEntity.VersusId));
        // Several short seasons may have ended by now; the one meant is the one in which the
        // contest took place, and it may appear once only.
        var result = Assert.Single(own.ClanEntity.SeasonHistory.Value, season => season.SeasonId == versus.Versus.SeasonId);
        // The winner's points are the contest's reward and the 10 that Ann played for. Position 0
        // is the first place.
        Assert.Equal((reward + 10L, 0, RankRarity.Bronze), (result.Points, result.Position, result.Rank.Rarity));
        // Of its rank's reward, the clan's part of 500 went to its bank, once.
        Assert.Equal(10 + 500, own.ClanEntity.Balance);

        // The contest's points have lifted the clan's rank.
        await ann.Reads(addresses[0], first.Id, SystemType.RankUp, "Bronze 1");

        // A double press takes one reward.
        var silver = await ann.Silver();
        var claim = new ClaimSeasonRewardCommand(result.SeasonId);
        // Both claims are sent before either is answered, so the server has to decide between
        // them.
        var taken = await Task.WhenAll(ann.Do(SocialFunctions.ClaimSeasonReward, claim), ann.Do(SocialFunctions.ClaimSeasonReward, claim));
        Assert.Equal(ErrorCode.SEASON_REWARD_ALREADY_CLAIMED, Assert.Single(taken, answer => answer.IsFailure).Error!.ErrorCode);
        // Exactly one payment of 2000 has arrived, whichever of the two claims won.
        Assert.Equal(silver + 2000, await ann.Silver());
    }

    /// <summary>
    /// One server works on a file in the test's folder, several share a new Postgres database.
    /// Returns when all of them answer.
    /// </summary>
    private async Task Start(int count)
    {
        database = count == 1 ? Path.Combine(folder, "orvo.db") : Postgres.NewDatabase();
        for (var i = 0; i < count; i++)
        {
            addresses.Add(new($"http://127.0.0.1:{ServerProcess.FreePort()}"));
            // Launch reads the address by index, so the address has to be in the list already.
            servers.Add(Launch(i));
        }
        await Task.WhenAll(addresses.Select(ServerProcess.Answers));
    }

    /// <summary>
    /// Also used to restart a killed server, since address and database stay the same. The changed
    /// tables are passed on only if the folder holds any; otherwise the server uses its own.
    /// </summary>
    private Process Launch(int server)
    {
        string[] content = Directory.Exists(Path.Combine(folder, "economy")) ? ["--Backend:Content", folder] : [];
        return ServerProcess.Start(addresses[server], database, ["--Rooms:Address", "127.0.0.1", "--Voice:Address", "127.0.0.1", .. content]);
    }

    /// <summary>
    /// Ends the process without giving it a chance to finish its work, and waits until it is gone
    /// so that its port and files can be used again.
    /// </summary>
    private async Task Kill(int server)
    {
        servers[server].Kill();
        await servers[server].WaitForExitAsync(TestContext.Current.CancellationToken);
    }

    /// <summary>Each player begins at another server, and goes on at the others when that one is gone.</summary>
    private async Task<Person> Person(string name)
    {
        // With two servers the players begin at 0, 1 and 0 again. Creating them one after another
        // keeps this order fixed.
        var own = people.Count % addresses.Count;
        // The type has to be qualified, because this method has the same name and would be found
        // first.
        var person = await Clans.Person.Begin(name, [addresses[own], .. addresses.Where(address => address != addresses[own])]);
        people.Add(person);
        return person;
    }

    /// <summary>
    /// Awaits an answer and fails the test with the server's code and message if it is an error.
    /// </summary>
    private static async Task<T> Done<T>(Task<T> asked) where T : Result
    {
        var result = await asked;
        Assert.True(result.IsSuccess, $"{result.Error?.ErrorCode}: {result.Error?.Message}");
        return result;
    }

    /// <summary>
    /// The type argument is written out to reach the overload above. Without it the call would pick
    /// this method again and never end.
    /// </summary>
    private static async Task<T> Done<T>(Task<Result<T>> asked) => (await Done<Result<T>>(asked)).Value!;

    /// <summary>
    /// A success fails here as well, because it carries no error and so no code to compare.
    /// </summary>
    private static async Task Refused<T>(ErrorCode code, Task<T> asked) where T : Result => Assert.Equal(code, (await asked).Error?.ErrorCode);
}

/// <summary>A player who hears what the server pushes.</summary>
internal sealed class Person : IAsyncDisposable
{
    private readonly BackendClient client;
    private readonly PushConnection news;
    /// <summary>
    /// The push connection adds to these queues while the test reads them. Messages stay until
    /// Forget clears them, so one message can satisfy several waits.
    /// </summary>
    private readonly ConcurrentDictionary<string, ConcurrentQueue<string>> heard = new();

    private Person(BackendClient client, string id, PushConnection news) => (this.client, Id, this.news) = (client, id, news);

    public string Id { get; }

    /// <summary>
    /// The first address is where the player begins and where the push connection is negotiated;
    /// the client is given all of them and can go on at another.
    /// </summary>
    public static async Task<Person> Begin(string name, Uri[] servers)
    {
        var client = new BackendClient(new(servers));
        var id = (await client.SignIn(new SignInRequest(BackendFixture.Secret()))).PlayerId;
        Assert.True((await client.Run(UserScripts.ChangeName, new(name))).Response!.s);
        var negotiated = await PushConnection.Negotiate(new Uri(servers[0], HubRoutes.Negotiate), id, client.Session!);
        var person = new Person(client, id, new PushConnection(negotiated.Url, negotiated.AccessToken));
        // Listens to whatever SocialSignals has as public fields, so a signal added there is heard
        // without a change here. A field without a Name property would fail at this point.
        foreach (var field in typeof(SocialSignals).GetFields())
        {
            var signal = (string)field.FieldType.GetProperty("Name")!.GetValue(field.GetValue(null))!;
            person.news.On(signal, json => person.Heard(signal).Enqueue(json));
        }
        // The connection starts after the handlers are in place, so no early message is missed.
        await person.news.Start();
        return person;
    }

    /// <summary>
    /// Passes the answer on without judging it, since a refusal is often what a test expects. Done
    /// or Refused decides at the caller.
    /// </summary>
    public Task<Result<TValue>> Do<T, TValue>(Function<T, TValue> function, T argument) => client.Run(function, argument);

    public Task<Result> Do<T>(Function<T> function, T argument) => client.Run(function, argument);

    public Task<Result<TValue>> Do<TValue>(FunctionOf<TValue> function) => client.Run(function);

    public Task<ScriptResult> Run(Script script) => client.Run(script);

    public async Task<int> Silver() => ContractJson.Read<int[]>((await client.Run(UserScripts.GetBalances)).Response!.d)![0];

    /// <summary>
    /// Needed before waiting for something that may have happened earlier, because Hears would
    /// otherwise accept the old message.
    /// </summary>
    public void Forget<T>(PushSignal<T> signal) => Heard(signal.Name).Clear();

    /// <summary>Waits until the player hears this news, whoever caused it and at whatever server.</summary>
    public async Task Hears<T>(PushSignal<T> signal, Func<T, bool> isMeant)
    {
        // Looks through the whole queue every 10 ms. After five minutes the test fails and lists
        // how many messages of each kind have come, which shows whether the signal was missing or
        // merely did not match.
        for (var watch = Stopwatch.StartNew(); !Heard(signal.Name).Any(json => isMeant(ContractJson.Read<T>(json)!)); await Task.Delay(10))
            Assert.True(watch.Elapsed.TotalMinutes < 5, $"{signal.Name} did not come; heard {string.Join(' ', heard.Select(kind => $"{kind.Key}:{kind.Value.Count}"))}");
    }

    /// <summary>Waits until this notice stands in the clan's chat.</summary>
    public async Task Reads(Uri server, string clan, SystemType type, params string[] payload)
    {
        await using var chat = await OpenChat(server);
        var channel = ClanChannel.Of(clan);
        await chat.Join(channel, ChatCapability.TextOnly);
        var news = ContractJson.Write(new ChatSystemMessageDetail(type, payload));
        // Searches the last 100 messages anew every 50 ms, for five minutes at most, so a notice
        // that was written before this call is found too.
        for (var watch = Stopwatch.StartNew(); !(await chat.GetHistory(channel, 100)).Any(IsIt); await Task.Delay(50))
            Assert.True(watch.Elapsed.TotalMinutes < 5, $"Nobody has written {news}.");

        // Compares the content as written JSON, so type, payload and the payload's order must
        // agree exactly. The sender is checked too, since a player could write the same text.
        bool IsIt(ChannelMessage said) => said.Sender == ClanChannel.System && ContractJson.Read<ChatMessageDetail>(said.Text)!.Content == news;
    }

    /// <summary>
    /// The caller has to dispose the client. The session is read whenever the chat asks for it, so
    /// a later sign-in is taken into account.
    /// </summary>
    public async Task<ChatClient> OpenChat(Uri server)
    {
        var chat = new ChatClient(_ => null);
        await chat.LogIn(server, Id, () => client.Session);
        return chat;
    }

    /// <summary>A bare connection to the chat, without a client around it.</summary>
    public HubConnection Line(Uri server) =>
        new HubConnectionBuilder().WithUrl(new Uri(server, HubRoutes.Chat), options => options.AccessTokenProvider = () => Task.FromResult(client.Session)).Build();

    public async ValueTask DisposeAsync()
    {
        await news.DisposeAsync();
        client.Dispose();
    }

    /// <summary>
    /// Creates an empty queue for a signal that has not come yet, so waiting for it and clearing it
    /// work before the first message.
    /// </summary>
    private ConcurrentQueue<string> Heard(string signal) => heard.GetOrAdd(signal, _ => new());
}
