namespace Orvo.Game.Data;

/// <summary>
/// The car that stood in the garage last. This computer keeps it for whatever is open before the player's cars are known; the command line may
/// name another one.
/// </summary>
public static class LastCar
{
    private const string ModelKey = "currentCarModel", PaintKey = "currentCarPaint", First = "TOKARI_SARN";

    /// <summary>The player had a car here before.</summary>
    public static bool IsKnown => Store.Main.Has(ModelKey);

    public static string Model => CarList.IdOf(PlayOptions.Car.Value ?? Store.Main.GetText(ModelKey, First)) ?? First;

    /// <summary>None for the one it left the works with.</summary>
    public static Color? Paint =>
        !PlayOptions.Car.IsGiven && Color.TryParse(Store.Main.GetText(PaintKey, ""), out var paint) ? paint : null;

    public static void Keep(string model, Color paint)
    {
        Store.Main.Set(ModelKey, model);
        Store.Main.Set(PaintKey, $"#{paint.ToHex()}");
    }
}
