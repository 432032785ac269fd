using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Lobby.Screens;

/// <summary>How many players may come into a new room: fewer, the number in words, more.</summary>
internal sealed class SeatCount : Component
{
    private Button fewer = null!, more = null!;
    private Label words = null!;

    public (int Least, int Most) Range { get; set; }

    public int Value
    {
        get;
        set
        {
            field = Math.Clamp(value, Range.Least, Range.Most);
            words.Text = RoomTexts.PlayersOf(field);
            (fewer.Usable, more.Usable) = (field > Range.Least, field < Range.Most);
        }
    }

    public static SeatCount Make()
    {
        var row = Row(12).Height(Theme.Touch);
        var made = row.Object.Add<SeatCount>();
        row.Holds(
            made.fewer = IconButton(Icon.Minus, () => made.Value--, "Fewer players"),
            made.words = Title(size: Theme.Caption, align: Align.Middle).Grow(),
            made.more = IconButton(Icon.Plus, () => made.Value++, "More players"));
        return made;
    }
}
