using Orvo.Contract.Social;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online.Rooms;

namespace Orvo.Game.Society.Clans;

/// <summary>Points that the player has brought his clan in a contest, as <see cref="MessageBroker"/> announces them.</summary>
/// <param name="When">By the clock of this computer.</param>
public sealed record VersusPointsReceived(ClanVersusTask Source, int Amount, DateTime When);

/// <summary>What driving brings the player's clan: points for its season by his place, and points for the contest that it is in.</summary>
public sealed class ClanActivitiesService : PlayerState<ClanActivitiesService>
{
    private const int HistoryLength = 3;

    private readonly Queue<VersusPointsReceived> history = [];
    private ClanScoreAdder? adder;

    /// <summary>The last awards of contests, the oldest first. Nothing in the game reads them: it shows each as it is announced.</summary>
    public IReadOnlyCollection<VersusPointsReceived> History => history;

    private static SocialServices Services => SocialServices.Now;
    private static Versus? Contest => Services.Versus.CurrentVersus.CurrentValue;
    private static string? OwnClan => Services.Clan.UserClan.CurrentValue?.Id;

    /// <summary>Brings the player's clan points for each player of another clan who finished behind him.</summary>
    /// <param name="placeOf">A player's place, from 0; <see cref="int.MaxValue"/> for a player without one.</param>
    /// <param name="isGameMode">True for a match, false for a task that several play in free roam.</param>
    /// <returns>What the clan was given; that may be less than the place is worth, when a day's or an hour's points are used up.</returns>
    public async Task<Result<int>> TryAddScoreByPlace(IReadOnlyList<RoomPlayer> players, Func<RoomPlayer, int> placeOf, bool isGameMode)
    {
        var score = ClanActivitiesConfig.Instance.GetScoreByOverTookOtherClans(CountOvertaken(players, placeOf), isGameMode);
        return score > 0 ? await Services.Season.AddPoints(score) : 0;
    }

    /// <summary>Adds points to the running contest. Points for another task are dropped, and so are those above the day's limit.</summary>
    public bool TryAddVersusPoints(ClanVersusTask task, int points)
    {
        if (points <= 0 || Contest is not { } contest || contest.Task != task) return false;
        if (adder?.Contest != contest) adder = new ClanScoreAdder(Services, contest);
        if (adder.IsDayFull) return false;
        adder.Add(points);
        var award = new VersusPointsReceived(task, points, DateTime.Now);
        history.Enqueue(award);
        if (history.Count > HistoryLength) history.Dequeue();
        MessageBroker.Default.Publish(award);
        return true;
    }

    /// <summary>Sends the contest's points that the server does not have yet, before the game closes.</summary>
    public Task SendLast() => adder?.SendLast() ?? Task.CompletedTask;

    /// <summary>The player has earned a medal in free roam.</summary>
    public void AddMedal(Medal medal)
    {
        TryAddVersusPoints(ClanVersusTask.AnyMedal, 1);
        TryAddVersusPoints(medal switch
        {
            Medal.Gold => ClanVersusTask.OnlyGoldMedal,
            Medal.Silver => ClanVersusTask.OnlySilverMedal,
            _ => ClanVersusTask.OnlyBronzeMedal,
        }, 1);
    }

    /// <summary>What has to be reached for a point; null unless the clan is in a contest about this task.</summary>
    public int? TargetOf(ClanVersusTask task) =>
        Contest?.Task == task && Services.Versus.Config.TryGetTaskConfig(task, out var config) ? config.Target : null;

    /// <summary>The player's own points; null unless the clan is in a contest about this task.</summary>
    public int? PointsIn(ClanVersusTask task) =>
        Contest is { } contest && contest.Task == task ? contest.GetParticipant(Identity.Now.Id)?.Points.Value ?? 0 : null;

    /// <summary>Whether that player's clan is the opponent in the running contest.</summary>
    public bool IsActiveVersusEnemy(RoomPlayer player) =>
        Contest is { } contest && player.GetClanId() is { } clan && clan != OwnClan && contest.Participants.Any(side => side.Id == clan);

    /// <summary>Whether somebody is in another clan than the player of this game: finishing before him then brings points.</summary>
    public static bool IsOfOtherClan(RoomPlayer player) => OwnClan is { } own && player.GetClanId() is { } clan && clan != own;

    private static int CountOvertaken(IReadOnlyList<RoomPlayer> players, Func<RoomPlayer, int> placeOf)
    {
        if (players.FirstOrDefault(static player => player.IsLocal) is not { } local) return 0;
        var place = placeOf(local);
        return players.Count(player => placeOf(player) is < int.MaxValue and var other && other > place && IsOfOtherClan(player));
    }
}
