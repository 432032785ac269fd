using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Lobby.Screens;

/// <summary>One room of the list: what is driven there, who may come, how full it is. A press enters it.</summary>
internal sealed class RoomRow : Component
{
    public const float Height = 96;
    private const float PictureHeight = Height - 16;

    private LatePicture picture = null!;
    private Label nameText = null!, placeText = null!, languageText = null!, playersText = null!;
    private RoomMarks marks = null!;
    private RoomModel? room;

    public static RoomRow Make()
    {
        var row = Row(20, new Edges(8, 8, 28, 8), name: "Room").OnCard();
        var made = row.Object.Add<RoomRow>();
        row.Object.Add<Button>().Clicked.Bind(_ => Enter(made.room!));
        row.Holds(
            made.picture = LatePicture.Make(PictureHeight * 16 / 9, PictureHeight, radius: 5),
            Column(0).Grow().Holds(
                made.nameText = Text().With(static name => (name.Plain, name.Overflow) = (true, Overflow.Dots)),
                made.placeText = Text(size: Theme.Small, color: Theme.Muted)),
            made.marks = RoomMarks.Make(),
            made.languageText = Text(size: Theme.Small, color: Theme.Muted, align: Align.Middle).Width(70),
            made.playersText = Title(size: Theme.Caption, align: Align.End).Width(110));
        return made;
    }

    public void Show(RoomModel shown)
    {
        room = shown;
        picture.Path = ModePlaces.PictureOf(shown.Map);
        nameText.Text = RoomTexts.NameOf(shown.Name);
        placeText.Text = (shown.MiniGame is null ? "" : $"{RoomTexts.MatchOf(shown)} · ") + RoomTexts.PlaceOf(shown)
            + (RoomTexts.RivalsOf(shown) is { Length: > 0 } rivals ? $" · {rivals}" : "");
        marks.Show(shown);
        languageText.Text = RoomTexts.LanguageOf(shown);
        playersText.Text = $"{shown.PlayersCount} / {shown.MaxPlayersCount}";
        playersText.Color = shown.IsFull ? Theme.Disabled : Theme.Text;
    }

    // While a banner is open, the row may come to show another room.
    private static void Enter(RoomModel room) => RoomListController.TryShowBanners(() => RoomListController.JoinRoom(room));
}
