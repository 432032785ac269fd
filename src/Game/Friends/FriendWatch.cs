using Orvo.Game.Society;
using Orvo.Online.Rooms;

namespace Orvo.Game.Friends;

/// <summary>Asks where players are for as long as their list is on show, and has it sorted anew whenever more is known.</summary>
internal sealed class FriendWatch : Component
{
    private const float SecondsBetweenLooks = 5;

    private double askedAt;

    public Action Sort { private get; set; } = null!;

    protected override void OnEnabled() => RoomClient.Current.PlayersFound += OnPlayersFound;
    protected override void OnDisabled() => RoomClient.Current.PlayersFound -= OnPlayersFound;

    protected override void OnFrame()
    {
        if (Clock.Time - askedAt < SecondsBetweenLooks) return;
        askedAt = Clock.Time;
        OnlineStatusService.Now.RequestToUpdate();
        Sort();
    }

    // Sorts a moment later, when each friend's status has taken in where he is.
    private void OnPlayersFound(IReadOnlyList<FoundPlayer> found) => Loop.Post(() =>
    {
        if (Running) Sort();
    });
}
