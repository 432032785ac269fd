using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Garage;
using Orvo.Game.Progression;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using R3;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans;

/// <summary>
/// On the garage's first screen: the player's clan, or the way to one. Its badge counts what waits for the player's answer. Below it stands how long
/// the clan's mechanic still works.
/// </summary>
[OnScreens(ScreenId.Main)]
public sealed class ClanButton : LiveView
{
    private readonly ClanEmblem emblem = ClanEmblem.Make(72);
    private readonly Component noClan = Sign(Icon.Shield, Theme.Title, Theme.Muted);
    private readonly Label name = Text(name: "Clan name").Typed(), about = Text(size: Theme.Small, color: Theme.Muted).Typed();
    private readonly Badge waiting = Badge(0);

    private static SocialServices Services => SocialServices.Now;

    protected override void OnWake()
    {
        var button = CardButton(Open, "Clan", padding: 0).Size(MainScreen.DoorsWidth, 92).Pin(Place.TopLeft, 0, -476);
        var back = button.Object.Get<Image>()!;
        (back.Color, back.Edge, back.Border) = (Theme.Panel, Theme.GlassEdge, 1.5f);
        this.Holds(button.Holds(
            Row(16, (16, 0), name: "Clan").Fill().Holds(Row(0, along: Align.Middle).Size(72, 72).Holds(emblem, noClan), Column(2, along: Align.Middle).Grow().Holds(name, about)),
            waiting),
            MechanicPanel.Make(MainScreen.DoorsWidth, 64).Pin(Place.TopLeft, 0, -580));
        Object.Add<ClanMembership>();
        LocalizationService.Instance.OnChangeLocalization.Add(this, Refresh);
        Follow(Services.Clan.UserClan.Select(static clan => clan is null ? Observable.Return(Unit.Default)
            : Observable.Merge(clan.Changed, clan.RequestToJoin.ObserveCountChanged().AsUnitObservable(),
                clan.ReceivedVersusInvites.ObserveCountChanged().AsUnitObservable())).Switch());
        // With another role the player may no longer accept requests, and then they are not counted for him.
        Follow(Services.Clan.UserClanMember.Select(static own => own?.Role.AsUnitObservable() ?? Observable.Empty<Unit>()).Switch());
        Follow(Services.Profile.UserProfile.Select(static own => own is null ? Observable.Empty<int>() : own.ReceivedInviteToClanList.ObserveCountChanged()).Switch());
    }

    protected override void Draw()
    {
        var clan = Services.Clan.UserClan.CurrentValue;
        (emblem.Object.Active, noClan.Object.Active) = (clan is not null, clan is null);
        if (clan is not null) emblem.Show(clan);
        name.Text = clan?.Name.Value.DisplayName ?? ClanLabels.Say("withoutClan");
        about.Text = clan is null ? ClanLabels.Say("clanFindOne")
            : $"{ClanViewConfig.GetTagFormatted(clan.Name.Value.Tag)}  {ClanLabels.Say("lvlShort")} {clan.Level.Value}";
        waiting.Count = clan is null ? Services.Profile.UserProfile.CurrentValue?.ReceivedInviteToClanList.Count ?? 0
            : CountIfAllowed(RolePermission.AcceptingJoinRequest, clan.RequestToJoin) + CountIfAllowed(RolePermission.HandleVersus, clan.ReceivedVersusInvites);

        static int CountIfAllowed(RolePermission permission, ReactiveCollection<Invite> invites) => Services.Clan.HasLocalPermission(permission) ? invites.Count : 0;
    }

    private static void Open() =>
        UiController.instance?.SwitchScreen(Services.Clan.IsUserInClan.CurrentValue ? ScreenId.Clan : ScreenId.ClanWelcome);
}
