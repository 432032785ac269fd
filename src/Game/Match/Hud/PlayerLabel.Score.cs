using Orvo.Engine.Ui;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

// The player's points, and a sign while he speaks.
public sealed partial class PlayerLabel
{
    private int? shownPoints;
    private Label? talking;

    /// <summary>Shows the points of whatever is played, not only those for drifting.</summary>
    public void SetDriftPoints(int points)
    {
        if (shownPoints == points) return;
        shownPoints = points;
        ShowValue(RollingNumber.Grouped(points));
    }

    /// <summary>Marks the row of a player who speaks, and returns whether he does.</summary>
    public bool ShowVoice(RoomPlayer owner)
    {
        var voice = GameManager.Instance?.VoiceOf(owner);
        var speaks = voice is { SpeechDetected: true };
        if (speaks && talking is null) Parts.Holds(talking = Sign("", Theme.Normal, owner.IsLocal ? Theme.Text : Theme.Accent));
        talking?.Object.Active = speaks;
        if (speaks) talking!.Text = voice!.IsMuted ? Icon.Mute : Icon.Sound;
        return speaks;
    }
}
