using Orvo.Engine.Ui;
using Orvo.Game.Base;

namespace Orvo.Game.Clans;

/// <summary>Texts of the clans' screens.</summary>
internal static class ClanLabels
{
    public static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);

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
