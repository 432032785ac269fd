using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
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
        foreach (var task in tasks.Learning.Concat(tasks.Pool.SelectMany(static level => level)))
        {
            var button = TaskButton.Make(task, static () => Task.CompletedTask, static () => Task.CompletedTask, static () => { });
            var text = button.Object.GetInChildren<Label>(hidden: true).Single(static label => label.Object.Name == "description").Text;
            Assert.False(text.Length == 0 || text.Contains("#VAL"), $"{task.Id}: \"{text}\"");
        }
    }
}
