using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Match.Props;

// Puts the thing back to its place. By itself it never returns into somebody who stands there.
public sealed partial class CollisionHandler
{
    private TRS? _initialTRS;
    private Bounds _nearZone;
    private Body? ownBody;
    private IDisposable? returning;

    /// <summary>Seconds from the last hit until it returns; 0 for never.</summary>
    public float ResetTime { get; set; } = 10;

    /// <summary>After a hard hit the thing doesn't return by itself: the code that set this brings it back.</summary>
    public bool IsResetForced { get; set; }

    /// <summary>It returns after a soft hit, too.</summary>
    public bool ResetOnLowVelocity { get; set; }

    public event Action? OnReset;

    /// <summary>It lies about, and will stand in its place again.</summary>
    public bool IsReturning => returning is not null;

    /// <summary>Puts it back at once; a hit that waits for its answer is forgotten.</summary>
    public void ResetForced()
    {
        waiting?.Dispose();
        returning?.Dispose();
        (waiting, returning, _isCollisionHandling) = (null, null, false);
        PutBack();
        Tell(OnReset);
    }

    /// <summary>Nobody stands in its place.</summary>
    public bool IsClear => !_nearZone.IsAnyCarInside() && !_nearZone.IsAnyCharacterInside();

    /// <summary>Puts it back, unless somebody stands in its place: then it tries again every <see cref="ResetTime"/> seconds.</summary>
    public void ResetWhenClear()
    {
        if (IsClear) ResetForced();
        else ReturnLater();
    }

    /// <summary>Whether it is less than this many metres from its place, and turned as it was there.</summary>
    public bool StandsWithin(float metres)
    {
        const float SameTurn = 0.99f;
        return _initialTRS is { } place && Vector3.Distance(Transform.Position, place.position) < metres
            && MathF.Abs(Quaternion.Dot(Transform.Rotation, place.rotation)) > SameTurn;
    }

    protected override void OnStart()
    {
        if (Object.FirstInChildren<Collider>() is not { } collider)
        {
            Object.Active = false;
            return;
        }
        (ownBody, _initialTRS) = (Object.Get<Body>(), new TRS(Transform, localSpace: false));
        var (center, reach) = (collider.Bounds.Center, collider.Bounds.Extents * OrvoSettings.Instance.DangerRespawnCollisionHandlerZone);
        _nearZone = new Bounds(center - reach, center + reach);
    }

    private void ReturnLater()
    {
        if (ResetTime <= 0) return;
        returning?.Dispose();
        returning = After(ResetTime, ResetWhenClear);
    }

    private void PutBack()
    {
        if (_initialTRS is not { } place) return;
        Transform.LocalScale = place.scale;
        if (ownBody is null)
        {
            Transform.SetPose(place.position, place.rotation);
            return;
        }
        ownBody.Place(place.position, place.rotation);
        ownBody.Stop();
        ownBody.Wake();
    }
}
