using Orvo.Game.Account;
using Orvo.Game.Data;
using Orvo.Game.Match.Bots;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Widgets;

namespace Orvo.Game.Match.Hud;

// The ways out of a match.
public sealed partial class UIObject
{
    private bool isLeaving, isAsking;

    public void ExitGame()
    {
        if (isLeaving) return;
        isLeaving = true;
        StartRoutine(MatchCarSpawner.Instance!.ExitGame());
    }

    /// <summary>Leaves for the garage, which looks for the next match at once.</summary>
    public void PlayAgain() => LeaveForRematch(wasCut: false);

    /// <summary>The same after a match that was cut off before its end.</summary>
    public void BeginAgain() => LeaveForRematch(wasCut: true);

    private void LeaveForRematch(bool wasCut)
    {
        if (isLeaving) return;
        RoomListController.AskRematch(wasCut);
        ExitGame();
    }

    /// <summary>Asks first, as a player who leaves a running match loses its awards. Once he has his results, he leaves at once.</summary>
    public async Task ExitGameWithConfrim()
    {
        if (isAsking) return;
        if (finishUI.Active)
        {
            ExitGame();
            return;
        }
        isAsking = true;
        var question = GameRun.AgainstBots ? "exitTraining" : GameManager.Instance is { Card.IsEndless: true } ? "exitConfrimFree" : "exitConfrim";
        var agreed = await Deal.Agrees(this, question);
        isAsking = false;
        if (!agreed) return;
        if (GameRun.AgainstBots) ModeWithBots.EndTraining(success: false);
        else ExitGame();
    }
}
