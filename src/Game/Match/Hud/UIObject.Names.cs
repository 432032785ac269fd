using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Shell.Settings;

namespace Orvo.Game.Match.Hud;

// What the settings change on the screen of a match.
public sealed partial class UIObject : IMatchScreen
{
    /// <summary>True while the names over other players are hidden.</summary>
    public bool conditionDisplayNick { get; private set; }

    /// <summary>How clearly names over people are seen, 0 to 1.</summary>
    public float NameVisibility => conditionDisplayNick ? 0 : Store.Main.GetFloat(SettingKeys.NameVisibility, 1);

    SceneObject? IMatchScreen.EmojiButton => emojiButton.Object;
    SceneObject? IMatchScreen.CarControls => carControls;
    SceneObject? IMatchScreen.CharacterControls => null;

    public void SwitchNickname(bool shown)
    {
        conditionDisplayNick = !shown;
        ShowNames();
        Current<IMatchPeople>.It?.SetNameVisibility(NameVisibility);
    }

    void IMatchScreen.SetNameVisibility(float alpha)
    {
        foreach (var (_, label) in playerLabels)
            if (label.ownerCar.Alive() is { IsMine: false } car) car.CarUI.SetTopCanvasAlpha(alpha);
        Current<IMatchPeople>.It?.SetNameVisibility(conditionDisplayNick ? 0 : alpha);
    }

    private void ShowNames()
    {
        foreach (var (_, label) in playerLabels) ShowName(label.ownerCar);
    }

    // A name would stand over the results, so it is hidden while they are shown.
    private void ShowName(LerpCar? owner)
    {
        if (owner.Alive() is { IsMine: false } car) car.UIContainer.Active = !conditionDisplayNick && !finishUI.Active;
    }
}
