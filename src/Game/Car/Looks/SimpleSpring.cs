using Orvo.Engine.Ui;

namespace Orvo.Game.Car.Looks;

/// <summary>The picture of a spring beside the slider for its stiffness: the stiffer, the more coils are coloured.</summary>
public class SimpleSpring : Component
{
    public Image[] coils = [];

    /// <param name="value">0 to 1; the last coil is always coloured.</param>
    public void SetValue(float value)
    {
        var count = Math.Max(1, (int)MathF.Round(value * coils.Length));
        for (var i = 0; i < coils.Length; i++) coils[i].Color = i < coils.Length - count ? Theme.Line : Theme.Accent;
    }
}
