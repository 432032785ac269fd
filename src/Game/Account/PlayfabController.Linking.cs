using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using Orvo.Online.Backend;

namespace Orvo.Game.Account;

// The player's game account can open his game in place of this installation's own secret.
public partial class PlayfabController
{
    /// <summary>A code is shown in groups of so many letters, which are easy to read and type.</summary>
    private const int CodeGroup = 4;

    /// <summary>Links the game account if the player agrees, and tells him how it went. <see cref="AccountLinked"/> is the result.</summary>
    public async Task LinkGooglePlayOrGameCenter()
    {
        if (!await Deal.Wants(this, "linkGoogleAccountQ")) return;
        try
        {
            if (!await Platform.Authenticate())
            {
                Tell("googlePlayNotAuthenticated");
                return;
            }
            await Link(isPlatform: true);
        }
        catch (BackendException problem)
        {
            var reason = problem.Error.Error is BackendErrorCode.AccountAlreadyLinked or BackendErrorCode.LinkedAccountAlreadyClaimed
                ? Texts(problem.Error.Error.ToString())
                : Deal.Explain(problem.Error);
            AnimationManager.instance?.ShowPopUpMessage($"{Texts("errorLinkGoogle")} {reason}");
            return;
        }
        // From here on the game account alone opens the game.
        SocialLogin.Remember(SocialLogin.Google);
        AccountLinked = true;
        Tell("succesLinkGoogle");
        await Try(static async () => await Backend.Unlink(await Installation()));
    }

    /// <summary>Unlinks the game account, after a question: from then on this installation opens the player's garage again.</summary>
    public async Task UnlinkGooglePlayOrGameCenter()
    {
        if (!AccountLinked)
        {
            Tell("accountNotLinked");
            return;
        }
        if (!await Deal.Agrees(this, "unlinkAccountQ")) return;
        try
        {
            await Platform.Authenticate();
            await Link(isPlatform: false);
            // The installation opens the game from now on, whatever becomes of the rest.
            SocialLogin.Remember(SocialLogin.AndroidId);
            AccountLinked = false;
            await Backend.Unlink(await GameAccount());
            await Platform.Forget();
            Tell("unlinkSuccess");
        }
        catch (BackendException problem)
        {
            OnPlayfabError(problem.Error);
            AnimationManager.ShowRefusal(Deal.Explain(problem.Error));
        }
    }

    /// <summary>
    /// A code that opens the game at the player's other computer. Only a game account can be carried over: a guest is asked to link one first.
    /// </summary>
    /// <returns>Null when the player links no game account, or the server gives no code.</returns>
    public async Task<string?> GetCarryCode()
    {
        if (!AccountLinked) await LinkGooglePlayOrGameCenter();
        if (!AccountLinked) return null;
        var asked = Platform.GetCarryCode();
        return await asked.Told() ? string.Join('-', asked.Result.Chunk(CodeGroup).Select(static group => new string(group))) : null;
    }

    /// <summary>Makes the account of a code from <see cref="GetCarryCode"/> this computer's game account.</summary>
    internal Task TakeGameAccount(string code) => Platform.Take(code);

    /// <summary>Adds a second way into the player's garage.</summary>
    /// <param name="isPlatform">True for the game account, false for this installation.</param>
    private async Task Link(bool isPlatform)
    {
        try
        {
            await Ask();
        }
        catch (BackendException problem) when (problem.Error.Error == BackendErrorCode.LinkedAccountAlreadyClaimed)
        {
            // The secret already opens another garage of the player, and must go on doing so. This garage gets a new secret.
            (await Secrets()).Replace(isPlatform);
            await Ask();
        }

        async Task Ask() => await Backend.Link(account: await Way(isPlatform), own: await Way(!isPlatform));
    }

    private static void Tell(string key) => AnimationManager.instance?.ShowPopUpMessage(Texts(key));
}
