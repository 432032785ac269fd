using Orvo.Engine.Ui;

namespace Orvo.Game.Widgets;

/// <summary>A value with words around it: "x12".</summary>
/// <param name="format">{0} stands for the value; without a format it stands alone.</param>
public class FormatValueView(Label text, string? format = null)
{
    public void Update(string value) => text.Text = string.IsNullOrEmpty(format) ? value : string.Format(format, value);
    public void SetTextActive(bool active) => text.Object.Active = active;
}
