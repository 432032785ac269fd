using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Online.Rooms;

namespace Orvo.Game.Base;

// What the players of a room tell about themselves.
public static partial class Extensions
{
    /// <summary>A player's property, or the type's default when he has none or sent something else.</summary>
    public static T GetPropertyOfType<T>(this RoomPlayer player, string propName) => player.Properties.Get<T>(propName);

    /// <summary>The short name of a player's clan; empty without a clan, or when he sent something that can't be one.</summary>
    public static string GetClanTag(this RoomPlayer player) =>
        player.Properties.Get<string>("ClanTag") is { Length: > 0 } tag && StringValidator.Tag.Validate(tag, ObsceneWordsFilter.GetBoolFiltered).IsSuccess ? tag : "";

    /// <summary>The letter of the class of a player's car; empty while he tells none.</summary>
    public static string GetCarClass(this RoomPlayer player) => player.Properties.Get("cc", "") is [var letter] ? letter.ToString() : "";

    /// <summary>A friend's name, or his id while he has none.</summary>
    public static string GetUserName(this Friend friendInfo) =>
        string.IsNullOrEmpty(friendInfo.TitleDisplayName) ? friendInfo.FriendPlayFabId : friendInfo.TitleDisplayName;
}
