using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Lobby.Screens;

/// <summary>A picture of a place that comes as soon as it is read or drawn; until then a sign stands for it.</summary>
internal sealed class LatePicture : Component
{
    /// <summary>The frame in which the last picture appeared, in whichever view.</summary>
    private static long lastShown = -1;

    private Image view = null!;
    private Label sign = null!;
    private float aspect;
    private string path = "";

    /// <summary>What it shows, by the name of the asset.</summary>
    public string Path
    {
        get => path;
        set
        {
            if (path == value) return;
            path = value;
            Load().ByItself();
        }
    }

    public static LatePicture Make(float width, float height, float radius = Theme.CardRadius)
    {
        var view = Shape(Theme.Ink, radius, "Picture").Size(width, height);
        var sign = Sign(Icon.Map, height / 3, Theme.Line).Pin(Place.Middle);
        return view.Holds(sign).Object.Add<LatePicture>(made => (made.view, made.sign, made.aspect) = (view, sign, width / height));
    }

    private async Task Load()
    {
        var wanted = path;
        (view.Sprite, view.Color, sign.Object.Active) = (null, Theme.Ink, true);
        // Rooms of others may name a place that has no picture.
        var picture = await Task.Run(() => Assets.LoadIfAny<Sprite>(wanted));
        // Sending a picture to the graphics card takes time, so only one appears in a frame.
        while (lastShown == Clock.Frame) await Task.Yield();
        // A row of a list may show another place by now.
        if (IsDestroyed || path != wanted || picture is null) return;
        lastShown = Clock.Frame;
        (view.Sprite, sign.Object.Active) = (Cut(picture), false);
        Tween.StopAll(view);
        Tween.To(() => view.Color, color => view.Color = color, Color.White, Theme.Calm, view).InRealTime();
    }

    /// <summary>The largest part around the picture's middle that has the view's proportions.</summary>
    private Sprite Cut(Sprite picture)
    {
        var (width, height) = (Math.Min(picture.Width, (int)(picture.Height * aspect)), Math.Min(picture.Height, (int)(picture.Width / aspect)));
        var (x, y) = (picture.X + (picture.Width - width) / 2, picture.Y + (picture.Height - height) / 2);
        return picture with { X = x, Y = y, Width = width, Height = height };
    }
}
