namespace Orvo.Game.Car.Looks;

/// <summary>
/// Builds a car's body that nobody takes apart, such as another player's: all parts of one material are drawn together, and from afar the car is a
/// plain one. A bonnet still opens.
/// </summary>
public sealed class CarVisualProviderFromScriptableObjectsCombined : ICarVisualProvider
{
    public Task<CarVisuals> GetCarVisualsAsync(BodyVisualsProviderArguments arguments) => CarBodyBuilder.Build(arguments, useAsync: true, merges: true);

    public CarVisuals GetCarVisualsSync(BodyVisualsProviderArguments arguments) =>
        CarBodyBuilder.Build(arguments, useAsync: false, merges: true).GetAwaiter().GetResult();
}
