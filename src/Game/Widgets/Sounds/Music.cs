using Orvo.Engine.Audio;

namespace Orvo.Game.Widgets.Sounds;

/// <summary>Plays clips of a folder in any order, one after another.</summary>
public class Music : Component
{
    // The one that a visitor hears first.
    private const int Opening = 4;

    private SoundSource audio = null!;
    private List<SoundClip> myMusic = [];

    public string Folder { get; set; } = Sound.ClipFolder + "Music";

    protected override void OnWake()
    {
        audio = Object.GetOrAdd<SoundSource>();
        myMusic = Assets.LoadAll<SoundClip>(Folder);
        audio.Clip = myMusic.ElementAtOrDefault(Opening);
    }

    protected override void OnStart() => audio.Play();

    protected override void OnFrame()
    {
        if (!audio.IsPlaying && myMusic.Count > 0) audio.Play(Draw.Of(myMusic));
    }
}
