using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Clans.Joining;
using Orvo.Game.Garage;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using R3;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Contests;

/// <summary>Clans to challenge. The screen closes as soon as a contest begins.</summary>
[OnScreens(ScreenId.VersusSearch)]
public sealed class FindOpponentScreen : FindClanScreen
{
    private IDisposable? following;

    protected override bool IsToJoin => false;

    protected override int PageSize => 15;

    protected override void OnWake()
    {
        base.OnWake();
        following = SocialServices.Now.Versus.IsVersusActive.Subscribe(static isActive =>
        {
            if (isActive) UiController.instance?.Close(ScreenId.VersusSearch);
        });
    }

    protected override void OnDestroyed() => following?.Dispose();

    protected override ClanRow MakeRow() => ClanRow.Make(static clan => AboutClan.Open(clan.Id), ChallengeButton.Make);

    protected override void Show(ClanRow row, Clan clan)
    {
        row.Show(clan);
        row.Object.GetInChildren<ChallengeButton>(hidden: true)[0].Refresh();
    }

    /// <summary>Challenges the clan of its row, once.</summary>
    private sealed class ChallengeButton : LiveView
    {
        private ClanRow row = null!;
        private Button button = null!;

        public static Component Make(ClanRow row)
        {
            var button = Button(" ", () => SocialServices.Now.Versus.InviteToVersus(row.Clan.Id).Told(), "Challenge").Width(270);
            return button.Object.Add<ChallengeButton>(made => (made.row, made.button) = (row, button));
        }

        protected override void OnWake() => Follow(SocialServices.Now.Clan.UserClan
            .Select(static clan => clan?.SendingVersusInvites.ObserveCountChanged() ?? Observable.Empty<int>()).Switch());

        protected override void Draw()
        {
            var isChallenged = SocialServices.Now.Clan.UserClan.CurrentValue?.SendingVersusInvites.Any(invite => invite.ReceiverId == row.Clan.Id) == true;
            button.Usable = !isChallenged;
            button.Label!.Text = ClanLabels.Say(isChallenged ? "versusAsked" : "versusChallenge");
        }
    }
}
