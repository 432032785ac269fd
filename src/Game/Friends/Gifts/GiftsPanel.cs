using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Garage;
using Orvo.Game.Society;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Friends.Gifts;

/// <summary>All presents between the player and his friends, the latest first: to unpack, to give, and to remember.</summary>
[OnScreens(ScreenId.Gifts)]
public sealed class GiftsPanel : Component, IScreenPart
{
    private Engine.Ui.ListView<GiftMessage> rows = null!;
    private ServerPage page = null!;
    private Component noGifts = null!;

    private static List<GiftData> Gifts => GiftManager.Now.PlayerGiftData;

    public void Open(ScreenVisit visit) => page.Load();

    protected override void OnWake()
    {
        this.Holds(page = ServerPage.Make(Area(name: "Gifts").Holds(
            (rows = List(GiftMessage.Make, static (row, place) => row.Show(Gifts[place]), rowHeight: GiftMessage.Height, name: "Gifts")).View.Fill(),
            noGifts = Column(16, 48, across: Align.Middle, name: "No gifts").OnPanel().Pin(Place.Middle).Hidden().Holds(
                Sign(Icon.Gift, Theme.Big, Theme.Muted),
                Text(color: Theme.Muted, align: Align.Middle).Says("noGifts").Wrapped().Width(900))), static () => GiftManager.Now.GetData()).Fill());
        Object.Add<ScreenGround>();
        GiftManager.Changed.RefreshWhileShown(this, ShowGiftHistory);
    }

    private void ShowGiftHistory()
    {
        noGifts.Object.Active = Gifts.Count == 0;
        rows.Count = Gifts.Count;
    }
}
