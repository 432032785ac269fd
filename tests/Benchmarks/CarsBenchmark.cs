using System.Diagnostics;
using Orvo.Game.Car.Looks;
using Orvo.Workshop;
using Orvo.Workshop.Carmaking;

namespace Orvo.Tests.Benchmarks;

/// <summary>How long a player waits for cars: for all of them once, and for one from then on; and of how many triangles cars consist.</summary>
internal sealed class CarsBenchmark : Benchmark
{
    public override string Name => "cars";

    public override void Run(Action<string, double> print)
    {
        var folder = Directory.CreateTempSubdirectory("orvo-cars");
        try
        {
            MadeThings.Folder = folder.FullName;
            CarWorkshop.Register();
            var watch = Stopwatch.StartNew();
            CarWorkshop.MakeAll();
            print("make_all.s", watch.Elapsed.TotalSeconds);
            print("disk.mb", folder.EnumerateFiles("*", SearchOption.AllDirectories).Sum(file => file.Length) / 1e6);

            var times = new List<double>();
            var (full, low) = (new List<int>(), new List<int>());
            for (var round = 0; round < 3; round++)
            {
                foreach (var car in CarWorkshop.Cars)
                {
                    CarWorkshop.Forget();
                    watch.Restart();
                    var config = CarWorkshop.Config(car.Id)!;
                    var parts = Stock(config, config.BasePartsPath!, config.TuningPartsPaths!);
                    times.Add(watch.Elapsed.TotalMilliseconds);
                    if (round > 0) continue;
                    full.Add(parts.Sum(Triangles));
                    low.Add(Stock(config, config.BasePartsPathLOD!, config.TuningPartsPathsLOD!).Sum(Triangles));
                }
            }
            // The first car also pays for the program's own start.
            print("load_first.ms", times[0]);
            print("load_one.ms", times.Skip(CarWorkshop.Cars.Count).Max());
            print("triangles", full.Average());
            print("triangles.most", full.Max());
            print("triangles_low.most", low.Max());
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    // The parts begin with the third row; the first two belong to the body and to kits.
    private static List<TuningPart> Stock(CarConfig config, string body, string[][] paths) =>
        [CarWorkshop.Part(body)!, .. paths.Skip(2).Select(row => CarWorkshop.Part(row[0])!)];

    private static int Triangles(TuningPart part) =>
        part.PaintableMeshes.Concat(part.WindowsMeshes).Concat(part.OtherMeshes).Sum(mesh => mesh.Triangles[0].Length / 3) + part.ChildParts.Sum(Triangles);
}
