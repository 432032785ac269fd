namespace Orvo.Game.Data;

/// <summary>The axes along which the camera shakes.</summary>
public enum ShakeMode
{
    OnlyX,
    OnlyY,
    OnlyZ,
    XY,
    XZ,
    XYZ,
}
