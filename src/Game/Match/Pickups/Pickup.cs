using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Match.Pickups;

/// <summary>Something on the road that a car collects by driving through it. All clients know it by the number of its place on the map.</summary>
public sealed class Pickup : Component
{
    /// <summary>Seconds for which a drift point stays after it was taken.</summary>
    private const float DriftPointRest = 2;
    /// <summary>Seconds before its end in which it blinks.</summary>
    private const float Warning = 7;
    /// <summary>How often each second it blinks at first, and at last.</summary>
    private const float FirstBlinks = 0.6f, LastBlinks = 4;

    private readonly HashSet<RoomPlayer> _ignores = [];
    private IDisposable? end;
    private double endsAt;

    public BoosterType boosterType { get; private set; }
    public int positionIndex { get; private set; }
    /// <summary>Each player takes it for himself, and it stays for the others.</summary>
    public bool onlyLocalDestroy { get; private set; }

    /// <summary>Seconds for which it lies there; with 0 it stays until somebody takes it.</summary>
    public float lifetime { get; private set; }

    /// <summary>Part of the call by which a car takes the pickup; nothing depends on it.</summary>
    public int boosterInfo { get; set; }

    /// <summary>Shows which kind it is.</summary>
    public SpriteRenderer? spriteRenderer { get; set; }
    public RayVFX? Ray { get; set; }

    /// <summary>The player drives through it without taking it, or can take it again.</summary>
    public void SetIgnored(RoomPlayer player, bool isIgnored = true)
    {
        if (isIgnored) _ignores.Add(player);
        else _ignores.Remove(player);
    }

    public void SetAlpha(float alpha)
    {
        if (spriteRenderer is { } sign) sign.Tint = sign.Tint.WithAlpha(alpha);
    }

    public void SetRayActive(bool shown) => Ray?.Object.Active = shown;

    public void Init(Vector3 position, int slot, BoosterType kind, bool onlyLocal)
    {
        Transform.Position = position;
        (positionIndex, boosterType, onlyLocalDestroy) = (slot, kind, onlyLocal);
        _ignores.Clear();
        spriteRenderer?.Sprite = PickupLooks.GetBoosterIcon(kind);
        SetAlpha(1);
        Ray?.SetSettings(PickupLooks.ColorOf(kind));
        lifetime = LifetimeOf(kind, GameManager.Instance?.currentGameType ?? GameType.Unknown);
        Age(0);
    }

    /// <summary>It has lain there for this many seconds already.</summary>
    public void Age(float seconds)
    {
        end?.Dispose();
        if (lifetime == 0) return;
        var left = Math.Clamp(lifetime - seconds, 0, lifetime);
        endsAt = Clock.Time + left;
        end = Loop.Delay(left, AutoDestroy, this);
    }

    /// <summary>Removes the pickup. Drift points stay a little, until their effect is over.</summary>
    public void Vanish()
    {
        if (boosterType is BoosterType.DriftPoint or BoosterType.DriftPointV2) Loop.Delay(DriftPointRest, Object.Destroy, this);
        else Object.Destroy();
    }

    /// <summary>Seconds after which a kind goes by itself in this game type; 0 when it stays.</summary>
    internal static float LifetimeOf(BoosterType kind, GameType match) =>
        OrvoSettings.Instance.boosterLifetimes.Find(entry => entry.booster == kind) is { } known && known.TryGetLifetime(match, out var seconds) ? seconds : 0;

    /// <summary>How visible it is this many seconds before its end: it blinks ever faster.</summary>
    internal static float Visibility(float left)
    {
        if (left >= Warning) return 1;
        var passed = Warning - left;
        var blinks = FirstBlinks * passed + (LastBlinks - FirstBlinks) * passed * passed / (2 * Warning);
        return 0.5f + 0.5f * MathF.Cos(blinks * MathF.Tau);
    }

    protected override void OnFrame()
    {
        if (lifetime > 0 && endsAt - Clock.Time < Warning) SetAlpha(Visibility((float)(endsAt - Clock.Time)));
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (!CarTag.IsCar(other, out var tag)) return;
        var car = tag.LerpCar;
        if (car.Bot is not null)
        {
            // Where others play too, a driver made up by the game leaves them their pickups.
            if (RoomClient.Current is { InRoom: true, Offline: false }) return;
            car.PickUpBoosterBoot(positionIndex, boosterType);
            return;
        }
        if (!car.IsMine || car.Owner is { } owner && _ignores.Contains(owner)) return;
        // A car has several colliders and takes it once.
        Enabled = false;
        car.OnLocalPlayerPickUpBooster(positionIndex, boosterType, boosterInfo);
    }

    private void AutoDestroy()
    {
        if (GameManager.Instance?.currentGameMode is { IsHere: true } mode) mode.DestroyBooster(positionIndex);
    }
}
