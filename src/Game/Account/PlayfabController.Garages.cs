using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Online.Backend;

namespace Orvo.Game.Account;

/// <summary>A player's garage that this computer can open.</summary>
/// <param name="IsLinked">A game account opens it, and not this installation alone.</param>
/// <param name="Secrets">All that this computer can open it with, the game account's first.</param>
public sealed record KeptGarage(string Player, string? Name, bool IsLinked, string[] Secrets)
{
    public bool IsOpen => Player == Identity.Now.Id;
}

// One computer may open several garages: that of its guest, those whose codes were typed here, and those that were begun anew.
public partial class PlayfabController
{
    /// <summary>A player who goes to another garage waits at most so many seconds until his last progress is sent.</summary>
    private const float SecondsToSend = 4;

    /// <summary>All garages that this computer can open at this server, the open one first. Throws when the server does not answer.</summary>
    public static async Task<List<KeptGarage>> GetGarages()
    {
        var secrets = await Secrets();
        var all = secrets.All;
        return [.. all.Zip(await Backend.FindAccounts(all), static (secret, account) => (Secret: secret, Account: account))
            .Where(static way => way.Account is not null)
            .GroupBy(static way => way.Account!.PlayerId)
            .Select(ways =>
            {
                // Of two secrets for the same garage the game account's comes first: only that one can be taken to another computer.
                var sorted = ways.OrderByDescending(static way => way.Account!.IsPlatform).ToList();
                var account = sorted[0].Account!;
                return new KeptGarage(account.PlayerId, account.DisplayName, account.IsPlatform, [.. sorted.Select(static way => way.Secret)]);
            })
            .OrderByDescending(static garage => garage.IsOpen)];
    }

    public async Task OpenGarage(KeptGarage garage)
    {
        (await Secrets()).Use(garage.Secrets[0], garage.IsLinked);
        await Enter(garage.IsLinked);
    }

    /// <summary>
    /// Leaves the garage that is in use at another computer, and opens another one that this computer knows. When there is none, the player is asked
    /// how he wants to sign in.
    /// </summary>
    public async Task OpenAnother()
    {
        IsElsewhere = false;
        var secrets = await Insist("The other garages", Secrets);
        foreach (var secret in secrets.All)
        {
            if (await Insist("Another garage", () => Find(secret)) is not { } account) continue;
            secrets.Use(secret, account.IsPlatform);
            await Enter(account.IsPlatform);
            // The player is at the start menu, which signs in by itself only when it opens.
            await SignInOnce(account.IsPlatform);
            return;
        }
        AskAnew();

        // A new session ends the player's game elsewhere only once something is asked with it. So it is dropped before the next sign-in.
        async Task<KnownAccount?> Find(string secret)
        {
            Backend.ForgetCredentials();
            try
            {
                var answer = await Backend.SignIn(new SignInRequest(secret, Create: false));
                return answer.PlayerId == playerElsewhere ? null : (await Backend.FindAccounts([secret]))[0];
            }
            catch (BackendException problem) when (problem.Error.Error == BackendErrorCode.Refused)
            {
                return null;
            }
        }
    }

    /// <summary>Opens the garage of the game account, after a code has brought that account to this computer.</summary>
    public Task OpenGameAccount() => Enter(isLinked: true);

    /// <summary>Makes this computer forget a garage. If it is the open one, the player goes to another, or is asked how to sign in.</summary>
    public async Task ForgetGarage(KeptGarage garage)
    {
        var next = garage.IsOpen ? (await GetGarages()).Find(static other => !other.IsOpen) : null;
        var secrets = await Secrets();
        foreach (var secret in garage.Secrets) secrets.Forget(secret);
        if (!garage.IsOpen) return;
        if (next is not null)
        {
            await OpenGarage(next);
            return;
        }
        await Leave();
        AskAnew();
    }

    /// <summary>Goes back to the start menu, which opens another garage.</summary>
    private async Task Enter(bool isLinked)
    {
        await Leave();
        SocialLogin.Remember(isLinked ? SocialLogin.Google : SocialLogin.AndroidId);
        AccountLinked = isLinked;
        EndPlayer();
    }

    private async Task Leave()
    {
        await Task.WhenAny(SendLastProgress(), Pause(SecondsToSend));
        isEnding = false;
        Backend.ForgetCredentials();
    }
}
