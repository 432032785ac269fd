using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>The player's cars and the garage around them; keys are the cars' instance ids.</summary>
public sealed class CarPark : PlayerState<CarPark>
{
    static CarPark() => Loop.Restarted += static () => ExtensionsLoaded = null;

    public static event Action? ExtensionsLoaded;

    /// <summary>In the order in which they came.</summary>
    public OrderedDictionary<string, CarInfo> Cars { get; set; } = [];
    /// <summary>Of the cars shown so far.</summary>
    public Dictionary<string, CarInstanceTuning> Tuning { get; set; } = [];
    public int Capacity { get; set; } = 2;
    public List<GarageExtension> Extensions { get; set; } = [];
    public GarageInfo? Info { get; set; }
    public bool DemoRace { get; set; }

    public void TellExtensions() => ExtensionsLoaded?.Invoke();
}
