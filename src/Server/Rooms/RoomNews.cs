namespace Orvo.Server.Rooms;

// What the room services of several servers tell each other.

/// <summary>Where a room service can be reached, for whom it is, and how many players are there.</summary>
/// <param name="Host">Null for the host by which the player knows the server that he asked.</param>
/// <param name="Regions">Those it is meant for; none for all.</param>
[GenerateSerializer, Immutable]
internal sealed record Place([property: Id(0)] string? Host, [property: Id(1)] int Port, [property: Id(2)] string[] Regions, [property: Id(3)] int Guests);

/// <summary>A room in the lobby's list, as other servers know it.</summary>
/// <param name="IsForAnybody">Whether a player who wants any room could enter it.</param>
/// <param name="Listing">What the lobby tells of it.</param>
[GenerateSerializer, Immutable]
internal sealed record DistantRoom([property: Id(0)] string Name, [property: Id(1)] bool IsForAnybody, [property: Id(2)] byte[] Listing);

/// <param name="Listed">The rooms that are new in the lobby's list or have changed.</param>
/// <param name="Gone">The names of those that have left it.</param>
[GenerateSerializer, Immutable]
internal sealed record LobbyNews([property: Id(0)] LobbyKey Lobby, [property: Id(1)] DistantRoom[] Listed, [property: Id(2)] string[] Gone);

/// <summary>Where a player is.</summary>
/// <param name="Lobby">Null for a player who has left the server.</param>
/// <param name="Voices">The voice channel of his room.</param>
/// <param name="Entered">The moment of his pass: where a player seems to be at two servers, he went to the later one.</param>
[GenerateSerializer, Immutable]
internal sealed record DistantGuest(
    [property: Id(0)] string Player, [property: Id(1)] LobbyKey? Lobby, [property: Id(2)] string? Room, [property: Id(3)] long Entered,
    [property: Id(4)] string? Voices = null);

[GenerateSerializer, Immutable]
internal sealed record GuestNews([property: Id(0)] DistantGuest[] Guests);

/// <summary>A player is signed out: passes from before open nothing, and he leaves the room that he entered by one.</summary>
[GenerateSerializer, Immutable]
internal sealed record Dismissal([property: Id(0)] string Player, [property: Id(1)] long Before);

/// <summary>Players of one region and version, who meet in one lobby.</summary>
[GenerateSerializer, Immutable]
internal sealed record LobbyKey([property: Id(0)] string Region, [property: Id(1)] string Application, [property: Id(2)] string Version);
