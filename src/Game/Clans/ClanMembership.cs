using Orvo.Game.Base;
using Orvo.Game.Clans.Founding;
using Orvo.Game.Garage;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets.Sounds;
using R3;

namespace Orvo.Game.Clans;

/// <summary>Leads a player who looks at clans into the one that he joins, and out of one that he has lost. On other screens a message tells him.</summary>
internal sealed class ClanMembership : Component
{
    private IDisposable? following, loss;
    /// <summary>The id of the clan that the player knows to be his. If it could be loaded only after the garage had opened, it is no news to him.</summary>
    private string? known;

    private static Clan? Own => SocialServices.Now.Clan.UserClan.CurrentValue;

    protected override void OnWake()
    {
        known = SocialServices.Now.Profile.UserProfile.CurrentValue?.ClanId.Value;
        following = SocialServices.Now.Clan.IsUserInClan.Skip(1).Subscribe(Lead);
        loss = ClanNotice.Follow(SocialServices.Now.Clan.LostClan, this, TellLoss);
        Probes.Add("clan.members", static () => Own?.Members.Count ?? 0);
        Probes.Add("clan.level", static () => Own?.Level.Value ?? 0);
        Probes.Add("clan.balance", static () => Own?.Balance.Value ?? 0);
    }

    protected override void OnDestroyed()
    {
        following?.Dispose();
        loss?.Dispose();
    }

    private static void TellLoss()
    {
        if (SocialServices.Now.Clan.LostClan is not { Value: { } name } lost) return;
        lost.Value = null;
        ClanNotice.Show(NotificationType.ClanLost, name);
    }

    private void Lead(bool isIn)
    {
        var isKnown = isIn && known == Own!.Id;
        known = Own?.Id;
        if (isKnown) return;
        if (isIn) ClanFormBuilder.Clear();
        var sounds = ClanViewConfig.Instance.Sounds;
        SoundManager.instance?.PlayClip(isIn ? sounds.Enter : sounds.Leave);
        if (UiController.instance is not { } screens) return;
        if (IsOfClans(screens.currentScreenID))
        {
            screens.SwitchScreen(ScreenId.Main);
            if (isIn) screens.SwitchScreen(ScreenId.ClanHome);
            return;
        }
        // A player who waits in a room or paints his car goes on with it. Only clan screens that are still open below his own are closed.
        for (var page = ScreenId.ClanVisuals; page <= ScreenId.ClanHome; page++)
            if (IsOfClans(page)) screens.Close(page);
        if (isIn) ClanNotice.Show(NotificationType.ClanJoined, Own!.Name.Value.DisplayName);
    }

    // A player's profile has a number among those of the clans, and is open to everybody.
    private static bool IsOfClans(int screen) => screen is >= ScreenId.ClanVisuals and <= ScreenId.ClanHome and not ScreenId.Profile;
}
