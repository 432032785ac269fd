using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shell.SidePanels;

/// <summary>The tasks of the day and its reward, on two pages. Their owners bring the pages. Nothing in the game uses it.</summary>
public sealed class AchievmentsPanel : Component
{
    public const int Tasks = 0;
    public const int DailyReward = 1;

    private ToggleGroup choosers = null!;
    private Component[] pages = [];

    public static AchievmentsPanel Make(Component taskPanel, Component dailyRewardPanel)
    {
        var made = New<AchievmentsPanel>("achievments").Fill();
        made.pages = [taskPanel, dailyRewardPanel];
        return made.Holds(
            made.choosers = Row(name: "Choices").OneOf(made.ChangeAchievments).Pin(Place.Top, 0, -40)
                .Holds(Choice("", true).Says("tasks"), Choice("").Says("dailyReward")),
            Area(name: "pages").Fill(0, 136).Holds(taskPanel, dailyRewardPanel.Hidden())).Hidden();
    }

    /// <summary>Opens it with the tasks, or closes it.</summary>
    public void SetActive(bool value)
    {
        Object.Active = value;
        if (value) ChangeAchievments(Tasks);
    }

    public void ChangeAchievments(int index)
    {
        choosers.SetSilently(index);
        for (var i = 0; i < pages.Length; i++) pages[i].Object.Active = i == index;
        if (index != Tasks) return;
        PlayfabController.ReportAppMetricaEvent("DailyTask", "open", true);
        Current<IDailyTasks>.It?.ShowTasksWithCheck();
    }
}
