using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Society;
using Orvo.Game.Society.Clans;

namespace Orvo.Game.Match.Lobby.Screens;

/// <summary>Where a player is, as others read it.</summary>
/// <param name="Room">
/// The room in which the player is, if the lobby lists it as open. It may still be full or refuse the reader. Rooms of other regions are not listed.
/// </param>
internal readonly record struct Whereabouts(string Text, Color Color, RoomModel? Room)
{
    public static Whereabouts Of(string playerId)
    {
        var status = OnlineStatusService.Now.GetOrCreateStatus(playerId);
        if (!status.IsKnown.CurrentValue) return new("…", Theme.Disabled, null);
        if (!status.IsOnline.CurrentValue) return new(Say("offLine"), Theme.Disabled, null);
        if (status.DrivesAlone.CurrentValue) return new(Say("drivesAlone"), Theme.Good, null);
        if (status.RoomName.CurrentValue is not { } place) return new(Say("inGarage"), Theme.Good, null);
        var room = RoomListController.instance?.GetRoomByName(place);
        var name = RoomTexts.NameOf(place);
        // A room whose match has begun is listed no more, except for free roam.
        var match = room is not null ? RoomTexts.MatchOf(room) : status.Mode is { } mode && Enum.IsDefined((GameType)mode) ? GameManager.Modes[(GameType)mode].NameOf() : null;
        var isSolo = name == SoloPlay.RoomName && status.Mode == (int)GameType.SkillsTest;
        return new(match is null ? name : isSolo ? match : $"{match} / {name}", Theme.Accent, room);
    }

    /// <summary>The friend's newest name, where his profile is known.</summary>
    public static string NameOf(Friend friend) =>
        SocialServices.Now.Profile.TryGetProfile(friend.FriendPlayFabId, out var profile) && profile.DisplayName.CurrentValue is { Length: > 0 } name ? name : friend.GetUserName();

    private static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);
}
