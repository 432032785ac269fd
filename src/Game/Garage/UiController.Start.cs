using System.Globalization;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage.Details;
using Orvo.Game.Garage.Tuning;
using Orvo.Game.Match;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Shell;
using Orvo.Game.Shell.Training;
using Orvo.Game.Widgets;

namespace Orvo.Game.Garage;

// The garage's first screen. Whatever goes wrong while it is chosen, some screen opens.
public sealed partial class UiController
{
    // LearningController reads the first one, too, to report only newcomers' rooms.
    private const string NewUserKey = "NewUserOfTraining4.0", FirstSceneKey = "OnFirstSceneLoaded_4.0", TasksKey = "lastShowTasksTime";
    private const string TasksTimeFormat = "MM/dd/yyyy HH:mm:ss";
    private const int DaysAsNewcomer = 1;

    /// <summary>The screen with which the garage opens next.</summary>
    public static int startScene { get; set; } = ScreenId.Main;
    /// <summary>What that screen is opened with.</summary>
    public static string? startPayload { get; set; }

    protected override void OnStart()
    {
        // Cards are fetched as soon as their repair is over, so that the player does not drive with worn ones.
        StartRoutine(ServerDate.Follow(static () => DetailRepairs.NextEnd, DetailRepairs.Fetch));
        if (GameRun.BadNews is { } news && !RoomListController.IsRematchAsked)
        {
            GameRun.BadNews = null;
            AnimationManager.instance?.ShowOnReturn(LocalizationService.Instance.GetTextByKey(news));
        }
        var isNewcomer = PlayfabController.IsNewUser(DaysAsNewcomer);
        var (start, payload) = (ScreenId.Main, startPayload);
        try
        {
            if (isNewcomer) GreetNewcomer();
            start = ChooseStart(isNewcomer);
        }
        catch (Exception fault) when (fault is FormatException or InvalidOperationException or IOException)
        {
            Log.Fault(fault, "The garage's first screen could not be chosen");
        }
        (startScene, startPayload) = (ScreenId.Main, null);
        SwitchScreen(start, payload);
        if (!isOpen) SwitchScreen(HasCar || !Identity.Now.IsLoaded ? ScreenId.Main : ScreenId.CarShop);
        if (isNewcomer) MarkNewItemsSeen();
        ShowUpdateLogOnce(isNewcomer);
        GarageScreen.LogMissingTitles();
        ScreenParts.Prepare();
        // Sends what was earned before the game ended last time and did not reach the server.
        if (Identity.Now.IsLoaded) Earnings.Now.Send().ByItself();
    }

    /// <summary>Reports once on each computer that the garage was reached.</summary>
    public void OnFirstSceneLoaded()
    {
        if (Store.Main.Has(FirstSceneKey)) return;
        Store.Main.Set(FirstSceneKey, true);
        PlayfabController.ReportAppMetricaEvent(LearningController.Funnel, FirstSceneKey, Scenes.Active.Name);
    }

    private void GreetNewcomer()
    {
        if (Store.Main.Has(NewUserKey)) return;
        Store.Main.Set(NewUserKey, true);
        OnFirstSceneLoaded();
    }

    private int ChooseStart(bool isNewcomer)
    {
        // Without a sign-in the player's cars aren't known, and he only looks round.
        if (!Identity.Now.IsLoaded) return startScene;
        // After "Play again" the player only passes through: his next match is looked for from the main screen.
        var stays = !RoomListController.IsRematchAsked;
        if (startScene == ScreenId.Main && stays && !isNewcomer && Identity.Now.TutorialStep == PlayfabController.Settled && Journal.Now.Tasks.Count > 0 && AreTasksDue()
            && DailyTasksABTest.CanShowOnStart())
            startScene = ScreenId.TasksAtStart;
        if (startScene == ScreenId.Main && stays && Current<IGifts>.It is { HasLostGift: true })
        {
            Tell("findLostGift");
            startScene = ScreenId.Gifts;
        }
        var step = LearningController.StoredStep;
        Log.Info($"Target step: {step}");
        if (HasCar)
        {
            // However he came by it: he has his first car.
            if (step is LearningStep.NewPlayer or LearningStep.BuyCar) LearningController.SetStepStatic(LearningStep.FirstCar);
            else if (step is LearningStep.FirstCar or LearningStep.TaskDone && Journal.Now.Tasks.Count > 0) LearningController.SetStepStatic(AfterFirstCar());
            return startScene;
        }
        // The screen of his cars is opened first, so that it lies on the way back from the shop.
        if (step == LearningStep.NewPlayer) SwitchScreen(ScreenId.CarChoice);
        return ScreenId.CarShop;
    }

    /// <summary>The first drive completes a task, the task brings a key, and the key opens the first chest.</summary>
    private static int AfterFirstCar() => Journal.Now.FirstDrive switch
    {
        { Claimed: not true } drive => drive.Progress >= drive.Goal ? LearningStep.TaskDone : LearningStep.FirstCar,
        _ => Purse.Now.RareKeys > 0 ? LearningStep.RareKey : LearningStep.None,
    };

    /// <summary>
    /// Whether a day has passed since the tasks were shown, or they never were. Where no time is noted, or none that can be read, the day begins now.
    /// </summary>
    private static bool AreTasksDue()
    {
        var shown = Store.Main.GetText(TasksKey, "");
        if (shown.Length > 0 && DateTime.TryParseExact(shown, TasksTimeFormat, CultureInfo.InvariantCulture, DateTimeStyles.None, out var time))
            return (DateTime.Now - time).TotalHours >= 24;
        NoteTime();
        return shown.Length == 0;
    }

    /// <summary>Remembers that the player has seen the tasks of the day, and the lessons beside them.</summary>
    internal static void NoteTasksSeen()
    {
        Store.Main.Set(SeenLessons, Journal.Now.Lessons.Select(static lesson => lesson.Id).ToArray());
        NoteTime();
    }

    private static void NoteTime()
    {
        Store.Main.Set(TasksKey, DateTime.Now.ToString(TasksTimeFormat, CultureInfo.InvariantCulture));
        Store.Main.Save();
    }

    // The news is for players who know an earlier version, not for those who begin with this one. It waits until a seasonal event runs.
    private void ShowUpdateLogOnce(bool isNewcomer)
    {
        var key = "UpdateLog_" + App.Version;
        if (Store.Main.Has(key) || !isNewcomer && Passes.Now.RunningEvent is null) return;
        Store.Main.Set(key, true);
        if (!isNewcomer && Identity.Now.TutorialStep == PlayfabController.Settled && OrvoSettings.Instance.showUpdateLogWithNewVersion) SwitchScreen(ScreenId.UpdateLog);
    }

    // To a newcomer everything is new; no part has to say so.
    private static void MarkNewItemsSeen()
    {
        var parts = OrvoDatabase.Instance.carsTuning.SelectMany(static car => car.groups.SelectMany(kind => ShopParts.OfCar(kind.tunningType, car.carName)))
            .Concat(OrvoDatabase.Instance.generalTuning.SelectMany(static kind => kind.groups.SelectMany((group, place) =>
                group.items.Select((_, number) => ShopParts.Shared(kind.tunningType, place, number)))));
        foreach (var part in parts.Where(static part => part.IsNew)) part.MarkSeen();
    }

    private static void Tell(string key) => AnimationManager.instance?.ShowPopUpMessage(LocalizationService.Instance.GetTextByKey(key));
}
