using Orvo.Contract.Rooms;
using Orvo.Online.Rooms;

namespace Orvo.Game.Games.Toolbox;

/// <summary>
/// Counts down to nothing, for everybody in the room alike: who starts it first tells when, and who comes later or was away goes on from there. Without
/// a key it is this client's own.
/// </summary>
public sealed class NegativeTimer : Component
{
    private double started;
    private string moment = "";

    /// <summary>Of the room's property that holds when it began.</summary>
    public string Key { get; set; } = "";

    /// <summary>Whole seconds that are left, when they change.</summary>
    public Signal<int> Tick { get; } = new();
    public Signal Completed { get; } = new();

    public float Duration { get; private set; }
    public float Remain { get; private set; }
    public float Timed => Duration - Remain;
    public bool IsTiming { get; private set; }

    /// <summary>What is left of it, 0 to 1.</summary>
    public float Progress => Duration > 0 ? Remain / Duration : 0;

    private static RoomClient Client => RoomClient.Current;
    private string KeyOfTime => Key + "_time";

    public void StartTimer(float seconds)
    {
        if (IsTiming)
        {
            Log.Warn("Timer is still timing");
            return;
        }
        (started, Duration, Remain, IsTiming) = (Client.ServerTime, seconds, seconds, true);
        if (Key.Length > 0 && Client.Room is { } room && !TakeOver(room)) Tell(room).ByItself(Key);
    }

    /// <summary>Ends it without <see cref="Completed"/>, and for those who come later too.</summary>
    public void Stop()
    {
        if (!IsTiming) return;
        IsTiming = false;
        // Somebody may have started the next one already.
        if (Key.Length > 0 && Client.Room is { } room)
            room.SetProperties(new PropertyTable { [Key] = RoomMoment.None }, new PropertyTable { [Key] = moment }).ByItself(Key);
    }

    protected override void OnPhysicsStep()
    {
        if (!IsTiming) return;
        var before = MathF.Ceiling(Remain);
        Remain = Math.Clamp((float)(started + Duration - Client.ServerTime), 0, Duration);
        if (MathF.Ceiling(Remain) != before) Tick.Raise((int)MathF.Ceiling(Remain));
        if (Remain > 0) return;
        Stop();
        Completed.Raise();
    }

    // Of two who start it at once only one is heard.
    private async Task Tell(Room room)
    {
        moment = RoomMoment.At(started);
        var before = room.Properties.GetValueOrDefault(Key);
        if (!await room.SetProperties(new PropertyTable { [Key] = moment, [KeyOfTime] = Duration }, new PropertyTable { [Key] = before })) TakeOver(room);
    }

    private bool TakeOver(Room room)
    {
        var text = room.Properties.Get<string>(Key);
        if (RoomMoment.Read(text) is not { } begun || !room.Properties.TryGet<float>(KeyOfTime, out var seconds)) return false;
        (started, Duration, moment) = (begun, seconds, text!);
        return true;
    }
}
