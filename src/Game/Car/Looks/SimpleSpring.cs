using Orvo.Engine.Ui;

namespace Orvo.Game.Car.Looks;

/// <summary>A spring beside the slider of its stiffness: the more there is of it, the more coils carry the car.</summary>
public class SimpleSpring : Component
{
    public Image[] coils = [];

    /// <param name="value">0 to 1; the last coil always does.</param>
    public void SetValue(float value)
    {
        var count = Math.Max(1, (int)MathF.Round(value * coils.Length));
        for (var i = 0; i < coils.Length; i++) coils[i].Color = i < coils.Length - count ? Theme.Line : Theme.Accent;
    }
}
