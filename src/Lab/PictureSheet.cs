namespace Orvo.Lab;

/// <summary>Pictures of one size side by side, in rows.</summary>
public sealed class PictureSheet(int width, int height, int columns)
{
    private readonly List<Texture> pictures = [];

    public int Count => pictures.Count;

    public void Add(Texture picture) => pictures.Add(picture);

    public void Save(string path)
    {
        var sheet = new byte[width * columns * height * ((pictures.Count + columns - 1) / columns) * 4];
        for (var i = 0; i < pictures.Count; i++)
            for (var y = 0; y < height; y++)
                pictures[i].Pixels.AsSpan(y * width * 4, width * 4).CopyTo(sheet.AsSpan((((i / columns * height) + y) * columns + i % columns) * width * 4));
        Pictures.Save(new Texture(width * columns, sheet.Length / (width * columns * 4), sheet), path);
    }
}
