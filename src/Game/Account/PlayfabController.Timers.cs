namespace Orvo.Game.Account;

// What goes on in the background: progress of tasks, the special event and offers that run out.
public partial class PlayfabController
{
    public Task CheckCarPacks() => Task.CompletedTask;
    public Task GetCurrentSpecialEvent() => Task.CompletedTask;
    public Task GetChangingPackData() => Task.CompletedTask;
}
