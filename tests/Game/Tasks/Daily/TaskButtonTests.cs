/*
 * Checks the texts of daily tasks: that each task in the settings has a description in both
 * languages, and that progress is shown in the right unit and form.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Progression.Careers;
using Orvo.Game.Tasks.Daily;

namespace Orvo.Tests.Game.Tasks.Daily;

public sealed class TaskButtonTests : FreshGame
{
    [Theory]
    [InlineData("Russian")]
    [InlineData("English")]
    public void Every_task_that_is_given_says_what_to_do(string language)
    {
        LocalizationService.Instance.Localization = language;
        var tasks = OrvoSettings.Economy.Tasks;
        // Learning tasks and those of all levels of the pool are joined into one run.
        foreach (var task in tasks.Learning.Concat(tasks.Pool.SelectMany(static level => level)))
        {
            var button = TaskButton.Make(task, static () => Task.CompletedTask, static () => Task.CompletedTask, static () => { });
            var text = button.Object.GetInChildren<Label>(hidden: true).Single(static label => label.Object.Name == "description").Text;
            // A '#' fails the test just as an empty text does, and the message names the task.
            Assert.False(text.Length == 0 || text.Contains('#'), $"{task.Id}: \"{text}\"");
        }
    }

    /// <summary>task_0 asks for kilometres, task_9 for silver.</summary>
    [Theory]
    [InlineData("task_0", 0.9f, false, "0.9 / 5")]
    // It is done at the goal, and not a metre before.
    [InlineData("task_0", 4.999f, false, "4.99 / 5")]
    [InlineData("task_0", 7, false, "5 / 5")]
    [InlineData("task_0", 1, true, "0.62 / 3.1")]
    [InlineData("task_0", 5, true, "3.1 / 3.1")]
    [InlineData("task_9", 12000, true, "12 000 / 20 000")]
    public void A_task_shows_the_players_progress(string id, float reached, bool inMiles, string text)
    {
        LocalizationService.Instance.Localization = "English";
        GameRun.ImperialUnits = inMiles;
        // Progress is cut, not rounded, and stops at the goal: 4.999 gives 4.99 and 7 gives 5. In
        // miles, 1 of 5 kilometres becomes 0.62 of 3.1, while silver stays as it is.
        Assert.Equal(text, TaskTexts.Count(new() { Id = id, Goal = id == "task_0" ? 5 : 20000 }, reached));
        // The setting is static and would otherwise carry over into later tests.
        GameRun.ImperialUnits = false;
    }
}
