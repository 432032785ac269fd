using Orvo.Game.Shell.Promotion;
using Orvo.Game.Shell.Reminders;
using Orvo.Game.Society.Clans;

namespace Orvo.Game.Shell;

/// <summary>What accompanies the player from the start menu to the end, in every scene.</summary>
public static class ShellServices
{
    public static void Start()
    {
        _ = ADS_Manager.Instance;
        _ = NotificationManager.Instance;
        _ = FirebaseManager.Instance;
        _ = SceneChangeSubscriber.Instance;
        _ = SocialConnection.Instance;
    }
}
