/*
 * Shows a picker of emoji numbers that starts hidden, is filled at each opening, and hands a
 * choice to whoever listens to the signal.
 */
using Orvo.Engine.Ui;

namespace Orvo.Game.People.Panels;

/// <summary>Lets the player choose an emoji for his clan's chat.</summary>
public sealed class EmojiGaragePanel : Component
{
    private readonly Emojis emojis = new();
    private PicturePicker<int> picker = null!;

    /// <summary>Tells the number of the chosen emoji.</summary>
    public Signal<int> OnEmojiSelected { get; } = new();

    public static EmojiGaragePanel Make()
    {
        var made = Kit.New<EmojiGaragePanel>("Emojis");
        made.Holds(made.picker = PicturePicker<int>.Make(columns: 6, Emojis.PictureOf, made.ChooseEmoji).Pin(Place.Bottom));
        made.picker.Holds(Kit.IconButton(Icon.Close, made.ClosePanel, "Close the emojis").AsBack().Pin(Place.TopRight, -24, -20));
        return made.Size(made.picker.RectOf().Width, made.picker.RectOf().Height).Hidden();
    }

    /// <summary>Opens the panel, or closes it.</summary>
    public void Interact() => Object.Active = !Object.Active;

    public void ClosePanel() => Object.Active = false;

    /// <summary>
    /// Sorted anew at each opening, so an emoji used last time has moved up among the recent ones.
    /// With none used yet, FirstTab is 1, the faces.
    /// </summary>
    protected override void OnEnabled() => picker.Offer(emojis.FirstTab, [.. emojis.Sort().Select(static tab => (tab.Sign, (IReadOnlyList<int>)tab.Choices))]);

    private void ChooseEmoji(int emoji)
    {
        emojis.Use(emoji);
        // Closed before the signal is raised, so a listener that opens the panel again is not
        // undone.
        ClosePanel();
        OnEmojiSelected.Raise(emoji);
    }
}
