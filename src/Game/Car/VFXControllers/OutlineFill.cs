namespace Orvo.Game.Car.VFXControllers;

/// <summary>A coloured outline that marks a car, such as the prey in a mini game.</summary>
public sealed class OutlineFill : VFXController
{
    private const string Tint = "_Color";

    /// <summary>An outline that is hidden by what stands before the car.</summary>
    public Material _outlineFill = new("Outline");
    /// <summary>An outline that is seen through everything.</summary>
    public Material _outlineOverlay = new("Outline/OverAll");

    public override void SetActive(bool isActive)
    {
        if (Initialized) base.SetActive(isActive);
    }

    public void SetColor(Color color) => Skin.Material!.Set(Tint, color);

    public void SetOverlayActive(bool overlay)
    {
        var color = Skin.Material!.GetColor(Tint);
        Skin.Material = overlay ? _outlineOverlay : _outlineFill;
        SetColor(color);
    }
}
