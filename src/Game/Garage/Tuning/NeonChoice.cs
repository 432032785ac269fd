using Orvo.Contract;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;

namespace Orvo.Game.Garage.Tuning;

/// <summary>The light below the car. Having none is free; only the plain light has a colour of the player's choice.</summary>
public sealed class NeonChoice : TuningChoice, IColored
{
    public const int None = 0, Plain = 1, Animated = 2;

    /// <summary>The career level from which the player may also mix pale colours.</summary>
    public const int SaturationLevel = 25;

    private static readonly Color First = new(1, 0, 0);

    public NeonChoice(CarSkin car) : base(car) => (Color, Type) = (Stored, Worn.neon?.type is > None and var type ? type : Plain);

    public int Type { get; private set; }

    public Color Color { get; private set; }

    public bool HasColor => Type == Plain;

    public int? PaintType => null;

    public string? SaturationLock
    {
        get
        {
            if (Passes.Now.CareerLevel >= SaturationLevel) return null;
            var texts = LocalizationService.Instance;
            return $"{texts.GetTextByKey("saturation")} — {string.Format(texts.GetTextByKey("unlockLvl"), SaturationLevel)}";
        }
    }

    public override bool IsWorn => Type == (Worn.neon?.type ?? None) && (Type != Plain || Color.ToHex() == Worn.neon?.color);

    public override Price Price => Type == None ? new Price(Currency.SL, 0) : new Price(OrvoSettings.Economy.Services.Neon);

    public override GarageExtension? MissingTool =>
        Type == None || CarPark.Now.Extensions.Contains(Tool(Type)) ? null : Tool(Type);

    // A car that has had no light begins with red. So does one with black, which would give no light.
    private Color Stored => Worn.neon is { type: not None, color: { Length: > 0 } color } && color != "000000" ? Color.Hex(color) : First;

    /// <summary>What the garage needs for a kind of light.</summary>
    public static GarageExtension Tool(int type) => type == Plain ? GarageExtension.SkeinOfNeon : GarageExtension.Babuino;

    public void Choose(int type)
    {
        Type = type;
        Show();
    }

    public void Recolor(Color color, int? paintType)
    {
        Color = color;
        Show();
    }

    public override bool StaysWhenRefused => true;

    protected override CarLook TryOn(CarLook worn) => worn with { Neon = new Coat(Color, Type) };

    public override Task<Reply<CarInstanceTuning>> Take() => Server.SetNeon(Car.CarID, new Neon { type = Type, color = Color.ToHex() });
}
