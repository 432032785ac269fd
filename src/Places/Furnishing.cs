using Orvo.Game.Photos;
using Orvo.Game.Shell.Settings;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Places;

/// <summary>What a scene is furnished with.</summary>
public enum Furniture
{
    /// <summary>All that tells or asks the player something, and what he hears.</summary>
    All,
    /// <summary>Nothing: a scene that is over in a moment, or that nobody plays.</summary>
    None,
}

/// <summary>What stands in every scene that is played: messages, the dialog that asks before something happens, sounds and music.</summary>
internal static class Furnishing
{
    public static void Add(Furniture furniture)
    {
        if (furniture == Furniture.None) return;
        AnimationManager.Create();
        ConfirmationController.Create();
        FPSCounter.Create();
        var sounds = new SceneObject("Sounds");
        sounds.Add<SoundManager>();
        sounds.Add<AudioManager>();
        // The music goes on from scene to scene: where it plays already, this new object removes itself.
        new SceneObject("Music").Add<MusicRandom>();
        new SceneObject("Picture key").Add<PictureKey>();
    }
}
