using Orvo.Contract;

namespace Orvo.Game.Car.Looks;

/// <summary>One type of paint. Its index in the catalogue is its number everywhere.</summary>
public class CarPaintConfig
{
    public enum PaintingPlace
    {
        /// <summary>Rims.</summary>
        discs,
        body,
        all,
    }

    /// <summary>The type's own name. What players read is found by the <see cref="localizationKey"/>.</summary>
    public string name = "";

    /// <summary>Shader and values that a painted material takes.</summary>
    public Material? materialTemplate;
    public string localizationKey = "";
    /// <summary>Nothing in the game reads this, nor the cost after it. What counts are the paints' prices in content/economy/services.json.</summary>
    public Currency costCurrency = Currency.SL;
    public int paintCost = 5000;
    public PaintingPlace paintingPlace = PaintingPlace.all;
    /// <summary>Only a garage that has the <see cref="requaredGarageExtension"/> can paint with it.</summary>
    public bool isEquipmentRequired;

    /// <summary>Only for members of the club.</summary>
    public bool isPremium;
    public GarageExtension requaredGarageExtension = GarageExtension.ColorChanger;
    public bool onlyForSpecificCars;
    public List<string> specificCarIds = [];
}
