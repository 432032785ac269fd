using Orvo.Engine.Ui;
using Orvo.Game.Data;

namespace Orvo.Game.Match.Hud;

/// <summary>What the pieces of the match's screen have in common.</summary>
internal static class HudLook
{
    /// <summary>Lets the road shine through, and still carries white letters over a bright sky.</summary>
    public static readonly Color Glass = Theme.Ink.WithAlpha(0.55f);

    /// <summary>Lies below numbers. It is darker, so that even coloured ones can be read at a glance in front of lit boards and full stands.</summary>
    public static readonly Color NumberGlass = Theme.Ink.WithAlpha(0.8f);

    private static readonly Color Bronze = Color.Hex("#C98B5E");

    public static Color ColorOf(Medal medal) => medal switch
    {
        Medal.Gold => Theme.Gold,
        Medal.Silver => Theme.Silver,
        Medal.Bronze => Bronze,
        _ => Theme.Muted,
    };

    /// <summary>Prepares a label for a number that changes before the player's eyes: all digits are equally wide.</summary>
    public static void Digits(Label label) => (label.Font, label.FixedDigits, label.Upright) = (Font.Title, true, Align.Middle);
}
