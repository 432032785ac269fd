using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Modes;
using Orvo.Game.Society.Clans;
using Orvo.Game.Tasks.Panels;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;

namespace Orvo.Game.Tasks.Parties;

/// <summary>A task for several: all are put in their places, start at the same moment, and see each other in a list.</summary>
public abstract class PartyHandler : TaskHandler
{
    /// <summary>Seconds in which the message to start reaches everybody.</summary>
    private const float SecondsToCountdown = 1;

    /// <summary>The player's number in the party, from 0, by which he has his starting place.</summary>
    private int own;

    /// <summary>Seconds since the start signal.</summary>
    protected float ElapsedTime { get; private set; }

    protected MembersPanel List { get; private set; } = null!;

    /// <summary>All who started together, including those who have left.</summary>
    protected IReadOnlyList<RoomPlayer> Party { get; private set; } = [];

    protected virtual int SecondsOfCountdown => 3;
    /// <summary>Seconds for which the cars pass through each other, counted from before the countdown.</summary>
    protected virtual int StartIgnoreCollisionTime => 7;

    public override void StartTask(IReadOnlyList<RoomPlayer> partyMembers, double timestamp)
    {
        base.StartTask(partyMembers, timestamp);
        Party = partyMembers;
        own = partyMembers.ToList().FindIndex(static player => player.IsLocal);
        Drift.SetUI(isChallenge: false, isOtherPanel: true);
        List = Put(MembersPanel.Make());
        Hud?.leftList.Holds(List);
        GameManager.Instance!.currentGameMode.LetCarsPass(StartIgnoreCollisionTime);
        (GameManager.Instance.currentGameMode as FreeRoam)?.ShowTheVoiceBar = true;
        Step(Begin(timestamp));
    }

    public override void UpdateTask(float deltaTime)
    {
        base.UpdateTask(deltaTime);
        if (IsTaskActive) ElapsedTime += deltaTime;
    }

    /// <summary>What this player reads before the task begins.</summary>
    protected virtual string Orders => Config.Description;

    protected virtual void Prepare() { }
    protected virtual void Go() { }

    /// <summary>Pays, shows the results for a while, and frees the player.</summary>
    /// <param name="brought">None for a place that pays nothing.</param>
    /// <param name="medal">Decides the headline's colour and the sound.</param>
    /// <param name="placeOf">Each player's place, from 0, by which the clan counts who has beaten whom; without it nobody has.</param>
    protected IEnumerator ShowResults(string headline, RewardTableElement? brought, Medal medal, IReadOnlyList<PartyResult> rows, float seconds,
        Func<RoomPlayer, int>? placeOf = null)
    {
        IsTaskActive = false;
        Manager.Results = string.Join(", ", rows.Select(static row => $"{row.Place} {row.Player.Number} {row.Result}").Order());
        HidePointer();
        EndDriving();
        List.Object.Active = false;
        var panel = Put(PartyFinishPanel.Make(Config.FullName, headline, brought is null ? null : SendRewardToLocalPlayer(brought), medal, rows));
        GameManager.Instance!.currentGameMode.OwesReward = false;
        Hud?.gameUI.Get<Rect>()!.Holds(panel);
        if (placeOf is not null) TellClan(panel, [.. rows.Select(static row => row.Player)], placeOf).ByItself();
        yield return Wait.Seconds(seconds);
        Manager.Complete("");
    }

    protected override void OnDestroyed()
    {
        if (GameManager.Instance?.currentGameMode is { } match)
        {
            match.OwesReward = false;
            match.LetCarsCollide();
        }
        foreach (var member in Members)
            if (!member.IsDestroyed) Games.Toolbox.CarMark.Show(member, null);
        base.OnDestroyed();
    }

    protected override void Forget(LerpCar member)
    {
        base.Forget(member);
        if (!member.IsDestroyed) Games.Toolbox.CarMark.Show(member, null);
    }

    private static async Task TellClan(PartyFinishPanel panel, IReadOnlyList<RoomPlayer> players, Func<RoomPlayer, int> placeOf)
    {
        var brought = await ClanActivitiesService.Now.TryAddScoreByPlace(players, placeOf, isGameMode: false);
        if (!panel.IsDestroyed) panel.AddClanPoints(brought.Value, isLimitReached: brought.Error is { ErrorCode: Contract.Social.ErrorCode.LIMIT });
    }

    private IEnumerator Begin(double timestamp)
    {
        TakePlace(Config.Places.StartOf(own));
        Prepare();
        Manager.TaskSystemUI.TaskNotification.Show(Config.FullName, Orders, OrvoSettings.Instance.TaskNotificationColor);
        yield return Wait.Seconds((float)Math.Clamp(timestamp + SecondsToCountdown - RoomClient.Current.ServerTime, 0, SecondsToCountdown));
        yield return CountDown(SecondsOfCountdown);
        Manager.TaskSystemUI.TaskNotification.Hide();
        LocalCar.Controller.SetIsControllable(true);
        IsTaskActive = true;
        Go();
    }
}

/// <summary>A row of the results.</summary>
/// <param name="Place">From 1; 0 where places do not count.</param>
public sealed record PartyResult(int Place, RoomPlayer Player, string Result);
