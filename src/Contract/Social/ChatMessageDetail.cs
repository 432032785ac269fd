namespace Orvo.Contract.Social;

public enum ChatTarget
{
    /// <summary>A text that somebody has typed.</summary>
    User,
    /// <summary>The clan's own news.</summary>
    System,
    /// <summary>An emoji by its number.</summary>
    Smile,
}

/// <param name="Id">News carry the id of the push that told them; what players say has none.</param>
public sealed record ChatMessageMeta(string? Id, ChatTarget Target);

/// <summary>What a message of a text channel holds, as JSON.</summary>
public sealed record ChatMessageDetail(ChatMessageMeta Meta, string Content);
