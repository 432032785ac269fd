/*
 * Lets a client's sign-in and loading be tested without a server. SendAsync reduces a request to a
 * name, records it, and takes the reply from Answer or, if that gives null, from a fixed table by
 * route. SignInWorld puts this handler under a BackendClient before it creates the
 * PlayfabController, so the client's requests end here. Tests then play frame by frame until a
 * condition holds, and look at what was asked and what Screen was shown.
 */
using System.Net;
using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online;
using Orvo.Online.Backend;

namespace Orvo.Tests.Game.Account;

/// <summary>A backend that answers as it is told, and remembers what it was asked: routes, and scripts as "handler/method argument".</summary>
internal sealed class FakeBackend : HttpMessageHandler
{
    public List<string> Asked { get; } = [];
    /// <summary>How the player opened his account: with this installation's secret or with a game account's code.</summary>
    public List<SignInRequest> SignIns { get; } = [];
    public string Player { get; set; } = "ANN";
    public Dictionary<string, string> PlayerData { get; } = new() { ["TS"] = "2", ["wipeID"] = "10" };

    /// <summary>Answers or fails in place of the usual answer; null leaves it.</summary>
    public Func<string, object?> Answer { get; set; } = static _ => null;

    /// <summary>
    /// Returned from Answer, it makes SendAsync reply with status 409 instead of 200.
    /// </summary>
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
        // Requests may overlap on several threads, and a List does not bear simultaneous writes.
        lock (Asked) Asked.Add(name);
        if (route == BackendRoutes.SignIn) SignIns.Add(ContractJson.Read<SignInRequest>(body)!);
        // The last script case says yes unless the name begins with "car/", or with "user/check"
        // and lacks "Version": "user/checkVersion 1" gets true, "user/checkName x" and "car/buy 1"
        // get false. A route that is not listed is answered with a JSON null and status 200.
        var answer = Answer(name) ?? route switch
        {
            BackendRoutes.SignIn => new SignInAnswer(Player, Player, "session", false),
            BackendRoutes.PlatformCode => new PlatformCode($"code {Asked.Count}"),
            BackendRoutes.TitleData => new Dictionary<string, string>(),
            BackendRoutes.PlayerData => PlayerData,
            BackendRoutes.Script when name.StartsWith("user/getSpecialEvent") =>
                new ScriptResult { Response = new ServerResponse { s = true, d = "None", e = "\"1970-01-01T00:00:00Z\"" } },
            BackendRoutes.Script => new ScriptResult { Response = new ServerResponse { s = name.StartsWith("user/check") is var check && (!check || name.Contains("Version")) && !name.StartsWith("car/") } },
            _ => null,
        };
        return new HttpResponseMessage(answer is BackendError ? HttpStatusCode.Conflict : HttpStatusCode.OK) { Content = new StringContent(ContractJson.Write(answer)) };
    }
}

/// <summary>A client at the start menu of a game that plays on a backend made for the test.</summary>
public abstract class SignInWorld : World
{
    private protected readonly FakeBackend backend = new();
    private protected readonly Screen screen = new();

    protected SignInWorld()
    {
        Loop.TakeThread();
        LocalizationService.Instance.Localization = "English";
        OnlineServices.Address = Task.FromResult(new Uri("http://localhost"));
        OnlineServices.Backend = new BackendClient(OnlineServices.Address, backend);
        Current<IStartScreen>.It = screen;
        Client = new SceneObject("Backend").Add<PlayfabController>();
    }

    protected PlayfabController Client { get; }

    public override void Dispose()
    {
        base.Dispose();
        OnlineServices.Backend = null!;
    }

    protected static void PlayUntil(Func<bool> done)
    {
        // Gives up after 3000 frames, which last about three seconds or more because of the sleep.
        // The sleep also leaves time for tasks on other threads.
        for (var frame = 0; frame < 3000 && !done(); frame++)
        {
            Play();
            Thread.Sleep(1);
        }
        Assert.True(done());
    }

    protected static T Answered<T>(Task<T> asked)
    {
        PlayUntil(() => asked.IsCompleted);
        // The task is over by now, so Result does not block the thread that plays the frames. A
        // failed task throws here.
        return asked.Result;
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
        public bool IsAsking => asked is not null;

        public void Tell(string text) { }
        public void ShowProgress(float part) { }
        public void ShowBan(Ban ban) => Ban = ban;
        public void ShowOldVersion() => IsOld = true;
        public Task AskRetry(string problem) => (asked = new TaskCompletionSource()).Task;

        public void TryAgain()
        {
            // The field is emptied first because SetResult can run the waiting code at once, and
            // that code may call AskRetry again. Emptied afterwards, the new question would be
            // lost.
            var waiting = asked!;
            asked = null;
            waiting.SetResult();
        }
    }
}
