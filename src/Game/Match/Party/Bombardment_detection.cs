namespace Orvo.Game.Match.Party;

/// <summary>The blast of a bomb: it grows, and acts once on the player's own car when it gets there.</summary>
public sealed class Bombardment_detection : Component
{
    /// <summary>Metres that the blast reaches in the end.</summary>
    private const float maxColliderRadius = 8;
    /// <summary>Metres from a car's middle to its edge, which the blast reaches first.</summary>
    private const float HalfCar = 1.4f;

    private float age, expandTime;
    private bool is_collided;

    /// <summary>How far the blast has come; 0 when it is over.</summary>
    public float Radius => age < expandTime ? age / expandTime * maxColliderRadius : 0;

    public void Expand(float seconds) => expandTime = seconds;

    protected override void OnFrame()
    {
        if (age >= expandTime) return;
        age += Clock.FrameTime;
        if (is_collided || MatchCarSpawner.Instance?.PlayerCarLerpCar.Alive() is not { } car) return;
        // A mode may refuse the blast, as while the car is safe. Then it is asked again in the next frame.
        if (Vector3.Distance(car.Transform.Position, Transform.Position) < Radius + HalfCar)
            is_collided = GameManager.Instance!.currentGameMode.Blast(car, Transform.Position);
    }
}
