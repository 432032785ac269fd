using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Online.Backend;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shell.Promotion;

/// <summary>An advert of a maker from the game's own world, for some seconds. A player who closes it early earns nothing.</summary>
public sealed class AdvertScreen : Component
{
    private const int OverDialogs = 95;

    /// <summary>The signs and colours of the makers, whose names and promises stand in the texts.</summary>
    private static readonly (string Sign, Color Color)[] Makers =
        [(Icon.Road, Color.Hex("#35C989")), (Icon.Fuel, Color.Hex("#E9B724")), (Icon.Coffee, Color.Hex("#FF7A1A")), (Icon.Bolt, Color.Hex("#35B4FF"))];

    private Advert advert = null!;
    private Progress bar = null!;
    private Label left = null!;
    private int shownSeconds = -1;

    /// <summary>Lies over all scenes until it is over.</summary>
    public static void Open(Advert advert)
    {
        var canvas = Canvas.Create("Advert", OverDialogs);
        canvas.Object.Survive();
        canvas.Holds(Make(advert, Draw.Int(0, Makers.Length)));
    }

    public static AdvertScreen Make(Advert advert, int poster)
    {
        var made = New<AdvertScreen>("AdvertScreen").Fill();
        made.advert = advert;
        return made.On(Theme.Ink, catches: true).Holds(
            // The pictures of the game's news also serve as posters.
            Picture(Assets.Load<Sprite>($"UpdateLog/page{poster}"), name: "poster").With(static poster => poster.Covers = true).Fill(),
            Shape(Theme.Ink.WithAlpha(0), name: "shade").Fill().With(static shade => shade.Bottom = Theme.Ink.WithAlpha(0.85f)),
            Shape(Makers[poster].Color, 190, "emblem").Size(380, 380).Pin(Place.Right, -200, 60).With(emblem => emblem.Bottom = Makers[poster].Color * 0.72f)
                .Holds(Sign(Makers[poster].Sign, 220, Theme.Ink).Pin(Place.Middle)),
            Row(12, (24, 0)).Height(Theme.Touch).OnPanel().Pin(Place.TopLeft, 48, -48).Holds(
                Text(size: Theme.Small, color: Theme.Muted).Says("advert"),
                made.left = Title(size: Theme.Normal, name: "secondsLeft")),
            // Takes no focus: a player with keys or a gamepad who just keeps pressing would lose his reward. He closes the advert with the key for "back".
            Button("", advert.Close, "closeAdvert").Says(advert.Pays ? "closeAdvertUnpaid" : "closeAdvert").AsBack().Pin(Place.TopRight, -48, -48)
                .With(static button => button.TakesFocus = false),
            Column(12, across: Align.Start).Pin(Place.BottomLeft, 96, 132).Holds(
                Title(size: 120, name: "maker").Says($"advertMaker{poster}"),
                Text(size: Theme.Title, color: Theme.Text).Says($"advertText{poster}")),
            made.bar = Progress(0, height: 12, name: "advertTime").Fill(96, 0, 96, 72).With(static bar => bar.RectOf().AnchorMax = new Vector2(1, 0)));
    }

    protected override void OnWake() => this.FadeIn();

    protected override void OnFrame()
    {
        bar.Value = (float)(advert.Elapsed / advert.Length);
        var rest = Math.Max(0, (int)Math.Ceiling((advert.Length - advert.Elapsed).TotalSeconds));
        if (rest != shownSeconds) left.Text = $"{shownSeconds = rest}";
        if (advert.IsOver) Object.GetInParents<Canvas>()!.Object.Destroy();
    }
}
