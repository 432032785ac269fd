namespace Orvo.Game.Data;

/// <summary>The player's clan, as he tells a room of it.</summary>
/// <param name="Id">Empty for a player without a clan.</param>
/// <param name="Versus">The contest that the clan is in.</param>
public sealed record InGameClanInfo(string Id, List<string> MemberIds, VersusInfo? Versus);

public sealed record VersusInfo(string Id, List<VersusParticipantInfo> Paricipants);

public sealed record VersusParticipantInfo(string Id, int Points);
