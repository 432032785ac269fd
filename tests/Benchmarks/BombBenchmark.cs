using Orvo.Contract;

namespace Orvo.Tests.Benchmarks;

/// <summary>The same as <see cref="CrownBenchmark"/>, with a bomb that nobody wants.</summary>
internal sealed class BombBenchmark : CrownBenchmark
{
    public override string Name => "bomb";
    protected override string Guests => CarrierBenchmark.Only;
}

/// <summary>One of those who play for <see cref="BombBenchmark"/>.</summary>
internal sealed class CarrierBenchmark : WearerBenchmark
{
    public new const string Only = "carrier";

    public override string Name => Only;
    protected override GameType Mode => GameType.Bomb;
}
