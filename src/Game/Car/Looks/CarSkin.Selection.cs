using Orvo.Game.Data;

namespace Orvo.Game.Car.Looks;

// What is chosen for the car. Changing it shows nothing yet: the operations that build and paint do.
public sealed partial class CarSkin
{
    private const int Accessory = 0, Kit = 1, Roof = 5;
    private const int RainbowColors = 20;
    private const double SecondsPerColor = 0.4;

    /// <summary>One part for each place; a body kit above 0 replaces all but the accessory.</summary>
    private int[] selectedParts = new int[CarSpawner.TuningPointsNames.Count];

    public IReadOnlyList<int> SelectedParts => selectedParts;

    /// <summary>Chooses a part for every place at once; what the car does not have becomes the stock part.</summary>
    public void Select(IReadOnlyList<int> parts) => selectedParts = CarSpawner.Validate(CarConfig, parts);

    public int SelectedAccessory { get => selectedParts[Accessory]; set => selectedParts[Accessory] = value; }
    public int SelectedBodyKit { get => selectedParts[Kit]; set => selectedParts[Kit] = value; }
    public int SelectedFrontBumper { get => selectedParts[2]; set => selectedParts[2] = value; }
    public int SelectedRearBumper { get => selectedParts[3]; set => selectedParts[3] = value; }
    public int SelectedHood { get => selectedParts[4]; set => selectedParts[4] = value; }
    public int SelectedRoof { get => selectedParts[Roof]; set => selectedParts[Roof] = value; }
    public int SelectedSide { get => selectedParts[6]; set => selectedParts[6] = value; }
    public int SelectedSpoiler { get => selectedParts[7]; set => selectedParts[7] = value; }
    public int SelectedHeadLights { get => selectedParts[8]; set => selectedParts[8] = value; }
    public int SelectedRearLights { get => selectedParts[9]; set => selectedParts[9] = value; }
    public int SelectedFrontWings { get => selectedParts[10]; set => selectedParts[10] = value; }
    public int SelectedRearWings { get => selectedParts[11]; set => selectedParts[11] = value; }
    public int SelectedMirrors { get => selectedParts[12]; set => selectedParts[12] = value; }

    public byte AccessoriesCount => (byte)CarConfig.accessoriesPoints.Count;
    public byte BodyKitsCount => (byte)CarConfig.bodyKitConfigs.Count;
    public byte FrontBumpersCount => CountAt(2);
    public byte RearBumpersCount => CountAt(3);
    public byte HoodsCount => CountAt(4);
    public byte RoofsCount => CountAt(Roof);
    public byte SidesCount => CountAt(6);
    public byte SpoilersCount => CountAt(7);
    public byte HeadLightsCount => CountAt(8);
    public byte RearLightsCount => CountAt(9);
    public byte FrontWingsCount => CountAt(10);
    public byte RearWingsCount => CountAt(11);
    public byte MirrorsCount => CountAt(12);

    /// <summary>How many places hold something else than the stock part.</summary>
    public int TuningCount => selectedParts.Count(static part => part != 0);

    public bool IsNoRoof => KitPart?.noRoof ?? PartAt(Roof).noRoof;

    /// <summary>The car meet keeps its camera while this kit is fitted.</summary>
    public bool DisableCongregationCamera => KitPart is { disableCongregationCamera: true };

    public Color BodyC { get; set; }
    public Color NeonC { get; set; }
    public Color WinC { get; set; }
    public Color V1C { get; set; }
    public Color V2C { get; set; }
    public Color TextureC { get; set; }
    public Color RimsFrontColor { get; set; }
    public Color RimsRearColor { get; set; }
    public Color FrontWheelsLabelColor { get; set; }
    public Color RearWheelsLabelColor { get; set; }
    public Color CloudC { get; set; }

    public int BodyPaintType { get; set; }
    public int RimsFrontPaintType { get; set; }
    public int RimsRearPaintType { get; set; }

    /// <summary>0 is nearly clear, 3 nearly black.</summary>
    public int SelectedTint { get; set; }

    /// <summary>0 is no neon.</summary>
    public int NeonType { get; set; }
    public int CloudType { get; set; }

    /// <summary>The colour of the tyres' smoke at this moment; none for that of the ground.</summary>
    public Color? SmokeColor => CloudType switch
    {
        1 => CloudC,
        2 => Color.FromHsv(1 - (int)(Clock.Time / SecondsPerColor) % RainbowColors / (float)RainbowColors, 1, 1),
        _ => null,
    };

    /// <summary>Paths of pictures; none when empty. See <see cref="TuningIds.GetVinylOrTexturePath"/>.</summary>
    public string SelectedV1 { get; set; } = "";
    public string SelectedV2 { get; set; } = "";
    public string SelectedTexture { get; set; } = "";
    public bool VinylOneIsPaint { get; set; } = true;
    public bool VinylTwoIsPaint { get; set; } = true;
    public string SelectedPlateText { get; set; } = "";

    /// <summary>The cell of a textured accessory's atlas.</summary>
    public int SelectedAccessoryTexture { get; set; }

    public int SelectedFrontRims { get; set; }
    public int SelectedRearRims { get; set; }
    public int SelectedFrontRimsGroup { get; set; }
    public int SelectedRearRimsGroup { get; set; }
    public int SelectedFrontRimsRadius { get; set; }
    public int SelectedRearRimsRadius { get; set; }
    public int SelectedFrontTires { get; set; }
    public int SelectedRearTires { get; set; }
    public int SelectedFrontWheelsLabel { get; set; }
    public int SelectedRearWheelsLabel { get; set; }

    // Shares, 0 to 1, of what the model allows; only the castor is in degrees.
    public float SelectedFrontWheelsHeight { get; set; }
    public float SelectedRearWheelsHeight { get; set; }
    public float SelectedFrontWheelsWidth { get; set; }
    public float SelectedRearWheelsWidth { get; set; }
    public float SelectedFrontWheelsOffset { get; set; }
    public float SelectedRearWheelsOffset { get; set; }
    public float SelectedFrontDist { get; set; }
    public float SelectedRearDist { get; set; }
    public float SelectedFrontCamber { get; set; }
    public float SelectedRearCamber { get; set; }
    public float SelectedSuspensionStiffness { get; set; }
    public float SelectedCastorAngles { get; set; }

    private TuningPartConfig? KitPart =>
        SelectedBodyKit > 0 && SelectedBodyKit < CarConfig.bodyKitConfigs.Count ? CarConfig.bodyKitConfigs[SelectedBodyKit].tuningPartConfigs[0] : null;

    private byte CountAt(int point) => (byte)CarConfig.tuningPointConfigs[point].PartsCount;

    private TuningPartConfig PartAt(int point) =>
        CarConfig.tuningPointConfigs[point].tuningPartConfigs is var parts && selectedParts[point] < parts.Count ? parts[selectedParts[point]] : parts[0];

    private void WearStock()
    {
        Array.Clear(selectedParts);
        (BodyC, BodyPaintType) = (CarConfig.DefaultBodyColor, 0);
        RimsFrontColor = RimsRearColor = new Color(0.62f, 0.64f, 0.67f);
        RimsFrontPaintType = RimsRearPaintType = 2;
        (WinC, SelectedTint) = (new Color(0.03f, 0.035f, 0.04f), 1);
        TextureC = V1C = V2C = Color.White;
        (SelectedTexture, SelectedV1, SelectedV2, SelectedPlateText) = ("", "", "", "ORVO 01");
        (SelectedFrontRims, SelectedRearRims, SelectedFrontRimsGroup, SelectedRearRimsGroup) = (0, 0, 0, 0);
        SelectedFrontRimsRadius = SelectedRearRimsRadius = CarConfig.stockRimsRadius;
        SelectedFrontTires = SelectedRearTires = CarConfig.stockTires;
        SelectedFrontWheelsHeight = SelectedRearWheelsHeight = CarConfig.wheelsHeightLimits.Percentage;
        SelectedFrontWheelsWidth = SelectedRearWheelsWidth = CarConfig.wheelsWidthLimits.Percentage;
        WheelType = CarConfig.wheelsType;
        SetTuningFromPrefsById("");
    }
}
