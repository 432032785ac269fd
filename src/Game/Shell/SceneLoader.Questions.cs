/*
 * Asks the questions that come before sign-in and keeps the start waiting until they are answered.
 * EnterGame runs AskNewcomer as a routine; it shows one panel at a time and checks the store each
 * frame, while the panels' buttons call the methods that record an answer. Panels and routine thus
 * meet only through stored keys. MakeStartMenu must have built the panels before the routine runs.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Shell.Settings;
using Orvo.Game.Shell.Training;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shell;

// What a newcomer is asked before he is signed in: his language, the rules, what may be noted. Each question is asked only once.
public partial class SceneLoader
{
    private const string RulesKey = "EULA";

    private Component eula = null!;
    private Component gdpr = null!;
    private ToggleGroup languages = null!;

    /// <summary>
    /// AskNewcomer waits for this key to exist, so writing it is what closes the panel; the value
    /// itself is not read here.
    /// </summary>
    public void SetEULA()
    {
        Store.Main.Set(RulesKey, true);
        Store.Main.Save();
        Report("EULAPanel", "Confirm");
    }

    public void GetEULARules()
    {
        Report("EULAPanel", "GetRules");
        ShowPaper("rulesTitle", "rulesText");
    }

    /// <param name="answer">Whether the game may note how it is played.</param>
    public void SetGDPR(bool answer)
    {
        PlayfabController.Allow(answer);
        Report("ShowGDPRResponse", answer);
    }

    public void GDPRLearnMore() => ShowPaper("privacyTitle", "privacyText");

    private static void Report(string what, object? value) => PlayfabController.ReportAppMetricaEvent(LearningController.Funnel, what, value);

    /// <summary>
    /// A question left open when the game closes has no key yet, so it comes again at the next
    /// start.
    /// </summary>
    private IEnumerator AskNewcomer()
    {
        if (!Store.Main.Has(SettingKeys.Language))
        {
            Store.Main.Set(SettingKeys.FirstDay, true);
            var known = LocalizationService.Instance.GetValuesByKey(LocalizationService.LanguagesKey)!;
            var own = Array.FindIndex(known, static language => language.Contains(App.Language));
            // The first entry containing the system's language wins. Index 0 is a valid match,
            // hence the test for >= 0; with no match, FindIndex gives -1 and the default
            // language's index is taken.
            SettingsScreen.SetLanguage(own >= 0 ? own : Array.IndexOf(known, LocalizationService.DefaultLocalizationName));
        }
        if (!Store.Main.Has(RulesKey))
        {
            Report("ShowEULA", null);
            // The stored number serves as the position of a choice here, so LanguageNames must
            // keep the order of the list searched above.
            languages.SetSilently(Store.Main.GetInt(SettingKeys.Language));
            eula.Object.Active = true;
            while (!Store.Main.Has(RulesKey)) yield return null;
            eula.Object.Active = false;
        }
        // A refusal counts as an answer too, since only the key's presence is tested.
        if (Store.Main.Has(PlayfabController.ConsentKey)) yield break;
        gdpr.Object.Active = true;
        while (!Store.Main.Has(PlayfabController.ConsentKey)) yield return null;
        gdpr.Object.Active = false;
    }

    // Each language is called by its own name, so that everybody finds his.
    private Component Welcome() => StartQuestion.Make("eula", Icon.Globe, "welcomeTitle",
        languages = Row(name: "languages").OneOf(SettingsScreen.SetLanguage).Holds(
            [.. SettingsScreen.LanguageNames.Select(static name => Choice(name).Share())]),
        Text(color: Theme.Muted).Wrapped().Says("eulaText"),
        Area(0, 8),
        Row(20).Holds(
            Button("", GetEULARules, "eulaRules").Says("rulesTitle").Height(Theme.MainTouch).Share(),
            MainButton("", SetEULA, "eulaAccept").Says("eulaAccept").Share()));

    private Component Consent() => StartQuestion.Make("gdpr", Icon.Shield, "gdprTitle",
        Text().Wrapped().Says("gdprText"),
        Button("", GDPRLearnMore, "gdprMore").Says("privacyTitle"),
        Area(0, 8),
        Row(20).Holds(
            Button("", () => SetGDPR(false), "gdprRefuse").Says("gdprRefuse").Height(Theme.MainTouch).Share(),
            MainButton("", () => SetGDPR(true), "gdprAllow").Says("gdprAllow").Share()));

    /// <summary>Something to read, in a window over the question.</summary>
    private void ShowPaper(string title, string text)
    {
        const float Width = 1300, Height = 700;
        // Declared before it is built because the closing action captures the variable, which is
        // filled by the time the player can click.
        Component window = null!;
        // The folder's path is escaped so that its characters are not taken for markup; without a
        // folder the placeholder becomes empty.
        window = Window(LocalizationService.Instance.GetTextByKey(title), () => window.Object.Destroy(), Width,
            Scroll(Text(LocalizationService.Instance.GetTextWithArgument(text, "<folder>", RichText.Escape(Store.Folder ?? "")), color: Theme.Muted).Wrapped())
                .Height(Height));
        this.Holds(window);
    }
}
