using Orvo.Contract;

namespace Orvo.Game.Match;

/// <summary>The cards of all kinds of match. There is nothing to register: a card is found by its class.</summary>
public sealed class ModeCards
{
    private readonly Dictionary<GameType, ModeCard> cards = typeof(ModeCard).Assembly.GetTypes()
        .Where(static type => type is { IsAbstract: false, ContainsGenericParameters: false } && type.IsSubclassOf(typeof(ModeCard)))
        .Select(static type => (ModeCard)Activator.CreateInstance(type)!).ToDictionary(static card => card.Type);

    /// <summary>Never null: a kind that only later versions of the game know, and of which a room may tell, gets an empty card.</summary>
    public ModeCard this[GameType type] => cards.TryGetValue(type, out var card) ? card : cards[type] = new ModeCard(type);
}
