using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Chats;

/// <summary>Over everything else: the heart that grows under the finger, and those that fly from one player to another.</summary>
internal sealed class LikeStage : Component
{
    private const float SecondsOfFlight = 0.7f, SecondsToRead = 1;

    private Component held = null!;
    private Label heart = null!, number = null!, words = null!;
    /// <summary>The number that stands in the heart now.</summary>
    private int shown;
    private IDisposable? leaving;

    public static LikeStage Make()
    {
        var made = New<LikeStage>("Likes").Fill();
        return made.Holds(made.held = Area(name: "Held").Size(1, 1).Hidden().Holds(
            made.heart = Sign(Icon.Heart, 150, Color.Hex("#FF4B7A")).Pin(Place.Middle, 0, 90),
            made.number = Title("", Theme.Title, align: Align.Middle).Shadowed().Pin(Place.Middle, 0, 94),
            Row(0, (20, 10)).On(Theme.Ink.WithAlpha(0.9f), Theme.CardRadius).Pin(Place.Middle, 0, -56).Holds(made.words = Text("", Theme.Small))));
    }

    /// <param name="likes">How many the heart holds so far. While there are none, the heart is hidden.</param>
    /// <param name="text">Stands below the heart: how many likes the player has left to give, or why he can't give any.</param>
    public void Show(Component at, int likes, string text)
    {
        leaving?.Dispose();
        held.Object.Active = true;
        held.Transform.Position = MiddleOf(at);
        heart.Object.Active = number.Object.Active = likes > 0;
        (number.Text, words.Text) = (likes.ToString(), text);
        if (likes != shown) heart.Pulse(1.15f);
        shown = likes;
    }

    /// <summary>The heart was let go. The words below it, which the finger may have covered, stay for a moment.</summary>
    public void LetGo(Component at, string text)
    {
        Show(at, 0, text);
        leaving = Loop.Delay(SecondsToRead, Hide, this);
    }

    public void Hide()
    {
        leaving?.Dispose();
        held.Object.Active = false;
    }

    public void Fly(LikePlayer from, LikePlayer to)
    {
        var flying = Sign(Icon.Heart, Theme.Title, Color.Hex("#FF4B7A"));
        this.Holds(flying);
        var start = MiddleOf(from);
        Tween.Run(SecondsOfFlight, t => flying.Transform.Position = Vector3.Lerp(start, MiddleOf(to), t), flying).With(Ease.InOutCubic).Then(() =>
        {
            flying.Object.Destroy();
            if (!to.IsDestroyed) to.CountUp();
        });
    }

    private static Vector3 MiddleOf(Component widget)
    {
        var (left, low, width, height) = widget.RectOf().Local;
        return widget.Transform.PointToWorld(new Vector3(left + width / 2, low + height / 2, 0));
    }
}
