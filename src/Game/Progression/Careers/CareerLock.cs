using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;

namespace Orvo.Game.Progression.Careers;

/// <summary>Locks a car or a garment that is for sale only after the player has taken the reward of a career level.</summary>
public sealed record CareerLock(CareerLockItem Item) : ItemLock(LockedBy.Career)
{
    // The data count levels from 0, players from 1.
    public override string Hint =>
        string.Format(LocalizationService.Instance.GetTextByKey(Item.needPrem ? "premiumCareerLock" : "carCareerLock"), Item.neededLvl + 1);

    public override Action Way => () => UiController.instance?.SwitchScreen(ScreenId.Career, Item.id);

    public static CareerLock? Of(string item) => Passes.Now is { Career: { } career, CareerLevels: { } levels } && levels.LockOf(item) is { } found
        && !career.HasOpened(found) ? new CareerLock(found) : null;
}
