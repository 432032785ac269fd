using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Clans;
using Orvo.Game.Data;
using Orvo.Game.Match.Lobby.Screens;
using Orvo.Game.Progression.Careers;
using Orvo.Game.Society;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;

namespace Orvo.Game.Friends;

/// <summary>Who a player is: his career, his clan, what he has done, and whether he is a friend. The player's own page also shows how popular he is.</summary>
public sealed partial class ProfilePage : Component
{
    private string id = "", playerName = "";
    private Profile? shown;
    /// <summary>The values of <see cref="Now"/> that the page shows.</summary>
    private (string? Name, bool InMiles, string? ClanId) written;
    /// <summary>When the likes are written anew.</summary>
    private double likesDueAt;

    /// <summary>What may change while the page is open: the player's own name and units, in the settings, and the clan of the player whom it shows.</summary>
    private (string? Name, bool InMiles, string? ClanId) Now => (Identity.Now.DisplayName, GameRun.ImperialUnits, shown?.ClanId.CurrentValue);

    /// <summary>What the page tells is fetched anew each time.</summary>
    public void Show(string playerId)
    {
        if (id != playerId) shown = null;
        id = playerId;
        written = Now;
        page.Load();
    }

    protected override void OnWake()
    {
        Object.Add<PlayerWatch>(watch => watch.Refresh = ShowWhereabouts);
        Object.Add<OutsideWatch>(watch => watch.Look = () =>
            shown is { IsLocal: false } ? SocialServices.Now.Profile.LoadProfile(shown.Id, ProfileConstraints.Default) : Task.CompletedTask);
    }

    protected override void OnFrame()
    {
        if (written != Now && id.Length > 0) Show(id);
        if (popularity.Object.Active && Clock.RealTime >= likesDueAt) ShowLikes();
    }

    private async Task<bool> Load()
    {
        var (asked, services) = (id, SocialServices.Now);
        var answer = await services.Profile.LoadProfile(asked, ProfileConstraints.Default);
        if (answer.IsFailure || answer.Value is not { } profile || PlayfabController.instance is not { } backend) return false;
        if (await backend.FriendPlayerStatistics(asked) is not { } statistics) return false;
        Clan? playersClan = null;
        if (profile.ClanId.CurrentValue is { Length: > 0 } clanId)
        {
            // A clan that is known only from a list lacks its members and its rank.
            playersClan = (await services.Clan.LoadClan(clanId, ClanConstraints.ForAboutScreen)).Value;
            if (playersClan is null && !services.Clan.TryGetClan(clanId, out playersClan)) return false;
        }
        if (profile.IsLocal) await LikeBank.Now.Load();
        if (IsDestroyed || asked != id) return true;
        Fill(profile, playersClan);
        Fill(statistics);
        if (profile.IsLocal) FillPopularity();
        return true;
    }

    private void Fill(Profile profile, Clan? playersClan)
    {
        (shown, written.ClanId) = (profile, profile.ClanId.CurrentValue);
        // A player in the same room has told the room his newest experience.
        var inRoom = RoomClient.Current.Room?.Find(profile.Id)?.GetPropertyOfType<int>("careerExperience") ?? 0;
        var standing = profile.IsLocal ? CareerManager.Now : CareerManager.CalculateLevel(Math.Max(profile.CareerExperience.CurrentValue, inRoom));
        medal.SetRankSprite(CareerManager.GetMedalSprite(standing.Medal), standing.Level);
        playerName = profile.Called;
        nickname.Text = ClanViewConfig.GetNameWithRole(playerName, playersClan?.GetMember(profile.Id)?.Role.Value ?? default);
        tag.Text = playersClan is null ? "" : ClanViewConfig.GetTagFormatted(playersClan.Name.Value.Tag);
        tag.Object.Active = playersClan is not null;
        level.Text = $"{StatTexts.Say("careerLv")} {standing.Level}";
        experience.Text = standing.Level >= ICareer.LastLevel ? NumberFormatter.NiceNumber(standing.Total)
            : $"{NumberFormatter.NiceNumber(standing.Experience)} / {NumberFormatter.NiceNumber(standing.Price)}";
        career.Value = standing.Progress;
        level.Color = (profile.IsLocal ? Passes.Now.Career?.premium : profile.IsPremiumCareer.CurrentValue) == true ? Theme.Gold : Theme.Text;
        rewards.Count = profile.IsLocal ? CareerManager.CalculateAvailableRewardsCount() : 0;
        clan.Show(profile, playersClan);
        popularity.Object.Active = profile.IsLocal;
        friendship.Object.Active = whereabouts.Object.Active = !profile.IsLocal;
        ShowWhereabouts();
        tabs.Object.Active = profile.IsLocal;
        tabs.Value = 0;
        ShowFriendship();
    }

    private void Fill(Dictionary<StatKey, int> statistics)
    {
        foreach (var (key, label) in values) label.Text = StatTexts.Of(key, statistics.GetValueOrDefault(key));
    }

    private void FillPopularity()
    {
        var (levels, bank) = (Social.Now.Popularity, LikeBank.Now);
        if (levels is not [var now, ..] || !int.TryParse(now.id, out var number)) return;
        var next = levels.ElementAtOrDefault(1);
        popularityLevel.Text = $"{StatTexts.Say("popularityLv")} {number + 1}";
        // On the highest level the bar is full.
        popularityProgress.Value = next is null ? 1 : Math.Clamp((now.progress ?? 0) / (float)Math.Max(1, now.levelPrice), 0, 1);
        popularityPoints.Text = next is null ? NumberFormatter.NiceNumber(now.progress ?? 0)
            : $"{NumberFormatter.NiceNumber(now.progress ?? 0)} / {NumberFormatter.NiceNumber(now.levelPrice)}";
        ShowLikes();
        likesASecond.Text = string.Format(StatTexts.Say("likesASecond"), (int)bank.Speed);
        bonus.Object.Active = next is not null;
        if (next is null) return;
        // Likes a second, as LikeBank.Speed tells them for the present level.
        nextPopularity.Text = string.Format(StatTexts.Say("nextPopularity"), next.bankCapacity, (int)(10 * next.interval));
        // The emoji that the next level brings; 0 for none.
        var prize = now.allEmojis?.ElementAtOrDefault(number + 1) ?? 0;
        emoji.Object.Active = prize > 0;
        if (prize > 0) emoji.Sprite = Assets.Load<Sprite>($"Emoji/emoji{prize}");
    }

    private void ShowLikes()
    {
        var bank = LikeBank.Now;
        likesDueAt = Clock.RealTime + 1;
        likes.Text = bank.Left > 0 || bank.UntilRefill == TimeSpan.Zero ? $"{StatTexts.Say("bank")} {bank.Left} / {bank.Capacity}"
            : $"{StatTexts.Say("bankEmpty")} {bank.UntilRefill.ToTimerText(useOnlyHour: false)}";
    }

    private void ShowWhereabouts()
    {
        if (id.Length > 0) (whereabouts.Text, whereabouts.Color, _) = Whereabouts.Of(id);
    }

    private void ShowFriendship()
    {
        var isFriend = Friendships.Has(id);
        (add.Object.Active, remove.Object.Active) = (!isFriend, isFriend);
    }

    private async Task AddFriend()
    {
        if (await Friendships.Add(id, playerName)) ShowFriendship();
    }

    private async Task RemoveFriend()
    {
        if (await Friendships.Remove(this, id, playerName)) ShowFriendship();
    }
}
