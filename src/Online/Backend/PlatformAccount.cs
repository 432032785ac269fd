namespace Orvo.Online.Backend;

/// <summary>The platform's game account: signed in when asked, it hands out codes that work once.</summary>
/// <param name="secret">Stands for it at the server.</param>
public sealed class PlatformAccount(BackendClient backend, Func<Task<string>> secret)
{
    public bool Authenticated { get; private set; }

    public Task<bool> Authenticate() => Task.FromResult(Authenticated = true);

    public void SignOut() => Authenticated = false;

    /// <summary>What the player types at his other computer to sign in there too.</summary>
    public Task<string> GetCarryCode() => backend.Carry(DeviceAccount.PlatformSecret);

    /// <summary>Signs in to the account that such a code was made for.</summary>
    public async Task Take(string code)
    {
        DeviceAccount.PlatformSecret = await backend.TakeCarried(code);
        Authenticated = true;
    }

    /// <summary>A code for one sign-in or link; null while nobody is signed in.</summary>
    public async Task<string?> RequestServerSideAccess() => Authenticated ? await backend.GetPlatformCode(await secret()) : null;
}
