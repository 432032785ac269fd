using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using Orvo.Online;
using Orvo.Online.Backend;

namespace Orvo.Game.Account;

/// <summary>
/// The one way to ask the player and the server:
/// <code>
/// if (!await Deal.Agrees(this, "buyExtQuest", price)) return;
/// if (!await ServerApi.Garage.BuyGarageExtension(tool).Told()) return;
/// CarPark.Now.Extensions.Add(tool);
/// </code>
/// Questions are keys of texts, or texts that were put together. The answer is no when the player closes the dialog, when another question takes its
/// place, and when the asking component is hidden or destroyed. The server's answer takes what was charged from the purse: subtract nothing.
/// </summary>
public static class Deal
{
    /// <summary>
    /// Asks whether the player wants something and pays all of the prices. When he can't pay, he is offered what he lacks instead. Without prices, a
    /// yes makes him lose something, such as the match that he leaves; keys and gamepads then begin at the no.
    /// </summary>
    /// <param name="question">The key of a text, or the words themselves. So it is with all questions here.</param>
    public static async Task<bool> Agrees(Component asker, string question, params Price[] prices) =>
        CanPay(prices) && await Ask(asker, question, prices, isFixed: true, isGrave: prices.Length == 0) is not null;

    /// <summary>Asks about something that costs the player nothing and loses him nothing.</summary>
    public static async Task<bool> Wants(Component asker, string question) => await Ask(asker, question, [], isFixed: true) is not null;

    /// <summary>Asks whether the player sells something at this price.</summary>
    public static async Task<bool> Sells(Component asker, string question, Price price) =>
        await Ask(asker, question, [price], isFixed: true, isGrave: true) is not null;

    /// <summary>Lets the player choose one of the prices, or none. When he can pay none of them, he is offered what he lacks for the first.</summary>
    /// <param name="reward">What an advert pays for, where one of the prices is an advert.</param>
    /// <param name="isAside">The dialog stands at the side, so that the player sees what he is asked about.</param>
    public static async Task<Price?> Chooses(Component asker, string question, Price[] prices, AdsReward reward = AdsReward.Nothing, bool isAside = false) =>
        Array.Exists(prices, ConfirmationController.CanPay) || CanPay(prices[0]) ? await Ask(asker, question, prices, isFixed: false, reward, isAside) : null;

    /// <summary>What the player types, such as a password; null when he cancels.</summary>
    public static async Task<string?> Types(Component asker, string question)
    {
        string? typed = null;
        await Ask(asker, question, [], isFixed: true, answered: dialog => typed = dialog.TypedText);
        return typed;
    }

    /// <summary>Shows the waiting sign until the server answers. When it refuses or stays silent, the player is told why.</summary>
    public static async Task<T> Told<T>(this Task<T> asked) where T : Reply
    {
        var reply = await asked.WithSign();
        TellFailure(reply);
        return reply;
    }

    /// <summary>Tells the player why a request failed, if it did: for callers that have shown a waiting sign of their own.</summary>
    public static void TellFailure(Reply reply)
    {
        if (reply.Error is { } error) Refuse(error);
    }

    /// <summary>Shows the waiting sign for a task that throws when it fails, and tells the player why. False if it fails or answers false.</summary>
    public static async Task<bool> Told(this Task asked)
    {
        try
        {
            using (AnimationManager.ShowWaiting()) await asked;
            return asked is not Task<bool> { Result: false };
        }
        catch (BackendException problem)
        {
            if (problem.Error.Error != BackendErrorCode.Refused) PlayfabController.instance?.OnPlayfabError(problem.Error);
            Refuse(problem.Error);
            return false;
        }
    }

    /// <summary>Shows the waiting sign until the clans' services answer. When they refuse, the player is told why.</summary>
    public static async Task<Result> Told(this Task<Result> asked) => Tell(await asked.WithSign());

    /// <inheritdoc cref="Told(Task{Result})"/>
    public static async Task<Result<T>> Told<T>(this Task<Result<T>> asked) => Tell(await asked.WithSign());

    /// <summary>Shows the waiting sign until the answer is there. The caller tells the player when it is a failure.</summary>
    public static async Task<T> WithSign<T>(this Task<T> asked)
    {
        using (AnimationManager.ShowWaiting()) return await asked;
    }

    private static T Tell<T>(T result) where T : Result
    {
        if (result.Error is { } error) AnimationManager.ShowRefusal(Explain(error));
        return result;
    }

    /// <summary>Why the clans' services failed, in the player's words. <see cref="ErrorCode.UNKNOWN"/> stands for a fault of the backend.</summary>
    public static string Explain(Error error) => error.ErrorCode == ErrorCode.UNKNOWN
        ? Explain(new BackendError { Error = error.PlayFabCode, ErrorMessage = error.Message ?? "serverSilent" })
        : Text(error.Message ?? "");

    /// <summary>Why the server has said no, or nothing, in the player's words. Only the owner of a server is told how to mend its disk.</summary>
    public static string Explain(BackendError error) => error.Error switch
    {
        BackendErrorCode.ServiceUnavailable => Text("serverSilent"),
        BackendErrorCode.InternalServerError or BackendErrorCode.ScriptError => Text("serverFailed"),
        BackendErrorCode.StorageFull => Text(OnlineServices.IsHere ? "diskFull" : "diskFullElsewhere"),
        BackendErrorCode.StorageDamaged => Text(OnlineServices.IsHere ? "dataDamaged" : "dataDamagedElsewhere"),
        // The message is in the player's language already; the event's pass sends the key of a text.
        _ => Text(error.ErrorMessage),
    };

    private static void Refuse(BackendError error) => AnimationManager.ShowRefusal(Explain(error));

    // Offers the player what he lacks when he can't pay.
    private static bool CanPay(params Price[] prices)
    {
        if (Purse.Now.Missing(prices) is not { Length: > 0 } missing) return true;
        if (Current<IDonateOffers>.It is { } offers) offers.ShowDonateOffer(prices);
        else AnimationManager.ShowRefusal($"{Text("notEnough")} {string.Join(' ', missing.AsEnumerable())}");
        return false;
    }

    /// <param name="isFixed">The prices only inform, and yes is always offered. Otherwise the player chooses the one that he pays.</param>
    /// <returns>The chosen price; null for a no. A yes to a question without prices answers with a price that means nothing.</returns>
    private static Task<Price?> Ask(Component asker, string question, Price[] prices, bool isFixed, AdsReward reward = AdsReward.Nothing,
        bool isAside = false, Action<ConfirmationController>? answered = null, bool isGrave = false)
    {
        var answer = new TaskCompletionSource<Price?>();
        if (asker.Alive() is { Object.ActiveInTree: true } && ConfirmationController.instance is { } dialog) asker.StartRoutine(Run(dialog));
        else answer.SetResult(null);
        return answer.Task;

        IEnumerator Run(ConfirmationController dialog)
        {
            try
            {
                yield return dialog.Confrimator(prices, (price, yes) =>
                {
                    if (yes) answered?.Invoke(dialog);
                    answer.TrySetResult(yes ? price : null);
                }, sell: isFixed, Text(question), inputFieldNeeded: answered is not null, reward, isAside: isAside, isGrave: isGrave);
            }
            finally
            {
                // The asking component was hidden or destroyed before the player answered.
                answer.TrySetResult(null);
            }
        }
    }

    private static string Text(string key) => LocalizationService.Instance.GetTextOr(key, key);
}

/// <summary>Sells what the player lacks.</summary>
public interface IDonateOffers
{
    /// <returns>Whether he can't pay.</returns>
    bool ShowDonateOffer(IEnumerable<Price> prices);
}
