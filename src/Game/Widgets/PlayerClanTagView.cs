using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Widgets;

/// <summary>The short name of a player's clan beside his own.</summary>
public sealed class PlayerClanTagView : Component
{
    private Label text = null!;

    /// <summary>How the tag is written, with "{0}" in its place. An empty format leaves the tag as it is.</summary>
    public string Format { get; set; } = "[{0}]";

    public static PlayerClanTagView Make(float size)
    {
        var view = Row(0, name: "ClanTag").Object.Add<PlayerClanTagView>();
        return view.Holds(view.text = Title("", size, Theme.Gold).With(static label => label.Plain = true));
    }

    public void SetActive(bool isActive) => Object.Active = isActive;

    public void SetTagText(string tag, bool withFormat = true) => text.Text = withFormat && Format.Length > 0 ? Format.Replace("{0}", tag) : tag;
}
