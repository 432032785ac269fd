namespace Orvo.Online.Backend;

/// <summary>The platform's game account: signed in when asked, it hands out codes that work once.</summary>
/// <param name="secrets">One of these secrets stands for the platform account at the server.</param>
public sealed class PlatformAccount(BackendClient backend, Func<Task<ServerSecrets>> secrets)
{
    public bool Authenticated { get; private set; }

    public Task<bool> Authenticate() => Task.FromResult(Authenticated = true);

    /// <summary>What the player types at his other computer to sign in there too.</summary>
    public async Task<string> GetCarryCode() => await backend.Carry((await secrets()).Platform);

    /// <summary>Signs in to the account that such a code was made for.</summary>
    public async Task Take(string code)
    {
        var secret = await backend.TakeCarried(code);
        (await secrets()).Use(secret, isPlatform: true);
        Authenticated = true;
    }

    /// <summary>Gets a new secret: whoever still has the old one can't open the account that is linked next.</summary>
    public async Task Forget()
    {
        var known = await secrets();
        known.Forget(known.Platform);
    }

    /// <summary>A code for one sign-in or link; null while nobody is signed in.</summary>
    public async Task<string?> RequestServerSideAccess() => Authenticated ? await backend.GetPlatformCode((await secrets()).Platform) : null;
}
