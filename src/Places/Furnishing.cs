using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Places;

/// <summary>What every scene with screens has: messages, the dialog that asks before something happens, and sounds.</summary>
internal static class Furnishing
{
    public static void Add()
    {
        AnimationManager.Create();
        ConfirmationController.Create();
        var sounds = new SceneObject("Sounds");
        sounds.Add<SoundManager>();
        sounds.Add<AudioManager>();
        // Goes on through all scenes; where there is one already, this one leaves.
        new SceneObject("Music").Add<MusicRandom>();
    }
}
