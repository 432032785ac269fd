namespace Orvo.Workshop.Peoplemaking;

/// <summary>
/// What those have in common who make things for heads: hair, hats, masks, glasses. Places are in the head's own space: the origin in its middle at the
/// height of the eyes, in metres for a head of size 1. The head can be unrolled like a map: metres round it from the middle of the face, and up from the
/// eyes.
/// </summary>
internal abstract class HeadCraft
{
    /// <summary>A head is unrolled round an axis: how far behind the head's middle it stands.</summary>
    protected const float Axis = 0.012f;
    /// <summary>The radius of the roll.</summary>
    protected const float Round = 0.085f;

    private readonly Vector3 middle;

    protected HeadCraft(Anatomy anatomy)
    {
        (Anatomy, middle, Size) = (anatomy, anatomy.Design.Head, anatomy.Design.HeadSize);
        Skull = new Field([.. Bare(0)]);
        Head = new Field([.. new FaceMaker(anatomy, FaceDesign.Read(anatomy.Type, "")).Shape.Lumps]);
    }

    protected Anatomy Anatomy { get; }
    protected float Size { get; }

    /// <summary>A head without ears and face, for things that cover it.</summary>
    protected Field Skull { get; }

    /// <summary>The usual face of the body.</summary>
    protected Field Head { get; }

    /// <summary>The pieces of a bare skull, thicker by this much.</summary>
    protected IEnumerable<Lump> Bare(float off) =>
    [
        Egg(new(0, 0.032f, -0.012f), new Vector3(0.077f, 0.074f, 0.092f) + new Vector3(off)),
        Egg(new(0, 0.028f, 0.028f), new Vector3(0.066f, 0.06f, 0.058f) + new Vector3(off)),
        Egg(new(0, 0, -0.038f), new Vector3(0.06f, 0.052f, 0.053f) + new Vector3(off)),
        Tube(new(0, -0.02f, -0.046f), new(0, -0.09f, -0.036f), new Vector2(0.045f, 0.036f) + new Vector2(off), new Vector2(0.037f, 0.029f) + new Vector2(off)),
    ];

    protected Lump Egg(Vector3 at, Vector3 radii, float melt = 0.04f, bool carves = false, float square = 0) =>
        new(BoneTree.Find("Head"), World(at), World(at), new Vector2(radii.X, radii.Z) * Size, new Vector2(radii.X, radii.Z) * Size, melt * Size, Vector3.UnitX,
            square, radii.Y * Size, carves);

    protected Lump Tube(Vector3 from, Vector3 to, Vector2 first, Vector2 last, float melt = 0.04f) =>
        new(BoneTree.Find("Head"), World(from), World(to), first * Size, last * Size, melt * Size, Vector3.UnitX);

    protected Vector3 Local(Vector3 at) => (at - middle) / Size;
    protected Vector3 World(Vector3 at) => middle + at * Size;
    protected Bounds Around(float reach) => new(middle - new Vector3(reach), middle + new Vector3(reach));

    /// <summary>Where a place of the body lies on the map of the head.</summary>
    protected Vector2 Unroll(Vector3 at)
    {
        at = Local(at);
        return new Vector2(MathF.Atan2(at.X, at.Z + Axis) * Round, at.Y);
    }

    /// <summary>The place over a surface that belongs to a place on the map.</summary>
    protected Vector3 Roll(Field surface, Vector2 at, float off = 0)
    {
        var (sin, cos) = MathF.SinCos(at.X / Round);
        return Outwards(surface, World(new(0, at.Y, -Axis)), new Vector3(sin, 0, cos), off);
    }

    /// <summary>Goes from a place inside a surface in a direction, as far as the point that lies <paramref name="off"/> outside the surface.</summary>
    protected static Vector3 Outwards(Field surface, Vector3 from, Vector3 way, float off)
    {
        var reach = 0.2f;
        for (var i = 0; i < 14; i++) reach -= 0.9f * (surface.Distance(from + way * reach) - off);
        return from + way * reach;
    }
}
