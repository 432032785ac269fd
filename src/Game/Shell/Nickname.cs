using System.Text.RegularExpressions;
using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;

namespace Orvo.Game.Shell;

/// <summary>The name by which others know the player. His first one is free.</summary>
public static partial class Nickname
{
    /// <summary>The greatest number of letters in a name. The server has the same limit and allows the same letters: see UserHandler.</summary>
    public const int NICKNAME_LIMIT = 15;

    static Nickname() => Loop.Restarted += static () => NickNameChanged = null;

    public static event Action<string>? NickNameChanged;

    /// <summary>The player has no name yet: the next one is his first.</summary>
    public static bool IsFirst => !Identity.Now.HasName;

    public static int Price => IsFirst ? 0 : OrvoSettings.Instance.changeNicknamePrice;

    /// <summary>The key of the text that tells what is wrong with a name, or none.</summary>
    public static string? Check(string name) =>
        !Letters().IsMatch(name) ? "nickNameSymbolsError"
        : name.Length > NICKNAME_LIMIT ? "veryLongNick"
        // True for a clean name.
        : ObsceneWordsFilter.GetBoolFiltered(name.ToLowerInvariant()) ? null
        : "nickNameFilteredError";

    /// <summary>How a name is refused that somebody else has.</summary>
    public static string Taken => LocalizationService.Instance.GetTextByKey("nameAlreadyUsed");

    /// <summary>A name for somebody who has no idea, or no keyboard.</summary>
    public static string Suggest() => Number(Draw.Of(OrvoSettings.Instance.nicknameWords));

    /// <summary>The same suggestion with another number.</summary>
    public static string SuggestAgain(string name) => Number(name[..name.LastIndexOf('_')]);

    /// <summary>Asks the server for a name that has passed <see cref="Check"/>.</summary>
    /// <returns>Why the player did not get it, in words; null if he did.</returns>
    public static async Task<string?> Change(string name)
    {
        var player = Identity.Now;
        var reply = await ServerApi.User.ChangeUserId(name);
        if (!reply.Success) Log.Info($"The name was not changed: {reply.Message}");
        if (reply.Error is { Error: not BackendErrorCode.Refused } problem) return Deal.Explain(problem);
        // The player may have got his first name though the answer was lost, and would pay for the next one.
        if (reply.Declined && IsFirst && PlayfabController.instance is { } client)
        {
            await client.Refresh(client.GetPlayerProfile);
            if (!IsFirst) return null;
        }
        if (!reply.Success || reply.Data.Length == 0 || reply.Data == player.DisplayName) return Taken;
        player.DisplayName = reply.Data;
        // Somebody else may play by now.
        if (player != Identity.Now) return null;
        NickNameChanged?.Invoke(reply.Data);
        SocialServices.Now.Profile.UpdateUserDetail().ByItself();
        Journal.Count(Feat.OwnName);
        return null;
    }

    private static string Number(string word) => $"{word}_{Draw.Int(100, 1000)}";

    [GeneratedRegex(@"\A[a-zA-Z0-9_.]+\z")]
    private static partial Regex Letters();
}
