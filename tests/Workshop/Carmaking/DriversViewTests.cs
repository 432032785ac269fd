using Orvo.Game.Car.Looks;
using Orvo.Workshop.Carmaking;
using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Tests.Workshop.Carmaking;

/// <summary>What the driver sees from his seat.</summary>
public sealed class DriversViewTests : WholeGame
{
    /// <summary>The spots of his picture that are looked at.</summary>
    private const int Columns = 32, Rows = 12;

    /// <summary>Half the width of the road, and half the height of the picture, a metre ahead.</summary>
    private const float Side = 0.5f, Up = 0.577f;

    [Theory]
    [MemberData(nameof(CarTests.Cars), MemberType = typeof(CarTests))]
    public void The_car_hides_less_than_a_fifth_of_the_road_and_what_is_above_it(string id)
    {
        var config = CarWorkshop.Config(id)!;
        Vector3 eye = config.FPCameraPoint.position;
        var hidden = new bool[Columns * Rows];
        foreach (var (_, mesh, place) in CarInspector.Meshes(config, new int[13]).Where(part => part.Mesh.Name.EndsWith(nameof(Finish.Details))))
            foreach (var corners in mesh.Triangles[0].Chunk(3))
                Hide(hidden, [.. corners.Select(corner => mesh.Positions[corner] + place - eye)]);
        var share = hidden.Count(static spot => spot) / (float)hidden.Length;
        Assert.True(share < 0.2f, $"{share:P0} of the view are hidden.");
    }

    [Theory]
    [MemberData(nameof(CarTests.Cars), MemberType = typeof(CarTests))]
    public void The_mirror_hangs_whole_in_the_drivers_picture_and_above_the_road(string id)
    {
        // Half the width of the picture, a metre ahead.
        const float Wide = Up * 16 / 9;
        var config = CarWorkshop.Config(id)!;
        var glass = Assert.Single(AssetsLoader.LoadAsset<TuningPart>(config.BasePartsPath)!.Mirrors);
        Vector3 direction = glass.position - (Vector3)config.FPCameraPoint.position, half = (Vector3)glass.scale / 2;
        Assert.InRange((direction.X + half.X) / direction.Z, 0, Wide);
        Assert.InRange((direction.Y - half.Y) / direction.Z, 0, Up);
        Assert.InRange((direction.Y + half.Y) / direction.Z, 0, Up);
    }

    [Theory]
    [MemberData(nameof(CarTests.Cars), MemberType = typeof(CarTests))]
    public void A_cat_on_the_dashboard_sits_beside_the_wheel_and_under_the_mirror(string id)
    {
        // Half the cat's width, and how high its head and its chest are, in metres.
        const float Broad = 0.06f, Tall = 0.21f, Chest = 0.11f;
        var config = CarWorkshop.Config(id)!;
        Vector3 eye = config.FPCameraPoint.position, cat = config.CatTrs.position - eye;
        var glass = Assert.Single(AssetsLoader.LoadAsset<TuningPart>(config.BasePartsPath)!.Mirrors);
        var mirror = glass.position - eye;
        Assert.InRange((cat.X - Broad) / cat.Z, 0.4f, 1);
        Assert.InRange((cat.X + Broad) / cat.Z, 0.4f, 1);
        Assert.InRange((cat.Y + Chest) / cat.Z, -Up, Up);
        Assert.InRange((cat.Y + Tall) / cat.Z, -Up, (mirror.Y - glass.scale.y / 2) / mirror.Z - 0.02f);
    }

    // Looks through the upper two thirds of the picture, spot by spot. Surfaces seen from behind hide nothing.
    private static void Hide(bool[] hidden, Vector3[] corners)
    {
        var (a, b, c) = (corners[0], corners[1], corners[2]);
        if (Math.Max(a.Z, Math.Max(b.Z, c.Z)) < 0.05f || Vector3.Dot(Vector3.Cross(b - a, c - a), a) >= 0) return;
        var (first, second, third) = (Vector3.Cross(a, b), Vector3.Cross(b, c), Vector3.Cross(c, a));
        for (var spot = 0; spot < hidden.Length; spot++)
        {
            var direction = new Vector3(Side * (2 * (spot % Columns + 0.5f) / Columns - 1), Up * (1 - 4 / 3f * (spot / Columns + 0.5f) / Rows), 1);
            hidden[spot] |= Vector3.Dot(first, direction) <= 0 && Vector3.Dot(second, direction) <= 0 && Vector3.Dot(third, direction) <= 0;
        }
    }
}
