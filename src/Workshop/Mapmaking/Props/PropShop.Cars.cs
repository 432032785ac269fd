using Orvo.Workshop.Carmaking;

namespace Orvo.Workshop.Mapmaking.Props;

// Parked cars, of the same makes as the players' own.
internal static partial class PropShop
{
    // For the distance, all corners of a car that lie within a cell of this size are merged into one.
    private static readonly Vector3 FarCell = new(0.6f, 0.38f, 0.7f);

    // One paint for each car, in the order of the list of cars.
    private static readonly string[] Paints =
        ["#B5382C", "#A5A29A", "#3B5F7D", "#8E949B", "#E3B23A", "#24282E", "#B0AC9E", "#6E2F2A", "#3F5146", "#2C6FD1", "#B3121D", "#A4AEB8"];

    private static readonly Lazy<Mesh>[] Cars =
        [.. CarWorkshop.Cars.Select((car, i) => new Lazy<Mesh>(() => StreetCar.Find(car.Id, Paints[i % Paints.Length])))];

    /// <summary>A parked car, its side towards the road, as cars stand at a kerb.</summary>
    private static Prop ParkedCar(int seed)
    {
        var car = Cars[seed].Value;
        var (low, high) = (car.Positions.Aggregate(Vector3.Min), car.Positions.Aggregate(Vector3.Max));
        // The dark ground below the car. Its alpha of 0 keeps light and snow away.
        var shade = new Vector3((high.X - low.X) * 0.76f, 0.02f, (high.Z - low.Z) * 0.84f);
        return Prop.Make(Sight.Dressing, clay => clay.At(Vector3.Zero, 90).Box("#1B1C1F00", new Vector3(0, 0.05f, (high.Z + low.Z) / 2), shade)
                .Add(StreetCar.Polished(car), Matrix4x4.Identity, "#FFFFFF"),
            clay => clay.At(Vector3.Zero, 90).Add(StreetCar.Polished(StreetCar.Simpler(car, FarCell)), Matrix4x4.Identity, "#FFFFFF")) with
        { Solid = new Vector3(high.Z - low.Z, high.Y, (high.X - low.X) * 0.92f), Surface = "Metal", Radius = 2.6f };
    }

    /// <summary>A parked car in a bay that is cut into the pavement.</summary>
    private static Prop KerbCar(int seed)
    {
        var car = ParkedCar(seed);
        var bay = new Clay().Box("#57565A", new Vector3(0, 0.012f, 0), new Vector3(6, 0.012f, 2.2f));
        foreach (var x in (ReadOnlySpan<float>)[-3, 3]) bay.Box("#E9E4D6", new Vector3(x, 0.02f, 0), new Vector3(0.12f, 0.012f, 2.2f));
        return car with { Near = [.. car.Near, .. bay.Parts] };
    }

    /// <summary>A tuned car with neon light under its sills.</summary>
    private static Prop ShowCar(int seed)
    {
        string[] glows = ["#FF50E8", "#2FA0FF", "#3CE8A0", "#FF7A1A", "#A050FF"];
        var car = ParkedCar(seed);
        var glow = new Clay().Of("Lamps").Box(glows[seed % glows.Length], new Vector3(0, 0.16f, 0), new Vector3(2.9f, 0.04f, 1.4f));
        return car with { Near = [.. car.Near, .. glow.Parts], Lamp = new Vector3(0, 0.9f, 1.4f), LampRange = 4 };
    }
}
