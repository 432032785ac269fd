using Orvo.Contract;

namespace Orvo.Game.Match.Hud;

/// <summary>Tells newcomers what to do at each turn of a party mode. Modes with such hints add this component.</summary>
public sealed class InfoGameMode : Component
{
    /// <summary>The number of matches of each kind in which the player gets these hints.</summary>
    private const int trainingAttempt = 4;

    /// <summary>The beginning of the keys of this mode's hints; empty where it has none.</summary>
    private string hint = "";
    private bool permissionToDisplay;

    /// <summary>The player is new to this kind of match, and reads at each turn what to do.</summary>
    public bool IsTeaching => permissionToDisplay;

    /// <param name="toggle">The player has the crown or the bomb, or is the hunter, or the doll looks away.</param>
    public void GameModeTutorialMessage(bool toggle) => Show(hint.Length > 0 ? hint + toggle : "");

    public void TellCrownIsFree() => Show("CrownFree");

    public void HoldGEARSMassage() => Show("HoldGears");

    protected override void OnStart()
    {
        var card = GameManager.Instance!.Card;
        hint = card.Hint;
        permissionToDisplay = EventValidation(card.Type);
    }

    /// <summary>Counts this match, and tells whether the player is still new to its kind.</summary>
    internal static bool EventValidation(GameType mode)
    {
        var key = "infoGameMode" + mode;
        var played = Store.Main.GetInt(key);
        if (played >= trainingAttempt) return false;
        Store.Main.Set(key, played + 1);
        return true;
    }

    private void Show(string key)
    {
        if (permissionToDisplay) UIObject.instance?.ShowHint(key);
    }
}
