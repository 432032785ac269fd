namespace Orvo.Game.Garage;

// A click on a part shows it on the car; applied, it is bought and fitted.
public sealed partial class UiController
{
}
