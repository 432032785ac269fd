namespace Orvo.Server.Hub;

/// <summary>Who belongs to a clan. The clans' own service answers; as long as there is none, nobody belongs to any.</summary>
public interface IClanMembers
{
    ValueTask<IReadOnlyCollection<string>> Of(string clan);
}

internal sealed class NoClans : IClanMembers
{
    public ValueTask<IReadOnlyCollection<string>> Of(string clan) => new(Array.Empty<string>());
}
