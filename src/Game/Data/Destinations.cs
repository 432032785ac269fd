using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>A place to drive to without a match.</summary>
/// <param name="Place">Its scene, out of season.</param>
/// <param name="Name">The key of the place's name out of season.</param>
public sealed record Destination(string Place, string Name)
{
    /// <summary>The key of the place's name now. A seasonal variant is named after its scene.</summary>
    public string Text => Scene == Place ? Name : Scene;

    public string Scene => Enum.TryParse<Maps>(Place, out var map) ? map.ConvertFromBaseToEventMap().ToString() : Place;
}

/// <summary>The places that are open to everybody, and the one where the player went last.</summary>
public static class Destinations
{
    private const string PlaceKey = "testDrivePlace";

    public static readonly IReadOnlyList<Destination> All = [new("Desert", "mapDesert"), new("Detroit", "mapDetroit"), new("Gymkhana", "mapProvingGround"),
        new("Tokyo", "mapTokyo"), new("Mountains", "mapMountains"), new("Airfield", "Airfield"), new("ArenaStadium", "ArenaStadium")];

    public static int Chosen
    {
        get => Math.Clamp(Store.Main.GetInt(PlaceKey, 0), 0, All.Count - 1);
        set => Store.Main.Set(PlaceKey, value);
    }

    /// <summary>The positions of all places in the list: first the place that was chosen last, then those after it, then those before it.</summary>
    public static IEnumerable<int> ByInterest => Enumerable.Range(Chosen, All.Count).Select(static place => place % All.Count);
}
