using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Contract.Tasks;
using Orvo.Game.Data;

namespace Orvo.Game.Account;

/// <summary>
/// The backend client. It fills the state of the signed-in player, which lives in <see cref="PlayerState"/>, and tells of changes through its
/// events. Main loop only. Another player's sign-in replaces that state: read a property again instead of keeping its value.
/// </summary>
public partial class PlayfabController : Component
{
    /// <summary>The generation of special points that counts now. Points of an older one are wiped.</summary>
    public static readonly int wipeID = 10;

    /// <summary>Whether the game asks the backend for the latest revision of its scripts, and not for the live one.</summary>
    public static bool moderationMode
    {
        get => ServerRules.Now.ModerationMode;
        private set => Backend.WantsLatestScripts = ServerRules.Now.ModerationMode = value;
    }
}
