/*
 * Checks when the mouse's arrow shows, by feeding made-up input and advancing the main loop in
 * steps of 0.1 seconds. Each case gets a fresh loop, arrow and canvas with one button. Input fed
 * between calls of Play takes effect only when Play runs the arrow and the loop, so each check
 * follows a Play.
 */
using Orvo.Desktop;
using Orvo.Engine;
using Orvo.Engine.Input;
using Orvo.Engine.Ui;

namespace Orvo.Tests.Desktop;

/// <summary>When the mouse's arrow is seen in the game.</summary>
[Collection(nameof(Loop))]
public sealed class ArrowTests : IDisposable
{
    private const double Frame = 0.1;
    /// <summary>
    /// Must lie on the button made in the constructor, as the checks with Pointers.IsOver depend on
    /// it.
    /// </summary>
    private static readonly Vector2 OnButton = new(20, 20);

    private readonly Arrow arrow;
    private readonly Canvas screen;
    /// <summary>
    /// Changed only by the arrow's callback; it starts as true, so an arrow that has reported
    /// nothing counts as seen.
    /// </summary>
    private bool isSeen = true;

    public ArrowTests()
    {
        Loop.Reset();
        arrow = new Arrow(shows => isSeen = shows);
        screen = Canvas.Create("Screen");
        screen.Holds(Kit.Button("Drive", static () => { }).Size(200, 80).Pin(Place.BottomLeft));
        Play(0.2);
    }

    public void Dispose() => Loop.Reset();

    [Fact]
    public void The_arrow_hides_and_lights_no_button_while_keys_are_used_and_comes_back_with_the_mouse()
    {
        Devices.FeedPointer(OnButton, Vector2.One);
        Play(5);
        Assert.True(isSeen, "a player who only reads still needs it");

        Devices.Feed(Key.W, true);
        Play(0.2);
        Assert.False(isSeen);
        Assert.False(Pointers.IsOver(Devices.Pointer));

        // W is still held here, so a moved mouse must win over a key that was pressed earlier.
        Devices.FeedPointer(OnButton, Vector2.One);
        Play(2);
        Assert.True(isSeen);
        Assert.True(Pointers.IsOver(Devices.Pointer));
        // Comes 2 seconds after the mouse moved: the arrow must still be there at 2.5 seconds and
        // be gone at 4.5.
        Devices.Feed(PadButton.South, true);
        Play(0.5);
        Assert.True(isSeen, "it has only just been moved");
        Play(2);
        Assert.False(isSeen);

        App.NoticeFocus(false);
        Play(0.2);
        Assert.True(isSeen, "the keys are another window's");
    }

    [Theory]
    [InlineData(MouseButton.Left, 0.1)]
    [InlineData(MouseButton.Left, 0)]
    [InlineData(MouseButton.Back, 0.1)]
    public void A_click_keeps_the_arrow_though_the_mouse_rests_afterwards(MouseButton button, double seconds)
    {
        Devices.Feed(Key.Escape, true);
        Devices.FeedPointer(OnButton, Vector2.One);
        Play(5);
        // Letting go of a key must not count as using the keys.
        Devices.Feed(Key.Escape, false);
        Play(5);
        Assert.True(isSeen, "the key was pressed before the mouse came");

        Devices.Feed(button, true);
        // With 0 seconds no frame runs, so press and release both arrive before the arrow looks
        // again.
        Play(seconds);
        Devices.Feed(button, false);
        Play(5);
        Assert.True(isSeen);
        Assert.True(Pointers.IsOver(Devices.Pointer));
    }

    [Fact]
    public void A_held_button_keeps_the_arrow_and_without_an_interface_it_hides()
    {
        Devices.FeedPointer(OnButton, Vector2.One);
        Devices.Feed(MouseButton.Right, true);
        Devices.Feed(Key.W, true);
        Play(5);
        Assert.True(isSeen);

        Devices.Feed(MouseButton.Right, false);
        // W has been held all along; with the button released and the canvas off, nothing keeps
        // the arrow any more.
        screen.Object.Active = false;
        Play(5);
        Assert.False(isSeen);
    }

    private void Play(double seconds)
    {
        // Rounds up to whole frames: 0.2 seconds give two, and 0 gives none.
        for (var i = 0; i < seconds / Frame; i++)
        {
            arrow.Follow();
            Loop.Advance(Frame);
        }
    }
}
