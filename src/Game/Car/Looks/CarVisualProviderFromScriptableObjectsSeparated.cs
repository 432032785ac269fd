namespace Orvo.Game.Car.Looks;

/// <summary>Builds a car's body part by part, with an object for each mesh, so that any part can be exchanged.</summary>
public sealed class CarVisualProviderFromScriptableObjectsSeparated : ICarVisualProvider
{
    public Task<CarVisuals> GetCarVisualsAsync(BodyVisualsProviderArguments arguments) => CarBodyBuilder.Build(arguments, useAsync: true, merges: false);

    public CarVisuals GetCarVisualsSync(BodyVisualsProviderArguments arguments) =>
        CarBodyBuilder.Build(arguments, useAsync: false, merges: false).GetAwaiter().GetResult();
}
