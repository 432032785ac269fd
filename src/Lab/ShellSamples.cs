using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Shell;
using Orvo.Game.Shell.Promotion;
using Orvo.Game.Shell.SidePanels;
using Orvo.Game.Shell.Training;
using Orvo.Online.Backend;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Lab;

/// <summary>The screens around the game: first questions, adverts, advice for newcomers, side panels.</summary>
internal static class ShellSamples
{
    [Sample("Start.Welcome")]
    private static Component Welcome() => Start("eula");

    [Sample("Start.Consent")]
    private static Component Consent() => Start("gdpr");

    [Sample("Start.Name")]
    private static Component Name()
    {
        var question = new FirstName();
        return Area(name: "Name").Fill().Holds(question.Question).And<Rect, Once>(once => once.Does = _ => once.StartRoutine(question.Ask()));
    }

    [Sample("Start.GameInfo")]
    private static Component GameInfo() => TutorialOpener.Make().With(static card => card.Show("Crown"));

    private static Component Start(string question) => SceneLoader.MakeStartMenu().With(menu =>
    {
        menu.Enabled = false;
        menu.Object.GetInChildren<Rect>(hidden: true).First(part => part.Object.Name == question).Object.Active = true;
    });

    [Sample("Shell.Advert")]
    private static Component Advert() => AdvertScreen.Make(new Advert("repair", TimeSpan.FromMinutes(10), pays: true), poster: 1);

    /// <summary>Press and see what it is worth.</summary>
    [Sample("Shell.WatchAdvert")]
    private static Component WatchAdvert()
    {
        var answer = Text(name: "answer");
        return Column(24, 48, across: Align.Middle).OnPanel().Width(600).Pin(Place.Middle).Holds(MainButton("Watch", Watch, "watch"), answer);

        async Task Watch() =>
            answer.Text = await ADS_Manager.Instance.ShowRewardedADS("silverAfterRace") is { } reward ? $"{reward.Amount} {reward.Label}" : "Nothing";
    }

    [Sample("Shell.Banner")]
    private static Component Banner() => VelmoraBanner.Make("", static () => { });

    [Sample("Shell.Rate")]
    private static Component Rate() => RateController.Make().Hidden(false);

    [Sample("Shell.RateFeedback")]
    private static Component Feedback() => RateController.Make().Hidden(false).With(static rate => rate.SetRate(3));

    [Sample("Shell.RateThanks")]
    private static Component Thanks() => RateController.Make().Hidden(false).With(static rate => rate.SetRate(5));

    [Sample("Shell.Support")]
    private static Component Support() => Area(name: "Support").Fill(80, 80, 80, 80).Holds(CustomerSupportMenu.Make());

    [Sample("Shell.Videos")]
    private static Component Videos() => YoutubePanel.Make();

    [Sample("Shell.Medals")]
    private static Component Medals() => InfoGamePanel.Make();

    /// <summary>Every step with what it points at. A press goes on to the next.</summary>
    [Sample("Shell.Steps")]
    private static Component Steps()
    {
        var steps = LearningController.Make();
        return Area(name: "Steps").Fill().Holds(
            MainButton("Drive", name: "Drive").Pin(Place.BottomRight, -80, 80),
            Row(60, along: Align.Middle).Pin(Place.Middle, 0, 160).Holds(
                [.. new[] { "buyCarButton", "dailyTasks", "shop", "extensions", "buyExtButton", "cards", "installButton" }
                    .Select(static name => Button(name, name: name))]),
            Button("Next step", () => steps.SetStep(LearningController.CurrentStep + 1), "nextStep").Pin(Place.TopRight, -80, -80),
            steps);
    }

    [Sample("Shell.Tuning")]
    private static Component Tuning() => TrainingTuning.Make();

    [Sample("Shell.Tasks")]
    private static Component Tasks() => AchievmentsPanel.Make(Page("Drive 5 km"), Page("Day 3: 2 000 <sprite=4>")).Hidden(false);

    private static Component Page(string text) => Column(0, 60).OnPanel().Pin(Place.Middle).Holds(Title(text));

    [Sample("Shell.Keys")]
    private static Component Keys()
    {
        (Purse.Now.RareKeys, Purse.Now.LegendaryKeys) = (2, 1);
        return Column(32, 48).OnPanel().Width(640).Pin(Place.Middle).Holds(
            AvailableChestsButton.Make(),
            Row(24).Holds(Button("").Says("dailyReward").Holds(AvailableKeysUI.Make())),
            NicknameField.Make());
    }
}
