namespace Orvo.Game.Car.Looks;

// Cars of a match are built while its loading picture is up, and worn once their drivers are there.
public sealed partial class CarSkin
{
    private bool isOthers;

    /// <summary>Builds a car for later. It waits hidden below the holder until a <see cref="CarSkin"/> puts it on.</summary>
    /// <param name="isOthers">Another player will drive it, so that the settings may make it plainer.</param>
    /// <returns>None when the holder ended meanwhile.</returns>
    public static async Task<PoolCarInstance?> BuildAhead(SceneObject holder, CarLook look, bool isOthers)
    {
        var builder = new SceneObject(look.Model, holder).Add<CarSkin>();
        try
        {
            builder.isOthers = isOthers;
            builder.Choose(look);
            await builder.DrawVinyls(useAsync: true);
            if (await builder.Make(useAsync: true, () => !builder.IsDestroyed) is not { } made) return null;
            foreach (var part in new[] { made.Body.VisualsObject, made.Wheels.VisualsObject })
            {
                part.Transform.SetParent(holder.Transform, keepWorld: false);
                part.Active = false;
            }
            var ready = new PoolCarInstance(look, made.Body, made.Wheels, builder.materials);
            builder.materials = new CarMaterialSet();
            return ready;
        }
        finally
        {
            builder.Object.Destroy();
        }
    }
}
