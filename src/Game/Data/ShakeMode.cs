namespace Orvo.Game.Data;

/// <summary>The axes along which the camera may shake. Only a setting that nothing reads names them.</summary>
public enum ShakeMode
{
    OnlyX,
    OnlyY,
    OnlyZ,
    XY,
    XZ,
    XYZ,
}
