using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Shell.Settings;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Places;

/// <summary>What a scene is furnished with.</summary>
public enum Furniture
{
    /// <summary>Screens that know the player's friends and show him messages.</summary>
    Garage,
    /// <summary>The same screens, as they work at the wheel.</summary>
    Match,
    /// <summary>Nothing: a scene that is over in a moment, or that nobody plays.</summary>
    None,
}

/// <summary>What stands in every scene: messages, the dialog that asks before something happens, sounds and music, and the services of screens.</summary>
internal static class Furnishing
{
    private const int OverScreens = 90;

    public static void Add(Furniture furniture)
    {
        if (furniture == Furniture.None) return;
        AnimationManager.Create();
        ConfirmationController.Create();
        FPSCounter.Create();
        var sounds = new SceneObject("Sounds");
        sounds.Add<SoundManager>();
        sounds.Add<AudioManager>();
        // Goes on through all scenes; where there is one already, this one leaves.
        new SceneObject("Music").Add<MusicRandom>();
        Services.Install(furniture == Furniture.Garage ? new GarageUiInstaller() : new GameUiInstaller(WaitingSign()));
    }

    private static SceneObject WaitingSign()
    {
        var sign = Area(name: "Waiting").On(Theme.Ink.WithAlpha(0.62f), catches: true).Fill().Hidden();
        sign.Holds(New<LoadingStripes>("icon").Size(220, 56).Pin(Place.Middle));
        Canvas.Create("Waiting", OverScreens).Holds(sign);
        return sign.Object;
    }
}
