namespace Orvo.Engine.Graphics;

/// <summary>A rectangle of whole texels; the right column and the top row lie outside.</summary>
internal readonly record struct TexelBox(int Left, int Bottom, int Right, int Top)
{
    public int Width => Right - Left;
    public int Height => Top - Bottom;
    public int Area => Width * Height;

    public TexelBox With(in TexelBox other) =>
        new(Math.Min(Left, other.Left), Math.Min(Bottom, other.Bottom), Math.Max(Right, other.Right), Math.Max(Top, other.Top));

    public TexelBox Within(int size) =>
        new(Math.Clamp(Left, 0, size), Math.Clamp(Bottom, 0, size), Math.Clamp(Right, 0, size), Math.Clamp(Top, 0, size));
}

/// <summary>Parts of a picture that were drawn over, few and hardly larger than they must be.</summary>
internal sealed class TexelBoxes
{
    private readonly List<TexelBox> boxes = [];

    public int Count => boxes.Count;

    public TexelBox this[int index] => boxes[index];

    public void Clear() => boxes.Clear();

    public void Add(TexelBox box)
    {
        // Boxes that lie together are joined into one, which may then reach others.
        for (var i = 0; i < boxes.Count; i++)
        {
            var joined = boxes[i].With(box);
            if (joined.Area > boxes[i].Area + box.Area) continue;
            boxes.RemoveAt(i);
            box = joined;
            i = -1;
        }
        boxes.Add(box);
    }
}
