using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Garage.Tuning;

namespace Orvo.Game.Garage;

// What is being tuned: everybody who lists, shows or sells parts reads it here.
public sealed partial class UiController
{
    internal TunningType currentTunningType { get; set; } = TunningType.paint;

    /// <summary>The same as <see cref="currentTunningType"/>, for those who only read it.</summary>
    public TunningType CurrentTuning => currentTunningType;

    /// <summary>The vinyl that is being edited: a car has two, 0 and over it 1.</summary>
    internal int currentVinilLayer { get; private set; }

    /// <summary>The look of the player's car in the garage.</summary>
    internal static CarSkin? currentCar => CarManager.instance?.currentCarSkin;

    internal DecalLayer CurrentLayer => currentTunningType == TunningType.tex ? DecalLayer.Texture : DecalLayer.FirstVinyl + currentVinilLayer;

    public void SetVinilLayer(int layer) => currentVinilLayer = layer == 0 ? 0 : 1;
}
