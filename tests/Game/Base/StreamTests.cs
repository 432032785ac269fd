/*
 * Checks streams that follow a collection inside a current object while that object is swapped for
 * another or for null. Each test subscribes once through the property current, changes clans and
 * their members, and compares what was written into heard. A swap is followed by a frame before
 * the next change, because the streams take up a new clan with the frame and not at once.
 */
using Orvo.Game.Base;
using R3;

namespace Orvo.Tests.Game.Base;

public class StreamTests : FreshGame
{
    private sealed class Clan
    {
        public ReactiveCollection<string> Members { get; } = ["founder"];
        public ReactiveDictionary<int, string>? Roles { get; init; }
    }

    private readonly ReactiveProperty<Clan?> current = new(null);
    private readonly List<string> heard = [];

    [Fact]
    public void The_count_of_the_current_clan_is_followed_from_clan_to_clan()
    {
        var (first, second) = (new Clan(), new Clan());
        second.Members.Add("friend");
        current.Value = first;
        using (current.ObserveCurrentCountChanged(clan => clan.Members, notifyCurrentCount: true).Subscribe(count => heard.Add($"{count}")))
        {
            // Even the current count, which was asked for, arrives only with the next frame.
            Assert.Empty(heard);
            Play();
            first.Members.Add("guest");
            current.Value = second;
            Play();
            first.Members.Add("unheard");
            current.Value = null;
            Play();
            second.Members.Add("unheard");
            current.Value = first;
            Play();
        }
        first.Members.Clear();
        // In turn: the founder, the founder and the guest, the two members of the second clan, and
        // the first clan again with three, since the member added while nobody listened still
        // counts. The null clan says nothing, and clearing after the subscription has ended is not
        // heard.
        Assert.Equal(["1", "2", "2", "3"], heard);
    }

    [Fact]
    public void Each_change_is_told_once()
    {
        var clan = new Clan { Roles = new ReactiveDictionary<int, string>() };
        current.Value = clan;
        using var members = current.ObserveCurrentAnyChanged(now => now.Members).Subscribe(_ => heard.Add("members"));
        using var roles = current.ObserveCurrentAnyChanged(now => now.Roles).Subscribe(_ => heard.Add("roles"));
        Play();

        clan.Members.Add("a");
        clan.Members.Move(0, 1);
        clan.Members[0] = "b";
        clan.Members.Clear();
        clan.Roles[1] = "leader";
        clan.Roles[1] = "member";
        clan.Roles.Remove(1);
        // Adding, moving, replacing and clearing count alike, though moving and replacing leave
        // the number of members as it was.
        Assert.Equal(["members", "members", "members", "members", "roles", "roles", "roles"], heard);

        current.Value = new Clan();
        Play();
        current.Value.Members.Add("a clan without roles is silent about them");
        // Seven changes before and one now. The new clan has null for its roles, which must
        // neither fail nor make a sound.
        Assert.Equal(8, heard.Count);
    }
}
