using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Widgets;

/// <summary>A ring that turns while something is on its way, once that takes long enough to be noticed.</summary>
public sealed class WaitingSign : Component
{
    private const float Patience = 0.6f;

    private Component ring = null!;
    private IDisposable? patience;

    public static WaitingSign Make(float size)
    {
        var made = Area(size, size, "Waiting").Object.Add<WaitingSign>();
        return made.Holds(made.ring = Spinner(size).Hidden());
    }

    public void Show(bool waits)
    {
        patience?.Dispose();
        if (waits) patience = After(Patience, () => ring.Object.Active = true);
        else ring.Object.Active = false;
    }
}
