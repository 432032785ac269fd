using Orvo.Engine.Ui;
using Orvo.Game.Base;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

/// <summary>The large number that counts down on the driving screen.</summary>
public sealed class Counter : Component
{
    /// <summary>Height of the letters and of the whole counter: huge for a moment, or modest while the player drives on.</summary>
    private static readonly (float Letters, float Height) Huge = (340, 280), Modest = (150, 120);

    private Label text = null!;
    private Routine? going;
    private (int Value, bool IsModest) shown;

    /// <summary>Negative values hide it.</summary>
    /// <param name="isModest">The player drives meanwhile, so the number must not hide the road.</param>
    public void SetValue(int value, bool isModest = false)
    {
        // The number pulses once, however often the same one is set.
        if (Object.Active && going is not { IsDone: false } && shown == (value, isModest)) return;
        shown = (value, isModest);
        going?.Stop();
        Object.Active = value >= 0;
        if (value < 0) return;
        var size = isModest ? Modest : Huge;
        text.Size = size.Letters;
        this.Size(900, size.Height);
        (text.Text, text.Color) = (value.ToString(), Theme.Text);
        text.Pulse();
    }

    /// <param name="isModest">As for <see cref="SetValue"/>.</param>
    public void ShowGo(float seconds, bool isModest = false)
    {
        SetValue(0, isModest);
        text.Says("go").Color = Theme.Accent;
        // Some languages need a whole word for it, which would hide the road.
        if (text.Text.Length > 4) text.Size = Modest.Letters;
        // A routine of the counter's own would end with the first thing that hides the screen, and the word would stay.
        going = UIObject.instance!.StartRoutine(Hide());

        IEnumerator Hide()
        {
            yield return Wait.Seconds(seconds);
            Object.Active = false;
        }
    }

    internal static Counter Make()
    {
        var made = New<Counter>("Counter").Hidden();
        // The shade keeps the number readable in front of lit signs.
        return made.Holds(
            Shape(Theme.Ink.WithAlpha(0.4f), 90, "Shade").With(static shade => shade.Soft = 90).Size(240, 200).Pin(Place.Middle),
            made.text = Title("", Huge.Letters, Theme.Text, Align.Middle).Shadowed().Fill());
    }
}
