using Orvo.Contract;
using Orvo.Game.Widgets;
using Orvo.Online.Backend;

namespace Orvo.Game.Account;

// The player's game account can open his game in place of this installation's own secret.
public partial class PlayfabController
{
    /// <summary>Asks the player, and tells him how it went; <see cref="AccountLinked"/> knows afterwards.</summary>
    public async Task LinkGooglePlayOrGameCenter()
    {
        if (!await Deal.Agrees(this, "linkGoogleAccountQ")) return;
        try
        {
            if (!await Platform.Authenticate())
            {
                Tell("googlePlayNotAuthenticated");
                return;
            }
            await Backend.Link(await GameAccount(), await Installation());
        }
        catch (BackendException problem)
        {
            var reason = problem.Error.Error is BackendErrorCode.AccountAlreadyLinked or BackendErrorCode.LinkedAccountAlreadyClaimed
                ? Texts(problem.Error.Error.ToString())
                : problem.Message;
            AnimationManager.instance?.ShowPopUpMessage($"{Texts("errorLinkGoogle")} {reason}");
            return;
        }
        // From here on the game account alone opens the game.
        SocialLogin.Remember(SocialLogin.Google);
        AccountLinked = true;
        Tell("succesLinkGoogle");
        await Try(static async () => await Backend.Unlink(await Installation()));
    }

    /// <summary>Makes this installation the player's way in again.</summary>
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
            await Backend.Link(await Installation(), await GameAccount());
            // The installation opens the game from now on, whatever becomes of the rest.
            SocialLogin.Remember(SocialLogin.AndroidId);
            AccountLinked = false;
            await Backend.Unlink(await GameAccount());
            Tell("unlinkSuccess");
        }
        catch (BackendException problem)
        {
            OnPlayfabError(problem.Error);
            AnimationManager.instance?.ShowPopUpMessage(problem.Message);
        }
    }

    private static void Tell(string key) => AnimationManager.instance?.ShowPopUpMessage(Texts(key));
}
