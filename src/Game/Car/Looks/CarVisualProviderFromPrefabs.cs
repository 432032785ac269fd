namespace Orvo.Game.Car.Looks;

/// <summary>
/// Builds cars whose parts are object templates in place of data: "CAR/_Hood_/2". Their configuration tells where plates and pipes go. The game's own
/// cars are all made of data, so only tests build with this.
/// </summary>
public sealed class CarVisualProviderFromPrefabs : ICarVisualProvider
{
    private const string Simple = "_LOD";
    private const int Kit = 1;

    public Task<CarVisuals> GetCarVisualsAsync(BodyVisualsProviderArguments arguments) => Build(arguments, useAsync: true);

    public CarVisuals GetCarVisualsSync(BodyVisualsProviderArguments arguments) => Build(arguments, useAsync: false).GetAwaiter().GetResult();

    /// <summary>Makes one part below a parent. One that is missing is replaced by its full shape, and then by the first of its place.</summary>
    internal static SceneObject SpawnTuningPart(string carName, TuningPartConfig config, int tuningPoint, int part, bool useLOD, CarParts parts,
        SceneObject parent)
    {
        var name = CarSpawner.TuningPointsNames[tuningPoint];
        var path = $"{carName}/{name}/{part}";
        if (useLOD && !Template.Exists(path + Simple)) Log.Error($"There is no simple part {part} of {name} of {carName}.");
        if (!Template.Exists(path)) Log.Error($"There is no part {part} of {name} of {carName}.");
        var thing = (useLOD ? Template.Create(path + Simple, parent) : null) ?? Template.Create(path, parent) ?? Template.Create($"{carName}/{name}/0", parent)
            ?? throw new InvalidOperationException($"{carName} has no part for {name}.");
        thing.Name = name;
        parts.Take(thing, new TuningPart
        {
            Exhausts = [.. config.exhaustsTRS],
            ExhaustControllers = [.. config.exhaustControllersTRS],
            Plates = [.. config.platesTRS],
            plateParentTag = config.plateParentTag ?? "",
        });
        return thing;
    }

    private static Task<CarVisuals> Build(BodyVisualsProviderArguments wish, bool useAsync) =>
        CarBodyBuilder.Build(wish, useAsync, merges: false, (parts, container) => Fill(wish, parts, container));

    private static void Fill(BodyVisualsProviderArguments wish, CarParts parts, SceneObject container)
    {
        var (config, fitted) = (wish.Look.Config, wish.Look.Parts);
        var body = Template.Create(config.CarName + "/Base" + (wish.UseLOD ? Simple : ""), container)
            ?? throw new InvalidOperationException($"{config.CarName} has no body.");
        parts.Take(body, new TuningPart());
        if (fitted.Kit > 0)
            SpawnTuningPart(config.CarName, config.bodyKitConfigs[fitted.Kit].tuningPartConfigs[0], Kit, fitted.Kit, wish.UseLOD, parts, container);
        else
            for (var point = Kit + 1; point < fitted.Count; point++)
                SpawnTuningPart(config.CarName, config.tuningPointConfigs[point].tuningPartConfigs[fitted[point]], point, fitted[point], wish.UseLOD,
                    parts, container);
        if (wish.UseCombine)
            parts.Lights = new CarMeshesCombineProviderV1().CombineCarMeshes(container.Transform, container.Transform.Parent!).TexturesMaterial;
    }
}
