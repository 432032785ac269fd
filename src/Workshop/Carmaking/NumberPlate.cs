/*
 * Builds a shallow box with drawn text on its front and registers it as the template
 * "CommonParts/Plate". The plates share one mesh and differ only in material. PlateText is given a
 * function from text to material: Material looks the text up in a cache and calls Picture only
 * when it is missing there.
 */
using System.Collections.Concurrent;
using Orvo.Game.Car.Looks;
using Orvo.Workshop.Drawings;
using SkiaSharp;

namespace Orvo.Workshop.Carmaking;

/// <summary>A number plate, 52 by 11 centimetres, facing forward.</summary>
public static class NumberPlate
{
    private const int Width = 512, Height = 108, Kept = 64;

    /// <summary>What a plate shows while the car has no number.</summary>
    private const string Unnumbered = "ORVO";

    private static readonly ConcurrentDictionary<string, Material> Made = [];

    public static Mesh Mesh { get; } = MakeMesh();

    internal static void Register() => Template.Register("CommonParts/Plate", static plate =>
    {
        plate.Add<MeshRenderer>(static drawn => drawn.Mesh = Mesh);
        plate.Add<PlateText>(static text => text.Paint = static text => Material(text.Length > 0 ? text : Unnumbered));
    });

    public static Material Material(string text)
    {
        // A player meets thousands of cars but sees few at a time, so old plates are dropped now and then.
        if (Made.Count >= Kept) Made.Clear();
        // Upper case comes before the lookup, so "ab1" and "AB1" share one material. Threads that
        // ask at once may each draw a picture, but GetOrAdd keeps one.
        return Made.GetOrAdd(text.ToUpperInvariant(), static text => new Material("Lit") { Name = "Plate" }.Set("_MainTex", Picture(text))
            .Set("_Smoothness", 0.5f));
    }

    public static Texture Picture(string text) => Drawing.Texture(Width, Height, canvas =>
    {
        // This dark ground stays visible as a 5-pixel rim, and the mesh's sides take their colour
        // from it: 0.002 of 512 is about pixel 1.
        canvas.Clear(SKColor.Parse("#15171A"));
        using var paint = new SKPaint { IsAntialias = true, Color = SKColor.Parse("#F4F5F2") };
        canvas.DrawRoundRect(5, 5, Width - 10, Height - 10, 9, 9, paint);
        paint.Color = SKColor.Parse("#FF7A1A");
        canvas.DrawRoundRect(5, 5, 38, Height - 10, 9, 9, paint);
        using var font = new SKFont(Lettering.Upright, 88);
        var room = Width - 70f;
        var length = font.MeasureText(text);
        // Only long text is squeezed, and only in width: 520 pixels in a room of 442 gives 0.85.
        if (length > room) font.ScaleX = room / length;
        paint.Color = SKColor.Parse("#17191C");
        // Centred at 275, midway between the strip's edge at 43 and the field's at 507; the height
        // is the baseline.
        canvas.DrawText(text, 43 + (Width - 48) / 2f, Height / 2f + 30, SKTextAlign.Center, font, paint);
    }, repeats: false, "Plate");

    private static Mesh MakeMesh()
    {
        const float x = 0.26f, y = 0.055f, depth = 0.008f;
        // Seen from the front, the left edge of the picture lies to the right of the car.
        Vector3[] corners = [new(x, y, 0), new(-x, y, 0), new(-x, -y, 0), new(x, -y, 0)];
        // Front corners appear twice in the mesh, because the sides need normals and picture
        // coordinates of their own. The back stays open.
        Vector3[] back = [.. corners.Select(corner => corner - Vector3.UnitZ * depth)];
        return new Mesh
        {
            Name = "Plate",
            Positions = [.. corners, .. corners, .. back],
            Normals = [.. Enumerable.Repeat(Vector3.UnitZ, 4), .. corners.Concat(back).Select(Vector3.Normalize)],
            Uv = [new(0, 0), new(1, 0), new(1, 1), new(0, 1), .. Enumerable.Repeat(new Vector2(0.002f, 0.5f), 8)],
            Triangles = [[0, 1, 2, 0, 2, 3, .. Enumerable.Range(0, 4)
                .SelectMany(i => new[] { 4 + i, 8 + i, 8 + (i + 1) % 4, 4 + i, 8 + (i + 1) % 4, 4 + (i + 1) % 4 })]],
        };
    }
}
