using Orvo.Contract.Social;
using Orvo.Game.Data;

namespace Orvo.Game.Clans.Founding;

/// <summary>A value of a form: as the player has settled on it, and as he is trying it just now.</summary>
public sealed class Setting<T>(T value)
{
    public T Applied { get; private set; } = value;
    public T Current { get; private set; } = value;

    /// <summary>Nothing in the game reads it.</summary>
    public bool HasCurrentChanges => !EqualityComparer<T>.Default.Equals(Current, Applied);

    public void SetCurrentValue(T tried) => Current = tried;
    public void ApplyChanges() => Applied = Current;
    public void ResetToApplied() => Current = Applied;
}

/// <summary>The clan that the player is about to found. What he has typed and drawn stays until he has a clan, or leaves the game.</summary>
public sealed class ClanFormBuilder : PlayerState<ClanFormBuilder>
{
    public Setting<string> Name { get; } = new("");
    public Setting<string> Tag { get; } = new("");
    /// <summary>Drawn by chance at first, so that the player has something to change.</summary>
    public Setting<Avatar> Avatar { get; } = new(ClanViewConfig.Emblems.Random());
    public ClanVisibility Visibility { get; set; }

    public static void Clear() => Renew();
}
