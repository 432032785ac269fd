using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>What the shops offer the player, and at which prices.</summary>
public sealed class Catalogue : PlayerState<Catalogue>
{
    /// <summary>The models for sale; none until they are loaded.</summary>
    public string[]? Models { get; set; }
    /// <summary>By model.</summary>
    public Dictionary<string, CarServerInfo> Cars { get; set; } = [];
    /// <summary>As new cars leave the factory, by model.</summary>
    public Dictionary<string, CarColors> CarColors { get; set; } = [];
    /// <summary>Car packs whose offer changes with time.</summary>
    public List<ChangeCarPackData> ChangingPacks { get; set; } = [];
    /// <summary>Of tuning parts, by item name.</summary>
    public Dictionary<string, VirtualCurrencyPrices> TuningPrices { get; set; } = [];
    /// <summary>What is in the things sold for money, by catalogue item.</summary>
    public Dictionary<string, CatalogItemBundle> Bundles { get; set; } = [];
}
