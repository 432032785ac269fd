/*
 * Plays the game's clan service against a server while further backend clients act as the other
 * members. A test signs the player in, lets somebody act through SocialFunctions, and waits with
 * PlayUntil until the player's own clan data shows it. Two of the tests put a CutLine between game
 * and server, so that things happen of which the game hears only later. The clan returned by
 * CreateClan is kept and watched throughout, which works because the service changes that object
 * in place.
 */
using Orvo.Contract.Scripts;
using Orvo.Contract.Social;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;
using Orvo.Online;
using Orvo.Online.Backend;
using Orvo.Tests.Game.Account;
using ErrorCode = Orvo.Contract.Social.ErrorCode;

namespace Orvo.Tests.Game.Society;

/// <summary>The player's clan as his game knows it, while others act on the same server.</summary>
public class ClanServiceTests : SignInWorld
{
    /// <summary>
    /// xUnit builds a new instance for each test, so the tag is drawn anew each time. Clan names
    /// and the search by tag rest on it.
    /// </summary>
    private readonly string tag = GameServer.NewTag();

    /// <summary>
    /// Read at each use and not kept, so that a test also sees the services that are current after
    /// a Restart.
    /// </summary>
    private static IClanService Clans => SocialServices.Now.Clan;

    [Fact]
    public void The_player_s_clan_follows_what_others_do_in_it()
    {
        SignIn();
        Assert.Null(Clans.UserClan.CurrentValue);
        // The three numbers are the clan's emblem.
        var clan = Answered(Clans.CreateClan(new($"Test.{tag}", tag), new(1, 2, 3), ClanVisibility.Open)).Value!;
        // It must be the same object, not an equal one: the waits below read clan and would not
        // end if the news went to another object.
        Assert.Same(clan, Clans.UserClan.CurrentValue);
        Assert.True(Clans.HasLocalPermission(RolePermission.KickMember));
        Assert.Equal(clan.Id, SocialServices.Now.Profile.UserProfile.CurrentValue!.ClanId.Value);

        var friend = NewPlayer(out var id);
        Assert.True(Answered(friend.Run(SocialFunctions.JoinToClan, new(clan.Id))).IsSuccess);
        // The member list and the counter are separate values, so the wait asks for both.
        PlayUntil(() => clan.Members.Count == 2 && clan.MembersCounter.Value.Current == 2);
        Assert.True(SocialServices.Now.Profile.TryGetProfile(id, out _));
        Assert.Equal([0, 1], clan.Members.Select(static member => member.Position.Value));

        // The player has read all that was said so far, so only what comes now is unread.
        var chat = SocialServices.Now.Chat;
        // Were the friend's join message still on its way, it could come after MarkAsReadAll and
        // spoil the count of exactly 1 below.
        PlayUntil(() => chat.IsConnected.CurrentValue && chat.Messages.Any(message => message is ChatSystemMessage { Type: SystemType.Join }));
        Assert.Empty(Answered(chat.Send("Hello there")));
        PlayUntil(() => chat.Messages.Any(message => message is UserChatMessage { IsLocal: true, Text: "Hello there" }));
        chat.MarkAsReadAll();

        Assert.True(Answered(Clans.ChangeMemberRole(id, "admin")).IsSuccess);
        // The player's own line was read before, so the change of role alone has to make this one
        // unread message.
        PlayUntil(() => chat.UnreadMessagesCount.CurrentValue == 1);
        chat.MarkAsReadAll();
        Assert.Equal(0, chat.UnreadMessagesCount.CurrentValue);
        Assert.Equal("admin", clan.GetMember(id)!.Role.Value.Id);
        // The friend does this, so the player's game can learn of it only from the server.
        Assert.True(Answered(friend.Run(SocialFunctions.ChangeVisibility, new(ClanVisibility.Closed))).IsSuccess);
        PlayUntil(() => clan.Visibility.Value == ClanVisibility.Closed);

        // The player passes his role on, and is sent away.
        Assert.True(Answered(Clans.ChangeMemberRole(id, "leader")).IsSuccess);
        // No call names the player's own role. Handing "leader" to the friend has to lower the
        // giver to "admin".
        PlayUntil(() => Clans.UserClanMember.CurrentValue!.Role.Value.Id == "admin");
        Assert.True(Answered(friend.Run(SocialFunctions.KickMember, new(Identity.Now.Id!, null))).IsSuccess);
        PlayUntil(() => Clans.UserClan.CurrentValue is null);
        // The profile holds the clan's id apart from UserClan, so both have to be emptied.
        Assert.Null(SocialServices.Now.Profile.UserProfile.CurrentValue!.ClanId.Value);
        // The refusal comes as an error inside the answer, not as an exception.
        Assert.Equal(ErrorCode.RECENTLY_KICK, Answered(SocialServices.Now.Profile.SendJoinRequestToClan(clan.Id)).Error!.ErrorCode);
    }

    [Fact]
    public void A_player_who_joined_while_the_answers_were_lost_is_in_the_clan_even_after_a_restart()
    {
        SignIn();
        var friend = NewPlayer(out _);
        var clan = Answered(friend.Run(SocialFunctions.CreateClan, new($"Test.{tag}", tag, 1, 2, 3, ClanVisibility.Open, "Italy"))).Value!;
        // Assert.Single below relies on the tag being in no other clan on the server.
        var found = Answered(Clans.GetClansDetailByFilter(new() { Signature = new(false, tag) }, ClanConstraints.ForList, 10)).Values!;
        Assert.Equal(clan.Id, Assert.Single(found).Id);

        // The server has let him in, but the answers to all four tries of the request are lost.
        var lost = 0;
        // The && stops before the counter for other names, so only function calls are counted:
        // calls 1 to 4 are lost and the fifth gets through.
        backend.Loses = name => name == Contract.BackendRoutes.Function && ++lost <= 4;
        Assert.True(Answered(Clans.JoinToClan(clan.Id)).IsSuccess);
        Assert.Equal((clan.Id, 2), (Clans.UserClan.CurrentValue!.Id, Clans.UserClan.CurrentValue.Members.Count));
        // Proves that the losses really took place and that at least one more function call
        // followed them.
        Assert.True(lost > 4);

        Restart();
        // There is no wait here: the clan has to be known as soon as Restart returns.
        Assert.Equal(clan.Id, Clans.UserClan.CurrentValue!.Id);
    }

    /// <summary>The environment variable SECONDS sets how long the line stays cut.</summary>
    [Fact]
    public void A_player_whose_line_was_cut_for_a_while_then_sees_his_clan_as_it_is_now()
    {
        // The server's own address must be read before SignIn(line) replaces it with that of the
        // line.
        using var line = new CutLine(Answered(OnlineServices.Address.Get()));
        // Friends connect to the server directly and so can act while the player's line is cut.
        var friend = NewPlayer(out var id);
        SignIn(line);
        var clan = Answered(Clans.CreateClan(new($"Test.{tag}", tag), new(1, 2, 3), ClanVisibility.Open)).Value!;
        Assert.True(Answered(friend.Run(SocialFunctions.JoinToClan, new(clan.Id))).IsSuccess);
        // The game must know the friend before the cut, or his absence afterwards would prove
        // nothing.
        PlayUntil(() => clan.Members.Count == 2);

        line.Cut();
        Assert.True(Answered(friend.Run(SocialFunctions.LeaveClan, new())).IsSuccess);
        var stranger = NewPlayer(out var other);
        Assert.True(Answered(stranger.Run(SocialFunctions.JoinToClan, new(clan.Id))).IsSuccess);
        // The game goes on playing during the cut, one second unless SECONDS says otherwise.
        Rest(int.Parse(Environment.GetEnvironmentVariable("SECONDS") ?? "1"));
        line.Mend();
        // One has left and one has come, so the clan has two members before and after. Only their
        // ids show that the game has caught up.
        PlayUntil(() => clan.GetMember(id) is null && clan.GetMember(other) is not null, 90);
        PlayUntil(() => SocialServices.Now.Chat.Messages.Any(message => message is ChatSystemMessage { Type: SystemType.Leave }));
        // A third member joins after the mending, to show that fresh news gets through again and
        // not only what was missed.
        Assert.True(Answered(NewPlayer(out _).Run(SocialFunctions.JoinToClan, new(clan.Id))).IsSuccess);
        PlayUntil(() => clan.Members.Count == 3 && clan.MembersCounter.Value.Current == 3);
    }

    [Fact]
    public void An_invitation_sent_while_the_line_was_cut_arrives_and_asking_to_join_accepts_it_too()
    {
        using var line = new CutLine(Answered(OnlineServices.Address.Get()));
        SignIn(line);
        var friend = NewPlayer(out _);
        var clan = Answered(friend.Run(SocialFunctions.CreateClan, new($"Test.{tag}", tag, 1, 2, 3, ClanVisibility.Closed, "Italy"))).Value!;
        line.Cut();
        Assert.True(Answered(friend.Run(SocialFunctions.SendInviteToClan, InviteCommand.FromProfile(Identity.Now.Id!))).IsSuccess);
        Rest(1);
        line.Mend();
        var (own, chat) = (SocialServices.Now.Profile.UserProfile.CurrentValue!, SocialServices.Now.Chat);
        // own was read before the invitation arrived, so the list has to change inside that same
        // profile.
        PlayUntil(() => own.ReceivedInviteToClanList.Count == 1, 90);

        // The clan is closed, but an invitation is waiting, so asking leads straight in. Neither
        // the invitation nor a request may be left over.
        Assert.True(Answered(SocialServices.Now.Profile.SendJoinRequestToClan(clan.Id)).IsSuccess);
        Assert.Equal((clan.Id, 0, 0), (Clans.UserClan.CurrentValue?.Id, own.ReceivedInviteToClanList.Count, own.SendingInviteToClanList.Count));
        // The player's own joining is no unread message.
        PlayUntil(() => chat.Messages.Any(static message => message is ChatSystemMessage { Type: SystemType.Join }));
        Assert.Equal(0, chat.UnreadMessagesCount.CurrentValue);
    }

    private void SignIn(CutLine line)
    {
        // The address comes first, because the new client is built with it, and both must be in
        // place before the game signs in.
        OnlineServices.Address = Task.FromResult(line.Address);
        OnlineServices.Backend = new BackendClient(OnlineServices.Address);
        SignIn();
    }

    /// <summary>Plays for so long by the real clock.</summary>
    private static void Rest(double seconds)
    {
        // Thread.Sleep alone would freeze the game. Here it plays about every 5 milliseconds until
        // the time is over.
        for (var watch = System.Diagnostics.Stopwatch.StartNew(); watch.Elapsed.TotalSeconds < seconds; Thread.Sleep(5)) Play();
    }

    private static BackendClient NewPlayer(out string id)
    {
        // Two GUIDs of 32 digits each make a fresh sign-in id of 64 characters, so each call
        // brings another player.
        var friend = new BackendClient(GameServer.Address);
        id = Answered(friend.SignIn(new(Guid.NewGuid().ToString("N") + Guid.NewGuid().ToString("N")))).PlayerId;
        return friend;
    }
}
