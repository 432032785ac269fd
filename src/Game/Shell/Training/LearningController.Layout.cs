using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shell.Training;

public sealed partial class LearningController
{
    // The widgets of the garage's screens, by name, in the order in which a step shows them. Pressing the first one of a step ends it where nothing else does.
    private static readonly (int Step, string Target, string Advice)[] Pointers =
    [
        (LearningStep.NewPlayer, "firstRace", "learnDrive"),
        (LearningStep.BuyCar, "buyCarButton", "learnBuyCar"),
        (LearningStep.FirstCar, "Drive", "learnFirstCar"),
        (LearningStep.TaskDone, "dailyTasks", "learnTaskDone"),
        (LearningStep.RareKey, "shop", "learnRareKey"),
        (LearningStep.Extension, "extensions", "learnExtension"),
        (LearningStep.Extension, "buyExtension", "learnBuyExtension"),
        (LearningStep.FirstChest, "cards", "learnChooseCard"),
        (LearningStep.FirstChest, "installCard", "learnInstallCard"),
    ];

    public static LearningController Make()
    {
        var made = New<LearningController>("Training").Fill();
        made.learningSteps = [.. Enumerable.Range(0, LearningStep.FirstChest + 1).Select(static _ => new LearningStepHelper())];
        foreach (var (step, target, advice) in Pointers)
        {
            var pointer = LearningPointer.Make(target, advice).Hidden();
            if (made.learningSteps[step].helpers.LastOrDefault() is { } before) before.Get<LearningPointer>()!.Next = pointer;
            if (step == LearningStep.NewPlayer) pointer.Pressed = () => made.SetStep(LearningStep.BuyCar);
            made.learningSteps[step].helpers.Add(pointer.Object);
            made.Holds(pointer);
        }
        return made;
    }
}
