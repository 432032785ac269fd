using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>Seasonal events and the seasons of the race pass, each in colours of its own.</summary>
public class EventViewConfig
{
    private static readonly PassLook Usual = new();

    public Dictionary<SpecialEvent, PassLook> events = [];

    /// <summary>The looks of the race pass, which take turns from season to season.</summary>
    public List<PassLook> seasons = [];

    public string claimRewardSfx = "";
    public string passUpgradeSfx = "";
    public string levelUpSfx = "";

    public PassLook Of(SpecialEvent now) => events.GetValueOrDefault(now, Usual);

    /// <param name="number">From 1.</param>
    public PassLook OfSeason(int number) => seasons.Count > 0 ? seasons[Math.Max(0, number - 1) % seasons.Count] : Usual;
}

public sealed record PassLook
{
    /// <summary>For points, progress and what can be taken.</summary>
    public Color Main { get; init; } = Color.Hex("#FF900F");

    /// <summary>Dark enough to read on.</summary>
    public Color Deep { get; init; } = Color.Hex("#2A1B3D");

    /// <summary>The picture behind the pass's name: one of PlacePictures.</summary>
    public string Place { get; init; } = "Mountains";
}
