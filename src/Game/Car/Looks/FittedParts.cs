using System.Runtime.CompilerServices;

namespace Orvo.Game.Car.Looks;

/// <summary>
/// The part in each place of a car, by its number there; 0 is the stock part. A body kit above 0 replaces all but the accessory.
/// </summary>
[CollectionBuilder(typeof(FittedParts), nameof(Of))]
public sealed class FittedParts : IReadOnlyList<int>, IEquatable<FittedParts>
{
    public static readonly FittedParts Stock = Of(new int[CarSpawner.TuningPointsNames.Count]);

    internal const int AccessoryPlace = 0, RoofPlace = 5;
    /// <summary>The number of the part at each of <see cref="CarSpawner.TuningPointsNames"/>.</summary>
    private readonly int[] parts;

    private FittedParts(int[] parts) => this.parts = parts;

    public int Accessory => parts[AccessoryPlace];
    public int Kit => parts[1];
    public int Roof => parts[RoofPlace];
    public int Count => parts.Length;

    public int this[int place] => parts[place];

    public static FittedParts Of(params ReadOnlySpan<int> parts) => new(parts.ToArray());

    public FittedParts With(int place, int part)
    {
        var changed = parts.ToArray();
        changed[place] = part;
        return new FittedParts(changed);
    }

    public bool Equals(FittedParts? other) => other is not null && parts.AsSpan().SequenceEqual(other.parts);

    public override bool Equals(object? other) => Equals(other as FittedParts);

    public override int GetHashCode() => parts.Aggregate(0, HashCode.Combine);

    public static bool operator ==(FittedParts? one, FittedParts? other) => Equals(one, other);

    public static bool operator !=(FittedParts? one, FittedParts? other) => !Equals(one, other);

    public IEnumerator<int> GetEnumerator() => ((IEnumerable<int>)parts).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
