namespace Orvo.Game.Shell.Settings;

/// <summary>What the settings change on the screen of a match.</summary>
public interface IMatchScreen
{
    SceneObject? Talk { get; }
    SceneObject? EmojiButton { get; }
    SceneObject? CarControls { get; }
    SceneObject? CharacterControls { get; }

    /// <summary>Shows or hides the names over other players.</summary>
    void SwitchNickname(bool shown);

    /// <summary>How clearly panels over cars and people are seen, 0 to 1.</summary>
    void SetNameVisibility(float alpha);
}

/// <summary>How loud other players are heard.</summary>
public interface IVoiceVolume
{
    /// <summary>Everybody else who can be heard now, and how loud he is to the player, from 0 to 1.</summary>
    IEnumerable<(string Id, string Name, float Volume)> Others { get; }

    void SetVoiceVolume(string channel, float volume);
    void SetPlayerVolume(string id, float volume);
}
