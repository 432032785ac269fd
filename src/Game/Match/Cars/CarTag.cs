using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Car.Performance;
using Orvo.Game.Match.Skills;
using Orvo.Online.Rooms;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Match.Cars;

/// <summary>
/// Finds a car by what it is touched with, and everything else of it. When the player's car touches another one, it also passes on what the mode
/// plays with: a crown, a bomb, the hunt.
/// </summary>
public sealed class CarTag : Component
{
    /// <summary>What a hit with the fist takes off the time that one has carried the bomb, in seconds, and the most that it may be.</summary>
    private const float FistGain = 10, LongestBombTime = 120;

    public Tarvo_CarControllerV3 CarController => LerpCar.Controller;
    public Tacom Tacom => LerpCar.Tacom;
    public LerpCar LerpCar => field ??= Object.Get<LerpCar>()!;
    public CarSkin CarSkin => LerpCar.Skin;
    public DriftCalculator? DriftCalculator => Object.Get<DriftCalculator>();
    public NetworkView PhotonView => LerpCar.View;

    private static GameMode Mode => GameManager.Instance!.currentGameMode;

    /// <summary>The car that owns a collider; none for what is no car's shell.</summary>
    public static CarTag? GetCarTagFromCollider(Collider collider) =>
        collider.Object.Layer is GameLayers.CarCollider or GameLayers.CarOtherCollider ? collider.Body?.Object.Get<CarTag>() : null;

    public static bool IsCar(Collider collider, out CarTag carTag) => (carTag = GetCarTagFromCollider(collider)!) is not null;

    public static bool IsLocalPlayerCar(Collider collider) => GetCarTagFromCollider(collider) is { LerpCar.IsMine: true };

    public Vector3 GetPosition() => LerpCar.Rigidbody.Position;

    protected override void OnContact(in Contact contact)
    {
        if (GameManager.Instance is null || !LerpCar.IsMine || LerpCar.Bot is not null || !IsCar(contact.Other, out var tag)) return;
        Touch(tag.LerpCar);
    }

    internal void Touch(LerpCar other)
    {
        if (other.Owner is not { } owner || LerpCar.Owner is not { } own) return;
        if (other.Tacom.silverBonusBooster is var bonus and not BonusBooster.None)
            PhotonView.Call(To.All, LerpCar.SilverBoosterStealed, owner, own, bonus == BonusBooster.Silver ? BoosterType.SilverBonus : BoosterType.Special);
        if (Mode.Holder is not { } holder) return;
        var touching = new Touching(GameManager.Instance!.currentGameType, IHold: holder == LerpCar, OtherHolds: holder == other)
        {
            IsOtherSafe = other.UntouchableTime > 0,
            HasFist = Tacom.fistBooster,
            WaitsForCrown = LerpCar.TimeWaitCrown > 0,
            IsTeammate = Mode.PlaysInTeams && owner.GetTeam() == own.GetTeam(),
            OtherHasGears = other.Gears.Count > 0,
        };
        switch (touching.Result)
        {
            case Passed.Crown:
                Pass(GameMode.SetNewOwner, own);
                break;
            case Passed.Bomb:
                PassBomb(other, owner);
                break;
            case Passed.Hunt:
                Pass(GameMode.SetNewHunter, owner);
                other.View.Call(To.Others, other.SyncTime, other.Time);
                break;
            case Passed.Gears:
                Tacom.DisableAllBoosters();
                Mode.LooseSeeds(other, BoosterType.Fist);
                break;
        }
    }

    private void PassBomb(LerpCar other, RoomPlayer owner)
    {
        Pass(GameMode.SetNewOwner, owner);
        other.View.Call(To.Others, other.SyncTime, other.Time);
        if (!Tacom.fistBooster) return;
        Tacom.DisableAllBoosters();
        LerpCar.Time = Math.Clamp(LerpCar.Time - FistGain, 0, LongestBombTime);
        PhotonView.Call(To.Others, LerpCar.SyncTime, LerpCar.Time);
    }

    private void Pass(string role, RoomPlayer to) => Mode.View.Call(To.All, role, to, PhotonView.Client.ServerTime, false);
}
