using System.Globalization;
using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using Orvo.Online;
using Orvo.Online.Backend;
using Orvo.Online.Rooms;

namespace Orvo.Game.Account;

// What the player reads when the backend fails, and what the game does about it.
public partial class PlayfabController
{
    /// <summary>After so many failures in a row it is up to the player when to try again.</summary>
    private const int Attempts = 3;
    private const string StartScene = "StartMainMenu";
    /// <summary>Seconds after the first failure; each further one adds as many.</summary>
    private const float FirstPause = 0.5f;
    /// <summary>Seconds that all requests wait once the server has refused too many of them.</summary>
    private const float LimitPause = 2.5f;
    /// <summary>Seconds between attempts while there is no start screen to ask the player on.</summary>
    private const float QuietPause = 15;
    /// <summary>Seconds until the player is told the same again, unless he has asked for something himself.</summary>
    private const float TroubleSilence = 90;

    private BackendError? lastError;
    /// <summary>What the player was told last, and until when he is not told it again.</summary>
    private (string? Words, double Until) trouble;
    /// <summary>The question when to try again; completed once the player has answered.</summary>
    private Task? question;
    /// <summary>The pause after the server has refused too many requests.</summary>
    private Task limit = Task.CompletedTask;

    /// <summary>Set for the rest of the run when the server has turned the player away.</summary>
    public Ban? Ban { get; private set; }
    public bool accountBanned => Ban is not null;

    private static IStartScreen? StartScreen => Current<IStartScreen>.It;

    /// <summary>Every failure of the backend comes here. The caller may report the same failure again: it counts once.</summary>
    public void OnPlayfabError(BackendError error)
    {
        if (error == lastError) return;
        lastError = error;
        Log.Warn($"{error.Error} : {error.ErrorMessage}");
        if (error.Error == BackendErrorCode.AccountBanned)
        {
            ShowBanInfo(error);
            return;
        }
        if (Scenes.Active.Name == OrvoSettings.Instance.GarageSceneName) AnimationManager.instance?.ShowLoadingBar(false);
        switch (error.Error)
        {
            case BackendErrorCode.InvalidRequest:
                StartScreen?.Tell(Texts("LoadingInternalServerError"));
                break;
            case BackendErrorCode.InternalServerError or BackendErrorCode.ServiceUnavailable or BackendErrorCode.StorageFull or BackendErrorCode.StorageDamaged:
                if (StartScreen is { } screen) screen.Tell(Texts("LoadingInternalServerError"));
                else ShowTrouble(Deal.Explain(error));
                break;
            case BackendErrorCode.NotAuthenticated or BackendErrorCode.InvalidSessionTicket:
                // A late error may be about a session that was renewed meanwhile, or about a player who has signed out.
                if (error.SignIn != Backend.SignIns || Identity.Now.Id is null) break;
                if (error.IsSessionUnknown && beginning is not { IsDone: false }) beginning = StartRoutine(BeginAnew());
                else ReLoginToPlayfab().ByItself();
                break;
            case BackendErrorCode.PlayingElsewhere:
                // It may be this game's own new session that has ended the last one.
                if (error.SignIn == Backend.SignIns && !isSigningIn) GiveWay(Identity.Now.Id);
                break;
            case BackendErrorCode.RequestLimitExceeded or BackendErrorCode.ClientRequestRateLimitExceeded or BackendErrorCode.ConcurrentRequestLimitExceeded:
                // One pause for all requests that were refused.
                if (limit.IsCompleted) limit = Pause(LimitPause);
                break;
        }
    }

    // Requests in the background are repeated, perhaps for hours: the player is not told of each failure.
    private void ShowTrouble(string words)
    {
        if (trouble.Words == words && Clock.RealTime < trouble.Until) return;
        trouble = (words, Clock.RealTime + TroubleSilence);
        // Failures of what the player has asked for are told where he asked. This one waits until no window is open in his garage, and by then it may be over.
        if (Current<IGarageScreens>.It is { } garage) garage.Offer(() => Clock.RealTime < trouble.Until, Show);
        else Show();

        void Show() => AnimationManager.instance?.ShowPopUpMessage(words);
    }

    private static string Texts(string key) => LocalizationService.Instance.GetTextByKey(key);

    private void ShowBanInfo(BackendError error)
    {
        // Of several bans the last one counts.
        var (reason, ends) = error.ErrorDetails?.LastOrDefault() is { Key: { } key, Value: var times } ? (key, times?.FirstOrDefault()) : ("", null);
        Ban = new Ban(
            Texts("playerBanned").Replace("<username>", Store.Main.GetText(PlayerKey)),
            reason.Length == 0 ? Texts("banUnknownReason") : LocalizationService.Instance.HasKey(reason) ? Texts(reason) : reason.ToUpperInvariant(),
            DateTime.TryParse(ends, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal, out var end)
                ? end.ToString("dd.MM.yyyy HH:mm", CultureInfo.InvariantCulture)
                : Texts("never"));
        Backend.ForgetCredentials();
        StartScreen?.ShowBan(Ban);
        EndPlayer();
    }

    /// <summary>
    /// Asks until there is an answer, after a longer pause each time. When several attempts have failed, the player is asked when to go on. Ends with
    /// <see cref="OperationCanceledException"/> when the player may not play.
    /// </summary>
    private async Task<T> Insist<T>(string what, Func<Task<T>> ask)
    {
        for (var attempt = 1; ; attempt++)
        {
            try
            {
                await limit;
                return await ask();
            }
            catch (Exception problem) when (problem is not OperationCanceledException)
            {
                if (IsDestroyed) throw new OperationCanceledException("The game has ended.", problem);
                if (problem is BackendException { Error: var error }) OnPlayfabError(error);
                // The game does not know how to read its own data: a matter for its makers.
                else Log.Fault(problem, what);
                Log.Warn($"{what}: attempt {attempt} failed.");
                if (accountBanned) throw new OperationCanceledException("The player is banned.", problem);
                if (IsElsewhere) throw new OperationCanceledException("The player plays at another computer.", problem);
                if (attempt % Attempts == 0 || ServerTrust.Stranger is not null) await AskRetry(problem);
                else await Pause(FirstPause * attempt);
            }
        }
    }

    /// <summary>Asks the player when to go on. Several requests may fail at once: one question is for all of them.</summary>
    private Task AskRetry(Exception problem)
    {
        if (StartScreen is not { } screen) return Pause(QuietPause);
        var error = (problem as BackendException)?.Error ?? new BackendError { Error = BackendErrorCode.InternalServerError };
        return question is { IsCompleted: false } ? question : question = ServerTrust.Stranger is { } server ? screen.AskTrust(server)
            : screen.AskRetry(Deal.Explain(error), isSilent: error.Error == BackendErrorCode.ServiceUnavailable);
    }

    private Task Pause(float seconds)
    {
        var over = new TaskCompletionSource();
        After(seconds, over.SetResult);
        return over.Task;
    }
}
