using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shell.Training;

public sealed partial class LearningController
{
    // The widgets of the garage's screens, by name, in the order in which a step shows them. Only the first step ends when its button is pressed.
    // Advice about the last button of a panel stands beside it, so that the player can read what the panel says.
    private static readonly (int Step, string Target, string Advice, AdvicePlace Place)[] Pointers =
    [
        (LearningStep.NewPlayer, "firstRace", "learnDrive", default),
        (LearningStep.BuyCar, "buyCarButton", "learnBuyCar", new(Lift: 84)),
        (LearningStep.FirstCar, "Drive", "learnFirstCar", default),
        (LearningStep.FirstCar, "firstSteps", "learnFirstSteps", default),
        (LearningStep.TaskDone, "dailyTasks", "learnTaskDone", new(KeepsOff: "Places")),
        (LearningStep.RareKey, "shop", "learnRareKey", new(Lowers: ["Carousel", "preview1"])),
        (LearningStep.Extension, "extensions", "learnExtension", new(KeepsOff: "Car name")),
        (LearningStep.Extension, "buyExtButton", "learnBuyExtension", new(IsBeside: true)),
        (LearningStep.FirstChest, "cards", "learnChooseCard", new(KeepsOff: "Car name")),
        (LearningStep.FirstChest, "installButton", "learnInstallCard", new(IsBeside: true)),
    ];

    /// <summary>The places of some of these pointers among those of their steps.</summary>
    private const int BuyExtension = 1, ChooseCard = 0, InstallCard = 1;

    public static LearningController Make()
    {
        var made = New<LearningController>("Training").Fill();
        made.learningSteps = [.. Enumerable.Range(0, LearningStep.FirstChest + 1).Select(static _ => new LearningStepHelper())];
        foreach (var (step, target, advice, place) in Pointers)
        {
            var pointer = LearningPointer.Make(target, advice, place).Hidden();
            if (made.learningSteps[step].helpers.LastOrDefault() is { } before) before.Get<LearningPointer>()!.Next = pointer;
            if (step == LearningStep.NewPlayer) pointer.Pressed = () => made.SetStep(LearningStep.BuyCar);
            made.learningSteps[step].helpers.Add(pointer.Object);
            made.Holds(pointer);
        }
        return made;
    }
}
