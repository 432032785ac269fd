using Orvo.Engine.Animation;
using Orvo.Engine.Ui;

namespace Orvo.Game.Garage;

/// <summary>A menu that folds out beside its button: the panel slides to its place, what is on it fades in, and the button's arrow turns over.</summary>
public sealed class AnimatingNewMenu : Component
{
    private const float SlideSeconds = 0.15f, TurnSeconds = 0.3f, FadeSeconds = 0.1f;

    private Vector2 openPosition;

    /// <summary>How far, and which way, the panel slides to close.</summary>
    public Vector2 Way { get; set; } = new(100, 0);
    public Rect menuPamel { get; set; } = null!;

    /// <summary>Turns over with the menu.</summary>
    public Transform? Arrow { get; set; }

    /// <summary>The menu is open.</summary>
    public bool menu { get; private set; }

    /// <summary>Opens the menu, or closes it if it is open.</summary>
    public void MovePanelMenu() => Move(!menu);

    public void Close()
    {
        if (menu) Move(false);
    }

    protected override void OnStart()
    {
        openPosition = menuPamel.Position;
        menuPamel.Object.Active = false;
    }

    protected override void OnDisabled()
    {
        if (!menu) return;
        menu = Object.Get<Button>()!.GoesBack = false;
        menuPamel.Position = openPosition;
        menuPamel.Object.Active = false;
        Arrow?.LocalAngles = Vector3.Zero;
    }

    // The panel always slides to a fixed place, so closing it while it still opens leaves it where it belongs.
    private void Move(bool opens)
    {
        menu = opens;
        // While the menu is open, Escape closes it and does not leave the screen.
        Object.Get<Button>()!.GoesBack = opens;
        var group = menuPamel.Object.GetOrAdd<Group>();
        if (opens && !menuPamel.Object.Active)
        {
            menuPamel.Object.Active = true;
            (menuPamel.Position, group.Alpha) = (openPosition + Way, 0);
        }
        group.CatchesTouches = opens;
        Tween.StopAll(menuPamel);
        Tween.To(() => menuPamel.Position, place => menuPamel.Position = place, opens ? openPosition : openPosition + Way, SlideSeconds, menuPamel)
            .With(Ease.OutCubic).InRealTime().Then(() => menuPamel.Object.Active = menu);
        group.FadeTo(opens ? 1 : 0, FadeSeconds);
        if (Arrow is not { } arrow) return;
        Tween.StopAll(arrow.Object);
        Tween.To(() => arrow.LocalAngles.Z, angle => arrow.LocalAngles = new Vector3(0, 0, angle), opens ? 180 : 0, TurnSeconds, arrow.Object)
            .With(Ease.OutCubic).InRealTime();
    }
}
