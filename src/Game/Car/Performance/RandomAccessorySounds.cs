using Orvo.Engine.Audio;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Performance;

/// <summary>Some cars with some kits have a voice of their own: now and then they sound while the nitro burns.</summary>
public class RandomAccessorySounds : Component
{
    private readonly Dictionary<AccessoryRandomSound, SoundInstance> _playingMap = [];
    private bool _isValid;

    public Tarvo_CarControllerV3? _carController;

    protected override void OnFrame()
    {
        var isValid = _carController is { WantsNitro: true, IsLocal: true };
        if (isValid == _isValid) return;
        _isValid = isValid;
        foreach (var sound in OrvoSettings.Instance.accessoryRandomSounds) Turn(sound, isValid);
    }

    protected override void OnDisabled()
    {
        foreach (var sound in _playingMap.Values) sound.Stop();
        _playingMap.Clear();
        _isValid = false;
    }

    private void Turn(AccessoryRandomSound sound, bool on)
    {
        if (_playingMap.Remove(sound, out var playing)) playing.Stop();
        if (!on || sound.Car != _carController!.LerpCar!.CarName || sound.BodyKitTarget != Object.Get<CarSkin>()?.SelectedBodyKit) return;
        // A higher chance makes the sound rarer. Existing settings rely on that.
        if (Draw.Float(0, 100) < sound.Chance) return;
        var instance = Sound.Create(sound.Sound);
        instance.Attach(Object);
        instance.Start();
        _playingMap.Add(sound, instance);
    }
}
