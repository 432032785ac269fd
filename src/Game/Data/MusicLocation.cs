namespace Orvo.Game.Data;

/// <summary>Where music plays; each has pieces of its own.</summary>
public enum MusicLocation
{
    /// <summary>The start menu. On loading screens the music of the place before plays on.</summary>
    LoadingScreen,
    Garage,
    /// <summary>Everywhere else. A kind of match may have pieces of its own.</summary>
    Game,
}
