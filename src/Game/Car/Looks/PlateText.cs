namespace Orvo.Game.Car.Looks;

/// <summary>A number plate and what stands on it.</summary>
public sealed class PlateText : Component
{
    /// <summary>Paints a plate with this text.</summary>
    public Func<string, Material> Paint { get; set; } = static _ => new Material("Lit");

    public string Text
    {
        get;
        set
        {
            field = value.ToUpperInvariant();
            foreach (var renderer in Object.GetInChildren<MeshRenderer>(hidden: true)) renderer.Material = Paint(field);
        }
    } = "";
}
