using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Shell.Training;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Game.Garage.Cars;

// A short tap on the car leads to its tuning.
public sealed partial class CarManager
{
    /// <summary>Shares of the window's height between which a tap counts: above and below are the header and the buttons of the screens.</summary>
    private const float LowestTap = 115f / 1080, HighestTap = 960f / 1080;

    private static readonly int[] TappedOn = [ScreenId.Main, ScreenId.CarChoice];

    /// <summary>Whether the avatar stands before the car at this place of the window: then the tap is meant for him.</summary>
    public Func<Vector2, bool> IsCovered { get; set; } = static _ => false;

    private readonly Tap tap = new();

    protected override void OnFrame() => WatchTaps();

    private void WatchTaps()
    {
        if (Devices.Touches is not [var touch] || !tap.IsDone(touch) || LearningController.CurrentStep != LearningStep.None) return;
        if (!IsOnCar(touch.Position) || UiController.instance is not { } screens || !TappedOn.Contains(screens.currentScreenID)) return;
        SoundManager.instance?.Button_click();
        Scenes.First<TrainingTuning>()?.OffTraining();
        screens.SwitchScreen(ScreenId.Tuning);
    }

    private bool IsOnCar(Vector2 pixel)
    {
        var height = pixel.Y / Screen.Height;
        if (height is <= LowestTap or >= HighestTap || IsCovered(pixel) || currentCarSkin is not { } car || Camera.Main is not { } camera) return false;
        var (from, direction) = camera.ToRay(pixel);
        var place = car.Transform;
        return CarBodyBuilder.BoxOf(car.CarConfig).IsHit(place.PointToLocal(from), place.PointToLocal(from + direction) - place.PointToLocal(from));
    }
}
