namespace Orvo.Game.Widgets;

/// <summary>Tells the player something, or that he has to wait; in the garage and in matches.</summary>
public interface IAnimationService
{
}
