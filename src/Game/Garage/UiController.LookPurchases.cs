namespace Orvo.Game.Garage;

// Buying and laying on what is coloured or drawn.
public sealed partial class UiController
{
}
