using Orvo.Tests.Benchmarks.Economy;

namespace Orvo.Tests.Benchmarks;

/// <summary>What each way of earning brings a minute, and after how many hours each goal is reached: by three drivers, alone and with others.</summary>
internal sealed class EconomyBenchmark : Benchmark
{
    public override string Name => "economy";

    public override void Run(Action<string, double> print)
    {
        foreach (var driver in Driver.All)
            foreach (var kind in Earning.AllFor(driver).GroupBy(static earning => (earning.Name, Company: earning.People == 1 ? "alone" : "together")))
                print($"{driver.Name}.{kind.Key.Name}.{kind.Key.Company}.silver.per.minute", kind.Sum(static earning => earning.Silver) / kind.Sum(static earning => earning.Minutes));
        foreach (var driver in Driver.All)
            foreach (var isAlone in (bool[])[true, false])
            {
                var (hours, owned) = FirstWeeks.Play(driver, isAlone);
                var who = $"{driver.Name}.{(isAlone ? "alone" : "together")}";
                foreach (var (goal, reached) in hours) print($"{who}.{goal.Replace(' ', '.')}.h", reached);
                foreach (var (what, amount) in owned) print($"{who}.after.{what.Replace(' ', '.')}", amount);
            }
    }
}
