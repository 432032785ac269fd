using Orvo.Game.Account;
using Orvo.Game.Car.Driving;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Cars;

// What others tell this car, or its owner tells them.
public sealed partial class LerpCar
{
    private const float StrongestBlast = 25;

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

    [Remote]
    private void AskForCoins(RoomPlayer asking)
    {
        if (IsMine) View.Call(asking, SetCoins, CurrentSl);
    }

    /// <summary>What the car's player has gathered in the hunt.</summary>
    public List<int> Gears { get; } = [];
    public int KnockedGears { get; set; }
    public double TimeLastGearPickUp { get; set; }

    [Remote]
    public void SyncTime(float ttt)
    {
        if (float.IsFinite(ttt)) Time = ttt;
    }

    [Remote(From = Caller.Owner)]
    private void SyncTimeWaitCrownOrBomb(int value) => UntouchableTime += Math.Clamp(value, 0, 60);

    [Remote(From = Caller.Owner)]
    private void ReceptionEmoji(int emojiStatus)
    {
        if (!IsInitialized) return;
        CarUI.EmojiUIPanel.Enqueue(emojiStatus);
        if (IsMine) PlayfabController.instance?.SetTaskProgress(1, false, "task_58");
    }

    [Remote(From = Caller.Owner)]
    private void SwitchTCS(Tarvo_Settings.BehaviorType behavior) => Controller.SwitchBehaviorType(behavior);

    [Remote(From = Caller.Owner)]
    private void SetStaticCoefficient(float coefficient) => Tacom.rpmStaticCoef = float.IsFinite(coefficient) ? Math.Clamp(coefficient, 0, 5) : 1;

    [Remote(From = Caller.Owner)]
    private void SetAddToRpm(float addToRpm) => Tacom.addToRpm = float.IsFinite(addToRpm) ? addToRpm : 0;

    [Remote]
    private void ApplyExplosionForce(float x, float y, float z, float force, float radius, float upwards)
    {
        if (!IsMine || !float.IsFinite(x + y + z + force + radius + upwards)) return;
        Rigidbody.Sleep();
        Rigidbody.Blast(Math.Min(Controller.engineTorque * force, StrongestBlast), new Vector3(x, y, z), radius, upwards);
    }

    [Remote]
    private void ApplyKickForce(float x, float y, float z)
    {
        if (IsMine && float.IsFinite(x + y + z)) Rigidbody.Push(new Vector3(x, y, z), Engine.Physics.PushMode.Impulse);
    }
}
