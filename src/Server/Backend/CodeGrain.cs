namespace Orvo.Server.Backend;

/// <summary>A code that can be exchanged for a secret, once and for a limited time. Any server can be asked for it.</summary>
internal interface ICodeGrain : IGrainWithStringKey
{
    Task Open(byte[] secret, TimeSpan life);

    /// <returns>Null for a code that was used, has expired or was never given out.</returns>
    Task<byte[]?> Use();
}

// Codes are kept in memory alone, so this limit has to be longer than any of them is good for.
[CollectionAgeLimit(Minutes = 15)]
internal sealed class CodeGrain(TimeProvider clock) : Grain, ICodeGrain
{
    private byte[]? secret;
    private DateTimeOffset ends;

    public Task Open(byte[] secret, TimeSpan life)
    {
        (this.secret, ends) = (secret, clock.GetUtcNow() + life);
        return Task.CompletedTask;
    }

    public Task<byte[]?> Use()
    {
        var used = ends >= clock.GetUtcNow() ? secret : null;
        secret = null;
        DeactivateOnIdle();
        return Task.FromResult(used);
    }
}
