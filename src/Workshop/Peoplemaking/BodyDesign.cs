namespace Orvo.Workshop.Peoplemaking;

/// <summary>A body as its designer writes it: content/people/bodies.json.</summary>
internal sealed class BodyDesign
{
    /// <summary>From the ground to the top of the head, in metres.</summary>
    public float Height { get; init; }

    /// <summary>Where the joints of the right side and of the middle are; the left side mirrors them.</summary>
    public Dictionary<string, Vector3> Joints { get; init; } = [];

    /// <summary>The size of the hands: the measures of <see cref="HandShape"/> are multiplied by it.</summary>
    public float Hand { get; init; } = 1;
    /// <summary>The middle of the head at the height of the eyes.</summary>
    public Vector3 Head { get; init; }
    /// <summary>The head's size: all measures of faces, hair and hats are multiplied by it.</summary>
    public float HeadSize { get; init; } = 1;
    public Piece[] Shape { get; init; } = [];

    /// <summary>One oval piece of the body; bodies.json explains its numbers.</summary>
    public sealed record Piece(string On, Vector3 From, Vector3 To, float[] Size, float Melt = 0.03f, float Square = 0, float Cap = 0, bool Carve = false)
    {
        public Lump ToLump() => new(BoneTree.Find(On), From, To, new(Size[0], Size[1]), new(Size[^2], Size[^1]), Melt, wide: null, Square, Cap, Carve);
    }
}
