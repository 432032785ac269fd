using Orvo.Engine.Ui;
using Orvo.Game.Data;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage;

/// <summary>
/// Makes the star on the door to VIP time golden while that time runs. A player who has had some reads his level in the star, and how far the next
/// one is.
/// </summary>
internal sealed class VipMark : Component
{
    private Label star = null!, level = null!;
    private Progress next = null!;

    protected override void OnWake()
    {
        star = Object.FirstInChildren<Label>(hidden: true)!;
        star.Holds(level = Title(size: 20, color: Theme.Ink, align: Align.Middle, name: "VIP level").Fill(0, 4, 3, 0));
        this.Holds(next = Progress(0, Theme.Gold, 8).AtLeast(0).Width(84).Pin(Place.Bottom, 0, 8));
        Passes.VipChanged.RefreshWhileShown(this, Show);
    }

    private void Show()
    {
        var vip = Passes.Now.Vip;
        var reached = vip is { totalExperience: > 0 } ? vip.GetVIPLevel() : null;
        star.Color = Passes.Now.RunningVip is null ? Theme.Text : Theme.Gold;
        level.Object.Active = next.Object.Active = reached is not null;
        if (reached is null) return;
        level.Text = $"{reached.id + 1}";
        next.Value = vip!.GetVIPProgress();
    }
}
