using Orvo.Contract.Rooms;
using Orvo.Game.Match;
using Orvo.Online.Rooms;

namespace Orvo.Game.Games.Toolbox;

/// <summary>The sides of a game. Who belongs to which stands in the players' properties.</summary>
public sealed class PlayerTeams
{
    private readonly Dictionary<RoomTeam, Team> teams = [];

    // How many players have left who may have had a side.
    private int leavers;

    /// <param name="owner">Changes are told as long as this component lives.</param>
    public PlayerTeams(Component owner)
    {
        var client = RoomClient.Current;
        client.PlayerPropertiesChanged += Hear;
        client.PlayerLeft += Count;
        owner.Destroyed.Register(() =>
        {
            client.PlayerPropertiesChanged -= Hear;
            client.PlayerLeft -= Count;
        });
    }

    /// <summary>Sent when somebody has joined a side. Nothing in the game listens to it, nor to the signal of a single side.</summary>
    public Signal AnyTeamUpdated { get; } = new();

    public Team Create(RoomTeam flag) => teams.TryAdd(flag, new Team(flag)) ? teams[flag] : throw new ArgumentException($"{flag} team is already created");

    /// <summary>Deals all players out at random: each side gets its count, and the last one all who are left.</summary>
    public static void FillAllPlayers(params ReadOnlySpan<(Team Team, int Count)> sides)
    {
        RoomPlayer[] players = [.. RoomClient.Current.Room!.Players];
        Random.Shared.Shuffle(players);
        var (side, joined) = (0, 0);
        foreach (var player in players)
        {
            if (side < sides.Length - 1 && joined >= sides[side].Count) (side, joined) = (side + 1, 0);
            sides[side].Team.Join(player);
            joined++;
        }
    }

    /// <summary>Whether a side with so many players can have been dealt by the rules.</summary>
    public bool IsFair(int count, Func<int, int> rule) => IsFair(count, RoomClient.Current.Room!.PlayerCount, leavers, rule);

    /// <param name="leavers">Players who have left, and may have been there when the sides were dealt.</param>
    /// <param name="rule">The size of the side in a room of so many players.</param>
    internal static bool IsFair(int count, int players, int leavers, Func<int, int> rule) =>
        Enumerable.Range(players, leavers + 1).Any(all => count <= rule(all) && players - count <= all - rule(all));

    private void Count(RoomPlayer leaver) => leavers++;

    private void Hear(RoomPlayer player, PropertyTable changes)
    {
        if (!changes.ContainsKey(TeamExtensions.Team) || !teams.TryGetValue(player.GetTeam(), out var team)) return;
        team.ParticipantAdded.Raise(player);
        AnyTeamUpdated.Raise();
    }

    public sealed class Team(RoomTeam flag)
    {
        public Signal<RoomPlayer> ParticipantAdded { get; } = new();

        /// <summary>How many of this side are in the room.</summary>
        public int Count => RoomClient.Current.Room?.Players.Count(IsParticipant) ?? 0;

        public bool IsParticipant(RoomPlayer player) => player.GetTeam() == flag;
        public void Join(RoomPlayer player) => player.SetTeam(flag);
    }
}
