using Orvo.Contract.Rooms;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Looks;

// How the others in a room see the player's car: they get the selection under short names, and dress their copy by it.
public sealed partial class CarSkin
{
    /// <summary>Everything that <see cref="SetTuningInfoFromCustomProps"/> reads at the others, and what lists of players show of the car.</summary>
    public PropertyTable GetCustomProps() => new()
    {
        ["carId"] = CarName,
        ["cc"] = string.IsNullOrEmpty(CarClass) ? "D" : CarClass,
        ["bodyC"] = Vector(BodyC),
        ["v1C"] = Vector(V1C),
        ["v2C"] = Vector(V2C),
        ["rimC"] = Vector3.One,
        ["winC"] = Vector(WinC),
        ["textureC"] = Vector(TextureC),
        ["bodySide"] = SelectedSide,
        ["v1"] = SelectedV1,
        ["v2"] = SelectedV2,
        ["texture"] = SelectedTexture,
        ["tint"] = SelectedTint,
        ["neonC"] = Vector(NeonC),
        ["neonT"] = NeonType,
        ["cloudC"] = Vector(CloudC),
        // Coloured smoke is for members alone, whatever they fitted while they were some.
        ["cloudT"] = Passes.Now.Membership is { status: true } ? CloudType : 0,
        ["fr"] = SelectedFrontRims,
        ["rr"] = SelectedRearRims,
        ["frg"] = SelectedFrontRimsGroup,
        ["rrg"] = SelectedRearRimsGroup,
        ["ft"] = SelectedFrontTires,
        ["rt"] = SelectedRearTires,
        ["frr"] = SelectedFrontRimsRadius,
        ["rrr"] = SelectedRearRimsRadius,
        ["fwh"] = SelectedFrontWheelsHeight,
        ["rwh"] = SelectedRearWheelsHeight,
        ["fww"] = SelectedFrontWheelsWidth,
        ["rww"] = SelectedRearWheelsWidth,
        ["rfpt"] = RimsFrontPaintType,
        ["rfc"] = Vector(RimsFrontColor),
        ["rrpt"] = RimsRearPaintType,
        ["rrc"] = Vector(RimsRearColor),
        ["fwl"] = SelectedFrontWheelsLabel,
        ["rwl"] = SelectedRearWheelsLabel,
        ["fwlc"] = Vector(FrontWheelsLabelColor),
        ["rwlc"] = Vector(RearWheelsLabelColor),
        ["bodyPaintType"] = BodyPaintType,
        ["discsPaintType"] = 0,
        ["rdo"] = SelectedRearWheelsOffset,
        ["fdo"] = SelectedFrontWheelsOffset,
        ["rsd"] = SelectedRearDist,
        ["fsd"] = SelectedFrontDist,
        ["rsc"] = SelectedRearCamber,
        ["fsc"] = SelectedFrontCamber,
        ["ss"] = SelectedSuspensionStiffness,
        ["castor"] = SelectedCastorAngles,
        ["plate"] = SelectedPlateText,
        ["selectedTuningIndices"] = selectedParts.ToArray(),
        ["VinylOneIsPaint"] = VinylOneIsPaint,
        ["VinylTwoIsPaint"] = VinylTwoIsPaint,
        ["WheelType"] = (int)WheelType,
        ["acsryTexture"] = SelectedAccessoryTexture,
    };

    private static Vector3 Vector(Color color) => new(color.R, color.G, color.B);
}
