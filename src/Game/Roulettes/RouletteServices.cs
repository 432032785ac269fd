using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using R3;

namespace Orvo.Game.Roulettes;

/// <summary>Answers what other parts of the game ask about roulettes, in every scene.</summary>
public static class RouletteServices
{
    private static IDisposable? requests;

    public static void Start()
    {
        Locks.Register(LockedBy.Roulette, RouletteLock.Of);
        requests ??= MessageBroker.Default.Receive<OpenRouletteRequested>().Subscribe(static request => RouletteService.OpenRoulette(request.Id).ByItself());
    }
}

/// <summary>Locks an item that can only be won at a wheel, and leads there.</summary>
internal sealed record RouletteLock(string Roulette) : ItemLock(LockedBy.Roulette)
{
    public override Action Way => () => RouletteDoor.Open(Roulette);

    public static RouletteLock? Of(string item) => !Inventory.Now.Parts.ContainsKey(item) && Bonuses.Now.Roulettes?.GetEnabled().FirstOrDefault(roulette => Gives(roulette, item)) is { } giver
        ? new RouletteLock(giver.id) : null;

    // A whole look locks each of its garments. A tuned car as a prize does not lock the plain model, which is on sale.
    private static bool Gives(RouletteConfig roulette, string item) => roulette.slots.Exists(slot => slot.reward.Type != RewardType.Currency
        && (string.Equals(slot.reward.Value, item, StringComparison.OrdinalIgnoreCase)
            || slot.reward.Type == RewardType.SkinPart && OrvoSettings.Economy.GarmentsOf(slot.reward.Value).Contains(item)));
}
