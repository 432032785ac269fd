using Orvo.Contract;
using Orvo.Online.Rooms;

namespace Orvo.Game.Base;

// What the players of a room tell about themselves.
public static partial class Extensions
{
    /// <summary>A player's property, or the type's default when he has none or sent something else.</summary>
    public static T GetPropertyOfType<T>(this RoomPlayer player, string propName) => player.Properties.Get<T>(propName);

    /// <summary>A friend's name, or his id while he has none.</summary>
    public static string GetUserName(this Friend friendInfo) =>
        string.IsNullOrEmpty(friendInfo.TitleDisplayName) ? friendInfo.FriendPlayFabId : friendInfo.TitleDisplayName;
}
