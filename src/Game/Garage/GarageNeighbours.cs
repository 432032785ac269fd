namespace Orvo.Game.Garage;

/// <summary>What friends send to each other.</summary>
public interface IGifts
{
    /// <summary>The player has bought a gift that no friend has received.</summary>
    bool HasLostGift { get; }

    /// <summary>Lets the player choose the friend who is to get this gift.</summary>
    void ChooseFriendFor(string giftId);
}
