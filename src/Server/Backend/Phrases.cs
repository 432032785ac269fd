using System.Text.RegularExpressions;
using Orvo.Contract;

namespace Orvo.Server.Backend;

/// <summary>
/// Says why something was refused in the player's language. Reasons arise in English; content/economy/refusals.json holds those that
/// the game shows in other languages, and what it lacks stays English.
/// </summary>
internal sealed partial class Phrases(BackendOptions options)
{
    private readonly Dictionary<string, Table> tables =
        EconomyTables.Read<Dictionary<string, Dictionary<string, string>>>(options.Content, "economy/refusals.json").ToDictionary(language => language.Key, language => new Table(language.Value));

    /// <param name="languages">The languages that the request asks for, such as "ru-RU, en". Only the first one counts.</param>
    public string? Say(string? reason, string? languages) =>
        reason != null && languages is { Length: >= 2 } && tables.TryGetValue(languages[..2], out var table) ? table.Say(reason) : reason;

    /// <summary>What refusals say in one language.</summary>
    /// <param name="phrases">By the English text.</param>
    private sealed class Table(Dictionary<string, string> phrases)
    {
        // "Not enough {0}." fits whatever stands in that place, which is translated, too, if it has a phrase of its own, such as "gold".
        private readonly (Regex Pattern, string Phrase)[] patterns = [.. phrases.Where(entry => entry.Key.Contains("{0}"))
            .Select(entry => (new Regex($"^{Place().Replace(Regex.Escape(entry.Key), "(.+)")}$"), entry.Value))];

        public string Say(string reason)
        {
            if (phrases.TryGetValue(reason, out var whole)) return whole;
            foreach (var (pattern, phrase) in patterns)
                if (pattern.Match(reason) is { Success: true } match)
                    return string.Format(phrase, [.. match.Groups.Values.Skip(1).Select(part => (object)phrases.GetValueOrDefault(part.Value, part.Value))]);
            return reason;
        }
    }

    [GeneratedRegex(@"\\\{\d}")]
    private static partial Regex Place();
}
