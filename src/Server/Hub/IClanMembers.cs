namespace Orvo.Server.Hub;

/// <summary>Who belongs to a clan.</summary>
public interface IClanMembers
{
    ValueTask<IReadOnlyCollection<string>> Of(string clan);
}
