using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Tuning;

/// <summary>
/// The kinds of paint that a place of the car takes, of which one is chosen. Those that the player can't have yet are marked and can be tried.
/// </summary>
public sealed class PaintTypeChanger : Component
{
    /// <summary>Half of the panel.</summary>
    private const float ButtonWidth = 238;

    private readonly List<(int Type, Toggle Button)> types = [];
    private CarPaintConfig.PaintingPlace place;
    /// <summary>The model for which the buttons were made.</summary>
    private string? car;

    /// <summary>The player has picked another paint.</summary>
    public event Action<int>? OnPaintTypeChangedEvent;

    public static PaintTypeChanger Make(CarPaintConfig.PaintingPlace place, Action<int> changed)
    {
        var made = Grid(2, ButtonWidth, Theme.Touch, 8, name: "Paint types").Object.Add<PaintTypeChanger>();
        made.place = place;
        made.OnPaintTypeChangedEvent += changed;
        return made;
    }

    /// <param name="type">Null hides all kinds of paint; a kind that is not offered here leaves none of them chosen.</param>
    public void Show(int? type)
    {
        Object.Active = type is not null;
        if (type is null) return;
        Build();
        foreach (var (own, button) in types)
        {
            button.SetSilently(own == type);
            // The tool or the club membership that this paint needs may have been bought since.
            button.Object.FirstInChildren<Label>(hidden: true)!.Text = Caption(CarPaintManager.Instance.GetConfig(own)!);
        }
    }

    // A paint may be made for some cars only, though at present none is.
    private void Build()
    {
        var model = CarPaintManager.CurrentCarId();
        if (types.Count > 0 && model == car) return;
        car = model;
        foreach (var (_, button) in types) button.Object.Destroy();
        types.Clear();
        foreach (var type in CarPaintManager.Instance.GetValidPaintTypes(place))
        {
            var button = Choice("", changed: _ => Choose(type), name: CarPaintManager.Instance.GetConfig(type)!.name);
            button.Object.Get<Flow>()!.Padding = (14, 0);
            types.Add((type, button));
            this.Holds(button);
        }
    }

    // Sign 15, a padlock, marks what the player can't have yet.
    private static string Caption(CarPaintConfig config) =>
        LocalizationService.Instance.GetTextByKey(config.localizationKey) + (NeedsClub(config) || Lacks(config) ? " <sprite=15>" : "");

    private static bool NeedsClub(CarPaintConfig config) => config.isPremium && Passes.Now.Membership?.status != true;

    private static bool Lacks(CarPaintConfig config) => config.isEquipmentRequired && !CarPark.Now.Extensions.Contains(config.requaredGarageExtension);

    private void Choose(int type)
    {
        foreach (var (own, button) in types) button.SetSilently(own == type);
        var paint = CarPaintManager.Instance.GetConfig(type)!;
        // Whoever could not use this paint even with its tool is not told to buy that tool.
        if (Lacks(paint) && !NeedsClub(paint) && (CarPark.Now.Current is not { } mine || Locks.OfOwnCar(mine.carId) is null))
            AnimationManager.instance?.ShowPopUpMessage(LocalizationService.Instance.GetTextByKey("buyColorChFirs"));
        OnPaintTypeChangedEvent?.Invoke(type);
    }
}
