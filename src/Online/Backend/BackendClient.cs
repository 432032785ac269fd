using System.Net;
using System.Net.Http.Headers;
using System.Text;
using System.Text.Json;
using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Contract.Social;

namespace Orvo.Online.Backend;

/// <summary>A request that brought a reason instead of a result: the backend's, or this client's own when it could not ask.</summary>
public sealed class BackendException(BackendError error) : Exception(error.ErrorMessage)
{
    public BackendError Error { get; } = error;
}

/// <summary>
/// The way to the game's backend: plain questions and answers, no rule of the game. A request without an answer is sent again; the backend recognises the
/// repetition, so nothing is bought or earned twice.
/// </summary>
public sealed class BackendClient : IDisposable
{
    private static readonly TimeSpan[] pauses = [TimeSpan.FromSeconds(0.3), TimeSpan.FromSeconds(1), TimeSpan.FromSeconds(3)];

    private readonly ServerAddress address;
    private readonly HttpClient http;
    private string? player;
    /// <summary>How far the server's clock is ahead of this computer's.</summary>
    private TimeSpan ahead;
    /// <summary>The <see cref="ServerAddress.Generation"/> in which the session began.</summary>
    private int sessionGeneration;

    /// <param name="address">The server's address; requests wait until it is known.</param>
    /// <param name="handler">Another way to send requests, for tests.</param>
    public BackendClient(ServerAddress address, HttpMessageHandler? handler = null)
    {
        this.address = address;
        http = new HttpClient(handler ?? ServerTrust.NewHandler()) { Timeout = TimeSpan.FromSeconds(20) };
    }

    public bool SignedIn => Session != null;

    /// <summary>How often a player has signed in. Each sign-in ends the session before it.</summary>
    public int SignIns { get; private set; }

    /// <summary>The time on the server's clock, as its answers tell it.</summary>
    public DateTime Now => DateTime.UtcNow + ahead;

    /// <summary>The language in which the server should give its reasons, in two letters.</summary>
    public string Language { get; set; } = "en";

    /// <summary>Scripts are asked for in their newest revision and not in the live one. The game's own server has only one, and ignores this.</summary>
    public bool WantsLatestScripts { get; set; }

    /// <summary>
    /// The session, by which the other services of the same server know the player. Null once another server answers at its address: that one must
    /// not learn it.
    /// </summary>
    public string? Session
    {
        get => sessionGeneration == address.Generation ? field : null;
        private set => (field, sessionGeneration) = (value, address.Generation);
    }

    /// <summary>Asks something harmless, so that the server shows its certificate before it is told any secret.</summary>
    public async Task Greet()
    {
        try
        {
            await GetTitleData();
        }
        catch (BackendException problem) when (HasNoSession(problem))
        {
        }
    }

    public async Task<SignInAnswer> SignIn(SignInRequest request)
    {
        var answer = await Ask<SignInAnswer>(BackendRoutes.SignIn, request);
        (Session, player, SignIns) = (answer.Session, answer.PlayerId, SignIns + 1);
        return answer;
    }

    public void ForgetCredentials() => Session = null;

    /// <summary>A code that stands for the platform account in one sign-in or link.</summary>
    public async Task<string> GetPlatformCode(string secret) => (await Ask<PlatformCode>(BackendRoutes.PlatformCode, new PlatformCodeRequest(secret))).Code;

    /// <summary>A code that opens the same platform account on another computer, once and within ten minutes.</summary>
    public async Task<string> Carry(string secret) => (await Ask<PlatformCode>(BackendRoutes.Carry, new PlatformCodeRequest(secret))).Code;

    /// <returns>The secret of the account that the code was made for.</returns>
    public Task<string> TakeCarried(string code) => Ask<string>(BackendRoutes.Carried, new PlatformCode(code));

    /// <returns>What each secret opens; null for one that opens nothing.</returns>
    public Task<List<KnownAccount?>> FindAccounts(IEnumerable<string> secrets) => Ask<List<KnownAccount?>>(BackendRoutes.Accounts, secrets);

    /// <summary>
    /// Asks a server to prove which secrets it knows. It is told only one half of each secret's hash: see <see cref="SecretHash"/>.
    /// </summary>
    /// <param name="server">The server that is asked; by default any that answers.</param>
    public Task<List<byte[]?>> GetProofs(IEnumerable<byte[]> halves, Uri? server = null) => Ask<List<byte[]?>>(BackendRoutes.Proofs, halves, only: server);

    /// <summary>Lets another account open this player's game too.</summary>
    /// <param name="own">An account that opens the game already.</param>
    public Task Link(SignInRequest account, SignInRequest own) => Ask<object?>(BackendRoutes.Link, new LinkRequest(account, own));

    /// <summary>Removes a way to sign in, and signs the player out everywhere else.</summary>
    /// <param name="account">The account that is unlinked. Only somebody who can sign in with it may unlink it.</param>
    public Task Unlink(SignInRequest account) => Ask<object?>(BackendRoutes.Unlink, account);

    /// <summary>Runs a server script. What the script declines is an answer too. Throws only if the backend can't be reached or the session has ended.</summary>
    /// <param name="request">Names the request. Callers who repeat one themselves pass the same name again, so that the backend does it only once.</param>
    public Task<ScriptResult> RunScript(string handler, string method, string argument, string? request = null) =>
        Ask<ScriptResult>(BackendRoutes.Script, new ScriptCall(handler, method, argument, WantsLatestScripts), request);

    public Task<ScriptResult> Run(Script script) => RunScript(script.Handler, script.Method, "null");

    public Task<ScriptResult> Run<T>(Script<T> script, T argument, string? request = null) =>
        RunScript(script.Handler, script.Method, ContractJson.Write(argument), request);

    /// <summary>Runs a function of the social services. When the backend refuses or can't be reached, the result tells that error, and nothing is thrown.</summary>
    /// <param name="request">Names the request. Callers who repeat one themselves pass the same name again, so that the backend does it only once.</param>
    public Task<Result<TValue>> Run<T, TValue>(Function<T, TValue> function, T argument, string? request = null) =>
        Unpack<Result<TValue>>(function.Name, ContractJson.Write(argument), request);

    /// <inheritdoc cref="Run{T, TValue}"/>
    public Task<Result<TValue>> Run<TValue>(FunctionOf<TValue> function) => Unpack<Result<TValue>>(function.Name, "null");

    /// <inheritdoc cref="Run{T, TValue}"/>
    public Task<Result> Run<T>(Function<T> function, T argument, string? request = null) => Unpack<Result>(function.Name, ContractJson.Write(argument), request);

    /// <summary>Runs a function of the social services and answers with its packed result.</summary>
    public Task<string> RunFunction(string name, string argument, string? request = null) => Ask<string>(BackendRoutes.Function, new FunctionCall(name, argument), request);

    /// <summary>Takes from the player all that he has of a currency. The server does it only with special points.</summary>
    public Task ZeroCurrency(Currency currency) => Ask<object?>(BackendRoutes.ZeroCurrency, new { c = currency });

    /// <summary>Settings that the server has for all players, by their keys.</summary>
    public Task<Dictionary<string, string>> GetTitleData(params string[] keys) => Ask<Dictionary<string, string>>(BackendRoutes.TitleData, keys);

    /// <summary>What the server keeps for this player alone, by its keys.</summary>
    public Task<Dictionary<string, string>> GetPlayerData(params string[] keys) => Ask<Dictionary<string, string>>(BackendRoutes.PlayerData, keys);

    public Task<PlayerProfile> GetProfile(string player) => Ask<PlayerProfile>(BackendRoutes.Profile, player);

    public Task<List<ItemInstance>> GetInventory() => Ask<List<ItemInstance>>(BackendRoutes.Inventory, null);

    /// <summary>The player's cars, which the backend calls characters. His avatar comes from <see cref="CharacterScripts"/>.</summary>
    public Task<List<Character>> GetCharacters() => Ask<List<Character>>(BackendRoutes.Characters, null);

    /// <summary>Values that are kept for one of the player's cars, such as its oil and its tyres.</summary>
    /// <param name="character">The id of the car.</param>
    public Task<Dictionary<string, string>> GetCharacterData(string character, params string[] keys) =>
        Ask<Dictionary<string, string>>(BackendRoutes.CharacterData, new CharacterDataRequest(character, keys));

    /// <summary>What is sold for the game's own currencies.</summary>
    /// <param name="store">"Cars" or "Tuning".</param>
    public Task<List<StoreItem>> GetStoreItems(string store) => Ask<List<StoreItem>>(BackendRoutes.Store, store);

    /// <summary>What is sold for real money.</summary>
    public Task<List<CatalogItem>> GetCatalogItems() => Ask<List<CatalogItem>>(BackendRoutes.Catalog, null);

    /// <summary>Buys a tuning part for the game's own currencies, and answers with the new item. Nothing else is sold in this way.</summary>
    public Task<List<ItemInstance>> Purchase(PurchaseRequest purchase) => Ask<List<ItemInstance>>(BackendRoutes.Purchase, purchase);

    /// <summary>Hands out what is sold for real money, and takes none: see <see cref="TestShop"/>.</summary>
    public Task BuyForTest(TestPurchase purchase, string? request = null) => Ask<object?>(BackendRoutes.TestPurchase, purchase, request);

    public Task<PlayerStatistics> GetStatistics(params string[] names) => Ask<PlayerStatistics>(BackendRoutes.Statistics, names);

    public Task<List<LeaderboardEntry>> GetLeaderboard(string statistic, int count) =>
        Ask<List<LeaderboardEntry>>(BackendRoutes.Leaderboard, new LeaderboardRequest(statistic, count));

    public Task<List<Friend>> GetFriends() => Ask<List<Friend>>(BackendRoutes.Friends, null);

    /// <summary>Answers whether the friendship is new.</summary>
    public Task<bool> AddFriend(string player) => Ask<bool>(BackendRoutes.AddFriend, player);

    public Task RemoveFriend(string player) => Ask<object?>(BackendRoutes.RemoveFriend, player);

    public Task WriteEvent(string name, Dictionary<string, string> body) => Ask<object?>(BackendRoutes.Event, new PlayerEvent(name, body));

    public void Dispose() => http.Dispose();

    public static string NewRequest() => Guid.NewGuid().ToString("N");

    private async Task<T> Unpack<T>(string function, string argument, string? request = null) where T : Result, new()
    {
        try
        {
            var packed = await RunFunction(function, argument, request).ConfigureAwait(false);
            return ContractJson.Read<T>(Compressor.Decompress(packed)) ?? throw new JsonException("There is no result.");
        }
        catch (BackendException problem)
        {
            return new T { Error = Error.FromTemplate(problem.Error) };
        }
        catch (Exception problem) when (problem is JsonException or FormatException or InvalidDataException)
        {
            return new T { Error = Error.FromTemplate(ErrorCode.UNKNOWN, "The server's answer can't be read.") };
        }
    }

    /// <summary>
    /// Sends a request until there is an answer, a few times at most. Answers are read on other threads, so that the game goes on meanwhile.
    /// </summary>
    /// <param name="id">Names the request, so that the backend recognises a repetition.</param>
    /// <param name="only">The one server to ask; by default the game's current one, and another when that does not answer.</param>
    private async Task<T> Ask<T>(string route, object? request, string? id = null, Uri? only = null)
    {
        var json = ContractJson.Write(request);
        id ??= NewRequest();
        var asker = player;
        int? generation = null;
        for (var attempt = 0; ; attempt++)
        {
            var signIn = SignIns;
            var server = only ?? await address.Get().ConfigureAwait(false);
            // A request of one player is not sent for the next one, who would get what it earns.
            if (attempt > 0 && asker is not null && asker != player) throw Failed(BackendErrorCode.ServiceUnavailable, "Another player has signed in.");
            // The request may hold the secret of an account, which the new server must not learn.
            generation ??= address.Generation;
            if (address.Generation != generation) throw Failed(BackendErrorCode.ServiceUnavailable, "Another server has taken its place.");
            try
            {
                return await Send<T>(server, route, json, id).ConfigureAwait(false);
            }
            catch (BackendException problem)
            {
                problem.Error.SignIn = signIn;
                // When the player has signed in again in the meantime, the new session will do.
                if (!HasNoSession(problem) || signIn == SignIns) throw;
            }
            catch (ObjectDisposedException ended)
            {
                // The game has ended, and with it the wait for an answer.
                throw new OperationCanceledException("The client has ended.", ended);
            }
            catch (Exception problem) when (problem is HttpRequestException or TaskCanceledException)
            {
                address.Miss(server);
                // A server with a strange certificate will show the same one next time: there is nothing to wait for.
                if (attempt < pauses.Length && (address.Count > 1 || !ServerTrust.IsStranger(server))) await Task.Delay(pauses[attempt]).ConfigureAwait(false);
                else throw Failed(BackendErrorCode.ServiceUnavailable, "The server can't be reached.");
            }
        }
    }

    private async Task<T> Send<T>(Uri server, string route, string json, string id)
    {
        using var message = new HttpRequestMessage(HttpMethod.Post, new Uri(server, route))
        {
            // Many questions at once share one connection.
            Version = HttpVersion.Version20,
            Content = new StringContent(json, Encoding.UTF8, "application/json"),
        };
        message.Headers.Add(BackendRoutes.RequestHeader, id);
        if (Language != "en") message.Headers.AcceptLanguage.Add(new StringWithQualityHeaderValue(Language));
        if (Session is { } session) message.Headers.Authorization = new AuthenticationHeaderValue("Bearer", session);

        using var response = await http.SendAsync(message).ConfigureAwait(false);
        Hear(response.Headers.Date);
        var body = await response.Content.ReadAsStringAsync().ConfigureAwait(false);
        try
        {
            if (response.IsSuccessStatusCode && body.Length > 0) return ContractJson.Read<T>(body)!;
            if (ContractJson.Read<BackendError>(body) is { Error: not BackendErrorCode.None } reason) throw new BackendException(reason);
        }
        catch (JsonException)
        {
            // These are not the backend's words: a proxy says that the server is away, or only a part of the answer came.
        }
        throw new HttpRequestException($"{(int)response.StatusCode} is no answer of the backend's.");
    }

    // The server's time comes in whole seconds, and was on its way for a while: a small difference means nothing.
    private void Hear(DateTimeOffset? time)
    {
        if (time is { } sent && (sent.UtcDateTime - Now).Duration() > TimeSpan.FromSeconds(2)) ahead = sent.UtcDateTime - DateTime.UtcNow;
    }

    private static bool HasNoSession(BackendException problem) => problem.Error.Error is BackendErrorCode.InvalidSessionTicket or BackendErrorCode.PlayingElsewhere;

    private static BackendException Failed(BackendErrorCode code, string message) => new(new BackendError { Error = code, ErrorMessage = message });
}
