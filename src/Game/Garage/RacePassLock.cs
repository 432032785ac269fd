using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Garage;

/// <summary>A prize of the race pass. Only what the running season gives can be played for.</summary>
public sealed record RacePassLock(string Item) : ItemLock(LockedBy.RacePass)
{
    private readonly bool isCurrent = Passes.Now.RacePassSeason?.TryFindAward(Item, out _, out _) == true;

    public override string Hint => LocalizationService.Instance.GetTextByKey(isCurrent ? "lockedByBPCurrent" : "lockedByBP");

    public override Action? Way => isCurrent ? () => UiController.instance?.ShowBattlePassDonateOffer(Item) : null;

    /// <summary>The lock on what any season of the race pass gives; null for all else. Such things are never sold.</summary>
    public static RacePassLock? Of(string item) => Passes.Now.RacePassSeasons.Exists(season => season.HasPrize(item)) ? new RacePassLock(item) : null;
}
