using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Lobby.Screens;

/// <summary>Makes a room for the player's clan, in which everybody roams freely and cars of all classes are welcome.</summary>
[OnScreens(ScreenId.ClanRoomCreation)]
public sealed class CreateRoomScreenView : Component
{
    private const float PictureWidth = 1040, PictureHeight = PictureWidth * 9 / 16;
    private const int MostSeats = 10, LongestName = 24;

    // Read only once, as events open and close maps while the game runs, and the buttons count on this order.
    private readonly IReadOnlyList<Maps> maps = ModePlaces.MapsOf(GameType.FreeRoam);

    private Label clanName = null!;
    private Pages pictures = null!;
    private ToggleGroup places = null!;
    private TextInput name = null!;
    private SeatCount seats = null!;
    private Toggle collisionsOff = null!;
    private Button create = null!;

    protected override void OnWake()
    {
        this.Holds(Layout());
        SocialServices.Now.Clan.UserClan.RefreshWhileShown(this, ShowClan);
    }

    // The map and the switch for collisions stay as the player left them.
    protected override void OnEnabled() => (name.Text, seats.Value) = ("", MostSeats);

    private void ShowClan(Clan? clan)
    {
        clanName.Text = clan?.Name.Value.DisplayName ?? RoomTexts.Of("noClan");
        create.Usable = clan is not null;
    }

    private void Create()
    {
        var clans = SocialServices.Now.Clan;
        var clan = clans.UserClan.CurrentValue!;
        var country = Store.Main.GetInt(SettingKeys.Country);
        // The class S limits nobody. It is told as the creator's class, which matters only where cars compete.
        RoomListController.instance!.CreateRoom(new CreateClanRoomSettings(clan.Id, clans.IsLocalLeader, clan.Name.Value.DisplayName, country, nameof(CarClass.S))
        {
            RoomName = name.Text,
            GameType = GameType.FreeRoam,
            Map = maps[places.Value],
            MaxPlayers = seats.Value,
            IsCollisionOff = collisionsOff.Value,
        });
    }

    private Component Layout() => Row(24, across: Align.Stretch).Fill().Holds(
        Column(24, (0, 24), Align.Middle).OnPanel().Grow().Holds(
            (pictures = Pages(place => places.SetSilently(place), [.. maps.Select(PictureOf)])).Height(PictureHeight)
                .With(static pages => pages.PageWidth = PictureWidth),
            places = Wrap(12, (32, 0), Align.Middle, "Maps").OneOf(place => pictures.SetSilently(place, glide: true))
                .Holds([.. maps.Select(map => Choice(RoomTexts.Of(map.ToString()), map == maps[0], name: map.ToString()))])),
        Column(20, (32, 24)).OnPanel().Width(640).Holds(
            clanName = Title(color: Theme.Accent).With(static name => name.Plain = true),
            name = TextInput(RoomTexts.Of("roomName"), maxLength: LongestName, name: "Name of the room"),
            seats = SeatCount.Make().With(static seats => seats.Range = (1, MostSeats)),
            Line(),
            collisionsOff = Toggle(" ", name: "Collisions").Says("collisionsOff"),
            Space(),
            create = MainButton("", Create, "Create").Says("createRoom")));

    private static Component PictureOf(Maps map) =>
        LatePicture.Make(PictureWidth, PictureHeight).With(picture => picture.Path = ModePlaces.PictureOf(map));
}
