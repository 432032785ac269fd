using Orvo.Contract;
using Orvo.Contract.Tasks;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Progression.Careers;
using Orvo.Online;
using static Orvo.Engine.Ui.Kit;
using DailyTask = Orvo.Contract.Tasks.Task;

namespace Orvo.Lab;

/// <summary>What matches earn in the long run: career, race pass and the pass of the event.</summary>
internal static class ProgressionSamples
{
    /// <summary>A match that brings the next level, one done task, one on its way and one that was taken.</summary>
    [Sample("Career.AfterMatch")]
    private static Component AfterMatch()
    {
        Fill();
        Journal.Now.Tasks = new()
        {
            [TaskDifficulty.Easy] = Mission("task_19", 2, 2, new(Currency.SL, 4000)),
            [TaskDifficulty.Normal] = Mission("task_0", 1, 5, new(Currency.CP, 40)),
            [TaskDifficulty.Hard] = Mission("task_9", 30000, 30000, new(Currency.GL, 12), isTaken: true),
        };
        return Area(name: "Match").Fill().Holds(
            Assets.Load<Sprite>("PlacePictures/Desert") is { } road ? Picture(road).Fill().With(static back => back.KeepsShape = false) : null,
            CareerFinishPanel.Make().And<CareerFinishPanel, Places.Screens.Once>(static once => once.Does = static thing =>
                thing.Get<CareerFinishPanel>()!.Open([new("experiencePlace", 450), new("experienceMedal", 200), new("experienceTime", 45)])));

        static DailyTask Mission(string id, float progress, float goal, CurrencyAmount reward, bool isTaken = false) => new()
        {
            Id = id,
            Goal = goal,
            Progress = progress,
            Given = IsoDate.Write(OnlineServices.Now.AddHours(-7)),
            Claimed = isTaken,
            Rewards = [reward],
        };
    }

    private static void Fill()
    {
        var passes = Passes.Now;
        (passes.CareerLevels, passes.Career) = (OrvoSettings.Economy.Career, new Career { totalExperience = 8700, freeRewardsReceived = [0, 1, 2, 3, 4] });
    }
}
