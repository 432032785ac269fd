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

    /// <summary>The server inside the game. No host is called so.</summary>
    private const string Home = "this machine";

    /// <summary>What a server can be asked about at once.</summary>
    private const int MostAtOnce = 100;

    private readonly Uri[] servers;
    private readonly bool isInside;

    private ServerSecrets(IReadOnlyList<Uri> servers, bool isInside) =>
        (this.servers, this.isInside) = ([.. servers.OrderBy(NameOf, StringComparer.Ordinal)], isInside);

    /// <summary>For the installation's own account.</summary>
    public string Device => IsHome ? DeviceAccount.Secret : Store.Device.GetText(DeviceKey) is { Length: > 0 } kept ? kept : Make("device");

    /// <summary>For the platform's account. It may have come from the player's other computer.</summary>
    public string Platform => IsHome ? DeviceAccount.PlatformSecret : Store.Device.GetText(PlatformKey) is { Length: > 0 } kept ? kept : Make("platform");

    /// <summary>All that may open an account from here: the two above, and what was in their place before, the last first.</summary>
    public IReadOnlyList<string> All => [.. Enumerable.Distinct([Device, Platform, .. Kept.Select(static way => way.Secret).Reverse()]).Take(MostAtOnce)];

    /// <summary>One of them has opened an account here before.</summary>
    public bool HaveOpened => Store.Device.Has(OpenedKey);

    // Others on this machine were once taken for the game's own, and noted: they keep what they know, and their players keep their garages.
    private bool IsHome => isInside || Agreed == Home || Array.Exists(servers, static server => server.IsLoopback && ServerTrust.IsHere(server));

    private string Name => IsHome ? Home : Agreed ?? NameOf(servers[0]);

    private string DeviceKey => IsHome ? DeviceAccount.DeviceKey : $"device {Name}";
    private string PlatformKey => IsHome ? DeviceAccount.PlatformKey : $"platform {Name}";
    private string OpenedKey => $"opened {Name}";
    private string KeptKey => $"kept {Name}";

    private List<Way> Kept => Store.Device.Get<List<Way>>(KeptKey) ?? [];

    /// <summary>Which secret was agreed on, if any.</summary>
    private string? Agreed => Marks.Select(static mark => Store.Device.GetText(Place(mark))).FirstOrDefault(static name => name.Length > 0);

    /// <summary>What the server is known by. A friend's computer may have another address tomorrow, and is still the same server.</summary>
    private IEnumerable<string> Marks => servers.Select(NameOf).Concat(servers.Select(ServerTrust.MarkOf).OfType<string>());

    /// <summary>The secrets for a server, as soon as it is known. One that knows this player by the secret that all were given once gets its own now.</summary>
    public static async Task<ServerSecrets> For(ServerAddress address, BackendClient backend)
    {
        var secrets = new ServerSecrets(await address.All(), address.IsInside);
        if (secrets.IsHome) return secrets;
        if (secrets.Agreed is null)
        {
            if (Array.Exists(secrets.servers, static server => ServerTrust.Knows(server) && !Store.Device.Has(First(server)))) await secrets.Renew(backend);
            else await secrets.Greet(backend);
        }
        // From now on no server can ask for the old one, whatever it claims not to know.
        var name = secrets.Agreed ?? (Array.Exists(secrets.servers, ServerTrust.IsHere) ? Home : NameOf(secrets.servers[0]));
        foreach (var mark in secrets.Marks) Store.Device.Set(Place(mark), name);
        Store.Device.Save();
        return secrets;
    }

    public void NoteOpened()
    {
        Store.Device.Set(OpenedKey, true);
        Store.Device.Save();
    }

    /// <summary>Another secret takes the place of the device's or the platform's own, which is kept: it may open an account.</summary>
    public void Use(string secret, bool isPlatform)
    {
        var (kept, old) = (Kept, isPlatform ? Platform : Device);
        if (!kept.Exists(way => way.Secret == old)) kept.Add(new Way(old));
        Store.Device.Set(KeptKey, kept);
        Store.Device.Set(isPlatform ? PlatformKey : DeviceKey, secret);
        Store.Device.Save();
    }

    /// <summary>The device or the platform gets a new secret, for another account beside the one that it opens.</summary>
    public void Replace(bool isPlatform) => Use(DeviceAccount.NewSecret(), isPlatform);

    /// <summary>Nothing on this computer opens the secret's account any more, unless another secret does.</summary>
    public void Forget(string secret)
    {
        foreach (var (key, own) in new[] { (DeviceKey, Device), (PlatformKey, Platform) })
            if (own == secret) Store.Device.Set(key, DeviceAccount.NewSecret());
        Store.Device.Set(KeptKey, Kept.FindAll(way => way.Secret != secret));
        Store.Device.Save();
    }

    private static string Place(string mark) => $"account {mark}";

    /// <summary>Noted before the first visit: who is met only now has never been told the old secret, however that visit ends.</summary>
    private static string First(Uri server) => $"first {NameOf(server)}";

    private static string NameOf(Uri server) => server.IsLoopback ? server.Authority : server.Host;

    private Task Greet(BackendClient backend)
    {
        foreach (var server in servers) Store.Device.Set(First(server), true);
        Store.Device.Save();
        return backend.Greet();
    }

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
        return Convert.ToHexString(HMACSHA256.HashData(Convert.FromHexString(Store.Device.GetText(Key)), Encoding.UTF8.GetBytes($"{kind} {Name}")));
    }

    private sealed record Way(string Secret);
}
