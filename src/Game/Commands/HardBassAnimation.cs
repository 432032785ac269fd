using Orvo.Game.Car.Driving;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.Commands;

/// <summary>The car's body pumps to a beat that is not heard.</summary>
internal sealed class HardBassAnimation(LerpCar car, Action<Vector3> updateValue)
{
    private const float DurationTo = 0.2f, DurationOut = 0.05f, StepDelay = 0.2f;

    private static readonly Vector3 ScaleTo = new(1.25f, 0.8f, 1.05f);

    private Routine? animation;

    public void Play()
    {
        Stop();
        animation = car.StartRoutine(Beat());
    }

    /// <summary>Also gives the body its own shape back, whether it was pumping or not.</summary>
    public void Stop()
    {
        animation?.Stop();
        animation = null;
        if (!car.IsDestroyed) updateValue(Vector3.One);
    }

    private IEnumerator Beat()
    {
        while (true)
        {
            for (var time = 0f; time < DurationTo + DurationOut; time += Clock.FrameTime)
            {
                updateValue(Vector3.Lerp(Vector3.One, ScaleTo, time < DurationTo ? time / DurationTo : 1 - (time - DurationTo) / DurationOut));
                yield return null;
            }
            updateValue(Vector3.One);
            yield return Wait.Seconds(StepDelay);
        }
    }
}

/// <summary>The proportions of a car's body. It still drives on its own wheels.</summary>
internal sealed class CarShape(LerpCar car)
{
    private Tarvo_Chassis? chassis;

    public void Set(Vector3 scale)
    {
        if ((chassis = chassis.Alive() ?? car.Object.FirstInChildren<Tarvo_Chassis>()) is { } body) body.Transform.LocalScale = scale;
    }
}
