using Orvo.Game.Data;
using Orvo.Workshop.Carmaking;

namespace Orvo.Lab;

/// <summary>Takes pictures and ends the game.</summary>
public abstract class Photographer : Component
{
    /// <summary>The cars whose ids contain one of the names of --car NAME,NAME, or all.</summary>
    protected static IEnumerable<string> Models => CarWorkshop.Cars.Select(static car => car.Id)
        .Where(static id => (PlayOptions.Car.Value ?? "").Split(',').Any(name => id.Contains(name, StringComparison.OrdinalIgnoreCase)));

    /// <summary>Whether --parts KIND,KIND names this kind of tuning. Without that option, which then is "0", all are chosen.</summary>
    protected static bool IsChosen(TunningType kind) =>
        LabOptions.Parts.Value is var kinds && (kinds == "0" || kinds.Split(',').Contains(kind.ToString()));

    /// <summary>The light of --sky evening, dusk, night or studio; otherwise it is day.</summary>
    public static SkyLook Light => LabOptions.Sky.Value?.ToLowerInvariant() switch
    {
        "evening" => SkyLook.Evening,
        "dusk" => SkyLook.Dusk,
        "night" => SkyLook.AtNight,
        "studio" => SkyLook.Studio,
        _ => SkyLook.Day,
    };

    protected override void OnStart() => StartRoutine(ShootAndEnd());

    protected abstract IEnumerator Shoot();

    // A fault in what is photographed must not leave the program waiting for ever.
    private IEnumerator ShootAndEnd()
    {
        try
        {
            yield return Shoot();
        }
        finally
        {
            App.Quit();
        }
    }
}
