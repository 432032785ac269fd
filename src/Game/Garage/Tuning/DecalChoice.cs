/*
 * Offers one picture for one of three layers: the texture, the first vinyl or the second. The
 * layer given to the constructor decides which part of the worn tuning is read, which part of the
 * look is replaced for trying on, and which server call stores the result. Recolouring only
 * changes the try-on; the colour reaches the server through Fit, which BoughtChoice calls once the
 * part is owned.
 */
using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Car.Looks;

namespace Orvo.Game.Garage.Tuning;

/// <summary>A picture on the body, in any colour.</summary>
public sealed class DecalChoice : BoughtChoice, IColored
{
    private readonly DecalLayer layer;

    public DecalChoice(CarSkin car, ShopPart part, DecalLayer layer) : base(car, part)
    {
        // Set before the rest, because IsOnCar reads it.
        this.layer = layer;
        var color = On(Worn, layer)?.color is { } worn ? Color.Hex(worn) : Color.White;
        // A picture already on the car keeps its stored colour. For another one, ColorFor is given
        // the layer's present colour, or white if the layer is bare.
        Color = IsOnCar ? color : CarLook.Own(car.CarID).ColorFor(part.PictureOn(car.CarName), color, layer);
    }

    public Color Color { get; private set; }

    public int? PaintType => null;

    /// <summary>
    /// The same picture in another colour does not count as worn, so a mere change of colour can
    /// still be applied.
    /// </summary>
    public override bool IsWorn => IsOnCar && On(Worn, layer)?.color == Color.ToHex();

    /// <summary>
    /// A part without an instance is never on the car, even if the layer is empty too.
    /// </summary>
    private bool IsOnCar => Part.Instance is { } own && On(Worn, layer)?.id == own;

    /// <summary>The picture that a car wears on a layer, and its colour.</summary>
    public static Colorable? On(CarInstanceTuning worn, DecalLayer layer) => layer switch
    {
        DecalLayer.Texture => worn.texture,
        DecalLayer.FirstVinyl => worn.vinyl1,
        _ => worn.vinyl2,
    };

    /// <summary>Takes a picture off the car.</summary>
    public static Task<Reply<CarInstanceTuning>> Clear(CarSkin car, DecalLayer layer) => Send(car, layer, null, Color.White);

    public void Recolor(Color color, int? paintType)
    {
        Color = color;
        Show();
    }

    protected override CarLook TryOn(CarLook worn)
    {
        var picture = Part.PictureOn(Car.CarName);
        return layer switch
        {
            DecalLayer.Texture => worn with { Texture = worn.Texture with { Picture = picture, Color = Color } },
            DecalLayer.FirstVinyl => worn with { FirstVinyl = worn.FirstVinyl with { Picture = picture, Color = Color } },
            _ => worn with { SecondVinyl = worn.SecondVinyl with { Picture = picture, Color = Color } },
        };
    }

    protected override async Task<Reply<CarInstanceTuning>> Fit(string? instance)
    {
        if (Part.Item.isEventLock) PlayfabController.ReportAppMetricaEvent("Event", "SetEventItem", "Vnls", Part.Id);
        return await Send(Car, layer, instance, Color);
    }

    /// <summary>
    /// A null instance empties the layer, which is how Clear uses it.
    /// </summary>
    private static Task<Reply<CarInstanceTuning>> Send(CarSkin car, DecalLayer layer, string? instance, Color color) => layer switch
    {
        DecalLayer.Texture => Server.SetTuningTexture(car.CarID, instance, color.ToHex()),
        DecalLayer.FirstVinyl => Server.SetTuningVinyl1(car.CarID, instance, color.ToHex()),
        _ => Server.SetTuningVinyl2(car.CarID, instance, color.ToHex()),
    };
}
