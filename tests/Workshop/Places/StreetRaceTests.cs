/*
 * Starts escort and drag race handlers directly on the task manager's object and lets a rival
 * client send true and false reports about them. The rival's car is moved along the task's path in
 * steps, since the tests expect a report to count only after the drive. Results are read from the
 * handler's state or from the text on the screen. Escort prepares the two escort tests, while the
 * race test sets itself up and also has to update its handler.
 */
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Tasks;
using Orvo.Game.Tasks.Parties;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>Tasks of the street that two players drive together.</summary>
public sealed class StreetRaceTests : RoomGame
{
    [Fact]
    public void An_escorted_player_pays_only_when_he_has_arrived_and_no_question_lies_over_the_results()
    {
        using var rival = new Rival(Enter("rival", new RoomClient { Line = PoorLine }));
        var escort = Escort(rival);
        var path = escort.Config.Places.Path;
        // Nothing has been driven yet, so this payment must leave the task active.
        Pay();
        Play(0.5);
        Assert.True(escort.IsTaskActive);
        // Each step is 25 units of path, turned into an index by its share of the length: with
        // length 100 and 40 points, 25 gives index 10 and 75 gives 30. As driven stays below the
        // length, the index stays inside the list.
        for (var driven = 0f; driven < path.length; driven += 25)
        {
            rival.MoveCar(path.curvePoints[(int)(driven / path.length * path.curvePoints.Count)]);
            Play(0.4);
        }
        // The question has to be open before the payment arrives, or the test would not show that
        // the end of the task closes it.
        AskToLeave();
        Pay();
        Until(() => !escort.IsTaskActive);
        Until(static () => !Eyes.See(Question));

        void Pay() => rival.SayOf(TaskManager.Instance!, To.Others, "RewardPlayer", 1_000_000);
    }

    [Fact]
    public void No_question_stays_open_when_the_escorted_player_ends_the_escort()
    {
        using var rival = new Rival(Enter("rival", new RoomClient()));
        Escort(rival);
        AskToLeave();
        const string Reason = "escort_failReason_canceledByVIP";
        rival.SayOf(TaskManager.Instance!, To.Others, "FailEscort", Reason);
        Until(static () => Eyes.See(LocalizationService.Instance.GetTextByKey(Reason)));
        // There is no waiting here: once the reason can be read, the question must already be
        // gone.
        Assert.False(Eyes.See(Question));
    }

    [Fact]
    public void Nobody_comes_in_without_having_driven_there_or_in_less_time_than_all_have_seen()
    {
        RoomListController.spawnConfig = "Airfield_Drag_00";
        using var rival = new Rival(Enter("rival", new RoomClient { Line = PoorLine }));
        Enter("player", RoomClient.Current);
        Load(GameType.FreeRoam, Maps.Airfield, rival);
        rival.BringCar(new Vector3(0, 0.6f, 20));
        Until(() => rival.Car is { IsInitialized: true } && TaskManager.Instance is not null);
        var (manager, client) = (TaskManager.Instance!, RoomClient.Current);
        var task = StreetTasks.Instance.All.OfType<RaceTaskConfig>().First(static task => task.isDragRacing && task.Name.StartsWith(nameof(Maps.Airfield), StringComparison.Ordinal));
        var (race, path) = ((RaceHandler)task.AddHandler(manager.Object), task.Places.Path);
        race.Init(task, manager);
        race.StartTask([client.LocalPlayer, rival.Car!.Owner!], client.ServerTime);
        Until(() => race.IsTaskActive);
        // Taken from the rival's clock once the race is active, so that the last claim below
        // equals the time that has really passed.
        var began = rival.Client.ServerTime;

        // The rival has not moved along the path yet, so no time can be believed.
        Assert.False(IsBelieved(3.5f));
        for (var driven = 0f; driven < path.length; driven += 25)
        {
            rival.MoveCar(path.curvePoints[(int)(driven / path.length * path.curvePoints.Count)]);
            Drive(0.5f);
        }
        // The path is driven by now, but at half a second for every 25 units, which makes 1.2
        // seconds too short.
        Assert.False(IsBelieved(1.2f));
        // The honest time also contains the 1.5 seconds that each of the two refused claims took.
        Assert.True(IsBelieved((float)(rival.Client.ServerTime - began)));

        // The rival says that he has come in after so many seconds, and the player reads it or not.
        bool IsBelieved(float time)
        {
            rival.SayOf(manager, To.Others, "ReportPartyMemberAboutFinish", time);
            Drive(1.5f);
            // Belief shows as the formatted time on the screen, so each claim needs a time of its
            // own that no earlier one has shown.
            return Eyes.See(UIObject.NiceTime(time, decimals: true));
        }

        // The race was not begun by the manager, so the test has to keep it going.
        void Drive(float seconds)
        {
            // Game and race advance in equal steps of 0.1 seconds; a call with 0.5 makes five of
            // them.
            for (var passed = 0f; passed < seconds; passed += 0.1f)
            {
                Play(0.1);
                race.UpdateTask(0.1f);
            }
        }
    }

    private const string Question = "Go back to the garage?";

    private static void AskToLeave()
    {
        // The call is not awaited, because nobody answers the question and the test must go on
        // while it is open.
        UIObject.instance!.ExitGameWithConfrim().ByItself();
        Until(static () => Eyes.See(Question));
    }

    /// <summary>The player sets out in Detroit to escort the rival.</summary>
    private EscortHandler Escort(Rival rival)
    {
        // The tests look for the question by its English text.
        LocalizationService.Instance.Localization = "English";
        Enter("player", RoomClient.Current);
        Load(GameType.FreeRoam, Maps.Detroit, rival);
        Until(static () => TaskManager.Instance is not null);
        var (manager, client) = (TaskManager.Instance!, RoomClient.Current);
        var task = StreetTasks.Instance.All.OfType<EscortTaskConfig>().First(static task => task.Name.StartsWith(nameof(Maps.Detroit), StringComparison.Ordinal));
        var escort = (EscortHandler)task.AddHandler(manager.Object);
        rival.BringCar(task.Places.Path.curvePoints[0]);
        // The car's owner is read below, so the car must have arrived in the player's game first.
        Until(() => rival.Car is { IsInitialized: true });
        escort.Init(task, manager);
        // The rival comes first in the list and is the one escorted; the player comes second.
        escort.StartTask([rival.Car!.Owner!, client.LocalPlayer], client.ServerTime);
        Until(() => escort.IsTaskActive);
        return escort;
    }
}
