using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Garage;

/// <summary>Asks for a roulette, by its id.</summary>
public readonly record struct OpenRouletteRequested(string Id);

/// <summary>Leads to the roulettes.</summary>
public static class RouletteDoor
{
    /// <summary>The running roulette that gives a car pack, a part or a garment.</summary>
    public static RouletteConfig? GiverOf(string prize) => Bonuses.Now.Roulettes?.GetEnabled()
        .FirstOrDefault(roulette => roulette.slots.Exists(slot => string.Equals(slot.reward.Value, prize, StringComparison.OrdinalIgnoreCase)));

    public static void Open(string id) => MessageBroker.Default.Publish(new OpenRouletteRequested(id));
}
