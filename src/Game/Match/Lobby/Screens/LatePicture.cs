using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Lobby.Screens;

/// <summary>A picture of a place that may first have to be painted: it comes when it is there, and until then a sign stands for it.</summary>
internal sealed class LatePicture : Component
{
    private const string StandIn = "VelmoraArts/0";

    /// <summary>Where that one is brightest.</summary>
    private const float SkyHeight = 0.32f;
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(0.4);
    private static readonly Color StandInLight = new(0.8f, 0.8f, 0.85f), SignOnStandIn = Theme.Text.WithAlpha(0.55f);

    /// <summary>Pictures as wide as that stand behind words of their own.</summary>
    private const float WideStrip = 3;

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
            Load();
        }
    }

    public static LatePicture Make(float width, float height, float radius = Theme.CardRadius, string name = "Picture")
    {
        var view = Shape(Theme.Ink, radius, name).Size(width, height);
        var sign = Sign(Icon.Map, height / 3, Theme.Line).Pin(Place.Middle);
        return view.Holds(sign).Object.Add<LatePicture>(made => (made.view, made.sign, made.aspect) = (view, sign, width / height));
    }

    private async void Load()
    {
        var wanted = path;
        (view.Sprite, view.Color, sign.Color, sign.Object.Active) = (null, Theme.Ink, Theme.Line, true);
        var real = Assets.LoadAsync<Sprite>(wanted);
        // A place that must be painted first is a road in the evening until then, and the sign tells that it is none of its own.
        if (await Task.WhenAny(real, Task.Delay(Patience)) != real) await Show(Assets.LoadAsync<Sprite>(StandIn), wanted, StandInLight, SkyHeight);
        await Show(real, wanted, Color.White, 0.5f);
    }

    private async Task Show(Task<Sprite?> loading, string wanted, Color light, float height)
    {
        var picture = await loading;
        // Each has to reach the graphics card: one in a frame is enough.
        while (lastShown == Clock.Frame) await Task.Yield();
        // A row of a list may show another place by now.
        if (IsDestroyed || path != wanted || picture is null) return;
        lastShown = Clock.Frame;
        (view.Sprite, sign.Color, sign.Object.Active) = (Cut(picture, height), SignOnStandIn, light != Color.White && aspect < WideStrip);
        Tween.StopAll(view);
        Tween.To(() => view.Color, color => view.Color = color, light, Theme.Calm, view).InRealTime();
    }

    /// <summary>As much of the picture as has the shape of the view.</summary>
    /// <param name="share">Where it is cut out: 0 at the top, 1 at the bottom.</param>
    private Sprite Cut(Sprite picture, float share)
    {
        var (width, height) = (Math.Min(picture.Width, (int)(picture.Height * aspect)), Math.Min(picture.Height, (int)(picture.Width / aspect)));
        var (x, y) = (picture.X + (picture.Width - width) / 2, picture.Y + (int)((picture.Height - height) * share));
        return picture with { X = x, Y = y, Width = width, Height = height };
    }
}
