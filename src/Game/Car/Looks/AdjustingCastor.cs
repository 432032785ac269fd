using Orvo.Engine.Ui;

namespace Orvo.Game.Car.Looks;

/// <summary>A small picture of the suspension that leans with the castor that the player sets.</summary>
public class AdjustingCastor : Component
{
    private const float DegreesPerUnit = 45;

    public Image suspension = null!;

    public void RotationOfRackImage(float value) => suspension.Transform.LocalRotation = Maths.AxisAngle(Vector3.UnitZ, value * DegreesPerUnit);
}
