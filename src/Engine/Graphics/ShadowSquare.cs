using System.Runtime.CompilerServices;

namespace Orvo.Engine.Graphics;

/// <summary>
/// A part of the world as the sun sees it, for one slice of the view. It lies a little ahead of the camera and stays there
/// until the slice leaves it, so that edges of shadows stand still.
/// </summary>
internal sealed class ShadowSquare
{
    /// <summary>Texels at the border that soft edges look into.</summary>
    private const int Border = 4;
    private static int lastNumber;
    /// <summary>The shadow of a moving thing counts down to this many metres below it.</summary>
    private const float Fall = 10;

    /// <summary>The slice of the view that the square serves, with all that can throw a shadow into it.</summary>
    private Frustum slice;
    /// <summary>The slice alone.</summary>
    private Frustum seen;
    /// <summary>From a moving thing to the end of its shadow.</summary>
    private Vector3 reach;
    /// <summary>The square itself, with all that stands between it and the sun.</summary>
    private Frustum frustum;

    /// <summary>The middle and half the width, in metres at a right angle to the sun's light.</summary>
    public Vector2 Center { get; private set; }
    public float Half { get; private set; }
    /// <summary>The width of a texel in metres.</summary>
    public float Texel { get; private set; }

    /// <summary>From the world into the square.</summary>
    public Matrix4x4 Matrix { get; private set; }

    /// <summary>The same without depth: it also holds whatever stands between the sun and the square, however high.</summary>
    public Matrix4x4 Column => Matrix * Matrix4x4.CreateScale(1, 1, 0);

    /// <summary>Marks the things that are kept in it; never given twice.</summary>
    public int Number { get; private set; } = ++lastNumber;

    /// <summary>How many things are kept.</summary>
    public int Count { get; set; }
    /// <summary>How many of them were found again in this frame.</summary>
    public int Found { get; set; }

    /// <summary>The shadows that were kept no longer fit, and have to be drawn anew.</summary>
    public bool IsOutdated { get; set; } = true;

    /// <summary>Where the map shows more than the shadows that were kept, in texels.</summary>
    public TexelBoxes Touched { get; } = new();

    public List<MeshRenderer> Moving { get; } = [];

    /// <summary>Has the square placed anew by the next <see cref="Follow"/>.</summary>
    public void Forget() => Half = 0;

    /// <summary>Empties the square: a new number makes the marks on all kept things void.</summary>
    public void Renew() => (Number, Count) = (++lastNumber, 0);

    /// <summary>Sees to it that the square holds what the camera sees from one distance to another.</summary>
    public void Follow(in View view, float near, float far, Vector3 towardsSun, in Matrix4x4 toSun, int size)
    {
        slice = new Frustum(view.Camera.View * view.Camera.ProjectionOf(near, far));
        seen = slice;
        reach = towardsSun * (-Fall / MathF.Max(0.1f, towardsSun.Y));
        slice.OpenAgainst(-towardsSun);
        Found = 0;
        IsOutdated = false;

        var (low, high, radius) = view.IsAround ? Around(view, far, toSun) : Outline(view, near, far, toSun);
        var inner = new Vector2(Half - Border / 2 * Texel);
        var isInside = Vector2.Min(low, Center - inner) == Center - inner && Vector2.Max(high, Center + inner) == Center + inner;
        // A lens that widens with speed must not change the square all the time.
        if (isInside && Half < radius * 1.3f) return;

        // The size goes in steps of about an eighth: only squares of the same size show the same edges.
        Half = MathF.Pow(2, MathF.Ceiling(MathF.Log2(radius) * 6) / 6) * size / (size - 2 * Border);
        Texel = Half * 2 / size;
        // Most cameras go where they look, so more room is left ahead.
        var ahead = view.IsAround ? Vector3.Zero : Vector3.TransformNormal(view.Forward, toSun);
        var room = new Vector2(Half - Border * Texel) - (high - low) / 2;
        var center = (low + high) / 2 + room * new Vector2(ahead.X, ahead.Y) * 0.8f;
        // The middle lies on whole texels of the world, so that the next square shows the same edges.
        Center = new Vector2(MathF.Round(center.X / Texel), MathF.Round(center.Y / Texel)) * Texel;
        Matrix = toSun * Matrix4x4.CreateTranslation(-Center.X, -Center.Y, 0) * Matrix4x4.CreateScale(1 / Half, 1 / Half, 1);
        frustum = new Frustum(Matrix);
        frustum.OpenNear();
        IsOutdated = true;
    }

    /// <summary>Whether a thing throws its shadow into the square. What is smaller than a few texels throws none.</summary>
    public bool Holds(MeshRenderer renderer, in Bounds box) => (renderer.CasterRadius ?? renderer.Radius) >= Texel * 6 && frustum.Sees(box);

    /// <summary>Whether a thing throws its shadow into the square, and the camera can see it there.</summary>
    public bool ShowsShadowOf(MeshRenderer renderer, in Bounds box) => Holds(renderer, box) && slice.Sees(box);

    /// <summary>The same for a moving thing. It is drawn in every frame, so it pays to look closely at where its shadow ends.</summary>
    public bool ShowsMovingShadowOf(MeshRenderer renderer, in Bounds box) =>
        Holds(renderer, box) && seen.Sees(box.With(new Bounds(box.Min + reach, box.Max + reach)));

    /// <summary>The texels that a thing's shadow can lie in.</summary>
    public TexelBox PlaceOf(MeshRenderer renderer, int size)
    {
        var box = renderer.WorldBounds.Transformed(Matrix);
        return new TexelBox(At(box.Min.X) - 1, At(box.Min.Y) - 1, At(box.Max.X) + 2, At(box.Max.Y) + 2).Within(size);

        int At(float place) => (int)MathF.Floor((place + 1) / 2 * size);
    }

    /// <summary>The outline of what all six sides of a reflection see together, with room to travel.</summary>
    private static (Vector2 Low, Vector2 High, float Radius) Around(in View view, float far, in Matrix4x4 toSun)
    {
        const float Room = 1.1f;
        var eye = Vector3.Transform(view.Eye, toSun);
        // Each of the six sides sees a right angle: at its far end it reaches as far to both hands as it is deep.
        var (middle, corner) = (new Vector2(eye.X, eye.Y), far * MathF.Sqrt(2));
        return (middle - new Vector2(corner), middle + new Vector2(corner), corner * Room);
    }

    /// <summary>The bounds of a slice of the view as the sun sees it, and half of its greatest width in any direction.</summary>
    private static (Vector2 Low, Vector2 High, float Radius) Outline(in View view, float near, float far, in Matrix4x4 toSun)
    {
        var height = MathF.Tan(view.Camera.FieldOfView * Maths.ToRadians / 2);
        var (right, up) = (view.Camera.Transform.Right * (height * view.Camera.Aspect), view.Camera.Transform.Up * height);
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        for (var i = 0; i < 8; i++)
        {
            var corner = view.Eye + (view.Forward + right * ((i & 1) * 2 - 1) + up * ((i & 2) - 1)) * (i < 4 ? near : far);
            var seen = Vector3.Transform(corner, toSun);
            var at = new Vector2(seen.X, seen.Y);
            (low, high) = (Vector2.Min(low, at), Vector2.Max(high, at));
        }
        // Half of the longest way through the slice: across its far end, or from corner to corner.
        var spread = height * height * (1 + view.Camera.Aspect * view.Camera.Aspect);
        var along = far - near;
        return (low, high, MathF.Max(far * MathF.Sqrt(spread), MathF.Sqrt(along * along + (far + near) * (far + near) * spread) / 2));
    }
}

/// <summary>For each square the number under which it keeps a thing: four of the camera's shadow map, and one of the reflections'.</summary>
[InlineArray(5)]
internal struct ShadowMarks
{
    private int first;
}
