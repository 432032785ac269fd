/*
 * Builds a car from registered templates and checks what is attached to it. The test registers a
 * base, a stock part for each place and one extra rear part, has the body built, and then adds two
 * rear parts, the second of which has no template. The local materials and the layout made by Part
 * let it see which renderers were painted and which got the car's lamp material.
 */
using Orvo.Game.Base;
using Orvo.Game.Car;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Car.Performance;

namespace Orvo.Tests.Game.Car;

/// <summary>Cars whose parts are object templates.</summary>
public sealed class TemplateCarTests : FreshGame
{
    private static readonly Material Lamps = new("Brenk/CarTexturesShader"), Paint = new("Lit"), Glass = new("Lit");

    public TemplateCarTests() => CommonParts.Register();

    [Fact]
    public void A_part_comes_painted_with_its_pipes_and_plate_and_a_missing_one_is_replaced()
    {
        const string Model = "KIT_CAR";
        Part(Model + "/Base");
        // The first two names stand for the body and the kits.
        foreach (var point in CarSpawner.TuningPointsNames.Skip(2)) Part($"{Model}/{point}/0");
        // Only the rear gets a template for part 1, and none has one for part 2, though the
        // configuration below lists parts 0 to 2.
        Part($"{Model}/_Rear_/1");
        Template.Register("CommonParts/Plate", static plate => plate.Add<PlateText>());
        Template.Register("EngineSoundBase", static _ => { });
        var config = new CarConfig(Model)
        {
            EngineSoundPath = "EngineSoundBase",
            // There is no such mode, so the car gets no dashboard.
            dashboardMode = (CarConfig.DashboardMode)9,
            tuningPointConfigs = [.. CarSpawner.TuningPointsNames.Select(static name => new TuningPointConfig(name)
            {
                tuningPartConfigs = [new(), new() { exhaustsTRS = [new(), new()], exhaustControllersTRS = [new()], platesTRS = [new()] }, new()],
            })],
        };
        Assets.Add("CarConfigs/" + Model, config.ToJson);
        var wish = new BodyVisualsProviderArguments(new CarLook(Model) { Plate = "abc 12" }, Paint, Glass, UseLOD: false, UseCombine: false, IsSceneView: false);
        var body = new CarVisualProviderFromPrefabs().GetCarVisualsSync(wish);
        // The first child is left out, and the others must follow the order of the names. Stock
        // parts have no places for pipes, so there are no exhausts yet.
        Assert.Equal(CarSpawner.TuningPointsNames.Skip(2), body.TuningContainer.Children.Skip(1).Select(static part => part.Object.Name));
        Assert.Empty(body.Exhausts);

        // Place 3 is _Rear_. Its part 1 lists two exhausts, one controller and one plate, hence
        // the 2 and 1, and the plate's text is put in capitals.
        CarSpawner.SpawnTuningPart(config, tuningPoint: 3, part: 1, body, "abc 12");
        Assert.Equal((2, 1, "ABC 12"), (body.Exhausts.Count, body.ExhaustsControllers.Count, body.VisualsObject.FirstInChildren<PlateText>()!.Text));
        // The message has to be announced before the call that causes it. Something is still put
        // on the car, as the count of 14 parts below shows.
        Expect("There is no part 2 of _Rear_ of KIT_CAR.");
        CarSpawner.SpawnTuningPart(config, tuningPoint: 3, part: 2, body, "");

        // Its lamps are the car's own, and one material for all of them.
        var own = body.VisualsObject.Get<Tarvo_LightsController>()!.CarTexturesMat!;
        var parts = body.VisualsObject.GetInChildren<PaintablePart>();
        // The body, eleven stock parts, and the two that were added.
        Assert.Equal(14, parts.Count);
        // Part makes the shell before the lamps, so the first renderer must have the paint and the
        // second the car's lamp material.
        Assert.All(parts, part => Assert.Equal([Paint, own], part.Object.GetInChildren<MeshRenderer>().Take(2).Select(static drawn => drawn.Material)));
        Assert.NotSame(Lamps, own);
    }

    private static void Part(string path) => Template.Register(path, static thing =>
    {
        var shell = new SceneObject("Shell", thing).Add<MeshRenderer>();
        new SceneObject("RL", thing).Add<MeshRenderer>(static lamps => lamps.Material = Lamps);
        thing.Add<PaintablePart>(part => part.bodyMatMeshRenderers.Add(shell));
    });
}
