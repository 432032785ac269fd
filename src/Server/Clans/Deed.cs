using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Server.Backend;
using Orvo.Server.Backend.Players;
using Orvo.Server.Backend.Storage;

namespace Orvo.Server.Clans;

/// <summary>
/// What one player does in clans, in the same transaction that stores the player; or what is due in a clan by itself, as the <see cref="ClanClock"/>
/// finds. Two deeds that exclude each other, such as one player joining two clans, write the same row, so that one of them is refused.
/// </summary>
/// <param name="player">Empty for what is due by itself.</param>
internal sealed partial class Deed(Connection connection, string player, DateTime now, ClanRules rules, ClanNews news)
{
    private readonly List<Func<Task>> tidings = [];

    /// <summary>Sends the news of this deed, in the order in which things happened.</summary>
    public async Task SendTidings()
    {
        foreach (var tell in tidings)
        {
            try
            {
                await tell();
            }
            catch (Refusal)
            {
                // The clan or the contest that this news is about has ended already.
            }
        }
    }

    private static Refusal HasClan => new(ErrorCode.ALREADY_EXISTS_CLAN, "One player, one clan: leave yours first.");

    private async Task<(string Clan, string Role)> Membership(string member) => (await connection.All(
        "SELECT clan, role FROM members WHERE player = $1", row => (row.GetString(0), row.GetString(1)), member)).FirstOrDefault();

    private async Task<(string Clan, string Role)> Own() => await Membership(player) is { Clan: not null } own
        ? own
        : throw new Refusal(ErrorCode.CLAN_NOT_FOUND, "You are in no clan.");

    /// <summary>The player's clan, if his role there allows this; otherwise he is refused.</summary>
    private async Task<string> OwnFor(RolePermission permission)
    {
        var (clan, role) = await Own();
        return rules.Roles.HasPermissionForAction(role, permission)
            ? clan
            : throw new Refusal(ErrorCode.NOT_ENOUGHT_PERMISSION, "Your role in the clan does not allow this.");
    }

    /// <summary>Tells the members of a clan once the deed is stored.</summary>
    private void Tell<T>(string clan, PushSignal<T> signal, T content, string? except = null) => tidings.Add(() => news.ToClan(clan, signal, content, except));

    private void TellPlayer<T>(string receiver, PushSignal<T> signal, T content) => tidings.Add(() => news.ToPlayer(receiver, signal, content));

    /// <summary>A notice for all members.</summary>
    /// <param name="who">The player whom it is about.</param>
    /// <param name="more">What it names besides him.</param>
    private async Task Note(string clan, SystemType type, string who, params string[] more)
    {
        var name = await connection.One<string>("SELECT name FROM profiles WHERE player = $1", who) ?? who;
        Note(clan, type, [name, .. more]);
    }

    private void Note(string clan, SystemType type, string[] payload)
    {
        var id = Player.NewId();
        tidings.Add(() => news.Note(clan, id, type, payload));
    }

    private string Now => IsoDate.Write(now);
}
