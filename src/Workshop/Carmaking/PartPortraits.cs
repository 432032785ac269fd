using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage.Showroom;
using Orvo.Game.Garage.Views;

namespace Orvo.Workshop.Carmaking;

/// <summary>Pictures of single parts, each photographed on the car that wears it, from where the garage looks at that place.</summary>
internal static class PartPortraits
{
    private const float Closer = 0.62f;
    private static readonly (int Width, int Height) Size = (376, 192);

    public static void Register() => Assets.AddFolder("renderingsForParts", Get);

    /// <param name="name">Model, kind, group and number: "HALVREN_PIM.discs.1.3".</param>
    private static Sprite? Get(string name)
    {
        if (name.Split('.') is not [var model, var kindName, var groupText, var indexText] || CarList.Find(model) is null
            || !Enum.TryParse<TunningType>(kindName, out var kind)
            || !int.TryParse(groupText, out var group) || !int.TryParse(indexText, out var index)) return null;
        return PhotoBooth.Get(MadeThings.PathOf("pictures", name, CarWorkshop.DesignText(model), ".png"), model, StockTuning.Of(model), Size, (car, camera) =>
        {
            Wear(car, kind, group, index);
            Aim(camera, car, kind is TunningType.tires or TunningType.labels ? TunningType.discs : kind);
        }, occasion: kindName);
    }

    private static void Wear(CarSkin car, TunningType kind, int group, int index)
    {
        switch (kind)
        {
            case TunningType.discs: (car.SelectedFrontRimsGroup, car.SelectedFrontRims) = (group, index); break;
            // The first entry is the car's own tyres.
            case TunningType.tires: car.SelectedFrontTires = index == 0 ? car.CarConfig.stockTires : index; break;
            case TunningType.labels: (car.SelectedFrontWheelsLabel, car.FrontWheelsLabelColor) = (index, Color.White); break;
            case TunningType.gls: car.SelectedTint = index; break;
            default:
                car.ReplaceOnePart(kind, index);
                return;
        }
        car.SetDiscsAndTires();
        car.DrawVinyls(useAsync: false).GetAwaiter().GetResult();
    }

    private static void Aim(Camera camera, CarSkin car, TunningType kind)
    {
        var view = Assets.Load<TuningView[]>("Camera/TuningViews")!.First(view => view.Index == (int)kind);
        (view with { Width = view.Width * Closer }).Place(camera.Transform, car.Transform, car.CarConfig);
        camera.FieldOfView = TuningView.Lens;
    }
}
