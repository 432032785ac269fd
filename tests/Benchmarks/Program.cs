/*
 * Runs the benchmarks named as arguments, in that order, or lists all names when there are none.
 * Reflection finds them, so a new subclass of Benchmark needs only a constructor without
 * parameters.
 */
using System.Globalization;
using Orvo.Tests.Benchmarks;

var all = typeof(Benchmark).Assembly.GetTypes()
    .Where(type => type.IsSubclassOf(typeof(Benchmark)) && !type.IsAbstract)
    .Select(type => (Benchmark)Activator.CreateInstance(type)!)
    .OrderBy(benchmark => benchmark.Name)
    .ToList();

if (args.Length == 0)
{
    foreach (var benchmark in all) Console.WriteLine(benchmark.Name);
    return 0;
}

foreach (var name in args)
{
    // Names must match exactly, and those before an unknown one have already run.
    if (all.Find(benchmark => benchmark.Name == name) is not { } chosen)
    {
        Console.Error.WriteLine($"There is no benchmark \"{name}\".");
        return 1;
    }
    chosen.Run((figure, value) => Console.WriteLine($"{chosen.Name}.{figure}: {value.ToString("0.###", CultureInfo.InvariantCulture)}"));
}
return 0;
