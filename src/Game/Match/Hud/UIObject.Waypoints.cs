using Orvo.Engine.Ui;
using Orvo.Game.Widgets;

namespace Orvo.Game.Match.Hud;

public sealed partial class UIObject
{
    /// <summary>A marker behind all numbers of the driving screen, hidden until it has a place to show.</summary>
    public UIWaypoint AddWaypoint()
    {
        var made = UIWaypoint.Make();
        made.SetEnabled(false);
        gameUI.Get<Rect>()!.Holds(made);
        made.Transform.ToFirst();
        return made;
    }
}
