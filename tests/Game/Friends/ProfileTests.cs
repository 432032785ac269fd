/*
 * Opens the profile page and the garage heading on a canvas and waits for texts to appear, since
 * they are filled from the server's answers some frames later. Other players are made in two ways:
 * StartElsewhere with a new SignIn turns the game into another player, while a separate
 * BackendClient acts beside the running game. Own follows whoever is signed in, so an id that is
 * needed later is stored before the change. The language is set to English where the tests look
 * for English sentences.
 */
using Orvo.Contract.Scripts;
using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Friends;
using Orvo.Game.Garage;
using Orvo.Game.Society.Clans;
using Orvo.Online;
using Orvo.Online.Backend;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Friends;

/// <summary>Profiles come from the server, which may be away.</summary>
public sealed class ProfileTests : SignInWorld
{
    [Fact]
    public void A_profile_that_can_not_be_read_says_so_and_is_there_with_the_next_try()
    {
        LocalizationService.Instance.Localization = "English";
        SignIn();
        var here = OnlineServices.Backend;
        // Nothing is expected to listen on this port of the own machine, so requests fail as they
        // would with a server that is down.
        using var nowhere = new BackendClient(new Uri("https://127.0.0.1:1"));
        OnlineServices.Backend = nowhere;
        var page = ProfilePage.Make().Fill();
        Canvas.Create("Screen").Holds(page);
        page.Show(Own);
        PlayUntil(static () => Eyes.See("The server does not answer"));
        Assert.False(Eyes.See("Career level"));

        // The same page stays open: only the backend is exchanged, and the button has to start a
        // new request that also clears the error.
        OnlineServices.Backend = here;
        Scenes.Find("Try again", hidden: false)!.Get<Button>()!.Click();
        PlayUntil(static () => Eyes.See("Career level"));
        Assert.False(Eyes.See("The server does not answer"));
    }

    [Fact]
    public void The_garage_is_headed_by_the_player_s_name_role_and_clan_as_they_are_now()
    {
        SignIn();
        UiController.Create();
        Canvas.Create("Screen").Holds(Kit.New<OwnHeading>("Heading"));
        Play(2);
        Assert.Equal(Identity.Now.DisplayName!.ToUpperInvariant(), Heading());
        Assert.True(Answered(SocialServices.Now.Clan.CreateClan(new("EarlyBirds", "ERL"), default, ClanVisibility.Open)).IsSuccess);
        // The name is changed locally and then sent with UpdateUserDetail. The clan was founded
        // just before, so one check covers the new name, the role and the tag.
        Identity.Now.DisplayName = "Renamed";
        Assert.True(Answered(SocialServices.Now.Profile.UpdateUserDetail()).IsSuccess);
        Play(2);
        // The sprite is the mark of a clan's leader.
        Assert.Equal("RENAMED <sprite=35/> [ERL]", Heading());
        // Leaving must take away the sprite and the tag together and keep the name.
        Assert.True(Answered(SocialServices.Now.Clan.LeaveClan()).IsSuccess);
        Play(2);
        Assert.Equal("RENAMED", Heading());

        // Joins the texts of all labels under the player's heading, hidden ones included, and
        // skips the empty ones. Without a clan only the name is left, with no stray spaces.
        static string Heading() => string.Join(' ', UiController.instance!.Player.Object.GetInChildren<Label>(hidden: true).Select(static label => label.Text).Where(static text => text.Length > 0));
    }

    [Fact]
    public void A_profile_shows_clan_and_role_and_invites_a_player_without_a_clan()
    {
        LocalizationService.Instance.Localization = "English";
        SignIn();
        // Stored now, because after StartElsewhere and the next SignIn Own is the leader's id.
        var loner = Own;
        StartElsewhere();
        SignIn();
        var leader = Own;
        Assert.True(Answered(SocialServices.Now.Clan.CreateClan(new("NightShift", "NSH"), default, ClanVisibility.Open)).IsSuccess);
        Open(loner);
        // The leader looks at a player without a clan: the page names the viewer's own clan, to
        // which the invitation will lead, and says "No clan" for the other.
        PlayUntil(static () => Eyes.See("Your clan: NightShift"));
        Assert.True(Eyes.See("No clan"));
        Scenes.Find("Invite to the clan", hidden: false)!.Get<Button>()!.Click();
        PlayUntil(static () => Eyes.See("Invitation sent"));

        // A third player has seen the clan in a list, which tells nothing of its members.
        var clan = SocialServices.Now.Clan.UserClan.CurrentValue!.Id;
        StartElsewhere();
        SignIn();
        // Puts the clan into the client's hands in its short form, without members. The profile
        // must not take that for the whole clan, or the leader's role could not be shown.
        Assert.True(Answered(SocialServices.Now.Clan.LoadClan(clan, ClanConstraints.ForList)).IsSuccess);
        var page = Open(leader);
        PlayUntil(static () => Eyes.See("[ NSH ]"));
        // The role's sprite stands at the end of a label, behind the name. The trailing match
        // keeps a sprite elsewhere in a text from passing.
        Assert.Contains(page.Object.GetInChildren<Label>(), static label => label.Text.EndsWith("<sprite=35/>", StringComparison.Ordinal));
        Assert.True(Eyes.See("NightShift") && Eyes.See("Unranked") && !Eyes.See("No clan"));
    }

    [Fact]
    public void An_open_profile_loses_the_clan_that_its_player_has_left()
    {
        LocalizationService.Instance.Localization = "English";
        SignIn();
        using var other = new BackendClient(GameServer.Address);
        var id = Answered(other.SignIn(new(Guid.NewGuid().ToString("N") + Guid.NewGuid().ToString("N")))).PlayerId;
        // Clans stay at the server after a test, so the name and tag are made anew to avoid
        // meeting one from before.
        var tag = GameServer.NewTag();
        Assert.True(Answered(other.Run(SocialFunctions.CreateClan, new($"Test.{tag}", tag, 1, 2, 3, ClanVisibility.Open, "Italy"))).IsSuccess);
        Open(id);
        PlayUntil(() => Eyes.See($"[ {tag} ]"));

        // The other player leaves through his own client, and the page is neither reopened nor
        // told. It has to learn of the change by itself while it is open.
        Assert.True(Answered(other.Run(SocialFunctions.LeaveClan, new())).IsSuccess);
        PlayUntil(static () => Eyes.See("No clan"));
        Assert.False(Eyes.See($"[ {tag} ]"));
    }

    /// <summary>
    /// Places a new page on its own canvas and starts loading. It returns before the answer is
    /// there, so callers wait with PlayUntil.
    /// </summary>
    private static ProfilePage Open(string player)
    {
        var page = ProfilePage.Make().Fill();
        Canvas.Create("Screen").Holds(page);
        page.Show(player);
        return page;
    }

    private static string Own => Identity.Now.Id!;
}
