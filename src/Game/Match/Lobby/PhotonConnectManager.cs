using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Shell;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Lobby;

/// <summary>Keeps the player connected to the room service while he is in the garage, and takes him from there into matches.</summary>
public sealed partial class PhotonConnectManager : NetworkComponent
{
    private const float SecondsBetweenTries = 1;
    private const float MessageSeconds = 2;
    private const int FailuresToReport = 5;
    private const double SecondsBetweenReports = 60;

    /// <summary>The player has a new name, and the service still knows him by the old one.</summary>
    private static bool isRenamed;

    /// <summary>The room service does not accept this version of the game. A game that is too old stops trying, so what remains is an old service.</summary>
    private static bool isServerOld;

    private int failsCounter;
    private double lastSendTime;

    static PhotonConnectManager() => Loop.Restarted += static () => (isRenamed, isServerOld, lastJoinTime) = (false, false, double.NegativeInfinity);

    public static PhotonConnectManager? Instance { get; private set; }

    /// <summary>The key of the text for a player who needs a connection and has none.</summary>
    internal static string WhyNotConnected => isServerOld ? "serverIsOld" : "connectingToServer";

    private static RoomClient Client => RoomClient.Current;

    public static PhotonConnectManager Create()
    {
        CarsPool.Open();
        DisconnectionChecker.Begin();
        var thing = new SceneObject("Rooms");
        thing.Add<NetworkView>().Id = SceneViews.Garage;
        return thing.Add<PhotonConnectManager>();
    }

    public void ConnectToRegion(CloudRegionCode region)
    {
        var (settings, player) = (OrvoSettings.Instance, Identity.Now);
        var name = (string.IsNullOrEmpty(player.DisplayName) ? player.Id : player.DisplayName)!;
        Log.Info($"Connecting to the rooms of region {region}, version {settings.photonVersion}.");
        isRenamed = false;
        Client.Connect(region.ToString(), settings.photonAppId, settings.photonVersion, name.ToUpperInvariant());
    }

    protected override void OnWake()
    {
        Instance = this;
        Client.Paused = false;
    }

    protected override void OnEnabled()
    {
        Client.ConnectFailed += OnConnectFailed;
        Client.Disconnected += OnDisconnected;
        Client.RoomJoined += OnJoinedRoom;
        Client.PlayerArrived += OnPlayerArrived;
        Client.PlayerLeft += OnPlayerLeft;
        Client.MasterChanged += OnMasterChanged;
        Client.PlayerPropertiesChanged += OnPropertiesChanged;
        App.Paused += OnPaused;
        Nickname.NickNameChanged += OnRenamed;
    }

    protected override void OnDisabled()
    {
        Client.ConnectFailed -= OnConnectFailed;
        Client.Disconnected -= OnDisconnected;
        Client.RoomJoined -= OnJoinedRoom;
        Client.PlayerArrived -= OnPlayerArrived;
        Client.PlayerLeft -= OnPlayerLeft;
        Client.MasterChanged -= OnMasterChanged;
        Client.PlayerPropertiesChanged -= OnPropertiesChanged;
        App.Paused -= OnPaused;
        Nickname.NickNameChanged -= OnRenamed;
    }

    protected override void OnStart() => StartRoutine(KeepConnected());

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    // One routine for every way of being without a connection: not signed in yet, refused, dropped, on the way to another region or with another name.
    private IEnumerator KeepConnected()
    {
        while (true)
        {
            if (isRenamed && Client.InLobby) Client.Disconnect();
            else if (Client.State == ClientState.Disconnected && PlayfabController.instance is { IsSignedIn: true, accountBanned: false, IsOutdated: false })
                ConnectToRegion(RegionChoice.Choose());
            yield return Wait.RealSeconds(SecondsBetweenTries);
        }
    }

    private static void OnRenamed(string name) => isRenamed = true;

    private void OnConnectFailed(DisconnectCause cause)
    {
        Log.Info($"Failed to connect: {cause}");
        // Either the game or the service is too old. If it is the game, this check tells the player, and the game no longer connects.
        if (cause == DisconnectCause.OtherVersion && !isServerOld) PlayfabController.instance?.CheckVersion().ByItself("The version check");
        isServerOld = cause == DisconnectCause.OtherVersion;
        TellLostConnection();
        if (++failsCounter < FailuresToReport || Clock.RealTime - lastSendTime < SecondsBetweenReports) return;
        (failsCounter, lastSendTime) = (0, Clock.RealTime);
        PlayfabController.ReportAppMetricaEvent("Error", "FailedToConnectToPhoton", cause.ToString());
    }

    private static void OnDisconnected(DisconnectCause cause)
    {
        if (cause != DisconnectCause.ByClient && PlayfabController.instance is not { accountBanned: true }) TellLostConnection();
    }

    // Only told where the player chooses a room or searches for a match. Elsewhere in the garage he needs no connection.
    private static void TellLostConnection()
    {
        if (Current<IGarageScreens>.It?.CurrentScreen is >= ScreenId.Room and <= ScreenId.RoomCreation || RoomListController.instance is { search: true })
            AnimationManager.instance?.ShowPopUpMessage(LocalizationService.Instance.GetTextByKey(WhyNotConnected), MessageSeconds);
    }

    // While the computer slept, the player has lost his seat in the room, and is told so. During a search nothing is said: it goes on by itself.
    private static void OnPaused(bool isAsleep)
    {
        if (Client.InRoom && RoomListController.instance is { search: false })
            AnimationManager.instance?.ShowOnReturn(LocalizationService.Instance.GetTextByKey("sleptOnTheWay"));
        Client.Disconnect();
        Current<IGarageScreens>.It?.Close(ScreenId.Room);
    }
}
