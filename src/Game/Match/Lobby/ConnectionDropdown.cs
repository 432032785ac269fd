using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Lobby;

/// <summary>Lets the player choose the region where he meets others. The connection follows his choice by itself.</summary>
public sealed class ConnectionDropdown : Component
{
    private DropDown _dropdown = null!;

    private static List<CloudRegionCode> Regions => OrvoSettings.Instance.ConnectiogRegions;

    public static ConnectionDropdown Make()
    {
        var list = Kit.DropDown([], name: "Region");
        var made = list.Object.Add<ConnectionDropdown>();
        made._dropdown = list;
        list.Changed.Bind(made.Choose);
        return made;
    }

    protected override void OnWake() => LocalizationService.Instance.OnChangeLocalization.RefreshWhileShown(this, Show);

    protected override void OnEnabled() => RoomClient.Current.Connected += Show;

    protected override void OnDisabled() => RoomClient.Current.Connected -= Show;

    private void Show()
    {
        _dropdown.Options = [.. Regions.Select(static region => LocalizationService.Instance.GetTextByKey(region.ToString()))];
        var client = RoomClient.Current;
        var current = client.IsConnected && Enum.TryParse<CloudRegionCode>(client.Region, out var region) ? region : RegionChoice.Stored;
        // The server may send a player to a region that this list does not offer.
        if (OrvoSettings.Instance.TryGetIndexOfRegion(current, out var place)) _dropdown.SetSilently(place);
    }

    private void Choose(int place)
    {
        var region = Regions[place];
        RegionChoice.Keep(region);
        PlayfabController.ReportAppMetricaEvent("ChangeServer", RegionChoice.Country ?? "None", region.ToString());
        // PhotonConnectManager then connects again, to the chosen region.
        if (RoomClient.Current.Region != region.ToString()) RoomClient.Current.Disconnect();
    }
}
