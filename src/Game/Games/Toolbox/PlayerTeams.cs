using Orvo.Contract.Rooms;
using Orvo.Game.Match;
using Orvo.Online.Rooms;

namespace Orvo.Game.Games.Toolbox;

/// <summary>The sides of a game. Who belongs to which stands in the players' properties.</summary>
public sealed class PlayerTeams
{
    private readonly Dictionary<RoomTeam, Team> teams = [];

    /// <param name="owner">They tell of changes as long as he lives.</param>
    public PlayerTeams(Component owner)
    {
        var client = RoomClient.Current;
        client.PlayerPropertiesChanged += Hear;
        owner.Destroyed.Register(() => client.PlayerPropertiesChanged -= Hear);
    }

    /// <summary>Somebody has joined a side.</summary>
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

    private void Hear(RoomPlayer player, PropertyTable changes)
    {
        if (!changes.ContainsKey(TeamExtensions.Team) || !teams.TryGetValue(player.GetTeam(), out var team)) return;
        team.ParticipantAdded.Raise(player);
        AnyTeamUpdated.Raise();
    }

    public sealed class Team(RoomTeam flag)
    {
        public Signal<RoomPlayer> ParticipantAdded { get; } = new();

        /// <summary>Those who are in the room.</summary>
        public int Count => RoomClient.Current.Room?.Players.Count(IsParticipant) ?? 0;

        public bool IsParticipant(RoomPlayer player) => player.GetTeam() == flag;
        public void Join(RoomPlayer player) => player.SetTeam(flag);
    }
}
