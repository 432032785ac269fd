namespace Orvo.Game.Data;

/// <summary>How the wheels of the player's cars stand. This computer keeps it, by the car and one of these marks.</summary>
public static class WheelFitment
{
    public const string RearOffset = "rdo", FrontOffset = "fdo", RearHeight = "rsd", FrontHeight = "fsd", RearCamber = "rsc", FrontCamber = "fsc";
    public const string Castor = "castor", Stiffness = "ss";

    public static float Get(string car, string mark, float usual) => Store.Main.GetFloat(car + mark, usual);

    /// <summary>A car that came in a pack stands as it was shown there.</summary>
    public static void GetAndSaveSettingsFromPack(string car, string pack)
    {
        if (OrvoSettings.Economy.Pack(pack)?.tuning is not { } tuning) return;
        foreach (var (mark, value) in new[]
        {
            (RearOffset, tuning.rearWheelsOffset), (RearCamber, tuning.rearWheelsCamber), (RearHeight, tuning.rearWheelsDist),
            (FrontOffset, tuning.frontWheelsOffset), (FrontCamber, tuning.frontWheelsCamber), (FrontHeight, tuning.frontWheelsDist),
        })
            Store.Main.Set(car + mark, value);
    }
}
