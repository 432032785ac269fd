using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Roulettes;

/// <summary>Hides a screen, so that what is behind it is seen. A tap shows the button that brings the screen back; Escape presses it at any time.</summary>
internal sealed class InterfaceHider : Component
{
    private const float Seconds = 2.3f;

    /// <summary>Things that are quite invisible can't be pressed by keys, so the button stays a little visible.</summary>
    private const float Faint = 0.08f;

    private Group screen = null!;
    private Button close = null!;
    private Tween? fading;

    public static void Hide(Component screen)
    {
        var made = New<InterfaceHider>("Hidden interface").Fill();
        made.screen = screen.Object.GetOrAdd<Group>();
        made.screen.CatchesTouches = made.screen.Usable = false;
        made.screen.FadeTo(0);
        made.close = IconButton(Icon.Show, made.Show, "showInterface").AsBack().Pin(Place.TopRight, -48, -36);
        screen.Transform.Parent!.Object.Get<Component>()!.Holds(made.Holds(New<TouchArea>("Tap").Fill().And<TouchArea, Touchable>(touch => touch.Pressed.Bind(_ => made.Reveal())), made.close));
        made.Reveal();
    }

    private void Reveal()
    {
        var group = close.Object.GetOrAdd<Group>();
        fading?.Stop();
        group.Alpha = 1;
        fading = group.FadeTo(Faint, 0.5f).After(Seconds);
    }

    private void Show()
    {
        screen.CatchesTouches = screen.Usable = true;
        screen.FadeTo(1);
        Object.Destroy();
    }
}
