/*
 * Pairs a film, whose index is the darkness sent to the server, with a colour that starts as the
 * stored one. Recolor redraws the car, and Take sends both together.
 */
using Orvo.Contract;
using Orvo.Game.Account.Api;
using Orvo.Game.Car.Looks;

namespace Orvo.Game.Garage.Tuning;

/// <summary>Window tint: how dark, and which colour. Each new film has to be paid for.</summary>
public sealed class GlassChoice : TuningChoice, IColored
{
    public GlassChoice(CarSkin car, ShopPart film) : base(car) => (Film, Color) = (film, Stored);

    public ShopPart Film { get; }

    public Color Color { get; private set; }

    /// <summary>Clear glass has none.</summary>
    public bool HasColor => Film.Index > 0;

    public int? PaintType => null;

    /// <summary>
    /// Index 0 is clear glass, where the colour is ignored; for other films a new colour alone
    /// makes the choice unworn, so it is charged again.
    /// </summary>
    public override bool IsWorn => Film.Index == (Worn.glass?.alpha ?? 0) && (Film.Index == 0 || Color.ToHex() == Stored.ToHex());

    public override Price Price => Film.Price;

    /// <summary>
    /// A missing or empty colour counts as white.
    /// </summary>
    private Color Stored => Worn.glass?.color is { Length: > 0 } color ? Color.Hex(color) : Color.White;

    public void Recolor(Color color, int? paintType)
    {
        Color = color;
        Show();
    }

    protected override CarLook TryOn(CarLook worn) => worn with { Glass = new Coat(Color, Film.Index) };

    public override Task<Reply<CarInstanceTuning>> Take() => Server.SetGlassColor(Car.CarID, Film.Index, Color.ToHex());
}
