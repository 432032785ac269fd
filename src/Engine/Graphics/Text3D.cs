/*
 * Builds text as a flat mesh with one quad per visible letter, in the object's own XY plane. A
 * changed text, font, size or alignment passes through Change, which has Rebuild lay out all
 * letters again while the component runs. Values set earlier take effect when OnEnabled rebuilds.
 * Colour and turning to the camera leave the mesh alone.
 */
namespace Orvo.Engine.Graphics;

public enum TextAlign { Left, Center, Right }

/// <summary>Letters that stand in the world: plates, signs, names over cars.</summary>
public sealed class Text3D : MeshRenderer
{
    private readonly QuadMesh quads = new("Text");
    private string text = "";
    private string font = "OpenSans-Bold";
    private float size = 0.5f;
    private TextAlign align = TextAlign.Center;

    public Text3D()
    {
        Mesh = quads.Mesh;
        Material = new Material("Text");
        Shadows = Shadows.Off;
        ReceivesShadows = false;
    }

    public string Text
    {
        get => text;
        set => Change(ref text, value);
    }

    /// <summary>Name of a file in the folder "fonts".</summary>
    public string Font
    {
        get => font;
        set => Change(ref font, value);
    }

    /// <summary>Height of a capital letter in metres.</summary>
    public float Size
    {
        get => size;
        set => Change(ref size, value);
    }

    public TextAlign Align
    {
        get => align;
        set => Change(ref align, value);
    }

    /// <summary>
    /// Held as the renderer's tint; the quads themselves stay white, so a new colour needs no
    /// rebuild.
    /// </summary>
    public Color Color
    {
        get => Tint;
        set => Tint = value;
    }

    public bool FacesCamera { get; set; }

    internal override void Face(in View view)
    {
        // Copies the camera's rotation, so the text lies parallel to the picture and loses any
        // rotation of its own.
        if (FacesCamera) Transform.Rotation = view.Camera.Transform.Rotation;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Rebuild();
    }

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        if (Running) Rebuild();
    }

    private void Rebuild()
    {
        if (!Renderer.IsOn) return;
        var letters = Letters.Of(font);
        Material!.Set("_MainTex", letters.Picture);
        var scale = size / letters.CapitalHeight;
        var lines = text.Split('\n');
        // Counts UTF-16 units, which are never fewer than the runes that get quads.
        quads.Begin(text.Length);
        // Where the first line stands, so that the capitals of all lines together are centred upright.
        var baseline = (lines.Length - 1) * letters.LineHeight / 2 - letters.CapitalHeight / 2;
        // Bounds grow from the origin, so they include it even for left-aligned text; empty text
        // leaves them without size.
        var (min, max) = (Vector3.Zero, Vector3.Zero);
        foreach (var line in lines)
        {
            var width = 0f;
            foreach (var rune in line.EnumerateRunes()) width += letters.Find(rune.Value).Advance;
            var pen = align switch { TextAlign.Left => 0, TextAlign.Center => -width / 2, _ => -width };
            foreach (var rune in line.EnumerateRunes())
            {
                var letter = letters.Find(rune.Value);
                var place = (letter.Place + new Vector4(pen, baseline, pen, baseline)) * scale;
                // Without a Uv there is no quad, yet the advance below still leaves its gap.
                if (letter.Uv != default)
                {
                    quads.Add(new(place.X, place.W, 0), new(place.X, place.Y, 0), new(place.Z, place.Y, 0), new(place.Z, place.W, 0), letter.Uv,
                        Color.White, Color.White);
                    min = Vector3.Min(min, new Vector3(place.X, place.W, 0));
                    max = Vector3.Max(max, new Vector3(place.Z, place.Y, 0));
                }
                pen += letter.Advance;
            }
            baseline -= letters.LineHeight;
        }
        quads.End();
        LocalBounds = new Bounds(min, max);
    }
}
