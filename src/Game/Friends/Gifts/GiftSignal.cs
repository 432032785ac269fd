using Orvo.Engine.Ui;
using Orvo.Game.Society;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Friends.Gifts;

/// <summary>How many presents wait, to be unpacked or to be given. It hangs on a button that leads to them, and is hidden when there are none.</summary>
internal sealed class GiftSignal : Component
{
    private Badge counter = null!;

    public static GiftSignal Make()
    {
        var made = New<GiftSignal>("Gifts waiting").Fill();
        return made.Holds(made.counter = Badge(0));
    }

    protected override void OnWake() => GiftManager.Changed.RefreshWhileShown(this, Count);

    private void Count() => counter.Count = GiftManager.Now.NewGiftsCount + GiftManager.Now.LostGifts.Count();
}
