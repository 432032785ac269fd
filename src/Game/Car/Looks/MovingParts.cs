using Orvo.Game.Base;

namespace Orvo.Game.Car.Looks;

/// <summary>A part that opens and closes.</summary>
public partial class MovablePart : Component
{
    public TRSDelta? Delta;
}

/// <summary>The effects that play around a whole car.</summary>
public partial class CarVFX : Component;

/// <summary>On every rim: what is drawn of it and what is seen behind it.</summary>
public partial class RimSettings : Component
{
    public bool ShowCaliper = true;
    public MeshRenderer[] Renderers = [];

    /// <summary>The part that turns on when the car stands.</summary>
    public Transform? _speener;
    public bool _shiftedCenterOfGravity;
}
