using System.Security.Cryptography;
using System.Text;
using Orvo.Contract;

namespace Orvo.Online.Backend;

/// <summary>
/// What opens this installation's accounts, at each server something else: whoever runs one learns nothing that opens an account elsewhere.
/// Servers that the command line names together share their players, and so a secret.
/// </summary>
public sealed class ServerSecrets
{
    /// <summary>All others are made of it, and it never leaves this machine.</summary>
    private const string Key = "serverKey";

    private readonly string[] hosts;

    private ServerSecrets(IReadOnlyList<Uri> servers)
    {
        IsHome = servers.All(static server => server.IsLoopback);
        hosts = [.. servers.Select(static server => server.Host).Order(StringComparer.Ordinal)];
    }

    /// <summary>For the installation's own account.</summary>
    public string Device => IsHome ? DeviceAccount.Secret : Make("device");

    /// <summary>For the platform's account. It may have come from the player's other computer.</summary>
    public string Platform
    {
        get => IsHome ? DeviceAccount.PlatformSecret : Store.Device.GetText(PlatformKey) is { Length: > 0 } kept ? kept : Make("platform");
        set
        {
            if (IsHome) DeviceAccount.PlatformSecret = value;
            else Store.Device.Set(PlatformKey, value);
            Store.Device.Save();
        }
    }

    /// <summary>The server inside the game, which nobody else runs.</summary>
    private bool IsHome { get; }

    private string PlatformKey => $"platform {Agreed ?? hosts[0]}";

    /// <summary>Which secret was agreed on, if any.</summary>
    private string? Agreed => Marks.Select(static mark => Store.Device.GetText(Place(mark))).FirstOrDefault(static name => name.Length > 0);

    /// <summary>What the server is known by. A friend's computer may have another address tomorrow, and is still the same server.</summary>
    private IEnumerable<string> Marks => hosts.Concat(hosts.Select(ServerTrust.MarkOf).OfType<string>());

    /// <summary>The secrets for a server, as soon as it is known. One that knows this player by the secret that all were given once gets its own now.</summary>
    public static async Task<ServerSecrets> For(ServerAddress address, BackendClient backend)
    {
        var secrets = new ServerSecrets(await address.All());
        if (secrets.IsHome) return secrets;
        if (secrets.Agreed is null)
        {
            if (Array.Exists(secrets.hosts, ServerTrust.Knows)) await secrets.Renew(backend);
            else await backend.Greet();
        }
        // From now on no server can ask for the old one, whatever it claims not to know.
        var name = secrets.Agreed ?? secrets.hosts[0];
        foreach (var mark in secrets.Marks) Store.Device.Set(Place(mark), name);
        Store.Device.Save();
        return secrets;
    }

    private static string Place(string mark) => $"account {mark}";

    private async Task Renew(BackendClient backend)
    {
        await Replace(static () => Task.FromResult(new SignInRequest(DeviceAccount.Secret)), () => Task.FromResult(new SignInRequest(Device)));
        await Replace(() => Code(DeviceAccount.PlatformSecret), () => Code(Platform));

        async Task<SignInRequest> Code(string secret) => new(Code: await backend.GetPlatformCode(secret));

        async Task Replace(Func<Task<SignInRequest>> old, Func<Task<SignInRequest>> next)
        {
            try
            {
                await backend.SignIn(await old() with { Create = false });
            }
            catch (BackendException problem) when (problem.Error.Error == BackendErrorCode.Refused)
            {
                return; // There is no such account.
            }
            await backend.Link(await next(), await old());
            backend.ForgetCredentials();
        }
    }

    private string Make(string kind)
    {
        if (!Store.Device.Has(Key))
        {
            Store.Device.Set(Key, DeviceAccount.NewSecret());
            Store.Device.Save();
        }
        return Convert.ToHexString(HMACSHA256.HashData(Convert.FromHexString(Store.Device.GetText(Key)), Encoding.UTF8.GetBytes($"{kind} {Agreed ?? hosts[0]}")));
    }
}
