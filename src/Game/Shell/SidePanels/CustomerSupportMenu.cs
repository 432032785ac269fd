using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shell.SidePanels;

/// <summary>Questions that players often have, with their answers. Where an answer may not be enough, they can write to the support.</summary>
public sealed class CustomerSupportMenu : Component
{
    private static List<SupportMenu> Problems => OrvoSettings.Instance.customerSupportMenu;

    private ToggleGroup buttonsWithProblems = null!;
    private UILocalization nameProblemMenu = null!;
    private UILocalization solvingProblemMenu = null!;
    private Button helpButton = null!;
    private SupportMenu? chosen;

    public static CustomerSupportMenu Make()
    {
        var made = New<CustomerSupportMenu>("customerSupport").Fill();
        Label question, answer;
        made.Holds(Row(32, across: Align.Start).Width(1680).Pin(Place.Top).Holds(
            Column().Width(620).Height(760).Holds(
                Scroll(made.buttonsWithProblems = Column(12).OneOf(made.Choose).Holds([.. Problems.Select(Problem)]), name: "problems").Grow()),
            Column(28, (48, 40)).OnPanel().Height(520).Grow().Holds(
                question = Title(name: "nameProblemMenu"),
                answer = Text(color: Theme.Muted, name: "solvingProblemMenu").Wrapped(),
                Space(),
                made.helpButton = MainButton("", made.HelpButton, "helpButton").Says("writeToSupport"))));
        made.nameProblemMenu = question.Object.Add<UILocalization>();
        made.solvingProblemMenu = answer.Object.Add<UILocalization>();
        return made;
    }

    /// <summary>Opens a mail about the chosen question, with the player's number in it.</summary>
    public void HelpButton()
    {
        if (chosen is null) return;
        MailTo($"{LocalizationService.Instance.GetOnlyEnglishTextByKey(chosen.nameProblem)} ({Identity.Now.Id})");
    }

    /// <summary>Opens a mail to the support, with what they ask first: the player's name and his operating system.</summary>
    public static void MailTo(string subjectOfLetter)
    {
        var (player, system) = ($"{Identity.Now.DisplayName} ({Identity.Now.Id})", Environment.OSVersion.Platform.ToString());
        var body = string.Format(LocalizationService.Instance.GetTextByKey("StoreMailBody").WithLineBreaks(), player, system);
        App.OpenPage($"mailto:{OrvoSettings.Instance.supportAddress}?subject={Uri.EscapeDataString(subjectOfLetter)}&body={Uri.EscapeDataString(body)}");
    }

    protected override void OnEnabled()
    {
        if (Problems.Count > 0) Choose(0);
    }

    private static Component Problem(SupportMenu problem) =>
        ChoiceCard(padding: (24, 18), name: problem.nameProblem)
            .Holds(Row().Holds(Text().Wrapped().Says(problem.nameProblem).Grow(), Sign(Icon.Right, Theme.Small, Theme.Muted)));

    private void Choose(int index)
    {
        chosen = Problems[index];
        buttonsWithProblems.SetSilently(index);
        (nameProblemMenu.Key, solvingProblemMenu.Key) = (chosen.nameProblem, chosen.solvingProblem);
        nameProblemMenu.Localize();
        solvingProblemMenu.Localize();
        helpButton.Object.Active = chosen.supportButton && OrvoSettings.Instance.supportAddress.Length > 0;
    }
}
