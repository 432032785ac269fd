using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Party;

// A broken connection is noticed late. What the player did meanwhile has happened for nobody else, so once he is back, he believes the others.
public abstract partial class PartyMode
{
    /// <summary>Seconds in which others may answer. They are many, since a game that hangs hears late.</summary>
    private const double SecondsToAnswer = 30;
    /// <summary>Seconds for which the player waits for the first answer.</summary>
    private const double SecondsToBeTold = 10;

    private double answersUntil, unsureUntil;

    /// <summary>The player's <see cref="LerpCar.Time"/> when the room was last heard, and when that was.</summary>
    private (float Time, double At) heard;

    /// <summary>Seconds of the match of which this client knows nothing yet.</summary>
    protected float Unheard => (float)Math.Max(Math.Min(Client.ServerTime - heard.At, Judges.Passed), 0);

    /// <summary>Whether others may tell this client how things stand: only for a while after it has asked.</summary>
    protected bool HasAsked => Client.ServerTime < answersUntil;

    /// <summary>The player is back, and nobody has told him yet what has become of the match.</summary>
    protected bool IsUnsure => Client.ServerTime < unsureUntil;

    /// <summary>The player can pass the trophy on only while the room hears him, and while he knows who has it.</summary>
    internal bool MayAct => IsHere && !IsUnsure;

    protected override void OnReturn()
    {
        base.OnReturn();
        lastTime = 0;
        AwaitNews();
    }

    /// <summary>The others have played without this player, and tell him next what he has missed.</summary>
    protected virtual void AwaitNews() => unsureUntil = Client.ServerTime + SecondsToBeTold;

    public override void OnReconnect()
    {
        if (HasResults) return;
        // This comes a moment after OnReturn. The others are asked only now, so the wait for their answer begins anew.
        unsureUntil = Client.ServerTime + SecondsToBeTold;
        Ask();
    }

    /// <summary>
    /// After an absence the player's own time goes on from what the master has counted meanwhile, but by no more than the time that he was away.
    /// </summary>
    public override float Believe(LerpCar car, float told)
    {
        if (!car.IsMine) return told;
        if (!IsUnsure) return car.Time;
        unsureUntil = 0;
        return Math.Clamp(told, heard.Time, heard.Time + Unheard);
    }

    /// <summary>Tells a player who was away who has the trophy, and whatever else he needs.</summary>
    protected abstract void Answer(RoomPlayer asking);

    /// <summary>Whether somebody has left while this client was away: what he has reached counts, though he has no car here any more.</summary>
    protected bool HasLeft(RoomPlayer player) => Judges.IsBlind && Client.Room?.Find(player.Number) is null;

    // Notes the player's time whenever the room is heard, also just before he passes the trophy on. If the connection turns out to be dead already, what he
    // does after that brings him nothing.
    private void NoteTime()
    {
        const double SecondsBetweenNotes = 0.1;
        var heardAt = Client.ServerTime - Client.Silence;
        if (Client.InRoom && !IsUnsure && heardAt > heard.At + SecondsBetweenNotes && localPlayerCar.Alive() is { } car) heard = (car.Time, heardAt);
    }

    private void Ask()
    {
        answersUntil = Client.ServerTime + SecondsToAnswer;
        AskOthers(SyncDataAfterReconnectRequest);
    }

    [Remote(IsQuestion = true)]
    private void SyncDataAfterReconnectRequest(CallInfo info)
    {
        // When all were away, the master's answer counts.
        if (IsUnsure && !IsMaster) return;
        Answer(info.Sender);
        foreach (var car in listOfCars)
            if (!car.IsDestroyed && (car.IsMine || IsMaster && (car.Owner == info.Sender || car.Owner is { IsInactive: true })))
                car.View.Call(info.Sender, car.SyncTime, car.Time);
    }
}
