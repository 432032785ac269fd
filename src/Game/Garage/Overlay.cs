using Orvo.Engine.Ui;
using Orvo.Game.Base;

namespace Orvo.Game.Garage;

/// <summary>A window over the garage's screens, below its questions. It is gone once it is closed.</summary>
public static class Overlay
{
    private const int Layer = 43;

    /// <param name="title">The key of its heading.</param>
    /// <param name="content">Makes what is in it, which may close it.</param>
    /// <param name="heading">In place of the key's own words.</param>
    public static Component Open(string title, float width, Func<Action, Component?[]> content, string? heading = null)
    {
        var canvas = Canvas.Create(title, Layer);
        canvas.Holds(Kit.Window(heading ?? LocalizationService.Instance.GetTextByKey(title), Close, width, content(Close)));
        return canvas;

        void Close()
        {
            if (!canvas.IsDestroyed) canvas.Object.Destroy();
        }
    }
}
