using Orvo.Game.Car;
using Orvo.Game.Car.Looks;

namespace Orvo.Tests.Game.Car;

/// <summary>A model that has only its stock parts, for tests that dress cars and build none.</summary>
internal static class SampleCar
{
    public static void Register(string model) => Assets.Add($"CarConfigs/{model}", () => new CarConfig(model)
    {
        tuningPointConfigs = [.. CarSpawner.TuningPointsNames.Select(static name => new TuningPointConfig(name) { tuningPartConfigs = [new()] })],
    }.ToJson());
}
