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
/// Questions are keys of texts, or texts that were put together. The player says no when he closes the dialog, when another question takes its place, and
/// when whoever asks hides or ends. What the server charges leaves the purse with its answer: there is nothing to subtract.
/// </summary>
public static class Deal
{
    /// <summary>
    /// Whether the player wants it, and pays all of the prices. Who can't is offered what he lacks, and not asked. What costs nothing loses him something, such
    /// as the match that he leaves: nobody says yes to that by one key too many.
    /// </summary>
    public static async Task<bool> Agrees(Component asker, string question, params Price[] prices) =>
        CanPay(prices) && await Ask(asker, question, prices, isFixed: true, isGrave: prices.Length == 0) is not null;

    /// <summary>The same for what costs nothing and loses nothing.</summary>
    public static async Task<bool> Wants(Component asker, string question) => await Ask(asker, question, [], isFixed: true) is not null;

    /// <summary>Whether the player gives something away for this.</summary>
    public static async Task<bool> Sells(Component asker, string question, Price price) =>
        await Ask(asker, question, [price], isFixed: true, isGrave: true) is not null;

    /// <summary>Which one of the prices the player pays, if any. Who can pay none is offered what he lacks of the first.</summary>
    /// <param name="reward">What an advert pays for, where one of the prices is an advert.</param>
    /// <param name="isAside">The dialog leaves what it is about in sight.</param>
    public static async Task<Price?> Chooses(Component asker, string question, Price[] prices, AdsReward reward = AdsReward.Nothing, bool isAside = false) =>
        Array.Exists(prices, ConfirmationController.CanPay) || CanPay(prices[0]) ? await Ask(asker, question, prices, isFixed: false, reward, isAside) : null;

    /// <summary>What the player types, such as a password; none when he thinks better of it.</summary>
    public static async Task<string?> Types(Component asker, string question)
    {
        string? typed = null;
        await Ask(asker, question, [], isFixed: true, answered: dialog => typed = dialog.TypedText);
        return typed;
    }

    /// <summary>Waits for the server under the sign to wait, and tells the player when it says no or nothing.</summary>
    public static async Task<T> Told<T>(this Task<T> asked) where T : Reply
    {
        var reply = await asked.WithSign();
        Explain(reply);
        return reply;
    }

    /// <summary>Tells the player why something failed, if it did: for those who have waited under a sign of their own.</summary>
    public static void Explain(Reply reply)
    {
        if (reply.Error is { } error) Refuse(error);
    }

    /// <summary>The same for what throws when it fails. Answers whether it went well, which it has not when it answers no.</summary>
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

    /// <summary>The same for what clans are asked.</summary>
    public static async Task<Result> Told(this Task<Result> asked) => Tell(await asked.WithSign());

    /// <inheritdoc cref="Told(Task{Result})"/>
    public static async Task<Result<T>> Told<T>(this Task<Result<T>> asked) => Tell(await asked.WithSign());

    /// <summary>Waits under the sign, and tells nothing.</summary>
    public static async Task<T> WithSign<T>(this Task<T> asked)
    {
        using (AnimationManager.ShowWaiting()) return await asked;
    }

    private static T Tell<T>(T result) where T : Result
    {
        if (result.Error is { } error) AnimationManager.ShowRefusal(Explain(error));
        return result;
    }

    /// <summary>The same for the services of clans. What they refuse, they refuse in words; without a code of theirs nobody has asked them.</summary>
    public static string Explain(Error error) => error.ErrorCode == ErrorCode.UNKNOWN
        ? Explain(new BackendError { Error = error.PlayFabCode, ErrorMessage = error.Message ?? "serverSilent" })
        : Text(error.Message ?? "");

    /// <summary>Why the server has said no, or nothing, in the player's words. What is wrong with a server elsewhere, only its owner can mend.</summary>
    public static string Explain(BackendError error) => error.Error switch
    {
        BackendErrorCode.ServiceUnavailable => Text("serverSilent"),
        BackendErrorCode.InternalServerError or BackendErrorCode.ScriptError => Text("serverFailed"),
        BackendErrorCode.StorageFull => Text(OnlineServices.IsHere ? "diskFull" : "diskFullElsewhere"),
        BackendErrorCode.StorageDamaged => Text(OnlineServices.IsHere ? "dataDamaged" : "dataDamagedElsewhere"),
        // The server says it in the player's language. Passes of events answer with the key of their reason.
        _ => Text(error.ErrorMessage),
    };

    private static void Refuse(BackendError error) => AnimationManager.ShowRefusal(Explain(error));

    private static bool CanPay(params Price[] prices)
    {
        if (Purse.Now.Missing(prices) is not { Length: > 0 } missing) return true;
        if (Current<IDonateOffers>.It is { } offers) offers.ShowDonateOffer(prices);
        else AnimationManager.ShowRefusal($"{Text("notEnough")} {string.Join(' ', missing.AsEnumerable())}");
        return false;
    }

    /// <returns>The price that was chosen, if there was one to choose; none for a no.</returns>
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
                // Whoever asked has hidden or ended before the player answered.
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
