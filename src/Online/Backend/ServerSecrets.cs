using System.Security.Cryptography;
using System.Text;
using Orvo.Contract;

namespace Orvo.Online.Backend;

/// <summary>
/// The secrets that open this installation's accounts. Each server gets a different one, so that whoever runs it learns nothing that opens an account
/// elsewhere. Servers that the command line names together share their players, and so a secret.
/// </summary>
public sealed class ServerSecrets
{
    /// <summary>Where the key is stored from which the secrets for other servers are made. The key itself never leaves this machine.</summary>
    private const string Key = "serverKey";

    /// <summary>Stands for the server inside the game. No host can have this name.</summary>
    private const string Home = "this machine";

    /// <summary>How many secrets a server can be asked about at once.</summary>
    private const int MostAtOnce = 100;

    // Sorted, because the first one's name may stand for all of them, and the game shuffles them at each start.
    private readonly Uri[] servers;

    /// <summary>The name under which the secrets are kept, where it doesn't depend on which server answers.</summary>
    private readonly string? fixedName;

    private ServerSecrets(IReadOnlyList<Uri> servers, string? name = null) =>
        (this.servers, fixedName) = ([.. servers.OrderBy(NameOf, StringComparer.Ordinal)], name);

    /// <summary>For the installation's own account.</summary>
    public string Device => IsHome ? DeviceAccount.Secret : Store.Device.GetText(DeviceKey) is { Length: > 0 } kept ? kept : Make("device");

    /// <summary>For the platform's account. It may have come from the player's other computer.</summary>
    public string Platform => IsHome ? DeviceAccount.PlatformSecret : Store.Device.GetText(PlatformKey) is { Length: > 0 } kept ? kept : Make("platform");

    /// <summary>All secrets that may open an account from here: the two above, then those that they replaced, the newest first.</summary>
    public IReadOnlyList<string> All => [.. Enumerable.Distinct([Device, Platform, .. FormerSecrets.Select(static former => former.Secret).Reverse()]).Take(MostAtOnce)];

    /// <summary>Whether one of these secrets has opened an account at this server before.</summary>
    public bool HaveOpened => Store.Device.Has(OpenedKey);

    // Other servers on this machine were once taken for the one inside the game and got its secrets. They keep them, and so their players keep their
    // garages.
    private bool IsHome => Name == Home;

    private string Name => fixedName
        ?? (Array.Exists(servers, static server => server.IsLoopback && ServerTrust.IsOwn(server)) ? Home : Agreed ?? NameOf(servers[0]));

    private string DeviceKey => IsHome ? DeviceAccount.DeviceKey : $"device {Name}";
    private string PlatformKey => IsHome ? DeviceAccount.PlatformKey : $"platform {Name}";
    private string OpenedKey => $"opened {Name}";
    private string FormerSecretsKey => $"kept {Name}";

    /// <summary>The secrets that others have replaced, the newest last.</summary>
    private List<FormerSecret> FormerSecrets => Store.Device.Get<List<FormerSecret>>(FormerSecretsKey) ?? [];

    /// <summary>The name under which this server's secrets were kept at the last visit, if there was one.</summary>
    private string? Agreed => Marks.Select(static mark => Store.Device.GetText(AccountKey(mark))).FirstOrDefault(static name => name.Length > 0);

    /// <summary>
    /// What the server is recognised by, its certificate before its address: a friend's computer may have another address tomorrow, and somebody else
    /// may answer at the old one.
    /// </summary>
    private IEnumerable<string> Marks => servers.Select(ServerTrust.MarkOf).OfType<string>().Concat(servers.Select(NameOf));

    /// <summary>
    /// The secrets for a server, as soon as it is known. Where it still knows this player by the secret that all servers once got, it is given one of
    /// its own.
    /// </summary>
    public static async Task<ServerSecrets> For(ServerAddress address, BackendClient backend)
    {
        var servers = await address.All();
        if (address.IsInside) return new ServerSecrets(servers, Home);
        var secrets = new ServerSecrets(servers);
        foreach (var server in secrets.servers.Where(ServerTrust.IsClaimed)) await secrets.Examine(server, backend);
        if (secrets.IsHome) return secrets;
        string? name = null;
        if (secrets.Agreed is null)
        {
            // A server from before first visits were noted was told the old secret that all servers once shared.
            if (Array.Exists(secrets.servers, static server => ServerTrust.Knows(server) && !Store.Device.Has(FirstVisitKey(server)))) await secrets.Renew(backend);
            else if (await secrets.FirstVisitFindsHome(backend)) name = Home;
        }
        // Once this is noted, the server never gets that old secret again, whatever it claims not to know.
        name ??= secrets.Agreed ?? (Array.Exists(secrets.servers, ServerTrust.IsOwn) ? Home : NameOf(secrets.servers[0]));
        foreach (var mark in secrets.Marks) Store.Device.Set(AccountKey(mark), name);
        Store.Device.Save();
        return secrets;
    }

    public void NoteOpened()
    {
        Store.Device.Set(OpenedKey, true);
        Store.Device.Save();
    }

    /// <summary>Another secret takes the place of the device's or the platform's own. The old one is kept, as it may still open an account.</summary>
    public void Use(string secret, bool isPlatform)
    {
        var (formerSecrets, old) = (FormerSecrets, isPlatform ? Platform : Device);
        if (!formerSecrets.Exists(former => former.Secret == old)) formerSecrets.Add(new FormerSecret(old));
        Store.Device.Set(FormerSecretsKey, formerSecrets);
        Store.Device.Set(isPlatform ? PlatformKey : DeviceKey, secret);
        Store.Device.Save();
    }

    /// <summary>The device or the platform gets a new secret, for another account besides the one that it opens.</summary>
    public void Replace(bool isPlatform) => Use(DeviceAccount.NewSecret(), isPlatform);

    /// <summary>Removes a secret. Nothing on this computer opens its account any more, unless another secret does.</summary>
    public void Forget(string secret)
    {
        foreach (var (key, own) in new[] { (DeviceKey, Device), (PlatformKey, Platform) })
            if (own == secret) Store.Device.Set(key, DeviceAccount.NewSecret());
        Store.Device.Set(FormerSecretsKey, FormerSecrets.FindAll(former => former.Secret != secret));
        Store.Device.Save();
    }

    private static string AccountKey(string mark) => $"account {mark}";

    /// <summary>
    /// Marks a server that is met for the first time. It is written before the visit, however that ends: this server was never told the old secret that all
    /// servers once shared.
    /// </summary>
    private static string FirstVisitKey(Uri server) => $"first {NameOf(server)}";

    /// <summary>Holds the names of the secrets that earlier servers at this address were told.</summary>
    private static string FormerNamesKey(Uri server) => $"before {NameOf(server)}";

    private static string NameOf(Uri server) => server.IsLoopback ? server.Authority : server.Host;

    /// <summary>Notes the first visit, and lets the server show its certificate.</summary>
    /// <returns>Whether it is the player's own server, set up anew on this machine: it knows him by the secrets for the server inside the game.</returns>
    private async Task<bool> FirstVisitFindsHome(BackendClient backend)
    {
        foreach (var server in servers) Store.Device.Set(FirstVisitKey(server), true);
        Store.Device.Save();
        await backend.Greet();
        return Agreed is null && Array.Exists(servers, static server => server.IsLoopback) && await Knows(Home, servers, backend);
    }

    /// <summary>
    /// The certificate is new, and only the player says that this is the server that he has been to. If it proves that it knows him, it keeps his secret.
    /// Otherwise it counts as a new server, even if its owner has merely lost its data.
    /// </summary>
    private async Task Examine(Uri server, BackendClient backend)
    {
        var last = Store.Device.GetText(AccountKey(NameOf(server)));
        List<string> names = [.. (Store.Device.Get<List<string>>(FormerNamesKey(server)) ?? []).Append(last).Where(static name => name.Length > 0).Distinct()];
        if (ServerTrust.MarkOf(server) is { } mark && !ServerTrust.IsOwn(server) && !Store.Device.Has(AccountKey(mark)))
        {
            var known = await Recognise(names.Append(Home).Reverse().Distinct());
            // Servers that are named together share their players, so one that can't prove that it knows this player is left out.
            if (known is null && servers.Length > 1)
            {
                ServerTrust.Refuse(server);
                return;
            }
            // Servers once all got the same secret. One that knows the player by that is not noted yet: it gets a secret of its own next.
            var needsOwnSecret = known == Home && last.Length == 0 && !server.IsLoopback;
            if (!needsOwnSecret) Store.Device.Set(AccountKey(mark), known ?? mark);
            // The player had a garage at the old server, so he is asked before he begins anew here.
            if (known is null) new ServerSecrets(servers, mark).NoteOpened();
        }
        Store.Device.Set(FormerNamesKey(server), names);
        ServerTrust.Settle(server);

        async Task<string?> Recognise(IEnumerable<string> names)
        {
            try
            {
                foreach (var name in names)
                    if (await Knows(name, [server], backend)) return name;
            }
            catch (BackendException) when (servers.Length > 1)
            {
                // The other servers may still answer.
            }
            return null;
        }
    }

    /// <summary>Whether one of the servers proves that it knows a secret kept under that name. No secret is sent for this.</summary>
    private async Task<bool> Knows(string name, Uri[] servers, BackendClient backend)
    {
        byte[][] hashes = [.. new ServerSecrets(servers, name).All.Select(SecretHash.Of)];
        var proofs = await backend.GetProofs(hashes.Select(SecretHash.FirstHalf), servers is [var only] ? only : null);
        var marks = servers.Select(ServerTrust.MarkOf).OfType<string>().ToList();
        return hashes.Zip(proofs).Any(pair => marks.Exists(mark => pair.Second?.AsSpan().SequenceEqual(SecretHash.Sign(pair.First, mark)) == true));
    }

    /// <summary>Lets this server's own secrets open the accounts that it knows by the secrets that all servers once got.</summary>
    private async Task Renew(BackendClient backend)
    {
        await LinkNext(static () => Task.FromResult(new SignInRequest(DeviceAccount.Secret)), () => Task.FromResult(new SignInRequest(Device)));
        await LinkNext(() => Code(DeviceAccount.PlatformSecret), () => Code(Platform));

        async Task<SignInRequest> Code(string secret) => new(Code: await backend.GetPlatformCode(secret));

        async Task LinkNext(Func<Task<SignInRequest>> old, Func<Task<SignInRequest>> next)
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

    /// <summary>A secret that was replaced, as it is stored.</summary>
    private sealed record FormerSecret(string Secret);
}
