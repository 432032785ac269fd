using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Party;

// The match ends for all at once, and everybody sends his result.
public abstract partial class PartyMode
{
    private const float SecondsForOthers = 1, SecondsToResults = 2;
    /// <summary>Seconds by which the clocks of two players may differ.</summary>
    protected const float ClocksApart = 5;
    private const int SilverStep = 100;

    // The player had just been away when somebody said that the match is over. He can judge that only when he has been told what he missed.
    private bool isSaidOver;

    /// <summary>The first client to see that the match is over calls this for all. Where it is not over yet, the match goes on until it is.</summary>
    [Remote("EndGame")]
    private void OnEnd(CallInfo info)
    {
        if (gameState == GameState.Ended || info.Sender.IsLocal || IsOver) EndGame();
        else if (Judges.IsBlind) isSaidOver = true;
        else Judges.Believe(false, "says it is over", info);
    }

    private bool IsOver => IsNearlyOver || Judges.IsBlind && DoOthersAgree;

    /// <summary>All others have ended the match, and more than one says so; or nobody is left to play with.</summary>
    private bool DoOthersAgree => Client.Room is { } room && (room.PlayerCount == 1 || endPlayers.Count(static row => !row.player.IsLocal) > 1)
        && room.Players.All(player => player.IsLocal || player.IsInactive || PlaceOf(player) >= 0);

    /// <summary>Whether the match is over by what this client sees itself, or will be within <see cref="ClocksApart"/>.</summary>
    protected virtual bool IsNearlyOver => Math.Max(gameTime, Judges.Passed) > endTimerValue - ClocksApart || IsLastCar;

    public override void EndGame()
    {
        if (gameState == GameState.Ended) return;
        base.EndGame();
        // Their signs and counts would stand over the results.
        foreach (var other in listOfCars)
            if (!other.IsDestroyed) other.UIContainer.Active = false;
        UIObject.instance?.ShowEnd();
        StartRoutine(Exchange());
    }

    protected void CallEnd()
    {
        if (gameState == GameState.Started) View.Call(To.AllKept, OnEnd);
    }

    /// <summary>
    /// What a car has reached, in the form in which its player sends it at the end. Others fill in what they have seen, if he sends nothing.
    /// </summary>
    protected abstract PropertyTable ReachedBy(LerpCar car);

    /// <summary>Reports the player's match to statistics, tasks and clan.</summary>
    protected abstract void TellOfMatch(bool hasWon, PropertyTable data);

    /// <summary>The seconds that the results show beside the player's place.</summary>
    protected abstract float SecondsIn(PropertyTable data);

    protected override void ShowResults()
    {
        TakeSilverOfPerks();
        base.ShowResults();
        var (place, data) = (EarnedPlace, OwnRow.endData);
        var silver = ModeController.instance!.money;
        TellOfMatch(place == 0, data);
        if (place == 0) PlayfabController.UpdatePlayerStatistics("totalwins", 1);
        Journal.Count(Feat.Silver, silver);
        RewardMedal(GetMedalFromData(data));
        if (UIObject.instance is { } hud)
        {
            hud.watchGameButton.Object.Active = false;
            hud.ShowResults(endPlayers, place, silver, totalCP, SecondsIn(data), record: 0);
        }
    }

    // Some cards of the player's car pay for the time with the crown or the bomb, in whole hundreds.
    private void TakeSilverOfPerks()
    {
        if (localPlayerCar.Alive()?.Tacom is not { } tacom) return;
        tacom.DisablePerk(DetailPerk.CrownSilverBoost);
        AddBonus(Currency.SL, (int)MathF.Round(tacom.silverBonusForBombCrown / SilverStep) * SilverStep);
        tacom.silverBonusForBombCrown = 0;
    }

    // A player whose connection is broken knows neither what he has reached nor what the others have. He gets no place until he has told his result and
    // the room has received it.
    private IEnumerator Exchange()
    {
        waitOthers = true;
        while (!IsAlone && (!Client.IsHeard || IsUnsure)) yield return null;
        View.Call(To.AllKept, SyncEndData, localPlayerCar.Alive() is { } own ? ReachedBy(own) : []);
        var message = Client.LastRequest;
        // The match ends for all at once, so players whose result is late are not waited for.
        for (var began = Client.ServerTime; endPlayers.Count < Client.Room?.PlayerCount && Client.ServerTime - began <= SecondsForOthers;) yield return null;
        while (!IsTaken(message)) yield return null;
        waitOthers = false;
        Current<ICareerRewards>.It?.CountRewards();
        GuessOthers(ReachedBy);
        yield return Wait.Seconds(SecondsToResults);
        ShowResults();
    }
}
