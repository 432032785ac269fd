namespace Orvo.Game.Garage;

/// <summary>What friends send to each other.</summary>
public interface IGifts
{
    /// <summary>A gift was found that its receiver never saw.</summary>
    bool HasLostGift { get; }
}

/// <summary>Invites to the pass of the running event.</summary>
public interface IEventBanner
{
    void Show();
}
