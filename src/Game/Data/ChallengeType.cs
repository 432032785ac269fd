namespace Orvo.Game.Data;

/// <summary>What a street challenge asks for.</summary>
public enum ChallengeType
{
    Race,
    Drift,
    Skills,
    /// <summary>No challenge is of this kind: deliveries are tasks of their own.</summary>
    Delivery,
    Attraction,
}
