using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Tasks.Records;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Tasks.Panels;

/// <summary>Somebody's best result, in a row.</summary>
public sealed class RecordElement : Component
{
    private const float Height = 52;

    private Image background = null!;
    private Label nickname = null!, recordValue = null!;

    public static RecordElement Make()
    {
        var made = Row(12, (20, 0), name: "Record").On(Theme.Raised, Theme.CardRadius, 2).Height(Height).Object.Add<RecordElement>();
        made.background = made.Object.Get<Image>()!;
        return made.Holds(
            // Names are typed by players: tags in them are shown as letters, and long ones are cut off.
            made.nickname = Text("", Theme.Normal, name: "Nickname").With(static label => (label.Plain, label.Overflow) = (true, Overflow.Dots))
                .Width(200).Grow(),
            made.recordValue = Title("", Theme.Caption, name: "Value"));
    }

    /// <summary>The player's own row and those of his friends stand out. Without a result there is no row.</summary>
    public void UpdateElement(RecordData record, Func<float, string> scoreFormatter)
    {
        Object.Active = record.RecordValue > 0;
        if (!Object.Active) return;
        (nickname.Text, recordValue.Text) = (record.PlayerNick, scoreFormatter(record.RecordValue));
        var isOwn = record.IsOf(RoomClient.Current.LocalPlayer.Name);
        var mark = isOwn ? Theme.Accent
            : Social.Now.Friends.Any(friend => record.IsOf(friend.GetUserName())) ? Theme.Good : Theme.Raised;
        background.Color = Color.Lerp(Theme.Raised, mark, 0.3f);
        background.Edge = mark;
        nickname.Color = !isOwn && IsInClub(record) ? OrvoSettings.Instance.clubMembershipNickColor : OrvoSettings.Instance.standardTextColor;
    }

    private static bool IsInClub(RecordData record) =>
        RoomClient.Current.Room?.Players.Any(player => record.IsOf(player.Name) && player.GetPropertyOfType<bool>("premium")) == true;
}
