namespace Orvo.Game.Avatar;

/// <summary>Where an avatar stands about.</summary>
public enum IdleAnimationType
{
    Garage,
    Roam,
}
