namespace Orvo.Game.Widgets;

/// <summary>Shows hints until the player has dismissed them once.</summary>
public class OneTimeNotification : Component
{
    /// <summary>Where the dismissal is remembered.</summary>
    public string PrefsKey { get; set; } = "";
    public SceneObject[] Notifications { get; set; } = [];

    public void DisableNotifications()
    {
        Store.Main.Set(PrefsKey, true);
        Show(false);
    }

    protected override void OnWake() => Show(!Store.Main.GetBool(PrefsKey));

    private void Show(bool shown)
    {
        foreach (var notification in Notifications) notification.Active = shown;
    }
}
