using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;

namespace Orvo.Game.Clans;

/// <summary>Texts of the clans' screens.</summary>
internal static class ClanLabels
{
    public static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);

    /// <summary>Why a clan can't be called or described like that. If a single character is to blame, the text names it.</summary>
    public static string Explain(Error problem, string typed) =>
        problem.Message != "contentIsNotValid" || StringValidator.FindWrongSign(problem.InvalidField, typed) is not { } sign ? Deal.Explain(problem)
            // In a word of another alphabet every letter is wrong: naming one would not help.
            : char.IsLetter(sign, 0) ? Say("clanNameHint") : sign == " " ? Say("contentHasBlank") : string.Format(Say("contentHasSign"), sign);

    /// <summary>Clans have inline icons of their own.</summary>
    public static Label WithClanSigns(this Label label)
    {
        label.Icons = ClanViewConfig.Icons;
        return label;
    }

    /// <summary>For what players typed, on one line: letters and never tags, and dots where it is too long.</summary>
    public static Label Typed(this Label label)
    {
        (label.Plain, label.Overflow) = (true, Overflow.Dots);
        return label;
    }
}
