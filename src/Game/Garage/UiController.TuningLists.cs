namespace Orvo.Game.Garage;

// The kinds of parts, their groups, and the list of what can be fitted.
public sealed partial class UiController
{
    /// <summary>The group that was listed last; the way back opens it again.</summary>
    internal int lastTuningGroup { get; set; }
}
