using Orvo.Engine.Ui;

namespace Orvo.Game.Match.Hud;

/// <summary>What the pieces of the match's screen have in common.</summary>
internal static class HudLook
{
    /// <summary>Lets the road shine through, and still carries white letters over a bright sky.</summary>
    public static readonly Color Glass = Theme.Ink.WithAlpha(0.55f);

    /// <summary>Gold, silver, bronze.</summary>
    public static readonly Color[] Medals = [Theme.Gold, Theme.Silver, Color.Hex("#C98B5E")];

    /// <summary>A number that changes while one looks at it.</summary>
    public static void Digits(Label label) => (label.Font, label.FixedDigits, label.Upright) = (Font.Title, true, Align.Middle);
}
