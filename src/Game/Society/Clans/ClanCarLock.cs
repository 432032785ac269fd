using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Society.Clans;

/// <summary>
/// A car that clans lend their members from a level on, once they have bought it. Players without a clan and members of a lower one read the same text.
/// </summary>
public sealed record ClanCarLock(int Level) : ItemLock(LockedBy.Clan)
{
    public override string Hint => SocialServices.Now.Clan.UserClan.CurrentValue?.Level.Value >= Level
        ? LocalizationService.Instance.GetTextByKey("clanCanBuyCar") : string.Format(LocalizationService.Instance.GetTextByKey("noClanAvailable"), Level);

    /// <param name="pack">The pack that the car comes in. A car from the shop has none, and no clan locks it.</param>
    public static ClanCarLock? Of(string? pack) =>
        pack is { Length: > 0 } && SocialServices.Now.Clan.IsCarLockedForLocal(pack, out var level) ? new ClanCarLock(level) : null;
}
