namespace Orvo.Game.Data;

/// <summary>What a street challenge asks for.</summary>
public enum ChallengeType
{
    Race,
    Drift,
    Skills,
    Delivery,
    Attraction,
}
