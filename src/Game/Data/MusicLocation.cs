namespace Orvo.Game.Data;

/// <summary>Where music plays; each has pieces of its own.</summary>
public enum MusicLocation
{
    LoadingScreen,
    Garage,
    Game,
}
