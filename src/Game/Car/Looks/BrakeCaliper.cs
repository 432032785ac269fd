namespace Orvo.Game.Car.Looks;

/// <summary>Stays where it is while its wheel turns: behind the axle.</summary>
public sealed class BrakeCaliper : Component
{
    /// <summary>How far from the top of the disc it sits, in degrees.</summary>
    public float Angle { get; set; }

    /// <summary>Whether it belongs to a wheel on the car's left side.</summary>
    public bool IsLeft { get; set; }

    protected override void OnLateFrame()
    {
        var axle = Vector3.Transform(Vector3.UnitX, Transform.Parent!.Rotation);
        var stand = Maths.LookRotation(Vector3.Cross(axle, Vector3.UnitY));
        // Wheels on the right are turned round, and the shape is made for them: on the left it would sit in front of the axle.
        Transform.Rotation = IsLeft ? stand * Maths.AxisAngle(Vector3.UnitX, -2 * Angle) : stand;
    }
}
