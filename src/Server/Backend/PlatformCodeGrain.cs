namespace Orvo.Server.Backend;

/// <summary>A code that stands for a platform account, once and for a minute. Any server can be asked for it.</summary>
internal interface IPlatformCodeGrain : IGrainWithStringKey
{
    /// <param name="account">The hash of the account's secret.</param>
    Task Open(byte[] account);

    /// <returns>Null for a code that was used, has expired or was never given out.</returns>
    Task<byte[]?> Use();
}

[CollectionAgeLimit(Minutes = 2)]
internal sealed class PlatformCodeGrain(TimeProvider clock) : Grain, IPlatformCodeGrain
{
    private static readonly TimeSpan life = TimeSpan.FromMinutes(1);
    private byte[]? account;
    private DateTimeOffset ends;

    public Task Open(byte[] account)
    {
        (this.account, ends) = (account, clock.GetUtcNow() + life);
        return Task.CompletedTask;
    }

    public Task<byte[]?> Use()
    {
        var used = ends >= clock.GetUtcNow() ? account : null;
        account = null;
        DeactivateOnIdle();
        return Task.FromResult(used);
    }
}
