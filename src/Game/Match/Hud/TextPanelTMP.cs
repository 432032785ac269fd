using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

/// <summary>A live number of the driving screen behind its sign: a time, a lap, a count.</summary>
public sealed class TextPanelTMP : Component
{
    private Label text = null!, sign = null!;

    public void SetActive(bool shown) => Object.Active = shown;
    public void SetText(string value) => text.Text = value;
    public void SetSign(string icon, Color color) => (sign.Text, sign.Color) = (icon, color);

    /// <summary>Little is left of what the number counts.</summary>
    public bool IsUrgent { set => text.Color = value ? Theme.Bad : Theme.Text; }

    /// <summary>The number turns red and pulses once.</summary>
    public void Warn()
    {
        IsUrgent = true;
        text.Pulse(1.25f);
    }

    /// <summary>What it counts has changed: for a moment it stands out in a colour of its own.</summary>
    public void NotifyChange(Color color)
    {
        text.Pulse(1.5f);
        Tween.Run(0.5f, passed => text.Color = Color.Lerp(color, Theme.Text, passed), text);
    }

    /// <summary>It is hidden until there is something to show.</summary>
    /// <param name="caption">The key of what it counts, where the sign alone does not tell.</param>
    internal static TextPanelTMP Make(string name, string icon, string? caption = null)
    {
        var made = Row(10, new Edges(18, 6, 22, 6), name: name).On(HudLook.NumberGlass, Theme.CardRadius).Hidden().Object.Add<TextPanelTMP>();
        made.Object.Get<Image>()!.Lean = Theme.Lean;
        return made.Holds(made.sign = Sign(icon, Theme.Normal, Theme.Muted), caption is null ? null : Text(size: Theme.Small, color: Theme.Muted).Says(caption),
            made.text = Title("", caption is null ? 46 : Theme.Caption, Theme.Text, Align.Middle));
    }
}
