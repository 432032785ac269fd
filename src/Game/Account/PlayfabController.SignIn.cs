using System.Globalization;
using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online;
using Orvo.Online.Backend;
using Orvo.Online.Rooms;

namespace Orvo.Game.Account;

// The way to a session, at the start and when the server no longer knows the last one.
public partial class PlayfabController : IBackendSession
{
    /// <summary>The key of the last player.</summary>
    private const string PlayerKey = Identity.LastKey;
    /// <summary>The key of the mark that his account was not found.</summary>
    private const string LostKey = "lost player";
    private const string LinkedKey = "AccountLinked";

    private Task signIn = Task.CompletedTask;
    private bool isSigningIn;
    /// <summary>The player wants to go on here, even if his game still runs at another computer.</summary>
    private bool takesOver;
    private string? playerElsewhere;
    /// <summary>Runs <see cref="BeginAnew"/>.</summary>
    private Routine? beginning;

    /// <summary>The player plays at another computer. This game waits until he wants to go on here.</summary>
    public bool IsElsewhere { get; private set; }

    /// <summary>The server had forgotten the session: all is read anew. The start menu tells the player, and resets this afterwards.</summary>
    public bool BeginsAnew { get; set; }

    public bool IsSignedIn => Backend.SignedIn;

    /// <summary>The player's game account opens his game, and not this installation.</summary>
    public static bool AccountLinked
    {
        get => Store.Main.GetBool(LinkedKey);
        private set => Store.Main.Set(LinkedKey, value);
    }

    private static BackendClient Backend => OnlineServices.Backend;

    private PlatformAccount Platform => field ??= new PlatformAccount(Backend, Secrets);

    /// <param name="success">The player's game account is there; otherwise he plays as a guest.</param>
    public void PlayfabLogin(bool success)
    {
        (Backend.SignedIn ? LoadData() : SignInOnce(success)).ByItself("The sign-in");
    }

    /// <summary>Gets a new session for the same player. All callers wait for the same sign-in.</summary>
    public Task ReLoginToPlayfab()
    {
        if (isSigningIn) return signIn;
        Log.Info("Trying to relogin...");
        Backend.ForgetCredentials();
        return SignInOnce(AccountLinked);
    }

    /// <summary>The player wants to go on here. What he has done at the other computer is read anew.</summary>
    public void PlayHere()
    {
        (IsElsewhere, takesOver) = (false, true);
        SignInOnce(AccountLinked).ByItself();
    }

    /// <summary>
    /// The server does not know the session: its owner has gone back to an older copy of the data, where what this game shows may not exist. So all
    /// is read anew, by way of the start menu. A player who is driving first goes on until he is back in his garage, so that what he earns arrives.
    /// </summary>
    private IEnumerator BeginAnew()
    {
        var player = Identity.Now;
        // A player who is still at the start menu has seen nothing that could change, and is not told.
        BeginsAnew = StartScreen is null;
        yield return ReLoginToPlayfab();
        while (player == Identity.Now && StartScreen is null && Scenes.Active.Name != OrvoSettings.Instance.GarageSceneName) yield return null;
        if (player != Identity.Now) yield break;
        yield return Leave();
        var isAtStart = StartScreen is not null;
        // Who has gone to the start menu by himself is told there already.
        BeginsAnew = !isAtStart;
        EndPlayer();
        if (isAtStart) SignInOnce(AccountLinked).ByItself();
    }

    // Stops this game instead of signing in again: two games that sign in by themselves would throw each other out for ever.
    private void GiveWay(string? player)
    {
        if (IsElsewhere) return;
        Log.Info("The player plays at another computer.");
        (IsElsewhere, playerElsewhere) = (true, player);
        Backend.ForgetCredentials();
        StartScreen?.ShowElsewhere();
        EndPlayer();
    }

    /// <summary>
    /// Signs the player out and goes back to the start menu, which tells why. This closes all that was opened for him: his place in the rooms and,
    /// with his state, the connections for news and voices.
    /// </summary>
    private static void EndPlayer()
    {
        // The old scene still shows this player, so it is left.
        if (StartScreen is null) Scenes.Load(StartScene);
        RoomClient.Current.Disconnect();
        Identity.SignIn(null);
    }

    /// <summary>
    /// The rooms send a player away who plays elsewhere, or whose session has ended. A request to the backend tells which it is: its refusal leads on, by
    /// way of <see cref="OnPlayfabError"/>.
    /// </summary>
    private void OnRoomsClosed(DisconnectCause cause)
    {
        if (cause is DisconnectCause.Replaced or DisconnectCause.NotSignedIn && !accountBanned && !IsElsewhere) FollowSession(cause).ByItself();
    }

    private async Task FollowSession(DisconnectCause cause)
    {
        try
        {
            await Backend.GetTitleData("serverConfig");
            if (cause == DisconnectCause.NotSignedIn) await ReLoginToPlayfab();
        }
        catch (BackendException problem)
        {
            OnPlayfabError(problem.Error);
        }
    }

    private Task SignInOnce(bool withGameAccount)
    {
        if (isSigningIn) return signIn;
        isSigningIn = true;
        return signIn = SignIn(withGameAccount);
    }

    private async Task SignIn(bool withGameAccount)
    {
        // The start menu's first frame has enough to do.
        await Task.Yield();
        SignInAnswer answer;
        try
        {
            answer = await Insist("Sign-in", () => OpenAccount(withGameAccount));
        }
        catch (OperationCanceledException)
        {
            Log.Info("There will be no sign-in.");
            return;
        }
        finally
        {
            isSigningIn = false;
        }
        // The answer names the player's older session if that one has a seat in a room. It keeps the seat until the new session asks for something. Unless
        // it was this computer's own, the player drives at another one, and this game gives way.
        var isAtStart = Identity.Now.Id is null && StartScreen is not null;
        if (isAtStart && !takesOver && answer.Driving is { } session && session != Store.Device.GetText(SessionOf(answer))) GiveWay(answer.PlayerId);
        else OnSuccessfullLoginToPlayfab(answer);
    }

    /// <summary>Key under which this computer keeps the mark of a player's last session here.</summary>
    private static string SessionOf(SignInAnswer answer) => $"session of {answer.PlayerId}";

    /// <summary>
    /// Opens the account in the way that the player has chosen, or else in the other: a game account that is linked at one server is not at the
    /// others. When neither opens an account that he had here, he is asked first, since he may have written down its code. Otherwise he gets a new one.
    /// </summary>
    private async Task<SignInAnswer> OpenAccount(bool withGameAccount)
    {
        if (!await Platform.Authenticate() && withGameAccount)
        {
            Scenes.First<SocialLogin>()?.GoogleLoginFailed();
            throw new OperationCanceledException("The game account is not signed in.");
        }
        // A newcomer has no account to look for. An account that was not found last time may be back with its server, so both ways are tried again.
        if (Store.Main.Has(PlayerKey) || Store.Main.Has(LostKey))
        {
            if ((await Open(withGameAccount, create: false) ?? await Open(!withGameAccount, create: false)) is { } answer) return answer;
            if (Store.Main.Has(PlayerKey) && (await Secrets()).HaveOpened)
            {
                AskAnew();
                Store.Main.Set(LostKey, true);
                throw new OperationCanceledException("What this computer has does not open the player's account any more.");
            }
        }
        return (await Open(withGameAccount, create: true))!;

        async Task<SignInAnswer?> Open(bool isLinked, bool create)
        {
            try
            {
                var answer = await Backend.SignIn(await Way(isLinked) with { Create = create });
                AccountLinked = isLinked;
                (await Secrets()).NoteOpened();
                return answer;
            }
            catch (BackendException problem) when (problem.Error.Error == BackendErrorCode.Refused && !create)
            {
                return null;
            }
        }
    }

    /// <summary>Forgets the player, and has the start menu ask how to sign in.</summary>
    private static void AskAnew()
    {
        var asks = StartScreen is not null;
        Store.Main.Delete(PlayerKey);
        SocialLogin.Remember(null);
        AccountLinked = false;
        EndPlayer();
        // A start menu that has just been opened asks by itself.
        if (asks) Scenes.First<SocialLogin>()?.GoogleSignIn();
    }

    private Task<SignInRequest> Way(bool isPlatform) => isPlatform ? GameAccount() : Installation();

    private static async Task<SignInRequest> Installation() => new((await Secrets()).Device, Country: Country());

    private static Task<ServerSecrets> Secrets() => ServerSecrets.For(OnlineServices.Address, Backend);

    /// <summary>The game account's code works only once, so each request needs a new one.</summary>
    private async Task<SignInRequest> GameAccount() => new(Code: await Platform.RequestServerSideAccess(), Country: Country());

    private void OnSuccessfullLoginToPlayfab(SignInAnswer answer)
    {
        takesOver = false;
        Store.Device.Set(SessionOf(answer), SignInAnswer.MarkOf(answer.Session));
        // The same account may open another garage than before: the old player's state ends.
        if (Identity.Now.Id is { } before && before != answer.PlayerId) EndPlayer();
        Identity.SignIn(answer.PlayerId);
        (loginResult, Identity.Now.EntityId) = (answer, answer.EntityId);
        Store.Main.Set(PlayerKey, answer.PlayerId);
        Store.Main.Delete(LostKey);
        Store.Main.Save();
        Log.Info($"Signed in as {answer.PlayerId}{(answer.Created ? ", a new player" : "")}.");
        RoomClient.Current.Door = ServerDoor.At(OnlineServices.Address, static () => Backend.Session);
        LoadData().ByItself();
    }

    private static string? Country()
    {
        var culture = CultureInfo.CurrentCulture;
        return culture is { IsNeutralCulture: false, Name.Length: > 0 } ? new RegionInfo(culture.Name).TwoLetterISORegionName : null;
    }
}
