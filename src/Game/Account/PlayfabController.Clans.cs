namespace Orvo.Game.Account;

public partial class PlayfabController
{
    public Task GetClanData() => Task.CompletedTask;
}
