using SDL;

namespace Orvo.Engine.Input;

/// <summary>What stands on the keys of the player's own keyboard: French letters lie elsewhere than English ones.</summary>
public static class Keyboard
{
    /// <summary>The letter or sign on a key that is a letter on an English keyboard. Any other key keeps its name in <see cref="Key"/>.</summary>
    public static string NameOf(Key key)
    {
        if (key is < Key.A or > Key.Z) return key.ToString();
        // Where the letters are Greek or Russian, the Latin ones stand beside them.
        var letter = SDL3.SDL_GetKeyFromScancode(SDL_Scancode.SDL_SCANCODE_A + (key - Key.A), SDL_Keymod.SDL_KMOD_NONE, true);
        return SDL3.SDL_GetKeyName(letter) is { Length: > 0 } name ? name : key.ToString();
    }

    /// <summary>Names a pressed key by the letter that is printed on it, and not by its place. Commands such as Ctrl+C go by that letter.</summary>
    public static Key ByLetter(Key key) => NameOf(key) is [>= 'A' and <= 'Z' and var letter] ? Key.A + (letter - 'A') : key;
}
