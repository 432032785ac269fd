using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>How the wheels of the player's cars stand. This computer keeps it, by the car and one of these marks.</summary>
public static class WheelFitment
{
    public const string RearOffset = "rdo", FrontOffset = "fdo", RearHeight = "rsd", FrontHeight = "fsd", RearCamber = "rsc", FrontCamber = "fsc";
    public const string Castor = "castor", Stiffness = "ss";

    private static readonly (string, float)[] Unchosen = Of(new CarInstanceTuning());

    public static float Get(string car, string mark, float usual) => Store.Main.GetFloat(car + mark, usual);

    /// <summary>Whether somebody has chosen how the wheels of a pack's car stand. If not, they stand as on any other of its model.</summary>
    public static bool IsChosen(CarInstanceTuning tuning) => !Of(tuning).SequenceEqual(Unchosen);

    /// <summary>A car that came in a pack stands as it was shown there.</summary>
    public static void GetAndSaveSettingsFromPack(string car, string pack)
    {
        if (OrvoSettings.Economy.Pack(pack)?.tuning is not { } tuning || !IsChosen(tuning)) return;
        foreach (var (mark, value) in Of(tuning)) Store.Main.Set(car + mark, value);
    }

    private static (string Mark, float Value)[] Of(CarInstanceTuning tuning) =>
    [
        (RearOffset, tuning.rearWheelsOffset), (RearCamber, tuning.rearWheelsCamber), (RearHeight, tuning.rearWheelsDist),
        (FrontOffset, tuning.frontWheelsOffset), (FrontCamber, tuning.frontWheelsCamber), (FrontHeight, tuning.frontWheelsDist),
    ];
}
