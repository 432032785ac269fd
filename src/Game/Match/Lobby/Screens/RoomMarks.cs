using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Lobby.Screens;

/// <summary>What a player has to know before he enters a room: members only, no collisions, a password, which classes.</summary>
internal sealed class RoomMarks : Component
{
    private Label classes = null!;
    private Component password = null!, premium = null!, noCollision = null!;

    public static RoomMarks Make()
    {
        var made = Row(20, name: "Marks").Object.Add<RoomMarks>();
        return made.Holds(
            made.premium = Sign(Icon.Star, Theme.Normal, Theme.Premium),
            made.noCollision = Sign(Icon.Layers, Theme.Normal, Theme.Info),
            made.password = Sign(Icon.Lock, Theme.Normal, Theme.Gold),
            made.classes = Title(size: Theme.Caption, align: Align.Middle).Width(110));
    }

    public void Show(RoomModel room)
    {
        premium.Object.Active = room.IsPremium;
        noCollision.Object.Active = room.IsCollisionOff;
        password.Object.Active = room.HasPassword;
        classes.Text = RoomTexts.ClassesOf(room);
    }
}
