namespace Orvo.Game.Garage;

// The same click for what is coloured or drawn: glass, neon, paint, texture and decals.
public sealed partial class UiController
{
}
