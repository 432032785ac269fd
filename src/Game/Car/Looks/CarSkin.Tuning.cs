using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online.Rooms;

namespace Orvo.Game.Car.Looks;

// Where the selection comes from: stored tunings, ready-made packs, and the properties that players tell about their cars.
public sealed partial class CarSkin
{
    private const int LongestPlate = 8;

    /// <summary>The tuning that was taken over last.</summary>
    public CarInstanceTuning? tuning { get; private set; }

    /// <summary>Takes over a stored tuning. Nothing is built yet.</summary>
    /// <param name="fromPack">Its parts are named and not owned, and it tells how the wheels stand.</param>
    public void SetTuningInfoFromServer(CarInstanceTuning carTuning, bool fromPack)
    {
        tuning = carTuning;
        if (CarSpawner.ReadCarConfig(CarName) is { } config) CarConfig = config;
        (BodyC, BodyPaintType) = (Read(carTuning.paint?.color) is { A: > 0 } paint ? paint : CarConfig.DefaultBodyColor, carTuning.paint?.type ?? 0);
        (WinC, SelectedTint) = (Read(carTuning.glass?.color), carTuning.glass?.alpha ?? 0);
        (V1C, V2C, TextureC) = (Read(carTuning.vinyl1?.color), Read(carTuning.vinyl2?.color), Read(carTuning.texture?.color));
        SelectedPlateText = carTuning.plate ?? "";
        TakeWheelType(carTuning.WheelType);
        SelectedAccessoryTexture = CarPaintManager.Instance.GetInstalledTexture(CarID, TunningType.acsry,
            CarPaintManager.AccessoryName(Number(carTuning.accessory)));
        (NeonC, NeonType) = (Read(carTuning.neon?.color), carTuning.neon?.type ?? 0);
        (CloudC, CloudType) = (Read(carTuning.cloud?.color), carTuning.cloud?.type ?? 0);
        (VinylOneIsPaint, VinylTwoIsPaint) = (carTuning.vinylOneIsPaint, carTuning.vinylTwoIsPaint);
        TakeWheels(carTuning, fromPack);

        int[] wanted =
        [
            Number(carTuning.accessory), Number(carTuning.bodyKit), Number(carTuning.bodyFront), Number(carTuning.bodyBack), Number(carTuning.bodyHood?.id),
            Number(carTuning.roof), Number(carTuning.bodySide), Number(carTuning.spoiler), Number(carTuning.headLights), Number(carTuning.rearLights),
            Number(carTuning.frontWings), Number(carTuning.rearWings), Number(carTuning.mirrors),
        ];
        selectedParts = CarSpawner.Validate(CarConfig, wanted);

        if (fromPack)
        {
            (SelectedFrontWheelsOffset, SelectedRearWheelsOffset) = (carTuning.frontWheelsOffset, carTuning.rearWheelsOffset);
            (SelectedFrontCamber, SelectedRearCamber) = (carTuning.frontWheelsCamber, carTuning.rearWheelsCamber);
            (SelectedFrontDist, SelectedRearDist) = (carTuning.frontWheelsDist, carTuning.rearWheelsDist);
            SelectedCastorAngles = carTuning.castorAngles;
        }
        else
        {
            SetTuningFromPrefsById(CarID);
        }
        SelectedV1 = Picture(TunningType.vnl, carTuning.vinyl1?.id);
        SelectedV2 = Picture(TunningType.vnl, carTuning.vinyl2?.id);
        SelectedTexture = Picture(TunningType.tex, carTuning.texture?.id);

        int Number(string? id) => NumberOf(id, fromPack);
        string Picture(TunningType kind, string? id) => TuningIds.GetVinylOrTexturePath(kind, fromPack ? id : ItemOf(id));
    }

    /// <summary>Chooses what a car of the player's wears. One whose tuning is not known yet stays as it left the works.</summary>
    public void WearOwn(CarInfo car)
    {
        (CarID, CarName) = (car.carId, car.carName);
        if (CarPark.Now.Tuning.TryGetValue(car.carId, out var own)) SetTuningInfoFromServer(own, fromPack: false);
    }

    public void SetTuningInfoFromCustomProps(RoomPlayer player) => SetTuningInfoFromCustomProps(player.Properties);

    /// <summary>
    /// Takes over what another player tells about his car. Whatever is missing, broken or impossible looks as it left the works, so that nobody
    /// can harm the others in the room.
    /// </summary>
    public void SetTuningInfoFromCustomProps(PropertyTable told)
    {
        BodyC = told.TryGet<Vector3>("bodyC", out _) ? Paint("bodyC") : CarConfig.DefaultBodyColor;
        (V1C, V2C, WinC, TextureC) = (Paint("v1C"), Paint("v2C"), Paint("winC"), Paint("textureC"));
        (NeonC, CloudC, CloudType, NeonType) = (Paint("neonC"), Paint("cloudC"), told.Get<int>("cloudT"), Math.Clamp(told.Get<int>("neonT"), 0, 2));
        TakeWheelType((WheelType)told.Get("WheelType", (int)WheelType.BIASED));

        (BodyPaintType, SelectedTint) = (told.Get<int>("bodyPaintType"), told.Get<int>("tint"));
        (SelectedV1, SelectedV2, SelectedTexture) = (Picture("v1"), Picture("v2"), Picture("texture"));
        (VinylOneIsPaint, VinylTwoIsPaint) = (told.Get<bool>("VinylOneIsPaint"), told.Get<bool>("VinylTwoIsPaint"));

        SelectedSuspensionStiffness = Share("ss", 0);
        (SelectedRearWheelsOffset, SelectedFrontWheelsOffset) = (Share("rdo", CarConfig.rearOffsetRange.Percentage),
            Share("fdo", CarConfig.frontOffsetRange.Percentage));
        (SelectedRearCamber, SelectedFrontCamber) = (Share("rsc", CarConfig.rearCamberRange.Percentage), Share("fsc", CarConfig.frontCamberRange.Percentage));
        (SelectedRearDist, SelectedFrontDist) = (Share("rsd", CarConfig.rearHeightRange.Percentage), Share("fsd", CarConfig.frontHeightRange.Percentage));
        var castor = told.Get<float>("castor");
        SelectedCastorAngles = float.IsFinite(castor) ? Math.Clamp(castor, CarConfig.castorAngles.Min, CarConfig.castorAngles.Max) : 0;
        SelectedPlateText = new string(
            [.. told.Get("plate", "").Where(static letter => char.IsAsciiLetterOrDigit(letter) || letter == ' ').Take(LongestPlate)]);

        selectedParts = CarSpawner.Validate(CarConfig, told.Get<int[]>("selectedTuningIndices", selectedParts));
        if (!CarSpawner.AllowsAccessory(CarConfig, selectedParts)) SelectedAccessory = 0;

        (SelectedFrontRims, SelectedRearRims) = (told.Get<int>("fr"), told.Get<int>("rr"));
        (SelectedFrontRimsGroup, SelectedRearRimsGroup) = (told.Get<int>("frg"), told.Get<int>("rrg"));
        (SelectedFrontTires, SelectedRearTires) = (told.Get("ft", CarConfig.stockTires), told.Get("rt", CarConfig.stockTires));
        (SelectedFrontRimsRadius, SelectedRearRimsRadius) = (told.Get("frr", CarConfig.stockRimsRadius), told.Get("rrr", CarConfig.stockRimsRadius));
        (SelectedFrontWheelsHeight, SelectedRearWheelsHeight) = (Share("fwh", CarConfig.wheelsHeightLimits.Percentage),
            Share("rwh", CarConfig.wheelsHeightLimits.Percentage));
        (SelectedFrontWheelsWidth, SelectedRearWheelsWidth) = (Share("fww", CarConfig.wheelsWidthLimits.Percentage),
            Share("rww", CarConfig.wheelsWidthLimits.Percentage));
        (RimsFrontPaintType, RimsRearPaintType) = (told.Get<int>("rfpt"), told.Get<int>("rrpt"));
        (SelectedFrontWheelsLabel, SelectedRearWheelsLabel) = (told.Get<int>("fwl"), told.Get<int>("rwl"));
        SelectedAccessoryTexture = told.Get<int>("acsryTexture");
        (RimsFrontColor, RimsRearColor) = (Paint("rfc"), Paint("rrc"));
        (FrontWheelsLabelColor, RearWheelsLabelColor) = (Paint("fwlc"), Paint("rwlc"));

        Color Paint(string key) =>
            told.Get<Vector3>(key) is var rgb && float.IsFinite(rgb.X + rgb.Y + rgb.Z) && Vector3.Clamp(rgb, Vector3.Zero, Vector3.One) is var clean
            ? new Color(clean.X, clean.Y, clean.Z)
            : Color.Black;

        float Share(string key, float usual) => told.TryGet<float>(key, out var share) && float.IsFinite(share) ? Math.Clamp(share, 0, 1) : usual;

        string Picture(string key) => told.Get(key, "") is { } path && TuningIds.IsPicture(path) ? path : "";
    }

    private void TakeWheelType(WheelType type)
    {
        WheelType = type is WheelType.FWD or WheelType.RWD or WheelType.AWD ? type : CarConfig.wheelsType;
        if (CarController is not null) CarController.WheelTypeChoice = WheelType;
    }

    private void TakeWheels(CarInstanceTuning from, bool fromPack)
    {
        if (from.discs is not { front: not null, rear: not null }) from.discs = new Disks();
        from.tires ??= new Tires();
        var (rims, tyres) = (from.discs, from.tires);
        (SelectedFrontRims, SelectedRearRims) = (NumberOf(rims.front.id, fromPack), NumberOf(rims.rear.id, fromPack));
        SelectedFrontRimsGroup = TuningIds.GetDisksTuningGroup(fromPack ? TuningIds.GroupOf(rims.front.id) : TuningIds.GetTuningGroup(rims.front.id));
        SelectedRearRimsGroup = TuningIds.GetDisksTuningGroup(fromPack ? TuningIds.GroupOf(rims.rear.id) : TuningIds.GetTuningGroup(rims.rear.id));
        (RimsFrontColor, RimsFrontPaintType) = (Read(rims.front.paint?.color), rims.front.paint?.type ?? 0);
        (RimsRearColor, RimsRearPaintType) = (Read(rims.rear.paint?.color), rims.rear.paint?.type ?? 0);
        (SelectedFrontTires, SelectedFrontRimsRadius) = Tyre(tyres.front);
        (SelectedRearTires, SelectedRearRimsRadius) = Tyre(tyres.rear);
        (SelectedFrontWheelsHeight, SelectedRearWheelsHeight) = (tyres.front.height, tyres.rear.height);
        (SelectedFrontWheelsWidth, SelectedRearWheelsWidth) = (tyres.front.width, tyres.rear.width);
        (SelectedFrontWheelsLabel, SelectedRearWheelsLabel) = (NumberOf(tyres.front.label?.id, fromPack), NumberOf(tyres.rear.label?.id, fromPack));
        (FrontWheelsLabelColor, RearWheelsLabelColor) = (Read(tyres.front.label?.color), Read(tyres.rear.label?.color));

        // Tyres that nobody chose are those that the model left the works with.
        (int Kind, int Step) Tyre(TireInfo tyre)
        {
            var isStock = string.IsNullOrEmpty(tyre.id);
            return (isStock ? CarConfig.stockTires : NumberOf(tyre.id, fromPack),
                isStock && tyre.radius == new TireInfo().radius ? CarConfig.stockRimsRadius : tyre.radius);
        }
    }

    private static int NumberOf(string? id, bool fromPack) => fromPack ? TuningIds.NumberOf(id) : TuningIds.GetTuningNumber(id);

    // While parts are tried out, their names stand for instances that nobody owns.
    private static string? ItemOf(string? id) => TuningIds.GetTuningName(id) ?? (Current<IShowRoom>.It is { testMode: true } ? id : null);

    private static Color Read(string? color) => Color.TryParse("#" + color, out var read) ? read : default;
}
