/*
 * Keeps one index of event names over all banks, which Add fills and TryFind reads to get an event
 * together with its bank.
 */
namespace Orvo.Engine.Audio;

/// <summary>Everything that a game can play: its mixer and its events, bank by bank.</summary>
public sealed class SoundBook
{
    private readonly Dictionary<string, SoundBank> banks = [];
    private readonly Dictionary<string, (SoundEvent Event, SoundBank Bank)> events = [];

    public MixerPlan Mixer { get; init; } = new();
    public IReadOnlyDictionary<string, SoundBank> Banks => banks;

    public void Add(string bank, Dictionary<string, SoundEvent> contents)
    {
        // Prepares the events; a LayersOf must name an event in these same contents, or this
        // throws.
        var added = new SoundBank(bank, contents);
        banks.Add(bank, added);
        // Names are unique across banks; a repeated one throws with the bank and the events before
        // it already entered.
        foreach (var (name, sound) in contents)
            if (!events.TryAdd(name, (sound, added))) throw new InvalidDataException($"Event {name} stands in the banks {events[name].Bank.Name} and {bank}.");
    }

    internal bool TryFind(string name, out SoundEvent sound, out SoundBank bank)
    {
        // For an unknown name found is the default pair, so both out values are null.
        var known = events.TryGetValue(name, out var found);
        (sound, bank) = found;
        return known;
    }
}
