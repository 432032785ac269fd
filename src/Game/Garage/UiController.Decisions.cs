namespace Orvo.Game.Garage;

// The wait for the player's decision about what he sees on the car, and the offer to one who can't pay.
public sealed partial class UiController
{
    /// <summary>The player wants what he sees.</summary>
    internal bool tunningApply { get; set; }

    /// <summary>He has turned away from it.</summary>
    internal bool tunningDeny { get; set; }

    /// <summary>He only goes to the shop for it: the next step back is no refusal.</summary>
    internal bool notResetItem { get; set; }
}
