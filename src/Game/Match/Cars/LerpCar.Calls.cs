using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Cars;

// What other players send to this car, and its owner to them.
public sealed partial class LerpCar
{
    private const float StrongestBlast = 25;
    /// <summary>The most metres a second that a kick gives, and the seconds until the next one: kicks must not throw a car ever higher.</summary>
    private const float StrongestKick = 10, BetweenKicks = 2;

    /// <summary>The longest time that a car can have in a match, and the longest for which its cards can keep it safe, both in seconds.</summary>
    private const float LongestTime = 3600, LongestGuard = 20;

    private double kickedAt = -BetweenKicks;

    /// <summary>Silver that the car's player has earned in this match.</summary>
    public int CurrentSl { get; private set; }

    public void UpdateSLReward(int sl)
    {
        CurrentSl = sl;
        if (HasView) View.Call(To.Others, SetCoins, sl);
    }

    public void SendEmojiToOtherPlayers(int myEmojiIndex) => View.Call(To.All, ReceptionEmoji, myEmojiIndex);

    [Remote(From = Caller.Owner)]
    private void SetCoins(int coinsReward) => CurrentSl = coinsReward;

    [Remote(IsQuestion = true)]
    private void AskForCoins(RoomPlayer asking)
    {
        if (IsMine) View.Call(asking, SetCoins, CurrentSl);
    }

    /// <summary>What the car's player has gathered in the hunt.</summary>
    public List<int> Gears { get; } = [];
    /// <summary>How many gears its player has knocked out of other cars.</summary>
    public int KnockedGears { get; set; }
    /// <summary>Room time at which the car last took a gear, or in a skills test reached a zone. It decides between players who have equally many.</summary>
    public double TimeLastGearPickUp { get; set; }

    /// <summary>Judges what the sender claims to have done as soon as it is known where his car was, see <see cref="Judges.WhenSeen"/>.</summary>
    private static void WhenSeen(in CallInfo info, Action judge) => GameManager.Instance?.currentGameMode.Judges.WhenSeen(info, judge);

    /// <summary>
    /// Receives the time that the match has counted for this car. Its player sends it; while he is away the master does, who also tells him when he is back.
    /// </summary>
    [Remote]
    public void SyncTime(float seconds, CallInfo info) => WhenSeen(info, () =>
    {
        var mayTell = info.FromOwner || info.FromMaster && (IsMine || Owner is { IsInactive: true });
        if (!mayTell || !float.IsFinite(seconds)) return;
        Time = Math.Clamp(Mode.Believe(this, seconds), 0, LongestTime);
    });

    /// <summary>Cards may keep a car safe for longer after it has taken the crown or lost the bomb.</summary>
    /// <param name="value">Seconds.</param>
    [Remote(From = Caller.Owner)]
    private void SyncTimeWaitCrownOrBomb(int value, CallInfo info)
    {
        if (Mode.HasHeld(this)) UntouchableTime = Math.Min(UntouchableTime + Math.Clamp(value, 0, LongestGuard), LongestGuard);
    }

    [Remote(From = Caller.Owner)]
    private void ReceptionEmoji(int emojiStatus)
    {
        if (!IsInitialized) return;
        // A passenger's emoji appears over the car that he sits in.
        var car = Owner is { } sender ? Current<IMatchPeople>.It?.GetRide(sender) ?? this : this;
        car.CarUI.EmojiUIPanel.Enqueue(emojiStatus);
        if (IsMine) Journal.Count(Feat.Emoji);
    }

    /// <summary>The car's player has switched traction control: with it the car is made for racing, without it for drifting.</summary>
    [Remote(From = Caller.Owner)]
    private void SwitchTCS(Tarvo_Settings.BehaviorType behavior)
    {
        Controller.SwitchBehaviorType(behavior);
        if (IsMine) UIObject.instance?.ShowTraction();
    }

    /// <summary>A factor by which mini games change the engine's pull.</summary>
    [Remote(From = Caller.Owner)]
    private void SetStaticCoefficient(float coefficient) => Tacom.rpmStaticCoef = float.IsFinite(coefficient) ? Math.Clamp(coefficient, 0, 5) : 1;

    /// <summary>Adds to the pull at each wheel, no more than a second engine would. Nothing in the game calls it.</summary>
    [Remote(From = Caller.Owner)]
    private void SetAddToRpm(float addToRpm) =>
        Tacom.addToRpm = float.IsFinite(addToRpm) ? Math.Clamp(addToRpm, -Controller.engineTorque, Controller.engineTorque) : 0;

    /// <summary>The blast of a bomb has reached this car. Its own player's game notices that, calls this on itself, and moves the car.</summary>
    [Remote(From = Caller.Owner)]
    private void ApplyExplosionForce(float x, float y, float z, float force, float radius, float upwards)
    {
        if (!IsMine || !float.IsFinite(x + y + z + force + radius + upwards)) return;
        Rigidbody.Sleep();
        Rigidbody.Blast(Math.Clamp(Controller.engineTorque * force, -StrongestBlast, StrongestBlast), new Vector3(x, y, z), radius, upwards);
    }

    /// <summary>Pushes this car away in its own player's game, on the one map where cars kick.</summary>
    /// <param name="force">Newton seconds.</param>
    public void Kick(Vector3 force)
    {
        if (Owner is { } owner) View.Call(owner, ApplyKickForce, force.X, force.Y, force.Z);
    }

    [Remote]
    private void ApplyKickForce(float x, float y, float z)
    {
        if (Scenes.Active.Name != nameof(Maps.April1st)) return;
        var kick = new Vector3(x, y, z) / Rigidbody.Mass;
        var speed = kick.Length();
        if (!IsMine || !float.IsFinite(speed) || Clock.Time - kickedAt < BetweenKicks) return;
        kickedAt = Clock.Time;
        Rigidbody.Push(speed > StrongestKick ? kick * (StrongestKick / speed) : kick, Engine.Physics.PushMode.SpeedChange);
    }
}
