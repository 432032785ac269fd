using Orvo.Engine.Ui;

namespace Orvo.Game.Base;

/// <summary>Lets the player choose the language of all texts. Each language calls itself by its own name.</summary>
public static class LanguageChoice
{
    private const string OwnNames = "LANG";

    public static DropDown Make()
    {
        var texts = LocalizationService.Instance;
        var languages = texts.GetValuesByKey(LocalizationService.LanguagesKey)!;
        return Kit.DropDown(texts.GetValuesByKey(OwnNames)!, Array.IndexOf(languages, texts.Localization), chosen => texts.Localization = languages[chosen],
            "language");
    }
}
