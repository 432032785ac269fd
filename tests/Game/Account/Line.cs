using System.Net;
using System.Net.Http.Headers;
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;
using Orvo.Online;
using Orvo.Online.Backend;
using Orvo.Server;

namespace Orvo.Tests.Game.Account;

/// <summary>One server for all tests of this program, as the game starts it inside itself.</summary>
internal static class GameServer
{
    private const string OperatorKey = "the key of whoever runs the tests";

    private static int clans = 1000;

    private static readonly Lazy<OrvoServer> Started = new(static () =>
    {
        Environment.SetEnvironmentVariable("Backend__OperatorKey", OperatorKey);
        // All players of the tests share one address, and send more requests than real players.
        Environment.SetEnvironmentVariable("Backend__PlayersPerAddress", "100000");
        Environment.SetEnvironmentVariable("Backend__RequestsPerSecond", "10000");
        var folder = Directory.CreateTempSubdirectory("orvo-game").FullName;
        var server = OrvoServer.Start(folder);
        AppDomain.CurrentDomain.ProcessExit += (_, _) =>
        {
            Task.Run(async () => await server.DisposeAsync()).Wait(TimeSpan.FromSeconds(5));
            Directory.Delete(folder, recursive: true);
        };
        return server;
    });

    public static Task<Uri> Address => Started.Value.Ready;

    /// <summary>Four digits that no other clan has in its name and tag. The last three alone are unique, too.</summary>
    public static string NewTag() => $"{Interlocked.Increment(ref clans)}";

    public static Task Ban(string player, string reason, double hours) => Operate(player, "ban", new { Reason = reason, Hours = hours });

    public static Task Give(string player, CurrencyAmount amount) => Operate(player, "give", amount);

    private static async Task Operate(string player, string deed, object with)
    {
        using var http = new HttpClient { BaseAddress = await Address };
        http.DefaultRequestHeaders.Authorization = new("Bearer", OperatorKey);
        var request = ContractJson.Write(new { Player = player, Do = deed, With = with });
        (await http.PostAsync("/backend/operator", new StringContent(request))).EnsureSuccessStatusCode();
    }
}

/// <summary>
/// The client's connection to that server. It remembers what was asked, routes and scripts as "handler/method argument", and can answer or break in
/// the server's place.
/// </summary>
internal sealed class Line() : DelegatingHandler(new SocketsHttpHandler())
{
    private int underway;

    /// <summary>Whether no request is on its way, but for those that are made slow on purpose.</summary>
    public bool IsQuiet => Volatile.Read(ref underway) == 0;

    public List<string> Asked { get; } = [];
    /// <summary>How the player opened his account: with this installation's secret or with a game account's code.</summary>
    public List<SignInRequest> SignIns { get; } = [];
    /// <summary>What the player's record says in place of a newcomer's.</summary>
    public Dictionary<string, string> PlayerData { get; } = new() { ["TS"] = "2", ["wipeID"] = "10" };

    /// <summary>A session that the server pretends not to know any more.</summary>
    public string? EndedSession { get; set; }

    /// <summary>How long each request is on its way.</summary>
    public TimeSpan Slowness { get; set; }

    /// <summary>Requests reach the server only when this is done.</summary>
    public Task Hold { get; set; } = Task.CompletedTask;

    /// <summary>How far the server's clock is ahead of this computer's.</summary>
    public TimeSpan Ahead { get; set; }

    /// <summary>Answers or fails in place of the server; null has the server answer.</summary>
    public Func<string, object?> Answer { get; set; } = static _ => null;

    /// <summary>Which requests the server carries out while its answer is lost.</summary>
    public Func<string, bool> Loses { get; set; } = static _ => false;

    /// <summary>Which requests the game gives up, though the server still gets them when the task is done.</summary>
    public Func<string, Task?> Delays { get; set; } = static _ => null;

    /// <summary>Ends when a request that was given up has reached the server, whose answer nobody hears.</summary>
    public Task LateAnswer { get; private set; } = Task.CompletedTask;

    /// <summary>What comes in the place of a lost answer, such as a proxy's page; by default nothing.</summary>
    public (HttpStatusCode Status, string Text)? Instead { get; set; }

    public static ScriptResult Done => new() { Response = new ServerResponse { s = true } };

    public static BackendError Failure(BackendErrorCode code, Dictionary<string, List<string>>? details = null) =>
        new() { Error = code, ErrorMessage = code.ToString(), ErrorDetails = details };

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken end)
    {
        var (route, body) = (request.RequestUri!.AbsolutePath, await request.Content!.ReadAsStringAsync(end));
        var name = route;
        if (route == BackendRoutes.Script)
        {
            var call = ContractJson.Read<ScriptCall>(body)!;
            name = $"{call.h}/{call.m} {call.a}";
        }
        lock (Asked) Asked.Add(name);
        if (Delays(name) is { } delay)
        {
            LateAnswer = Arrive(new HttpRequestMessage(request.Method, request.RequestUri) { Content = new StringContent(body) }, request.Headers, delay);
            throw new TaskCanceledException("The game waits no longer.");
        }
        await Task.Delay(Slowness, end);
        await Hold.WaitAsync(end);
        Interlocked.Increment(ref underway);
        try
        {
            return await Serve(request, name, route, body, end);
        }
        finally
        {
            Interlocked.Decrement(ref underway);
        }
    }

    private async Task Arrive(HttpRequestMessage late, HttpRequestHeaders headers, Task delay)
    {
        foreach (var (name, values) in headers) late.Headers.Add(name, values);
        await delay;
        (await base.SendAsync(late, default)).EnsureSuccessStatusCode();
    }

    private async Task<HttpResponseMessage> Serve(HttpRequestMessage request, string name, string route, string body, CancellationToken end)
    {
        // Whatever the server is called, it runs here.
        request.RequestUri = new UriBuilder(request.RequestUri!) { Host = "127.0.0.1" }.Uri;
        if (route == BackendRoutes.SignIn) SignIns.Add(ContractJson.Read<SignInRequest>(body)!);
        var answer = EndedSession is { } ended && request.Headers.Authorization?.Parameter == ended ? Failure(BackendErrorCode.InvalidSessionTicket)
            : Answer(name) ?? (route == BackendRoutes.PlayerData ? PlayerData : null);
        if (answer is null)
        {
            var served = await base.SendAsync(request, end);
            await served.Content.LoadIntoBufferAsync(end);
            served.Headers.Date += Ahead;
            if (!Loses(name)) return served;
            return Instead is var (status, text) ? new HttpResponseMessage(status) { Content = new StringContent(text) } : throw new HttpRequestException("The line broke.");
        }
        var code = answer is BackendError ? HttpStatusCode.Conflict : HttpStatusCode.OK;
        return new HttpResponseMessage(code) { Content = new StringContent(ContractJson.Write(answer)), Headers = { Date = DateTimeOffset.UtcNow + Ahead } };
    }
}

/// <summary>A client at the start menu of a game that plays on a real server.</summary>
public abstract class SignInWorld : FreshGame
{
    /// <summary>The steps in which everything about a player is loaded after his sign-in.</summary>
    protected const int LoadingSteps = 40;

    private protected Line backend = null!;
    private protected readonly Screen screen = new();

    protected SignInWorld()
    {
        PassMidnight();
        Start();
    }

    protected PlayfabController Client { get; private set; } = null!;

    /// <summary>What the server is called, from the next start on. Without a name it is the one inside the game.</summary>
    protected string? ServerName { get; set; }

    public override void Dispose()
    {
        base.Dispose();
        OnlineServices.Backend = null!;
    }

    /// <param name="seconds">For an idle computer. On a busy one a frame takes longer, so it is frames that are counted.</param>
    protected static void PlayUntil(Func<bool> done, double seconds = 180)
    {
        for (var frames = 1000 * seconds; !done() && frames > 0; frames--)
        {
            Play();
            Thread.Sleep(1);
        }
        Assert.True(done());
    }

    /// <summary>
    /// Plays seconds of the game, which are over much sooner than real ones. The game's time stands still while the server is asked.
    /// </summary>
    protected new void PlaySeconds(double seconds)
    {
        var longestAnswer = TimeSpan.FromSeconds(10);
        var answers = true;
        for (var frames = (int)Math.Round(seconds / Frame); frames > 0; frames--)
        {
            Play();
            answers = answers && SpinWait.SpinUntil(() => backend.IsQuiet, longestAnswer);
        }
    }

    protected static T Answered<T>(Task<T> asked)
    {
        PlayUntil(() => asked.IsCompleted);
        return asked.Result;
    }

    /// <summary>Ends the game and starts it again on the same computer, which remembers its player and nothing else.</summary>
    protected void Restart()
    {
        const string SecretKey = "deviceSecret";
        var secret = DeviceAccount.Secret;
        Loop.Reset();
        Store.Device.Set(SecretKey, secret);
        Start();
        Assert.Equal(secret, DeviceAccount.Secret);
        SignIn();
    }

    /// <summary>Ends the game and starts it at a computer that knows no player.</summary>
    protected void StartElsewhere()
    {
        Loop.Reset();
        Start();
    }

    /// <summary>Presents, points and free turns belong to a day, which must not end before the test does.</summary>
    private static void PassMidnight()
    {
        var now = DateTime.UtcNow;
        var left = now.Date.AddDays(1) - now;
        if (left < TimeSpan.FromMinutes(1)) Thread.Sleep(left);
    }

    private void Start()
    {
        Loop.TakeThread();
        LocalizationService.Instance.Localization = "English";
        OnlineServices.Address = ServerName is { } name
            ? new UriBuilder(GameServer.Address.Result) { Host = name }.Uri
            : ServerAddress.Inside(GameServer.Address);
        OnlineServices.IsShared = true;
        OnlineServices.Backend = new BackendClient(OnlineServices.Address, backend = new Line());
        Current<IStartScreen>.It = screen;
        Client = new SceneObject("Backend").Add<PlayfabController>();
        _ = SocialConnection.Instance;
    }

    /// <summary>Confirms the purchase for dollars that the player has pressed on.</summary>
    protected static void Pay()
    {
        Button? pay = null;
        PlayUntil(() => (pay = Scenes.All<Button>().FirstOrDefault(static button => button.Object.Name == "confirmPurchase")) is not null);
        pay!.Click();
    }

    protected void SignIn()
    {
        Client.PlayfabLogin(false);
        PlayUntil(static () => Identity.Now.IsLoaded);
    }

    private protected sealed class Screen : IStartScreen
    {
        private TaskCompletionSource? asked;

        public Ban? Ban { get; private set; }
        public bool IsOld { get; private set; }
        public bool IsElsewhere { get; private set; }
        /// <summary>What the server has said is wrong with it, or the address that the player is asked to trust; none when it is silent.</summary>
        public string? Trouble { get; private set; }
        public bool IsAsking => asked is not null;

        public void Tell(string text) { }
        public void ShowProgress(float part) { }
        public void ShowBan(Ban ban) => Ban = ban;
        public void ShowOldVersion() => IsOld = true;
        public void ShowElsewhere() => IsElsewhere = true;

        public Task AskRetry(string problem, bool isSilent)
        {
            Trouble = isSilent ? null : problem;
            return (asked = new TaskCompletionSource()).Task;
        }

        public Task AskTrust(string server) => AskRetry(server, isSilent: false);

        public void TryAgain()
        {
            var waiting = asked!;
            asked = null;
            waiting.SetResult();
        }
    }
}
