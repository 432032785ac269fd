/*
 * Builds a row with a button for each page in the settings' socialPages, and pays silver once for
 * opening it. Make creates the row and fills channels, which UpdateUI walks to show either the
 * award or the tick beside each name. A click runs CheckSubscription, which opens the page, has
 * the server record it, then adds the silver and refreshes the row.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shop;

/// <summary>The game's pages on other networks. Opening each of them brings silver, once. Networks without a page in the settings are not shown.</summary>
internal sealed class SubscriptionsManager : Component
{
    private readonly List<(string Id, Label Award, Label Done)> channels = [];

    public static Component? Make()
    {
        var pages = OrvoSettings.Instance.socialPages;
        if (pages.Count == 0) return null;
        var row = Row(14, name: "Channels");
        var made = row.Object.Add<SubscriptionsManager>();
        row.Holds(Text(color: Theme.Muted).Says("followUs"));
        foreach (var id in pages.Keys)
        {
            var (award, done) = (Text($"+{NumberFormatter.NiceNumber(OrvoSettings.Instance.awardForSubscription)} <sprite=SL>", Theme.Small), Sign(Icon.Check, color: Theme.Good));
            made.channels.Add((id, award, done));
            row.Holds(CardButton(() => made.CheckSubscription(id), id, padding: (20, 8)).Holds(Row(10).Holds(Text(id), award, done)));
        }
        return row;
    }

    protected override void OnWake() => Identity.Loaded.RefreshWhileShown(this, UpdateUI);

    private void UpdateUI()
    {
        foreach (var (id, award, done) in channels)
        {
            done.Object.Active = Bonuses.Now.Subscriptions.GetValueOrDefault(id);
            award.Object.Active = !done.Object.Active;
        }
    }

    private async Task CheckSubscription(string id)
    {
        App.OpenPage(OrvoSettings.Instance.socialPages[id]);
        // Held across the request, so that the mark below goes to the bonuses of whoever clicked.
        var bonuses = Bonuses.Now;
        // A page already rewarded still opens, but ends here. After a failed request nothing is
        // marked, so a later click can try again.
        if (bonuses.Subscriptions.GetValueOrDefault(id) || !await ServerApi.User.SetSubscriptions(id).Told()) return;
        bonuses.Subscriptions[id] = true;
        // Another player may have signed in meanwhile: the silver is not his.
        if (bonuses != Bonuses.Now) return;
        PlayfabController.AddUserCurrency(silverPoints: OrvoSettings.Instance.awardForSubscription);
        AnimationManager.instance?.ShowPopUpMessage(LocalizationService.Instance.GetTextByKey("awardClaimed"));
        // The row may be destroyed during the request; the silver is added all the same.
        if (!IsDestroyed) UpdateUI();
    }
}
