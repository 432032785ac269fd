using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Lobby.Screens;

/// <summary>A mode to choose, with a picture of it and the number of its open rooms.</summary>
internal sealed class RoomTypeButton : Component
{
    public const float Width = 420;
    private const float Height = 90;

    private Label count = null!;
    private Component rooms = null!, news = null!;

    public GameType gameType { get; private set; }

    /// <summary>Its open rooms.</summary>
    public int gamesCount
    {
        set
        {
            rooms.Object.Active = value > 0;
            count.Text = value.ToString();
        }
    }

    /// <summary>The player's career has opened the mode since he last looked.</summary>
    public bool IsNew { set => news.Object.Active = value; }

    public static RoomTypeButton Make(GameType mode)
    {
        var card = ChoiceCard(padding: 0, name: mode.ToString()).Size(Width, Height);
        var made = card.Object.Add<RoomTypeButton>();
        made.gameType = mode;
        card.Holds(
            LatePicture.Make(Width - 8, Height - 8, Theme.CardRadius - 2).Pin(Place.Middle).With(picture => picture.Path = "ModePictures/" + mode),
            Shape(Theme.Ink.WithAlpha(0), Theme.CardRadius - 2).Fill(4, Height * 0.35f, 4, 4)
                .With(static shade => shade.Bottom = Theme.Ink.WithAlpha(0.9f)),
            Row(14).Width(Width - 36).Pin(Place.BottomLeft, 18, 4).Holds(
                Sign(GameManager.Modes[mode].Sign, 34, Theme.Accent).Shadowed(),
                Title(size: 40).Shadowed().With(static name => name.Overflow = Overflow.Shrink).Says(mode.ToString()).Grow()),
            // The name has the rest of the card for itself.
            Row(8).Pin(Place.TopRight, -6, -6).Holds(
                made.rooms = Row(0, (12, 2), name: "Rooms").On(Theme.Accent, 6).Holds(made.count = Text(size: Theme.Small, color: Theme.Ink)).Hidden(),
                made.news = Row(0, (10, 2), name: "New").On(Theme.Good, 6).Holds(Text(size: Theme.Small, color: Theme.Ink).Says("newMode")).Hidden(),
                ModePlaces.PlayersOf(mode).Least > 1 ? Row(6, (10, 2), name: "For several").On(Theme.Ink.WithAlpha(0.72f), 6).Holds(
                    Sign(Icon.People, Theme.Small, Theme.Muted), Text(size: Theme.Small).Says("forSeveral")) : null));
        return made;
    }
}
