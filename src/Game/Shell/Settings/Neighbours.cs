namespace Orvo.Game.Shell.Settings;

/// <summary>What the settings change on the screen of a match.</summary>
public interface IMatchScreen
{
    SceneObject? EmojiButton { get; }
    SceneObject? CarControls { get; }
    /// <summary>Null in every match: the settings leave the buttons of a player on foot as they are.</summary>
    SceneObject? CharacterControls { get; }

    /// <summary>Shows or hides the names over other players.</summary>
    void SwitchNickname(bool shown);

    /// <summary>How clearly panels over cars and people are seen, 0 to 1.</summary>
    void SetNameVisibility(float alpha);
}
