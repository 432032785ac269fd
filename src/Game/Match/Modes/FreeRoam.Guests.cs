using Orvo.Game.Account.Api;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Modes;

// A player who joins is told which cars stand for show. In a room of the club he has to be a member.
public sealed partial class FreeRoam
{
    private const float SecondsToArrive = 2;
    private const float SecondsBeforeCheck = 20;

    /// <summary>The room was for club members when the player came. A master who makes it so later can't throw anybody out.</summary>
    public bool IsOfClub { get; private set; }

    /// <summary>Whose cars stand for show, and what their cards say.</summary>
    public Dictionary<RoomPlayer, string> CongregationList { get; } = [];

    public override void OnPlayerLeftRoom(RoomPlayer player)
    {
        base.OnPlayerLeftRoom(player);
        Unpark(player);
    }

    public void Park(RoomPlayer owner, string card)
    {
        if (CongregationList.TryAdd(owner, card)) UIObject.instance?.congregationMode?.UpdateParked(CongregationList.Keys);
    }

    public void Unpark(RoomPlayer owner)
    {
        if (!CongregationList.Remove(owner) || UIObject.instance?.congregationMode is not { } meet) return;
        meet.UpdateParked(CongregationList.Keys);
        if (meet.CurrentlyDisplayed(owner)) meet.ClosePlayerView(needSound: false);
    }

    private IEnumerator CongregationSync(RoomPlayer player)
    {
        yield return Wait.Seconds(SecondsToArrive);
        foreach (var car in listOfCars)
            if (car is { IsDestroyed: false, Owner: { } owner } && CongregationList.TryGetValue(owner, out var card))
                car.View.Call(player, LerpCar.EnableCongregation, card);
    }

    private IEnumerator CheckPlayerStatus(RoomPlayer player)
    {
        yield return Wait.Seconds(SecondsBeforeCheck);
        if (!IsMaster || !IsOfClub) yield break;
        var asked = ServerApi.ClubMembership.CheckPlayerStatus(player.UserId);
        yield return Wait.For(asked);
        // A server that does not answer has not said no.
        if (asked.Result.Declined) localPlayerCar.Alive()?.View.Call(player, "Disconnect");
    }
}
