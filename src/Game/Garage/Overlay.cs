using Orvo.Engine.Ui;
using Orvo.Game.Base;

namespace Orvo.Game.Garage;

/// <summary>A window over the garage's screens, below the dialogs. It is gone once it is closed.</summary>
public static class Overlay
{
    private const int Layer = 43;

    private static readonly List<Component> Shown = [];

    static Overlay() => Loop.Restarted += Shown.Clear;

    /// <summary>What opens by itself waits until the player has closed everything else: <c>yield return Overlay.IsClear;</c></summary>
    public static Wait IsClear => Wait.Until(static () => IsNone);

    internal static bool IsNone => Shown.TrueForAll(static open => open.IsDestroyed);

    /// <summary>Counts a canvas as an open window over the garage, so that what waits for <see cref="IsClear"/> waits for it, too.</summary>
    public static Canvas Joins(this Canvas canvas)
    {
        Shown.RemoveAll(static open => open.IsDestroyed);
        Shown.Add(canvas);
        return canvas;
    }

    /// <param name="title">The key of its heading.</param>
    /// <param name="content">Makes what is in the window, and is given the action that closes it.</param>
    /// <param name="heading">A heading in place of the key's text.</param>
    public static Canvas Open(string title, float width, Func<Action, Component?[]> content, string? heading = null)
    {
        var canvas = Canvas.Create(title, Layer).Joins();
        canvas.Holds(Kit.Window(heading ?? LocalizationService.Instance.GetTextByKey(title), Close, width, content(Close)));
        return canvas;

        void Close()
        {
            if (!canvas.IsDestroyed) canvas.Object.Destroy();
        }
    }
}
