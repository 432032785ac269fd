using Orvo.Engine.Ui;

namespace Orvo.Game.Car.Looks;

/// <summary>A spring beside the slider of its length: the more there is of it, the more coils.</summary>
public class SimpleSpring : Component
{
    private int lastCoilsCount = -1;

    public Slider slider = null!;
    public Image[] coils = [];

    public void SetValue()
    {
        var count = (int)(slider.Value * coils.Length);
        if (count == lastCoilsCount) return;
        lastCoilsCount = count;
        for (var i = 0; i < coils.Length; i++) coils[i].Object.Active = i < count;
    }

    protected override void OnStart()
    {
        slider.Changed.Bind(_ => SetValue());
        SetValue();
    }
}
