using Orvo.Contract.Rooms;
using Orvo.Online.Rooms;

namespace Orvo.Game.Games.Toolbox;

/// <summary>
/// Counts down to nothing, for everybody in the room alike: the master tells when it began, and whoever starts later or was away goes on from there.
/// Without a key the timer is this client's own.
/// </summary>
public sealed class NegativeTimer : Component
{
    private readonly RoomClient client = RoomClient.Current;
    /// <summary>Room time at which it began.</summary>
    private double started;
    // The same moment as the room's table writes it.
    private string moment = "";
    // The moment at which the last timer had begun, once that is over.
    private string ended = "";

    /// <summary>The key of the room's property that holds when the timer began.</summary>
    public string RoomKey { get; set; } = "";

    /// <summary>Sent each second, with the whole seconds that are left.</summary>
    public Signal<int> Tick { get; } = new();
    public Signal Completed { get; } = new();

    /// <summary>Seconds from the beginning to the end.</summary>
    public float Duration { get; private set; }

    /// <summary>Seconds that are left.</summary>
    public float Remain { get; private set; }
    public bool IsTiming { get; private set; }

    /// <summary>The part of the time that is left, 0 to 1.</summary>
    public float Progress => Duration > 0 ? Remain / Duration : 0;

    private string KeyOfDuration => RoomKey + "_time";

    public void StartTimer(float seconds)
    {
        if (IsTiming)
        {
            Log.Warn("Timer is still timing");
            return;
        }
        (started, Duration, IsTiming) = (client.ServerTime, seconds, true);
        moment = RoomMoment.At(started);
        FollowRoom();
        UpdateRemain();
    }

    /// <summary>Ends this client's timer without <see cref="Completed"/>. If the client is the master, the timer is also over for those who come later.</summary>
    public void Stop()
    {
        if (!IsTiming) return;
        (IsTiming, ended) = (false, moment);
        // The next timer may have begun already.
        if (client is { LocalPlayer.IsMaster: true, Room: { } room } && room.Properties.Get<string>(RoomKey) == moment) room.SetProperty(RoomKey, RoomMoment.None);
    }

    protected override void OnPhysicsStep()
    {
        if (!IsTiming) return;
        var before = MathF.Ceiling(Remain);
        FollowRoom();
        UpdateRemain();
        if (MathF.Ceiling(Remain) != before) Tick.Raise((int)MathF.Ceiling(Remain));
        if (Remain > 0) return;
        Stop();
        Completed.Raise();
    }

    private void UpdateRemain() => Remain = Math.Clamp((float)(started + Duration - client.ServerTime), 0, Duration);

    /// <summary>Takes over the timer that the room's property tells of. If there is none, the master tells the room of this one.</summary>
    private void FollowRoom()
    {
        if (RoomKey.Length == 0 || client.Room is not { } room || room.Properties.Get<string>(RoomKey) is var told && told == moment) return;
        // The room's property may still hold the last timer, which is over.
        if (told != ended && RoomMoment.Read(told) is { } begun && room.Properties.TryGet<float>(KeyOfDuration, out var seconds))
            (started, Duration, moment) = (begun, seconds, told!);
        else if (client.LocalPlayer.IsMaster)
            room.SetProperties(new PropertyTable { [RoomKey] = moment, [KeyOfDuration] = Duration });
    }
}
