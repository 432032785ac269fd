using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Match.Modes;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Cars;

// The car stands for show: everybody sees its bonnet open and may read its card.
public sealed partial class LerpCar
{
    public const string EnableCongregation = "EnableCongregationMode", DisableCongregation = "DisableCongregationMode";
    private const float SecondsToIcon = 0.7f;

    private Routine? congregating;

    private static FreeRoam? Roam => GameManager.Instance?.currentGameMode as FreeRoam;

    /// <summary>The car's owner tells everybody, and the master tells those who come later.</summary>
    [Remote(EnableCongregation)]
    private void OnCongregationEnabled(string userData, CallInfo info)
    {
        if (Owner is not { } owner || info.Sender != owner && !info.Sender.IsMaster || !CongregationCard.TryRead(userData, out _)) return;
        congregating?.Stop();
        congregating = StartRoutine(Show());

        IEnumerator Show()
        {
            while (!IsInitialized) yield return null;
            if (AccessoriesManager.Instance.IsOpenHoodAllowed(Skin.SelectedAccessory)) Skin.SetHoodOpened(true);
            Controller.HandbrakeUp();
            Roam?.Park(owner, userData);
            yield return Wait.Seconds(SecondsToIcon);
            // Over the player's own car the icon would hide what he shows.
            if (!IsMine) CarUI.CongregationIconPanel.SetActive(true);
        }
    }

    [Remote(DisableCongregation, From = Caller.Owner)]
    private void OnCongregationDisabled()
    {
        congregating?.Stop();
        if (!IsInitialized) return;
        if (IsMine) Controller.DriveOn();
        else Controller.HandbrakeDown();
        Skin.SetHoodOpened(false);
        CarUI.CongregationIconPanel.SetActive(false);
        if (Owner is { } owner) Roam?.Unpark(owner);
    }

    /// <summary>In a room of the club, the master sends away guests who are not members. This runs in the guest's game, on the master's car.</summary>
    [Remote(From = Caller.Master)]
    private void Disconnect()
    {
        if (Roam is not { IsOfClub: true } || Passes.Now.Membership is { status: true }) return;
        Log.Warn("The room's master has ended the connection.");
        RoomClient.Current.Disconnect();
    }
}
