/*
 * Holds a paint type and a colour that are tried on, priced and sent together. Both start from
 * what the car wears, and the type alone decides the price, the lock and the tool that is needed.
 */
using Orvo.Contract;
using Orvo.Game.Account.Api;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;

namespace Orvo.Game.Garage.Tuning;

/// <summary>A respray: it costs by the kind of paint, whatever the colour.</summary>
public sealed class PaintChoice : TuningChoice, IColored
{
    private int type;

    public PaintChoice(CarSkin car) : base(car) => (Color, type) = (Stored, Worn.paint?.type ?? 0);

    public Color Color { get; private set; }

    public int? PaintType => type;

    /// <summary>
    /// Colours are compared as hex text, so a difference too small to change the text that is sent
    /// does not count.
    /// </summary>
    public override bool IsWorn => type == (Worn.paint?.type ?? 0) && Color.ToHex() == Stored.ToHex();

    public override Price Price => new(Currency.SL, OrvoSettings.Economy.Services.Paints[(PaintType)type].Body);

    /// <summary>
    /// The general lock comes first; the club is named only if nothing else bars the choice.
    /// </summary>
    public override ItemLock? Lock => base.Lock
        ?? (Config is { isPremium: true } && Passes.Now.Membership?.status != true ? new ItemLock(LockedBy.Club) : null);

    public override GarageExtension? MissingTool =>
        Config is { isEquipmentRequired: true, requaredGarageExtension: var tool } && !CarPark.Now.Extensions.Contains(tool) ? tool : null;

    private CarPaintConfig? Config => CarPaintManager.Instance.GetConfig(type);

    /// <summary>
    /// A car without a stored colour is taken to have its model's default.
    /// </summary>
    private Color Stored => Worn.paint?.color is { Length: > 0 } color ? Color.Hex(color) : Car.CarConfig.DefaultBodyColor;

    /// <summary>
    /// A null type means that only the colour has changed, and the present paint stays.
    /// </summary>
    public void Recolor(Color color, int? paintType)
    {
        (Color, type) = (color, paintType ?? type);
        Show();
    }

    public override bool StaysWhenRefused => true;

    protected override CarLook TryOn(CarLook worn) => worn with { Paint = new Coat(Color, type) };

    public override Task<Reply<CarInstanceTuning>> Take() => Server.SetCarColor(Car.CarID, (PaintType)type, Color.ToHex());
}
