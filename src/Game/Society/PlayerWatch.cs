using Orvo.Online.Rooms;

namespace Orvo.Game.Society;

/// <summary>Keeps asking where players are while a list of them or a profile is on show, and has it brought up to date.</summary>
internal sealed class PlayerWatch : Component
{
    private const float SecondsBetweenLooks = 5;

    private double askedAt;

    /// <summary>Shows anew where the players are, unless their rows do so by themselves. Called every few seconds, and when the server has found some.</summary>
    public Action Refresh { private get; set; } = static () => { };

    protected override void OnEnabled() => RoomClient.Current.PlayersFound += OnPlayersFound;
    protected override void OnDisabled() => RoomClient.Current.PlayersFound -= OnPlayersFound;

    protected override void OnFrame()
    {
        if (Clock.Time - askedAt < SecondsBetweenLooks) return;
        askedAt = Clock.Time;
        OnlineStatusService.Now.RequestToUpdate();
        Refresh();
    }

    // Refreshes a moment later, when each player's status has taken in where he is.
    private void OnPlayersFound(IReadOnlyList<FoundPlayer> found) => Loop.Post(() =>
    {
        if (Running) Refresh();
    });
}
