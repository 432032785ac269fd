namespace Orvo.Game.Data;

// Around the game: names, support, pages elsewhere.
public partial class OrvoSettings
{
    /// <summary>Words that begin the names offered to newcomers.</summary>
    public string[] nicknameWords = ["Driver"];

    /// <summary>Where players write to. Without an address no screen offers it.</summary>
    public string supportAddress = "";
    /// <summary>The game's pages by network: "Discord", "YouTube" and the others that economy/rewards.json pays for.</summary>
    public Dictionary<string, string> socialPages = [];

    /// <summary>The game's page in a store, for those who want to praise it there.</summary>
    public string storePage = "";

    /// <summary>Where lists of the game's videos are asked for. Without this address and the next one there are no videos.</summary>
    public string videoDataAddress = "";
    /// <summary>The page that plays a video.</summary>
    public string videoWatchAddress = "";

    /// <summary>For each game of the seasonal event, the card that explains it; several may share one.</summary>
    public Dictionary<string, string> MiniGameCards = [];
}
