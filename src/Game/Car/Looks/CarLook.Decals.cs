namespace Orvo.Game.Car.Looks;

/// <summary>A layer of pictures on the body. The last one lies on top.</summary>
public enum DecalLayer
{
    Texture,
    FirstVinyl,
    SecondVinyl,
}

// The colour in which a picture is first seen on a car.
public sealed partial record CarLook
{
    /// <summary>How much a colour must differ from the paint, from 0 to 1, to be seen on it.</summary>
    private const float LeastContrast = 0.25f;

    private static readonly Color Ink = Color.Hex("#15171A");

    /// <summary>A picture with colours of its own begins as on its card; a plain one takes any colour, and begins in one that is seen on the car.</summary>
    /// <param name="chosen">The colour that this layer has had so far.</param>
    public Color ColorFor(string picture, Color chosen, DecalLayer layer = DecalLayer.FirstVinyl)
    {
        if (CarMaterialsDrawer.HasColors(picture)) return Color.White;
        // What lies on another picture is seen against that one.
        if (layer != DecalLayer.Texture && Texture.Picture.Length > 0 || IsSeen(chosen)) return chosen;
        return IsSeen(Color.White) ? Color.White : Ink;
    }

    private bool IsSeen(Color color)
    {
        var paint = Paint.Color;
        return Math.Max(MathF.Abs(color.R - paint.R), Math.Max(MathF.Abs(color.G - paint.G), MathF.Abs(color.B - paint.B))) >= LeastContrast;
    }
}
