using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online;

namespace Orvo.Game.Shell;

// Signs the player in over the start menu's picture, and waits until all his data is there.
public partial class SceneLoader : IStartScreen
{
    private SocialLogin login = null!;
    private FirstName firstName = null!;
    /// <summary>Shown while the server does not answer.</summary>
    private Component retryPanel = null!;
    /// <summary>Shown when the server answers, but with a fault.</summary>
    private Component troublePanel = null!;
    private Label retryReason = null!;
    private Label trouble = null!;
    /// <summary>Shown when the server has another certificate than before.</summary>
    private Component trustPanel = null!;
    /// <summary>Shown when the player plays at another computer.</summary>
    private Component elsewherePanel = null!;
    /// <summary>Shown when the server has forgotten the player.</summary>
    private Component anewPanel = null!;
    private Label trustedServer = null!;
    private Label bannedPlayer = null!;
    private TaskCompletionSource? retry;

    /// <summary>How much of the player's data is there, 0 to 1.</summary>
    private float loaded;
    private bool mayPlay;

    /// <summary>The player's data is all there, and nobody has sent him away since.</summary>
    private static bool IsPlayerHere =>
        PlayfabController.instance is not { } client || client is { accountBanned: false, IsOutdated: false, IsElsewhere: false } && Identity.Now.IsLoaded;

    public void Tell(string text) => loadingStatusText.Text = text;

    public void ShowProgress(float part) => loaded = part;

    public void ShowBan(Ban ban)
    {
        bannedPlayer.Text = ban.Player;
        BanReason.Text = $"{LocalizationService.Instance.GetTextByKey("banReason")} {ban.Reason}";
        BanExpires.Text = $"{LocalizationService.Instance.GetTextByKey("banExpires")} {ban.Expires}";
        BanUI.Object.Active = true;
    }

    public void ShowOldVersion() => VersionPanel.Object.Active = true;

    public void ShowElsewhere() => elsewherePanel.Object.Active = true;

    private void PlayHere()
    {
        elsewherePanel.Object.Active = false;
        PlayfabController.instance?.PlayHere();
    }

    private Task OpenAnotherGarage()
    {
        elsewherePanel.Object.Active = false;
        return PlayfabController.instance!.OpenAnother();
    }

    /// <summary>Tells the player that the server has forgotten him, as when its owner has gone back to an older copy.</summary>
    private IEnumerator TellOfNewBeginning()
    {
        anewPanel.Object.Active = true;
        while (anewPanel.Object.Active) yield return null;
        PlayfabController.instance!.BeginsAnew = false;
    }

    public Task AskRetry(string problem, bool isSilent)
    {
        (isSilent ? retryReason : trouble).Text = problem;
        (isSilent ? retryPanel : troublePanel).Object.Active = true;
        return (retry ??= new TaskCompletionSource()).Task;
    }

    public Task AskTrust(string server)
    {
        trustedServer.Text = LocalizationService.Instance.GetTextByKey("serverChanged").Replace("<server>", server);
        trustPanel.Object.Active = true;
        return (retry ??= new TaskCompletionSource()).Task;
    }

    private void TrustServer()
    {
        ServerTrust.Trust();
        TryAgain();
    }

    private void TryAgain()
    {
        (retryPanel.Object.Active, troublePanel.Object.Active, trustPanel.Object.Active) = (false, false, false);
        Tell(LocalizationService.Instance.GetTextByKey("connecting"));
        var asked = retry;
        retry = null;
        asked?.SetResult();
    }

    /// <summary>
    /// Ends when the player may play, which it notes in <see cref="mayPlay"/>, or when the server inside the game could not start. As long as he may not
    /// play, a panel tells him why.
    /// </summary>
    private IEnumerator EnterGame()
    {
        Current<IStartScreen>.It = this;
        yield return AskNewcomer();
        Tell(LocalizationService.Instance.GetTextByKey("connecting"));
        while (!OnlineServices.Address.Ready.IsCompleted) yield return null;
        if (OnlineServices.Address.Ready.Exception is { InnerException: { } fault })
        {
            // The fault says in words what the player can mend, such as a port that another program uses.
            Log.Error($"The server did not start: {fault.Message}");
            Fail(fault);
            yield break;
        }
        if (PlayfabController.instance is { } client)
        {
            if (client.BeginsAnew) yield return TellOfNewBeginning();
            if (client.Ban is { } ban) ShowBan(ban);
            else if (client.IsOutdated) ShowOldVersion();
            else if (client.IsElsewhere) ShowElsewhere();
            else if (!Identity.Now.IsLoaded) login.GoogleSignIn();
            while (!IsPlayerHere)
            {
                loadingStatusText.Object.Active = !login.IsOverStatus;
                yield return null;
            }
            loadingStatusText.Object.Active = true;
            Tell(LocalizationService.Instance.GetTextByKey(GarageOpens));
            if (Nickname.IsFirst) yield return firstName.Ask();
        }
        mayPlay = true;
    }
}
