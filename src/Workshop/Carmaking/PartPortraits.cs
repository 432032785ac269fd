using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage.Showroom;
using Orvo.Game.Garage.Views;

namespace Orvo.Workshop.Carmaking;

/// <summary>Pictures of single parts, each photographed on the car that wears it, from where the garage looks at that place.</summary>
internal static class PartPortraits
{
    /// <summary>How much nearer the camera stands than in the garage.</summary>
    private const float Closer = 1.1f;

    /// <summary>The same for parts that the garage shows with a whole end of the car.</summary>
    private const float WholeCloser = 1.22f;

    /// <summary>The same for spoilers: the garage shows the whole tail, a small picture only the spoiler.</summary>
    private const float SpoilerCloser = 1.4f;

    /// <summary>The same for skirts, which are narrow things between two wheels.</summary>
    private const float SkirtCloser = 1.6f;
    private static readonly (int Width, int Height) Size = (376, 192);

    public static void Register() => Assets.AddFolder("renderingsForParts", Get, mayLack: true);

    /// <param name="name">Model, kind, group and number: "HALVREN_PIM.discs.1.3".</param>
    private static Sprite? Get(string name)
    {
        if (name.Split('.') is not [var model, var kindName, var groupText, var indexText] || CarList.Find(model) is null
            || !Enum.TryParse<TunningType>(kindName, out var kind)
            || !int.TryParse(groupText, out var group) || !int.TryParse(indexText, out var index)) return null;
        var place = kind is TunningType.tires or TunningType.labels ? TunningType.discs : kind;
        if (Array.Find(Assets.Load<TuningView[]>("Camera/TuningViews")!, view => view.Index == (int)place) is not { } view) return null;
        var closer = kind switch
        {
            // A pick-up's bed fills the tail: the camera stays where the garage has it.
            TunningType.splr when CarWorkshop.Design(model).Bed.Length > 0 => 1,
            TunningType.splr => SpoilerCloser,
            TunningType.bSide => SkirtCloser,
            _ => view.Holds == Framing.Part ? Closer : WholeCloser,
        };
        return PhotoBooth.Get(MadeThings.PathOf("pictures", name, CarWorkshop.DesignText(model) + view + closer, ".png"), CarLook.OfPack(model, StockTuning.Of(model)), Size,
            (car, camera) =>
            {
                Wear(car, kind, group, index);
                view.Place(camera.Transform, car.Transform, car.CarConfig, closer);
                camera.FieldOfView = TuningView.Lens;
            }, occasion: kindName);
    }

    private static void Wear(CarSkin car, TunningType kind, int group, int index)
    {
        var (look, front) = (car.Look, car.Look.Front);
        switch (kind)
        {
            case TunningType.discs: car.Wear(look with { Front = front with { Rim = new Rim(group, index) } }); break;
            // The first entry is the car's own tyres.
            case TunningType.tires: car.Wear(look with { Front = front with { Tyres = index == 0 ? car.CarConfig.stockTires : index } }); break;
            case TunningType.labels: car.Wear(look with { Front = front with { Label = index, LabelColor = Color.White } }); break;
            case TunningType.gls: car.Wear(look with { Glass = look.Glass with { Kind = index } }); break;
            default: car.ReplaceOnePart(kind, index); break;
        }
    }
}
