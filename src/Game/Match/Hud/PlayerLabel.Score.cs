using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

// What a row tells of its player beside his place.
public sealed partial class PlayerLabel
{
    private int? shownPoints;
    private Label? talking;

    public void SetDriftPoints(int points)
    {
        if (shownPoints == points) return;
        shownPoints = points;
        ShowValue(RollingNumber.Grouped(points));
    }

    /// <summary>Marks the row of a player who speaks, and answers whether he does.</summary>
    public bool ShowVoice(RoomPlayer owner)
    {
        var (speaks, isMuted) = (false, false);
        Current<IMatchVoices>.It?.TryGet(owner, out speaks, out isMuted);
        if (speaks && talking is null) value0.Transform.Parent!.Object.Get<Flow>()!.Holds(talking = Sign("", Theme.Normal));
        talking?.Object.Active = speaks;
        if (speaks) talking!.Text = isMuted ? Icon.Mute : Icon.Sound;
        return speaks;
    }
}
