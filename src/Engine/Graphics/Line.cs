namespace Orvo.Engine.Graphics;

/// <summary>A band through points. It always shows its broad side to the camera, unless it lies flat on the ground.</summary>
public class Line : MeshRenderer
{
    private readonly QuadMesh quads = new("Line");
    private Vector3[] points = [];

    public Line()
    {
        Mesh = quads.Mesh;
        Material = new Material("Unlit/Transparent");
        Shadows = Shadows.Off;
        ReceivesShadows = false;
    }

    public float Width { get; set; } = 0.1f;
    /// <summary>-1 for the same as <see cref="Width"/>.</summary>
    public float EndWidth { get; set; } = -1;
    public Color StartColor { get; set; } = Color.White;
    public Color EndColor { get; set; } = Color.White;

    /// <summary>Points are places in the world; otherwise they move with the object.</summary>
    public bool InWorld { get; set; } = true;

    /// <summary>Lies flat on the ground in place of turning to the camera.</summary>
    public bool IsFlat { get; set; }

    /// <summary>Metres that one picture covers; 0 stretches a single one over the whole length.</summary>
    public float PictureLength { get; set; }

    /// <summary>
    /// Metres that are counted before the first point. On a line that loses its first points, adding their length keeps the pictures in place.
    /// </summary>
    public float PictureStart { get; set; }

    public int Count { get; private set; }
    public ReadOnlySpan<Vector3> Points => points.AsSpan(0, Count);

    public void SetPoints(params ReadOnlySpan<Vector3> line)
    {
        if (points.Length < line.Length) points = new Vector3[Math.Max(line.Length, points.Length * 2)];
        line.CopyTo(points);
        Count = line.Length;
        var box = Bounds.Around(line);
        var reach = new Vector3(Math.Max(Width, EndWidth));
        LocalBounds = new Bounds(box.Min - reach, box.Max + reach);
    }

    internal override Matrix4x4 Matrix => InWorld ? Matrix4x4.Identity : base.Matrix;

    internal override void Face(in View view)
    {
        var eye = InWorld ? view.Eye : Transform.PointToLocal(view.Eye);
        var length = 0f;
        for (var i = 1; i < Count; i++) length += Vector3.Distance(points[i - 1], points[i]);
        quads.Begin(Math.Max(0, Count - 1));
        var (walked, side) = (0f, Vector3.Zero);
        var left = default(Vector3);
        var right = default(Vector3);
        for (var i = 0; i < Count; i++)
        {
            var way = points[Math.Min(i + 1, Count - 1)] - points[Math.Max(i - 1, 0)];
            var across = Vector3.Cross(way, IsFlat ? -Vector3.UnitY : points[i] - eye);
            if (across.LengthSquared() > 1e-12f) side = Vector3.Normalize(across);
            var before = walked;
            if (i > 0) walked += Vector3.Distance(points[i - 1], points[i]);
            var t = length > 0 ? walked / length : 0;
            var half = side * (EndWidth < 0 ? Width : Maths.Lerp(Width, EndWidth, t)) / 2;
            var (nextLeft, nextRight) = (points[i] - half, points[i] + half);
            if (i > 0)
            {
                var (from, to) = PictureLength > 0
                    ? ((PictureStart + before) / PictureLength, (PictureStart + walked) / PictureLength)
                    : (length > 0 ? before / length : 0, t);
                quads.Add(left, right, nextRight, nextLeft, new Vector4(from, 0, to, 1), ColorAt(i - 1, length > 0 ? before / length : 0), ColorAt(i, t));
            }
            (left, right) = (nextLeft, nextRight);
        }
        quads.End();
    }

    /// <summary>Colour of a point; t runs from 0 to 1 along the line.</summary>
    protected virtual Color ColorAt(int index, float t) => Color.Lerp(StartColor, EndColor, t);
}
