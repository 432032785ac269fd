/*
 * Checks how the data of a car are read and used, without driving one: configuration text, exits,
 * parts, headlights, needles, paints, texture cells and the loading of content. Each test builds
 * the few objects it needs and asks them directly, so the tests do not depend on one another's
 * order. Where a test sets a static value, as with the car that paints are chosen for, it has to
 * put it back.
 */
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;

namespace Orvo.Tests.Game.Car;

/// <summary>What is written about a car, and how the game reads it.</summary>
public sealed class CarDataTests : FreshGame
{
    [Fact]
    public void A_configuration_keeps_its_first_values_where_the_text_is_silent()
    {
        // The text names only a few fields on each level. The rest has to keep the values that the
        // objects are made with, such as a downForce of 25 or a maxAngle of 90, and not fall to
        // zero; even the empty second point gets its one label.
        var config = CarConfig.Parse("""{ "carname": "WREN", "tuningPointConfigs": [{ "Name": "_Hood_", "tuningPartConfigs": [{ "noRoof": true }] }, {}], "dashboardArrowConfigs": [{ "maxValue": 8000 }] }""")!;
        Assert.Equal("WREN", config.CarName);
        Assert.Equal((25f, CarConfig.SizeCar.Normal), (config.downForce, config.carSize));
        Assert.Equal(new TRS?[4], config.wheels);
        Assert.True(config.tuningPointConfigs[0].tuningPartConfigs[0] is { noRoof: true, allowAccessory: true });
        Assert.True(config.tuningPointConfigs[1] is { Name: "", labelsTRS.Count: 1 });
        Assert.True(config.dashboardArrowConfigs[0] is { maxValue: 8000, maxAngle: 90, startTRS.scale.x: 1 });

        var again = CarConfig.Parse(config.ToJson())!;
        // Comparing the two texts covers all that is written, without a list of fields to keep up
        // to date.
        Assert.Equal(config.ToJson(), again.ToJson());
        Assert.Null(CarConfig.Parse(null));
    }

    [Theory]
    [InlineData(true, 1, 2, 3, 4)]
    [InlineData(false, 2, 3, 4)]
    public void Everybody_can_leave_a_car(bool hasDriver, params int[] exits)
    {
        var config = new CarConfig("WREN")
        {
            DriverPosition = hasDriver ? Seat(1) : null,
            FemaleDriverPositions = [Seat(2)],
            PassengerPositions = hasDriver ? [Seat(2), Seat(3)] : [Seat(3)],
            ExtremeExitPoints = [Seat(4).ExitOffsetTRS],
        };
        // Each seat carries its number as the X of its exit, so the list shows which exits come
        // and in what order. With a driver, exit 2 is named for the female driver and for a
        // passenger, yet it comes once. Without one, the female driver's exit leads.
        Assert.Equal(exits, config.AllExitPoints.Select(point => (int)point.position.x));

        static DriverPosition Seat(int number) => new() { ExitOffsetTRS = new TRS(new(number, 0, 0), Quaternion.Identity) };
    }

    [Fact]
    public void A_part_that_does_not_exist_becomes_the_stock_part()
    {
        Expect("Requested index is out of bounds");
        var point = new TuningPointConfig("_Hood_") { tuningPartConfigs = [new() { FullName = "stock" }, new()] };
        var told = 0;
        // The two parts have the indices 0 and 1, so these are the nearest wrong ones on either
        // side.
        foreach (var wrong in (int[])[-1, 2])
        {
            // A foreach variable cannot be passed by ref, hence the copy. GetPartConfig sets it to
            // 0, so the caller goes on with a valid index, and calls back once for each wrong one.
            var index = wrong;
            Assert.Equal("stock", point.GetPartConfig(ref index, () => told++).FullName);
            Assert.Equal(0, index);
        }
        Assert.Equal(2, told);
    }

    [Fact]
    public void Parts_or_the_kit_that_covers_them_decide_about_the_headlight()
    {
        var config = new CarConfig("WREN")
        {
            tuningPointConfigs = [Point(false), Point(false), Point(false, true)],
            bodyKitConfigs = [Point(false), Point(false), Point(true)],
        };
        // The second number is that of the kit, and the third that of the only part.
        Assert.True(config.RealtimeLightAllowedByTuning([0, 0, 0]));
        // Kit 0 leaves the decision to the parts, and part 1 of the third point is dark.
        Assert.False(config.RealtimeLightAllowedByTuning([0, 0, 1]));
        // Other kits overrule the part: kit 1 is not dark and lets the light on in spite of the
        // dark part 1, while kit 2 is dark and puts it out in spite of part 0.
        Assert.True(config.RealtimeLightAllowedByTuning([0, 1, 1]));
        Assert.False(config.RealtimeLightAllowedByTuning([0, 2, 0]));

        static TuningPointConfig Point(params bool[] dark) =>
            new("") { tuningPartConfigs = [.. dark.Select(off => new TuningPartConfig { disableHeadlights = off })] };
    }

    [Theory]
    [InlineData(50, 45)]
    [InlineData(400, 90)]
    [InlineData(-5, 0)]
    public void A_needle_turns_within_its_scale(float value, float angle)
    {
        var needle = new DashboardArrowConfig(new TRS(default, Quaternion.Identity));
        // The full turn is 90 degrees at a value of 100, so 50 gives 45. A value of 400 stops at
        // 90, and -5 at 0.
        Assert.Equal(Maths.AxisAngle(Vector3.UnitY, angle), needle.GetRotationByValue(value));
        // A scale without length leaves the needle at rest instead of dividing by zero.
        needle.maxValue = 0;
        Assert.Equal(Quaternion.Identity, needle.GetRotationByValue(value));
    }

    [Fact]
    public void A_paint_is_offered_only_where_it_may_be_used()
    {
        var paints = new CarPaintManager
        {
            allConfigs =
            [
                new(), new() { paintingPlace = CarPaintConfig.PaintingPlace.body }, new() { paintingPlace = CarPaintConfig.PaintingPlace.discs },
                new() { onlyForSpecificCars = true, specificCarIds = ["WREN"] },
            ],
        };
        try
        {
            // The results are indices into allConfigs. The first paint names no place and fits
            // both, while the last is missing as long as no car is known.
            Assert.Equal([0, 1], paints.GetValidPaintTypes(CarPaintConfig.PaintingPlace.body));
            Assert.Equal([0, 2], paints.GetValidPaintTypes(CarPaintConfig.PaintingPlace.discs));
            CarPaintManager.CurrentCarId = () => "WREN";
            Assert.Equal([0, 1, 3], paints.GetValidPaintTypes(CarPaintConfig.PaintingPlace.body));
        }
        finally
        {
            // The car's id is static, so it is reset even when an assert fails; otherwise later
            // tests would choose paints for this car.
            CarPaintManager.CurrentCarId = () => null;
        }
    }

    [Theory]
    [InlineData(false, -1)]
    [InlineData(true, -5)]
    public void A_textured_part_shows_one_cell_of_its_atlas(bool fromTheEnd, int column)
    {
        var thing = new SceneObject("Part");
        var renderer = thing.Add<SkinnedRenderer>();
        var part = thing.Add<TexturedPart>(made => (made._isRevers, made._material, made._meshRenderers) = (fromTheEnd, new Material("Lit"), [renderer]));
        // Of seven times seven cells.
        part.UpdateTexture(8);
        // Cell 8 is 1 * 7 + 1, so row and column are both 1, counted from 0. Counted from the end
        // they are 6 - 1 = 5. X gets the negative number and Y the positive one.
        var offset = renderer.Material!.GetOffset("_MainTex");
        Assert.Equal(column * 1.143f, offset.X, 4);
        Assert.Equal(-column * 1.143f, offset.Y, 4);
    }

    [Fact]
    public async Task Missing_content_is_none_and_content_of_another_kind_a_mistake()
    {
        Assets.Add("test/picture", static () => new Texture(1, 1, new byte[4]));
        // The two ways of loading differ here: for content of another kind this one gives null,
        // while the asynchronous one throws. Content that is missing is null there too.
        Assert.Null(AssetsLoader.LoadAsset<Mesh>("test/picture"));
        Assert.Null(AssetsLoader.LoadAsset<Mesh>(null));
        Assert.NotNull(await AssetsLoader.LoadAssetAsync<Texture>("test/picture"));
        Assert.Null(await AssetsLoader.LoadAssetAsync<Mesh>("test/nothing"));
        await Assert.ThrowsAsync<InvalidCastException>(static () => AssetsLoader.LoadAssetAsync<Mesh>("test/picture"));
    }
}
