using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Shell.Reminders;

/// <summary>Reports, once a run, who plays and how he signed in; and each reminder that the player has followed in the garage.</summary>
public sealed class FirebaseManager : MonoSingleton<FirebaseManager>
{
    private bool isInitialized;

    /// <summary>The player has followed a reminder.</summary>
    public void OnOpened(string title) => PlayfabController.ReportAppMetricaEvent("OpenedFromNotification", "title", title);

    protected override void OnWake()
    {
        base.OnWake();
        Identity.Loaded.Add(this, InitializeFirebase);
    }

    private void InitializeFirebase()
    {
        if (isInitialized) return;
        isInitialized = true;
        PlayfabController.ReportAppMetricaEvent("UserProperties", "sign_up_method", Store.Main.GetText("LoginType"), "user_id", Identity.Now.Id, "version",
            App.Version);
    }
}
