using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Garage;

/// <summary>How lists mark what is not sold but given.</summary>
/// <param name="Text">The key of the giver's name.</param>
public sealed record PrizeMark(string Text, string Sign, Color Color)
{
    private static readonly PrizeMark Closed = new("locked", Icon.Lock, Theme.Muted);

    private static readonly Dictionary<LockedBy, PrizeMark> All = new()
    {
        [LockedBy.Club] = new("prizeClub", Icon.Star, Theme.Premium),
        [LockedBy.Clan] = new("prizeClan", Icon.Shield, Theme.Good),
        [LockedBy.RacePass] = new("prizeRacePass", Icon.Flag, Theme.Event),
        [LockedBy.Event] = new("prizeEvent", Icon.Gift, Theme.Event),
        [LockedBy.Roulette] = new("prizeRoulette", Icon.Turn, Theme.Premium),
        [LockedBy.Purchases] = new("prizePurchases", Icon.Shop, Theme.Gold),
        [LockedBy.DailyReward] = new("prizeDaily", Icon.Calendar, Theme.Info),
    };

    /// <summary>Why nobody can win the prizes of an event today.</summary>
    public static string TellOver(SpecialEvent past)
    {
        var texts = LocalizationService.Instance;
        return string.Format(texts.GetTextByKey("prizeEventOver"), texts.GetTextByKey($"{past}"));
    }

    public static PrizeMark Of(LockedBy giver) => All.GetValueOrDefault(giver, Closed);
}
