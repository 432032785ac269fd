using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

// What the player reads while his line is broken.
public sealed partial class UIObject
{
    private Component disconnectedPanel = null!;
    private Label disconnectedText = null!;

    public void ShowDisconnected(string key, bool isTrying)
    {
        disconnectedPanel.Object.Active = true;
        disconnectedText.Text = Say(key);
        disconnectedText.Color = isTrying ? Theme.Text : Theme.Bad;
    }

    public void HideDisconnected() => disconnectedPanel.Object.Active = false;

    private Component Connection() =>
        disconnectedPanel = Shape(Theme.Panel, Theme.PanelRadius, "Connection").Size(900, 200).Pin(Place.Middle).Hidden().Holds(
            disconnectedText = Text("", Theme.Normal, Theme.Text, Align.Middle).Wrapped().Fill());
}
