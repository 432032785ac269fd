using Orvo.Contract;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using R3;

namespace Orvo.Game.Match.Lobby.Screens;

/// <summary>Makes clan rooms, in which everybody roams freely and cars of all classes are welcome.</summary>
internal sealed class CreateRoomScreenPresenter : PassiveView<CreateRoomScreenView>.Presenter
{
    private const int MIN_CAPACITY = 1, MAX_CAPACITY = 10;

    private readonly IReadOnlyList<Maps> maps = ModePlaces.MapsOf(GameType.FreeRoam);
    private IClanRoomService roomService = null!;
    private IDisposable? clan;

    public void Construct(IClanRoomService roomService) => this.roomService = roomService;

    public override void OnViewAwake()
    {
        View.Capacity.Range = (MIN_CAPACITY, MAX_CAPACITY);
        View.ShowMaps(maps);
        View.MapButtons.SetSilently(0);
        View.MapButtons.Changed.Bind(place => View.MapPreviews.SetSilently(place, glide: true));
        View.MapPreviews.Paged.Bind(View.MapButtons.SetSilently);
        View.CreateButton.Clicked.Bind(_ => CreateRoom());
    }

    // The map and the cars' manners stay as they were chosen last.
    public override void OnViewShow()
    {
        (View.NameInput.Text, View.Capacity.Value) = ("", MAX_CAPACITY);
        clan = Social.Now.Clan.Subscribe(ShowClan);
    }

    public override void OnViewHide() => clan?.Dispose();

    private void ShowClan(UserClan? clan)
    {
        View.ClanName.Text = clan?.Name ?? RoomTexts.Of("noClan");
        View.CreateButton.Usable = clan is not null;
    }

    private void CreateRoom()
    {
        var clan = Social.Now.Clan.Value!;
        var country = Store.Main.GetInt(SettingKeys.Country);
        RoomListController.instance!.CreateRoom(new CreateClanRoomSettings(clan.Info.Id, clan.IsOwn, clan.Name, country, nameof(CarClass.S))
        {
            RoomName = View.NameInput.Text,
            GameType = GameType.FreeRoam,
            Map = maps[View.MapButtons.Value],
            MaxPlayers = View.Capacity.Value,
            IsCollisionOff = View.CollisionToggle.Value,
        }, roomService);
    }
}
