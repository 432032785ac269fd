using Orvo.Contract.Social;
using Orvo.Engine.Audio;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using R3;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Seasons;

/// <summary>Tells the player in his garage how far his clan came in a season that is over, until he has taken his reward for it.</summary>
[OnScreens(ScreenId.Main)]
public sealed class SeasonOver : Component
{
    private IDisposable? following;
    private Component? window;

    private static Profile? Own => SocialServices.Now.Profile.UserProfile.CurrentValue;

    // Goes on while this screen is hidden, so that the player is told on other screens of the garage too.
    protected override void OnWake() => following = SocialServices.Now.Profile.UserProfile
        .Select(static own => own?.HasUnclaimedSeasonReward ?? Observable.Return(false)).Switch().Subscribe(Show);

    protected override void OnDestroyed()
    {
        following?.Dispose();
        Close();
    }

    private void Show(bool isWaiting)
    {
        Close();
        if (isWaiting && Own?.LastSeasonResult.Value is { } result) window = Overlay.Open("clanSeasonOver", 900, _ => [Content(result)]);
    }

    private void Close()
    {
        window.Alive()?.Object.Destroy();
        window = null;
    }

    private Component Content(SeasonResultDetail result)
    {
        // Clan points have gone to the clan's bank already.
        var own = result.Reward.Rewards.Where(static reward => !reward.IsClanPoints).ToArray();
        var bank = result.Reward.Rewards.Where(static reward => reward.IsClanPoints).ToArray();
        Button collect = null!;
        return Column(20, across: Align.Middle, name: "Season's end").Holds(
            Text(ClanViewConfig.GetSeasonName(result.SeasonId), color: Theme.Muted, align: Align.Middle),
            RankBadge.Make(220).With(badge => badge.Show(result.Rank)),
            Title(ClanViewConfig.GetRankTitleFormatted(result.Rank), Theme.Title, ClanViewConfig.Instance.GetMainColorRarity(result.Rank.Rarity), Align.Middle, "Rank"),
            Text(color: Theme.Muted, align: Align.Middle).Says(own.Length > 0 ? "seasonOverRewards" : "seasonOverNothing").Wrapped().Width(760),
            Row(16, along: Align.Middle, name: "Rewards").Holds([.. own.Select(static reward => RewardTile.Make(new Reward((RewardKind)reward.Type, reward.Value, reward.Amount), 190, 190))]),
            bank.Length > 0 ? Text($"{ClanLabels.Say("seasonOverBank")} {RankRewards.Write(bank, "   ")}", align: Align.Middle) : null,
            collect = MainButton("", () => Collect(collect, own), "Collect").Says(own.Length > 0 ? "seasonCollect" : "seasonGoOn").Width(460));
    }

    /// <summary>Takes the reward once, however often the player presses. When the server refuses, he reads why and can try again.</summary>
    private async Task Collect(Button collect, SeasonReward[] given)
    {
        collect.Usable = false;
        var answer = await SocialServices.Now.Season.ClaimReward().WithSign();
        if (answer.IsFailure)
        {
            await Task.FromResult(answer).Told();
            if (!collect.IsDestroyed) collect.Usable = true;
        }
        // The window closes by itself, since no reward is waiting any more.
        else if (given.Length > 0)
        {
            Sound.Play(OrvoSettings.Instance.EventViewConfig.claimRewardSfx);
            if (!IsDestroyed) RewardFlight.Start(this, given.Select(static reward => new Reward((RewardKind)reward.Type, reward.Value, reward.Amount)));
        }
    }
}
