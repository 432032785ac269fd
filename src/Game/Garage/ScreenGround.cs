using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage;

/// <summary>Colours, and perhaps a picture, behind a screen and the header above it: <c>Object.Add&lt;ScreenGround&gt;()</c>. It comes and goes with the screen.</summary>
public sealed class ScreenGround : Component
{
    private readonly Image picture = Picture(null, name: "Place").Fill().With(static place => place.KeepsShape = false).Hidden();
    private readonly Image veil = Shape(Theme.Ink.WithAlpha(0.55f), name: "Veil").Fill().With(static veil => veil.Bottom = Theme.Ink.WithAlpha(0.9f));
    private Component view = null!;
    /// <summary>The path of the picture; empty for none.</summary>
    private string shown = "";

    /// <param name="place">The path of a picture; none for colours over the garage.</param>
    public void Show(Color top, Color bottom, string? place = null)
    {
        (veil.Color, veil.Bottom) = (top, bottom);
        if (shown == (place ?? "")) return;
        shown = place ?? "";
        picture.Object.Active = false;
        if (place is not null) StartRoutine(Hang(place));
    }

    protected override void OnWake()
    {
        view = Area(name: "Ground of " + Object.Name).Fill().Holds(picture, veil).Hidden();
        (UiController.instance?.Ground as Component ?? this).Holds(view);
        view.Transform.ToFirst();
    }

    protected override void OnEnabled()
    {
        view.FadeIn();
        // The screen may have closed last time before the picture was loaded.
        if (shown.Length > 0 && !picture.Object.Active) StartRoutine(Hang(shown));
    }

    protected override void OnDisabled()
    {
        if (!view.IsDestroyed) view.Object.Active = false;
    }

    protected override void OnDestroyed()
    {
        if (!view.IsDestroyed) view.Object.Destroy();
    }

    private IEnumerator Hang(string place)
    {
        var load = Assets.LoadAsync<Sprite>(place);
        yield return load;
        if (place != shown) yield break;
        picture.Sprite = load.Result;
        if (load.Result is not null) picture.FadeIn();
    }
}
