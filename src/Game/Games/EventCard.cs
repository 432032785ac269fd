using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Lobby;

namespace Orvo.Game.Games;

/// <summary>The event's matches, each of which plays one of its mini games. Nobody is offered them before their rules are written.</summary>
internal sealed class EventCard() : ModeCard(GameType.Event)
{
    private static EventActivitiesConfig Config => EventActivitiesConfig.Instance;

    public override bool IsOffered => IsPlayed && Config.eventModeAvailable && Passes.Now.RunningEvent is not null;
    public override bool TellsWay => true;
    public override bool CountsAsRace => false;
    public override float SecondsOfLoading => Config.minLoadingTime;

    public override PlaceAwards AwardsIn(OrvoSettings settings) =>
        new(settings.awardsForRaceEventMode, settings.awardsCPForRaceEventMode, settings.awardsEPForRaceEventMode, settings.awardsSPForRaceEventMode);

    public override int QuickSeats(int online) => ModePlaces.PlayersOf(Type).Most;
    public override string GameOn(Maps map) => MiniGameChoice.GetRandomMiniGame(map);
    public override string PlaceOf(Maps map, int route) => Say(nameof(GameType.Event));
    public override void Report(string from) => PlayfabController.ReportAppMetricaEvent("Event", "PlayPressed", from);
    public override RoomModel? Choose(RoomSearch wish, IEnumerable<RoomModel> open) => RoomSearch.Fullest(open.Where(wish.FitsClass));
}
