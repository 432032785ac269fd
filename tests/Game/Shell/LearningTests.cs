/*
 * Tests the guided lessons of the garage: which step an account is at, which buttons the pointers
 * mark, and what moves a step on. LearningController sits on a canvas with one button for each
 * name it can point at, and hears of screen changes through the Garage below. Tests set a step,
 * play frames or switch the screen, and read the marked names with Pointers.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Shell.Training;

namespace Orvo.Tests.Game.Shell;

/// <summary>The steps that lead a newcomer through the garage, and the pointers to each step's buttons.</summary>
public sealed class LearningTests : FreshGame
{
    private readonly Garage screens = new();
    private readonly LearningController steps;

    public LearningTests()
    {
        LocalizationService.Instance.Localization = "English";
        // Steps belong to an account, so somebody is signed in before the controller is made.
        Identity.SignIn("ANN");
        Current<IGarageScreens>.It = screens;
        steps = LearningController.Make();
        Canvas.Create("canvas").Holds(
        [
            .. new[] { "firstRace", "Drive", "firstSteps", "buyCarButton", "dailyTasks", "shop", "extensions", "buyExtButton", "cards", "installButton" }
                .Select(static name => Kit.Button(name, name: name)),
            steps,
        ]);
        Play(2);
    }

    /// <summary>
    /// RareKey has no pointer right after it is set: its pointer comes only with a switch to the
    /// main screen.
    /// </summary>
    [Theory]
    [InlineData(LearningStep.None)]
    [InlineData(LearningStep.NewPlayer, "firstRace")]
    [InlineData(LearningStep.BuyCar, "buyCarButton")]
    [InlineData(LearningStep.FirstCar, "Drive", "firstSteps")]
    [InlineData(LearningStep.TaskDone, "dailyTasks")]
    [InlineData(LearningStep.RareKey)]
    [InlineData(LearningStep.Extension, "extensions", "buyExtButton")]
    [InlineData(LearningStep.FirstChest, "cards", "installButton")]
    public void Each_step_points_at_what_it_is_about(int step, params string[] targets)
    {
        steps.SetStep(step);
        PlaySeconds(1);
        Assert.Equal(targets, Pointers());
        Assert.Equal(step, LearningController.CurrentStep);
    }

    [Fact]
    public void The_way_to_the_chest_is_shown_on_the_main_screen_only()
    {
        steps.SetStep(LearningStep.RareKey);
        screens.Go(ScreenId.Shop);
        Assert.Empty(Pointers());
        screens.Go(ScreenId.Main);
        Assert.Equal(["shop"], Pointers());
        steps.SetStep(LearningStep.FirstChest);
        // On the screen of the cards the pointer to "cards" has done its work, so only the one to
        // the install button is left.
        screens.Go(ScreenId.DetailCards);
        Assert.Equal(["installButton"], Pointers());
    }

    [Fact]
    public void The_first_tool_ends_the_lesson_about_tools()
    {
        steps.SetStep(LearningStep.Extension);
        // News about tools while the player owns none must not end the lesson. Only the second
        // call, with the lift added, does.
        CarPark.Now.TellExtensions();
        Assert.Equal(LearningStep.Extension, LearningController.CurrentStep);
        CarPark.Now.Extensions.Add(GarageExtension.Lift);
        CarPark.Now.TellExtensions();
        Assert.Equal(LearningStep.None, LearningController.CurrentStep);
    }

    [Fact]
    public void Each_account_has_its_own_step_which_outlives_the_garage()
    {
        // The step is stored for ANN without using the controller. BOB's step must not overwrite
        // it.
        LearningController.SetStepStatic(LearningStep.TaskDone);
        Identity.SignIn("BOB");
        steps.SetStep(LearningStep.BuyCar);
        Identity.SignIn("ANN");
        // The end of loading is what makes the controller show the step of the account now signed
        // in.
        Identity.Now.FinishLoading();
        Assert.Equal(["dailyTasks"], Pointers());
    }

    [Fact]
    public void A_newcomer_who_goes_to_his_race_has_done_his_first_step()
    {
        steps.SetStep(LearningStep.NewPlayer);
        PlaySeconds(1);
        Scenes.Find("firstRace", hidden: false)!.Get<Button>()!.Click();
        Assert.Equal(LearningStep.BuyCar, LearningController.CurrentStep);
    }

    /// <summary>
    /// The names come in the order of the pointers in the tree, and the tests compare that order
    /// too.
    /// </summary>
    private string[] Pointers() => [.. steps.Object.GetInChildren<LearningPointer>().Select(static pointer => pointer.Target)];

    private sealed class Garage : IGarageScreens
    {
        public Signal<int, int> Switched { get; } = new();
        /// <summary>
        /// Both signals are one and the same, so a listener to either hears each switch.
        /// </summary>
        public Signal<int, int> GroundSwitched => Switched;

        public int CurrentScreen { get; private set; } = ScreenId.Main;

        public void Go(int screen)
        {
            var before = CurrentScreen;
            // The new screen is set before the signal is raised, so that listeners who read
            // CurrentScreen already find it.
            CurrentScreen = screen;
            Switched.Raise(screen, before);
        }

        public void SwitchScreen(int screenId) => Go(screenId);

        public void BackButtonClick() => Go(ScreenId.Main);

        public void Close(int screenId) => BackButtonClick();

        /// <summary>
        /// Offers are ignored, so that no other window opens over the lesson.
        /// </summary>
        public void Offer(Func<bool> isDue, Action open) { }
    }
}
