using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Online.Backend;

namespace Orvo.Game.Account;

/// <summary>A garage that opens on this computer.</summary>
/// <param name="IsLinked">A game account opens it, and not this installation alone.</param>
public sealed record KeptGarage(string Player, string? Name, bool IsLinked, string[] Secrets)
{
    public bool IsOpen => Player == Identity.Now.Id;
}

// One computer may open several garages: that of its guest, those whose codes were typed here, and those that were begun anew.
public partial class PlayfabController
{
    /// <summary>The account's last deeds are not waited for much longer.</summary>
    private const float SecondsToSend = 4;

    /// <summary>All garages that this computer opens at this server, the player's own first. Throws when the server does not tell.</summary>
    public static async Task<List<KeptGarage>> GetGarages()
    {
        var secrets = await Secrets();
        var all = secrets.All;
        return [.. all.Zip(await Backend.FindAccounts(all))
            .Where(static way => way.Second is not null)
            .GroupBy(static way => way.Second!.PlayerId)
            .Select(ways =>
            {
                // Where two ways lead to one garage, the game account's is the one that can be carried on.
                var best = ways.OrderByDescending(static way => way.Second!.IsPlatform).ToList();
                var (_, account) = best[0];
                return new KeptGarage(account!.PlayerId, account.DisplayName, account.IsPlatform, [.. best.Select(static way => way.First)]);
            })
            .OrderByDescending(static garage => garage.IsOpen)];
    }

    public async Task OpenGarage(KeptGarage garage)
    {
        (await Secrets()).Use(garage.Secrets[0], garage.IsLinked);
        await Enter(garage.IsLinked);
    }

    /// <summary>
    /// Leaves the garage from which somebody drives elsewhere to him, and opens another one of this computer. Where there is none, the player is asked how he
    /// wants to sign in.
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
            await SignInOnce(account.IsPlatform);
            return;
        }
        AskAnew();

        // A sign-in alone sends nobody out of his room.
        async Task<KnownAccount?> Find(string secret)
        {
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

    /// <summary>Opens the garage of the game account that this computer has taken.</summary>
    public Task OpenGameAccount() => Enter(isLinked: true);

    /// <summary>This computer no longer opens a garage. Whoever sits in it goes on in another one, or is asked how he wants to sign in.</summary>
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
