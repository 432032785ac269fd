namespace Orvo.Game.Data;

/// <summary>Where an avatar stands about.</summary>
public enum IdleAnimationType
{
    Garage,
    Roam,
}
