using Orvo.Game.Car.Looks;
using Orvo.Game.Data;

namespace Orvo.Game.Garage;

// What is being tuned: everybody who lists, shows or sells parts reads it here.
public sealed partial class UiController
{
    internal TunningType currentTunningType { get; set; } = TunningType.paint;
    internal TunningType previousTunningType { get; set; } = TunningType.paint;

    public TunningType CurrentTuning => currentTunningType;

    /// <summary>The decal that is being edited: a car has two, one over the other.</summary>
    internal int currentVinilLayer { get; private set; }

    /// <summary>The look of the car on the stand.</summary>
    internal CarSkin? currentCar { get; set; }

    /// <summary>The button of the part that is on the car, in the open list.</summary>
    internal TunningDetail? installedDetail { get; set; }

    /// <summary>The button that was pressed last.</summary>
    internal TunningDetail? previouslyChoosedDetail { get; set; }

    /// <summary>A part that shows itself again when the player comes back to the list.</summary>
    internal OverrideTuningData? overrideTuningData { get; set; }

    public string InstalledDetailName => installedDetail?.detailName ?? "";

    public void SetVinilLayer(int layer) => currentVinilLayer = layer == 0 ? 0 : 1;
}
