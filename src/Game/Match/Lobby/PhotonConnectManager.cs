using Orvo.Game.Account;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Lobby;

/// <summary>Keeps the player connected to the room service while he is in the garage, and takes him from there into matches.</summary>
public sealed partial class PhotonConnectManager : NetworkComponent
{
    /// <summary>The number of its view, the same in every garage.</summary>
    public const int ViewId = 2;

    private const string REGION_PREFS_KEY = "CloudRegionCode";
    private const float SecondsBetweenTries = 1;

    public static PhotonConnectManager? Instance { get; private set; }

    private static RoomClient Client => RoomClient.Current;

    public static PhotonConnectManager Create()
    {
        CarsPool.Open();
        var thing = new SceneObject("Rooms");
        thing.Add<NetworkView>().Id = ViewId;
        return thing.Add<PhotonConnectManager>();
    }

    public void ConnectToRegion(CloudRegionCode region)
    {
        var (settings, player) = (OrvoSettings.Instance, Identity.Now);
        var name = (string.IsNullOrEmpty(player.DisplayName) ? player.Id : player.DisplayName)!;
        Log.Info($"Connecting to the rooms of region {region}, version {settings.photonVersion}.");
        Client.Connect(region.ToString(), settings.photonAppId, settings.photonVersion, name.ToUpperInvariant());
    }

    protected override void OnWake()
    {
        Instance = this;
        Client.Paused = false;
    }

    protected override void OnEnabled()
    {
        Client.RoomJoined += OnJoinedRoom;
        Client.PlayerArrived += OnPlayerArrived;
        Client.PlayerLeft += OnPlayerLeft;
        App.Paused += OnPaused;
    }

    protected override void OnDisabled()
    {
        Client.RoomJoined -= OnJoinedRoom;
        Client.PlayerArrived -= OnPlayerArrived;
        Client.PlayerLeft -= OnPlayerLeft;
        App.Paused -= OnPaused;
    }

    protected override void OnStart() => StartRoutine(KeepConnected());

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    // One routine for every way of being without a connection: not signed in yet, refused, dropped.
    private IEnumerator KeepConnected()
    {
        while (true)
        {
            if (Client.State == ClientState.Disconnected && PlayfabController.instance is { IsSignedIn: true, accountBanned: false })
                ConnectToRegion(ChooseRegion());
            yield return Wait.RealSeconds(SecondsBetweenTries);
        }
    }

    private static void OnPaused(bool isAsleep) => Client.Disconnect();

    private static CloudRegionCode ChooseRegion()
    {
        var config = RemoteConfigProvider.GetConfig<ServerConnectionConfig>();
        var country = PlayfabController.TryGetUserCountryCode(out var code) ? code : null;
        var (region, version) = config?.GetConnectionRegion(country, PlayfabController.IsNewUser(config.daysForNewPlayer))
            ?? (CloudRegionCode.eu.ToString(), 0);
        var versionKey = $"Region_ver_{country}";
        // The player's own choice stands until the settings for his country change.
        if (Enum.TryParse<CloudRegionCode>(Store.Main.GetText(REGION_PREFS_KEY), out var chosen) && Store.Main.GetInt(versionKey, -1) >= version) return chosen;
        Store.Main.Set(REGION_PREFS_KEY, region);
        Store.Main.Set(versionKey, version);
        return Enum.TryParse<CloudRegionCode>(region, out var computed) ? computed : CloudRegionCode.eu;
    }
}
