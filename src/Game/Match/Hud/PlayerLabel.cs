using System.Text.RegularExpressions;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

/// <summary>A player's row in the list of places. In free roam there are no places, and it is shown only while he speaks.</summary>
public sealed partial class PlayerLabel : Component
{
    private Label number = null!, nickname = null!, connectionIndicator = null!;
    /// <summary>The player's points, or his time.</summary>
    private Label value0 = null!;

    /// <summary>From 0 for the first; -1 until the row has a place.</summary>
    public int Place { get; private set; } = -1;

    public LerpCar? ownerCar { get; private set; }
    public RoomPlayer? player { get; private set; }

    /// <summary>False marks a player who has lost his connection.</summary>
    public bool connection { set => connectionIndicator.Object.Active = !value; }
    /// <summary>What stands at the end of the row: the player's time, but in a hunt the number of his gears.</summary>
    public string TimeGame { set => ShowValue(value); }

    public void SetPosition(int place)
    {
        if (Place != place) number.Text = (place + 1).ToString();
        Place = place;
        // Rows before it may have pushed it aside.
        if (Transform.SiblingIndex != place) Transform.SiblingIndex = place;
    }

    /// <summary>The driver's name without tags such as [b], which some players write into theirs.</summary>
    public static string NameOf(LerpCar car) => car.Bot?.Name ?? NameOf(car.Owner);

    public static string NameOf(RoomPlayer? player) => Markup().Replace(player?.Name ?? "", "").Replace('<', '(').Replace('>', ')');

    /// <summary>Other players who are members of the club have a colour of their own.</summary>
    public static Color ColorOf(RoomPlayer? player) =>
        player is { IsLocal: false } && player.Properties.Get<bool>("premium") ? OrvoSettings.Instance.clubMembershipNickColor : Theme.Text;

    internal static PlayerLabel Make(LerpCar car)
    {
        var mine = car.IsMine;
        var row = New<PlayerLabel>("leftTopPlayerLabel").Size(420, 46);
        (row.ownerCar, row.player) = (car, car.Owner);
        row.Holds(Row(12, new Edges(14, 4, 14, 4)).On(mine ? Theme.AccentDark.WithAlpha(0.92f) : HudLook.Glass, 6).Fill().Holds(
            row.number = Text("", Theme.Normal, Theme.Text, Align.Middle).With(static label => (label.Font, label.FixedDigits) = (Font.Title, true))
                .Size(36, 38),
            row.nickname = Text(NameOf(car), Theme.Small, ColorOf(car.Owner)).With(static label => (label.Plain, label.Overflow) = (true, Overflow.Dots)).Grow(),
            row.connectionIndicator = Sign(Icon.Warning, Theme.Normal, Theme.Bad).Hidden(),
            row.value0 = Text("", Theme.Small, Theme.Text, Align.End).With(static label => label.FixedDigits = true).Size(90, 38).Hidden()));
        return row;
    }

    // An empty value takes no room from the name.
    private void ShowValue(string text)
    {
        value0.Text = text;
        value0.Object.Active = text.Length > 0;
    }

    [GeneratedRegex(@"(\[\/?\w{1,5}\])|(\[\w{7,}\])")]
    private static partial Regex Markup();
}
