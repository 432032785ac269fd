namespace Orvo.Game.Garage;

/// <summary>What friends send to each other.</summary>
public interface IGifts
{
    /// <summary>Something was bought for a friend, and nobody has it yet.</summary>
    bool HasLostGift { get; }

    /// <summary>Lets the player choose a friend for this.</summary>
    void ChooseFriendFor(string giftId);
}
