namespace Orvo.Tests.Benchmarks;

/// <summary>A set of measurements that can be asked for by name. The program finds every subclass without a list.</summary>
internal abstract class Benchmark
{
    public abstract string Name { get; }

    /// <summary>Measures, and prints each figure as it is known: print("step.ms", 1.2).</summary>
    public abstract void Run(Action<string, double> print);
}
