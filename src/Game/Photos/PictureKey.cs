using Orvo.Game.Car.Driving;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Game.Photos;

/// <summary>Takes a picture by one key in every scene. In a match the photo mode does so.</summary>
public sealed class PictureKey : Component
{
    private HiResScreenShots shots = null!;

    protected override void OnWake()
    {
        shots = Object.Add<HiResScreenShots>();
        shots.Shot += static () => SoundManager.instance?.PlayQueued(HiResScreenShots.Click);
    }

    protected override void OnFrame()
    {
        if (!InputManager.Game.Actions.TakeScreenshot.WasPressed) return;
        if (PhotoMode.Instance is { } photos) photos.TakeScreenshot();
        else shots.TakeHiResShot();
    }
}
