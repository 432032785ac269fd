using Orvo.Game.Base;

namespace Orvo.Game.Account;

/// <summary>The services around clans.</summary>
public interface IClanData
{
    /// <summary>Loads the rules for all clans, and the player's own clan.</summary>
    Task Load();
}

public partial class PlayfabController
{
    public Task GetClanData() => Current<IClanData>.It?.Load() ?? Task.CompletedTask;
}
