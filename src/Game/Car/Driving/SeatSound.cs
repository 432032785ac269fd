using Orvo.Engine.Audio;

namespace Orvo.Game.Car.Driving;

/// <summary>A lasting sound of a car that is heard one way from the street and another way from its seat. Changing seats does not interrupt it.</summary>
internal sealed class SeatSound(SceneObject carrier, string outside, string inside)
{
    private static readonly SoundParameter IsPlayerCar = SoundParameter.Named("IsPlayerCar");

    private readonly SoundEmitter street = carrier.Add<SoundEmitter>(emitter => emitter.Event = outside);
    private readonly SoundEmitter seat = carrier.Add<SoundEmitter>(emitter => emitter.Event = inside);
    private bool isInside;

    public bool IsPlaying => Current.IsPlaying;
    private SoundEmitter Current => isInside ? seat : street;

    /// <summary>Plays or fades, and moves to where the listener is.</summary>
    public void Keep(bool playing, Tarvo_CarControllerV3 car)
    {
        if (isInside != car.IsHeardInside) ChangeSeat();
        if (playing && !Current.IsPlaying) Current.Play();
        else if (!playing && Current.IsPlaying) Current.Stop();
        if (playing) Current.Set(IsPlayerCar, car.IsDriverCar ? 1 : 0);
    }

    public void Set(SoundParameter parameter, float value) => Current.Set(parameter, value);

    public void Stop() => Current.Stop();

    private void ChangeSeat()
    {
        var (plays, position) = (Current.IsPlaying, Current.Position);
        Current.FadesOut = false;
        Current.Stop();
        Current.FadesOut = true;
        isInside = !isInside;
        if (!plays) return;
        Current.Play();
        Current.Position = position;
    }
}
