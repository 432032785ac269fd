using Orvo.Engine.Physics;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Looks;

/// <summary>Something that dangles on a car: a mass on a spring follows it through the world, and what one sees leans towards the mass.</summary>
public class Springy : Component
{
    private const float MinDirectionSqrMagnitude = 0.0001f, LoadingWait = 1, SettleWait = 2;

    private readonly List<Vector3> _targetPositionOffsets = [];
    private bool _isInitialized;
    private Body _springRigidbody = null!;

    /// <summary>Where the spring pulls to.</summary>
    public Transform _springTarget = null!;

    /// <summary>The mass; it leaves the car when it starts to swing.</summary>
    public Transform _springObj = null!;
    public List<Transform> _visualTransforms = [];

    /// <summary>How far the pieces point past each other, so that they do not move as one.</summary>
    public float _startRotationOffset = 5;
    public float _drag = 2.5f;
    public float _springForce = 80;

    protected override void OnStart() => StartRoutine(Begin());

    protected override void OnPhysicsStep()
    {
        if (!_isInitialized || _springRigidbody.IsDestroyed) return;
        Pull();
        for (var i = 0; i < _visualTransforms.Count; i++) Lean(_visualTransforms[i], _targetPositionOffsets[i]);
    }

    // The mass lives outside the car, and would outlive it.
    protected override void OnDestroyed()
    {
        if (_isInitialized) _springObj.Object.Destroy();
    }

    private IEnumerator Begin()
    {
        while (Scenes.Active.Name == OrvoSettings.Instance.loadingSceneName) yield return Wait.Seconds(LoadingWait);
        yield return Wait.Seconds(SettleWait);
        foreach (var _ in _visualTransforms)
            _targetPositionOffsets.Add(
                new Vector3(Draw.Float(-_startRotationOffset, _startRotationOffset), 0, Draw.Float(-_startRotationOffset, _startRotationOffset)));
        _springRigidbody = _springObj.Object.Get<Body>()!;
        var place = _springObj.Parent!.Position;
        _springObj.SetParent(null);
        _springRigidbody.Place(place, Transform.Rotation);
        _springRigidbody.Stop();
        _isInitialized = true;
    }

    private void Pull()
    {
        _springRigidbody.Rotation = Transform.Rotation;
        _springRigidbody.PushLocal(_springTarget.DirectionToLocal(_springTarget.Position - _springRigidbody.Position) * _springForce);
        _springRigidbody.PushLocal(_springRigidbody.LocalVelocity * -_drag);
    }

    private void Lean(Transform piece, Vector3 offset)
    {
        var way = _springRigidbody.Position + offset - Transform.Position;
        if (way.LengthSquared() < MinDirectionSqrMagnitude) return;
        var aim = Transform.DirectionToLocal(Vector3.Normalize(way));
        piece.Rotation = Transform.Rotation * Maths.FromAngles(MathF.Atan2(aim.Z, aim.Y) * Maths.ToDegrees, 0, MathF.Atan2(-aim.X, aim.Y) * Maths.ToDegrees);
    }
}
