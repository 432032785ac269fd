using LiteNetLib;
using Orvo.Contract.Rooms;

namespace Orvo.Server.Rooms;

/// <summary>A connected client of the room service.</summary>
/// <param name="withStates">Collects all clients for whom states wait to be sent.</param>
internal sealed class Guest(NetPeer peer, string userId, string name, Lobby lobby, Allowances allowances, HashSet<Outbox> busy, List<Guest> withStates)
{
    /// <summary>Loading a map may take 7 s, and a client asks for the time every 5 s.</summary>
    private const double LongestSilence = 15;

    // All players of a room send their states at the same ticks, so the states can share a datagram.
    private readonly PacketWriter states = new();

    public NetPeer Peer => peer;
    public string UserId => userId;
    public string Name => name;
    public Lobby Lobby => lobby;
    public Member? Seat { get; set; }
    public Outbox Outbox { get; } = new(peer, busy);

    /// <summary>The <see cref="Pass.Moment"/> of the pass that he came with.</summary>
    public long Entered { get; init; }

    /// <summary>When the client's main loop last asked for something, in service time. The connection stays alive even if that loop hangs.</summary>
    public double HeardAt { get; set; }

    /// <summary>Where in the outbox the answer to the last joining begins and ends.</summary>
    public (long Begin, long End) JoinAnswer { get; set; }

    /// <summary>How much the player may ask for, on this connection and earlier ones together.</summary>
    public Allowances Allowances => allowances;

    /// <summary>How much of the answer to the last joining has not left yet.</summary>
    public long JoinAnswerLeft => Math.Max(0, JoinAnswer.End - Math.Max(JoinAnswer.Begin, Outbox.Sent));

    public bool IsPresent(double now) => now - HeardAt <= LongestSilence;

    public void Tell(PacketWriter notice) => Outbox.Add(notice.Written);

    /// <summary>
    /// Tells what a player has said or caused. Calls and tables from other players can be left out if they flood this client: see <see
    /// cref="Room.Relieve"/>.
    /// </summary>
    public void Tell(PacketWriter notice, Member by) => Outbox.Add(notice.Written,
        by != Seat && (RoomNotice)notice.Written[0] is RoomNotice.Call or RoomNotice.RoomProperties or RoomNotice.PlayerProperties ? by.UserId : null);

    public void TellState(ReadOnlySpan<byte> state)
    {
        // The notice's kind, and the length of the state.
        const int Head = 3;
        if (states.Length > 0 && states.Length + state.Length + Head > peer.GetMaxSinglePacketSize(DeliveryMethod.Unreliable)) SendStates();
        if (states.Length == 0)
        {
            states.Byte((byte)RoomNotice.State);
            withStates.Add(this);
        }
        states.Blob(state);
    }

    public void SendStates()
    {
        if (states.Length > 0) TellLoosely(states);
        states.Clear();
    }

    public void TellLoosely(PacketWriter notice) => peer.Send(notice.Written, 0, DeliveryMethod.Unreliable);
}
