using Orvo.Engine.Ui;
using Orvo.Game.Base;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

/// <summary>The large number in the driving screen.</summary>
public sealed class Counter : Component
{
    private Label text = null!;
    private Routine? going;

    /// <summary>Negative values hide it.</summary>
    public void SetValue(int value)
    {
        going?.Stop();
        Object.Active = value >= 0;
        if (value < 0) return;
        (text.Text, text.Color) = (value.ToString(), Theme.Text);
        text.Pulse();
    }

    public void ShowGo(float seconds)
    {
        SetValue(0);
        text.Says("go").Color = Theme.Accent;
        going = UIObject.instance!.StartRoutine(Hide());

        IEnumerator Hide()
        {
            yield return Wait.Seconds(seconds);
            Object.Active = false;
        }
    }

    internal static Counter Make()
    {
        var made = New<Counter>("Counter").Size(900, 280).Hidden();
        return made.Holds(made.text = Title("", 340, Theme.Text, Align.Middle).Shadowed().Fill());
    }
}
