using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;

namespace Orvo.Game.Progression.EventPasses;

/// <summary>A prize of a seasonal event. Only the event that runs now can be played for.</summary>
public sealed record EventLock(string Item, SpecialEvent Giver) : ItemLock(LockedBy.Event)
{
    private readonly bool isCurrent = Passes.Now.RunningEvent?.Tuning.Contains(Item) == true;

    public override string Hint => isCurrent ? LocalizationService.Instance.GetTextByKey("lockedByEvent") : PrizeMark.TellOver(Giver);

    public override Action? Way => isCurrent ? () => UiController.instance?.SwitchScreen(ScreenId.EventPass, Item) : null;

    public static EventLock? Of(string item) =>
        Passes.Now.EventPasses?.EventPass.Find(pass => pass.Tuning.Contains(item)) is { } giver ? new EventLock(item, giver.Event) : null;
}
