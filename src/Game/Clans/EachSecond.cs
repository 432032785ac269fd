using Orvo.Engine.Ui;

namespace Orvo.Game.Clans;

/// <summary>Keeps a text with a time in it fresh while it is seen: <c>EachSecond.On(Text(), () => season.Period.EndDate.ToTimerText())</c>.</summary>
internal sealed class EachSecond : Component
{
    private Func<string> write = null!;
    private Label label = null!;
    private double due;

    public static Label On(Label label, Func<string> write)
    {
        label.Object.Add<EachSecond>(made => (made.label, made.write) = (label, write));
        return label;
    }

    protected override void OnEnabled() => due = 0;

    protected override void OnFrame()
    {
        if (Clock.RealTime < due) return;
        due = Clock.RealTime + 1;
        label.Text = write();
    }
}
