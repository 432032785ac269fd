using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Lobby.Screens;

/// <summary>The open rooms of the chosen mode, with the modes beside them and the ways into a match below.</summary>
[OnScreens(ScreenId.RoomList)]
internal sealed partial class RoomListPage : Component, IScreenPart
{
    private const string OpenModesKey = "openGameModes";

    /// <summary>The list follows the lobby only so often, as rows must not change under the finger.</summary>
    private const float SecondsBetweenUpdates = 4;

    private readonly List<RoomModel> rooms = [];
    private RoomListController ways = null!;
    private RoomFilter filter = new();
    private Maps[] maps = [];
    private GameType? modeOfMaps;
    private double nextUpdate;
    private int online = -1;
    /// <summary>Who else plays, and how to meet them, in words.</summary>
    private string others = "";
    private bool isStale, hasRoomsOfMode, wasAlone;

    // A name is typed for one visit. The class and the two switches stay chosen, and the map until another mode is.
    public void Open(ScreenVisit visit)
    {
        if (visit.From == ScreenId.Main) nameFilter.Text = "";
    }

    protected override void OnWake()
    {
        ways = RoomListController.instance!;
        this.Holds(Layout());
        ways.GameTypeChanged.RefreshWhileShown(this, ShowGameType);
        ways.SearchChanged.RefreshWhileShown(this, ShowSearch);
    }

    protected override void OnEnabled()
    {
        RoomClient.Current.RoomListChanged += OnListChanged;
        // Cars with front-wheel drive can't take part in drifts, and the player may have come with another car than last time.
        if (RoomListController.Card.IsForSliding && OwnCar.IsFrontDriven) ways.SetGameType(GameType.FreeRoam);
        MessageAboutNewMode();
    }

    protected override void OnDisabled() => RoomClient.Current.RoomListChanged -= OnListChanged;

    protected override void OnFrame()
    {
        UpdateStatus();
        if (isStale && (rooms.Count == 0 || Clock.RealTime >= nextUpdate)) UpdateList();
    }

    private void OnListChanged() => isStale = true;

    private void ShowGameType()
    {
        var mode = RoomListController.currentGameType;
        var chosen = Array.FindIndex(modeButtons, button => button.gameType == mode);
        modes.SetSilently(chosen);
        // Another screen may have chosen one that lies farther down.
        if (chosen >= 0) modeShelf.Reveal(modeButtons[chosen].RectOf());
        aboutText.Text = RoomListController.Card.About();
        maps = [.. ModePlaces.MapsOf(mode)];
        mapFilter.SetupOptions([RoomTexts.Of("allMaps"), .. maps.Select(static map => RoomTexts.Of(map.ToString()))]);
        // Also called each time the list is opened.
        var place = mode == modeOfMaps && filter.Map is { } kept ? Array.IndexOf(maps, kept) + 1 : 0;
        modeOfMaps = mode;
        mapFilter.SetValue(place, notify: false);
        filter = filter with { Map = place == 0 ? null : maps[place - 1] };
        UpdateList();
    }

    private void Narrow(RoomFilter wanted)
    {
        filter = wanted;
        UpdateList();
    }

    private void UpdateList()
    {
        (isStale, nextUpdate) = (false, Clock.RealTime + SecondsBetweenUpdates);
        // During a search the player waits in a room that he can't join once more, so it is not listed.
        var own = RoomClient.Current.Room?.Name;
        var listed = RoomModel.Listed.Where(room => room.Type == RoomType.Default && room.Name != own).ToArray();
        var open = listed.Where(room => room.IsOpen && !(filter.HidesFull && room.IsFull)).ToArray();
        foreach (var button in modeButtons) button.gamesCount = open.Count(room => room.GameType == button.gameType);
        var ofMode = listed.Where(static room => room is { IsOpen: true } && room.GameType == RoomListController.currentGameType).ToArray();
        rooms.Clear();
        rooms.AddRange(filter.Apply(ofMode, Store.Main.GetInt(SettingKeys.Country)));
        list.Count = rooms.Count;
        hasRoomsOfMode = ofMode.Length > 0;
        ShowNotes();
    }

    // With nobody else about there is no list: the only room could be the one in which the player waits himself.
    private void ShowNotes()
    {
        var isAlone = SoloPlay.IsAlone;
        aloneNote.Object.Active = isAlone;
        filters.Object.Active = list.View.Object.Active = !isAlone;
        emptyNote.Object.Active = rooms.Count == 0 && !isAlone;
        // Without a connection nobody knows whether there are rooms.
        emptyText.Object.Active = online >= 0;
        // With nobody else about, "Play" may only open a room that a friend finds later, so what starts at once stands out in its place.
        var waits = isAlone && ModePlaces.PlayersOf(RoomListController.currentGameType).Least > 1;
        playButton.Says(ways.search ? "cancel" : waits ? "aloneWait" : "play");
        playButton.IsMain = !waits || ways.search;
        var back = playButton.Object.Get<Image>()!;
        var color = ways.search ? Theme.Bad : waits ? Theme.Raised : Theme.Accent;
        (back.Color, back.Bottom, playButton.Label!.Color) = (color, color, color == Theme.Raised ? Theme.Text : Theme.Ink);
        emptyText.Text = $"{RoomTexts.Of(ways.search ? "searchFollows" : hasRoomsOfMode ? "noRoomsFit" : "noRooms")}\n{others}".TrimEnd();
    }

    // -1 stands for no connection.
    private void UpdateStatus()
    {
        var now = RoomClient.Current.IsConnected ? Elsewhere.Now.Online : -1;
        // When another player stops driving alone and comes to the rooms, the number stays the same, but he may have opened one.
        if (now == online && others == Elsewhere.Now.All && wasAlone == SoloPlay.IsAlone && onlineCountLabel.Text.Length > 0) return;
        (online, others, wasAlone) = (now, Elsewhere.Now.All, SoloPlay.IsAlone);
        onlineCountLabel.Text = now < 0 ? RoomTexts.Of("offline") : $"{RoomTexts.Of("online")} {now}";
        onlineCountLabel.Color = now < 0 ? Theme.Bad : Theme.Text;
        ShowNotes();
    }

    private void ShowSearch()
    {
        createButton.Usable = !ways.search;
        ShowNotes();
        foreach (var button in modeButtons) button.Object.Get<Toggle>()!.Usable = !ways.search || button.gameType == RoomListController.currentGameType;
    }

    /// <summary>Marks the modes that the player's career has opened since he last looked.</summary>
    private void MessageAboutNewMode()
    {
        var levels = OrvoSettings.Instance.gameTypeUnlockLevels;
        var career = Passes.Now.CareerLevel;
        bool[] open = [.. modeButtons.Select(button => career >= levels.ElementAtOrDefault((int)button.gameType))];
        var before = Store.Main.Get<bool[]>(OpenModesKey);
        for (var i = 0; i < open.Length; i++) modeButtons[i].IsNew = before is not null && open[i] && !before.ElementAtOrDefault(i);
        Store.Main.Set(OpenModesKey, open);
    }

    private void HideFull(bool isHidden)
    {
        Narrow(filter with { HidesFull = isHidden });
        PlayfabController.ReportAppMetricaEvent("HideRooms", "State", isHidden);
    }

    private static CarClass? ClassAt(int place) => place == 0 ? null : (CarClass)place;
}
