namespace Orvo.Game.Data;

/// <summary>
/// The car that stood in the player's garage last. This computer keeps it for what is shown before his cars are known. The command line may name
/// another one.
/// </summary>
public static class LastCar
{
    private const string ModelKey = "currentCarModel", LookKey = "currentCarLook", First = "TOKARI_SARN";

    /// <summary>The player had a car here before.</summary>
    public static bool IsKnown => Store.Main.Has(Identity.OwnAtStart(ModelKey));

    public static string Model => CarList.IdOf(PlayOptions.Car.Value ?? Store.Main.GetText(Identity.OwnAtStart(ModelKey), First)) ?? First;

    /// <summary>How that car looked; null for its stock look.</summary>
    public static string? Look => !PlayOptions.Car.IsGiven && Store.Main.Has(Identity.OwnAtStart(LookKey)) ? Store.Main.GetText(Identity.OwnAtStart(LookKey)) : null;

    public static void Keep(string model, string look)
    {
        Store.Main.Set(Identity.Own(ModelKey), model);
        Store.Main.Set(Identity.Own(LookKey), look);
    }
}
