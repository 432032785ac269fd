using Orvo.Engine.Ui;
using Orvo.Game.Clans;
using Orvo.Game.Garage;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using R3;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Friends;

/// <summary>Above the garage's first screen: the player's name, the mark of his role and the tag of his clan, always as they are now.</summary>
[OnScreens(Base.ScreenId.Main)]
public sealed class OwnHeading : LiveView
{
    private readonly Label role = Title("", Theme.Caption, name: "Role mark").WithClanSigns();
    private readonly PlayerClanTagView tag = PlayerClanTagView.Make(Theme.Caption);

    private static SocialServices Services => SocialServices.Now;

    protected override void OnWake()
    {
        UiController.instance!.Player.Holds(role, tag);
        Follow(Services.Profile.UserProfile.Select(static own => own is null ? Observable.Empty<string>() : own.DisplayName).Switch());
        Follow(Services.Clan.UserClan.Select(static clan => clan is null ? Observable.Return(Unit.Default) : clan.Name.AsUnitObservable()).Switch());
        Follow(Services.Clan.UserClanMember.Select(static member => member is null ? Observable.Return(Unit.Default) : member.Role.AsUnitObservable()).Switch());
    }

    protected override void Draw()
    {
        var clan = Services.Clan.UserClan.CurrentValue;
        UiController.instance?.ShowPlayer();
        role.Text = Services.Clan.UserClanMember.CurrentValue is { } own ? ClanViewConfig.GetNameWithRole("", own.Role.Value).Trim() : "";
        role.Object.Active = role.Text.Length > 0;
        tag.SetActive(clan is not null);
        tag.SetTagText(clan?.Name.Value.Tag ?? "", withFormat: clan is not null);
    }

    protected override void OnDestroyed()
    {
        role.Alive()?.Object.Destroy();
        tag.Alive()?.Object.Destroy();
    }
}
