namespace Orvo.Engine.Physics;

/// <summary>What a thing is made of. Ground of one kind shares one instance, so it can be told by comparing.</summary>
public sealed class Surface(string name)
{
    public static readonly Surface Plain = new("Plain");

    public string Name { get; } = name;

    /// <summary>How hard two things rub on each other; the rougher of the two counts.</summary>
    public float Friction { get; init; } = 0.4f;

    /// <summary>How much of an impact comes back, 0 to 1.</summary>
    public float Bounce { get; init; }

    public override string ToString() => Name;
}
