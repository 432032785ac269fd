using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Progression;
using Orvo.Game.Society;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Friends.Gifts;

/// <summary>What can be given to a friend. Things that he already has are shown, but not sold.</summary>
internal sealed class GiftSelectionPanel : Component
{
    private const float Width = 1680, Height = 640, Gap = 18;
    private const int Columns = 5;

    private static readonly (GiftFilterType Type, string Text)[] Filters =
    [
        (GiftFilterType.Gold, "currencyGL"), (GiftFilterType.Silver, "currencySL"), (GiftFilterType.BattlePass, "screenRacePass"), (GiftFilterType.Other, "otherGifts"),
    ];

    private GiftController controller = null!;
    private Action close = null!;
    private string playerId = "", playerName = "";
    private FriendGiftData friend = new();
    private ToggleGroup tabs = null!;
    private ServerPage page = null!;
    private Flow shelf = null!;

    public static void Open(GiftController controller, string playerId, string playerName)
    {
        var heading = LocalizationService.Instance.GetTextWithArgument("selectGift", "<nick>", RichText.Escape(playerName));
        Overlay.Open("selectGift", Width, close =>
        {
            var made = New<GiftSelectionPanel>("Gifts").Size(Width - 80, Height);
            (made.controller, made.close, made.playerId, made.playerName) = (controller, close, playerId, playerName);
            made.shelf = Grid(Columns, (Width - 104 - (Columns - 1) * Gap) / Columns, GiftItem.Height, Gap, name: "Shelf");
            return
            [
                made.tabs = Tabs([.. Filters.Select(static filter => StatTexts.Say(filter.Text))]),
                made.Holds(made.page = ServerPage.Make(Scroll(made.shelf), made.Load).Fill()),
                // Test purchases cost nothing, and the player should know that before he looks at prices.
                Text(size: Theme.Small, color: Theme.Muted).Says("noMoneyTaken"),
            ];
        }, heading);
    }

    protected override void OnWake()
    {
        tabs.Changed.Add(this, ApplyFilter);
        page.Load();
    }

    private async Task<bool> Load()
    {
        if (await ServerApi.Gift.GetFriendsData(playerId) is not { Success: true, Data: var status }) return false;
        if (IsDestroyed) return true;
        friend = status;
        ApplyFilter();
        return true;
    }

    private void ApplyFilter()
    {
        shelf.Object.DestroyChildren();
        shelf.Holds([.. OrvoSettings.Instance.giftStoreData
            .Where(gift => gift.filterType.Contains(Filters[tabs.Value].Type) && (EventService.IsEventActive || !gift.allowOnlyForEvent))
            .Select(gift => GiftItem.Make(gift, GiftManager.GetObjection(gift.giftId, friend), playerName, () => Choose(gift.giftId)))]);
    }

    private async Task Choose(string giftId)
    {
        if (await controller.BuyGift(playerId, playerName, giftId)) close();
    }
}
