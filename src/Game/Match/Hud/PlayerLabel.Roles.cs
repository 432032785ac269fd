using Orvo.Engine.Ui;
using Orvo.Game.Data;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

// What only some modes show in a player's row: his team, his crown or bomb, his part in the hunt, his progress in a skills test. Each part is made when
// it is first needed.
public sealed partial class PlayerLabel
{
    internal static readonly Color Blue = new(0.3537736f, 0.4489521f, 1), Red = new(1, 0.3254717f, 0.3254717f);

    private Image? teamIcon, icon, bgLine;
    private Label? timeInfo;

    public RoomTeam team { get; private set; }

    private Flow Parts => value0.Transform.Parent!.Object.Get<Flow>()!;

    public void SetTeam(RoomTeam value)
    {
        team = value;
        SetMark(value switch { RoomTeam.red => Red, RoomTeam.blue => Blue, _ => null });
    }

    /// <summary>Shows the colour of the player's role; null takes it away.</summary>
    public void SetMark(Color? color)
    {
        if (color is null && teamIcon is null) return;
        teamIcon ??= Add(Shape(Color.White, 9, "team").Size(18, 18), place: 1);
        teamIcon.Object.Active = color is not null;
        if (color is { } chosen) teamIcon.Color = chosen;
    }

    public void EnableCrownIcon() => ShowIcon("Crown");
    public void EnableBombIcon() => ShowIcon("Bomb");
    public void DisableIcon() => icon?.Object.Active = false;

    /// <param name="value">0 for the hunter, 1 for a player with enough gears to win, anything else for all others.</param>
    public void SetStatusInHunt(int value)
    {
        var settings = OrvoSettings.Instance;
        bgLine ??= Add(Shape(Color.White, 3, "bgLine").Size(8, 36), place: 0);
        bgLine.Object.Active = value is 0 or 1;
        bgLine.Color = value == 0 ? settings.huntersColor : settings.winnerOfHuntColor;
        // On the bright plate of the player's own row only white can be read.
        nickname.Color = value is 0 or 1 && ownerCar is not { IsMine: true } ? bgLine.Color : ColorOf(player);
    }

    public void SetProgressSkillsTest(string text)
    {
        Object.Active = true;
        (timeInfo ??= Add(Value("timeInfo"))).Text = text;
    }

    private void ShowIcon(string name)
    {
        icon ??= Add(Picture(null, 34, 34, "icon"), place: 2);
        icon.Sprite = Assets.Load<Sprite>("Markers/" + name);
        icon.Object.Active = true;
    }

    private static Label Value(string name) => Text("", Theme.Small, Theme.Text, Align.End, name).With(static label => label.FixedDigits = true).Size(90, 38);

    private T Add<T>(T part, int? place = null) where T : Component
    {
        Parts.Holds(part);
        if (place is { } index) part.Transform.SiblingIndex = index;
        return part;
    }
}
