using Orvo.Engine.Audio;

namespace Orvo.Game.Car.Driving;

/// <summary>Makes the plain sounds of a car: one object each, below one that holds them all.</summary>
public static class Tarvo_CreateAudioSource
{
    private const string Holder = "All Audio Sources";

    /// <summary>With both distances 0 it is heard the same everywhere. The path names a group of the mixer.</summary>
    public static SoundSource NewAudioSource(
        SceneObject go, string audioName, float minDistance, float maxDistance, float volume, SoundClip? audioClip, bool loop, bool playNow,
        bool destroyAfterFinished, string path)
    {
        var holder = go.Transform.Children.FirstOrDefault(child => child.Object.Name == Holder)?.Object ?? new SceneObject(Holder, go);
        var sound = new SceneObject(audioName, holder);
        sound.Transform.SetPose(go.Transform.Position, go.Transform.Rotation);
        var source = sound.Add<SoundSource>(source =>
        {
            (source.Group, source.Clip, source.Loop, source.Volume) = (path, audioClip, loop, volume);
            (source.MinDistance, source.MaxDistance, source.Doppler) = (minDistance, maxDistance, 0.5f);
            source.Spatial = minDistance == 0 && maxDistance == 0 ? 0 : 1;
            source.PlaysWhenShown = playNow;
        });
        if (destroyAfterFinished && audioClip is not null) sound.Destroy(audioClip.Length);
        else if (destroyAfterFinished) sound.Destroy();
        return source;
    }

    public static void NewHighPassFilter(SoundSource? source, float freq, int level)
    {
        if (source is not null) (source.HighPass, source.HighPassResonance) = (freq, level);
    }
}
