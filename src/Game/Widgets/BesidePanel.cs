using Orvo.Engine.Ui;
using Orvo.Game.Base;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Widgets;

/// <summary>A small panel beside what it is about. A press anywhere else and the way back put it away.</summary>
internal abstract class BesidePanel : Component
{
    private const float Gap = 12, Margin = 20;

    private Flow panel = null!;

    protected static T Make<T>(float width, Func<T, Component[]> content) where T : BesidePanel, new()
    {
        var made = New<T>(typeof(T).Name).Fill().And<T, TouchArea>();
        made.Object.Add<Button>(static button => (button.GoesBack, button.ShowsState) = (true, false)).Clicked.Bind(_ => made.Close());
        made.panel = Column(4, 16, name: "Panel").On(Theme.Raised, Theme.PanelRadius, 2, catches: true).Width(width).Appears().KeepsPresses();
        return made.Holds(made.panel.Holds(content(made)));
    }

    protected static Button Choice(string sign, string textKey, Action chosen)
    {
        const float RoomForSign = 64;
        var button = ListButton("", chosen, name: textKey);
        button.Object.Get<Flow>()!.Padding = new Edges(RoomForSign, 0, 16, 0);
        button.Label!.Says(textKey);
        return button.Holds(Sign(sign, Theme.Normal, Theme.Accent).Pin(Place.Left, 20));
    }

    public void Close() => Object.Active = false;

    protected void OpenAt(Rect thing)
    {
        Object.Active = true;
        // This panel fills the screen, but is not laid out yet: the screen knows its size already.
        var screen = Transform.Parent!.Object.Get<Rect>()!;
        var (left, low, width, height) = thing.Local;
        var corner = screen.Transform.PointToLocal(thing.Transform.PointToWorld(new Vector3(left + width, low + height, 0)));
        var (screenLeft, screenLow, _, screenHeight) = screen.Local;
        var rect = panel.RectOf();
        rect.LayOutNow();
        panel.Pin(Place.TopLeft, corner.X - screenLeft + Gap, Math.Max(corner.Y - screenLow - screenHeight, rect.Height + Margin - screenHeight));
        // A player with keys or a gamepad goes on inside the panel, and not at something beside it.
        if (Focus.IsShown) Focus.Show(panel.Object.GetInChildren<Button>().FirstOrDefault(static choice => choice.Running && choice.IsUsable));
    }

    // When the player comes back to the screen, the panel is closed.
    protected override void OnDisabled() => Close();
}
