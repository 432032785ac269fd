using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Lobby;

namespace Orvo.Game.Games;

/// <summary>The card of the event's matches, each of which plays one mini game. What differs from game to game is told by the game's rules.</summary>
internal sealed class EventCard() : ModeCard<EventMode>(GameType.Event)
{
    private static EventActivitiesConfig Config => EventActivitiesConfig.Instance;
    private static BaseMiniGame? Running => (GameManager.Instance?.currentGameMode as EventMode)?.Game;

    public override string Sign => Icon.Gamepad;
    public override bool IsOffered => Config.eventModeAvailable && Passes.Now.RunningEvent is not null;
    public override bool CountsAsRace => false;
    // Some of the event's mini games are races, in which places follow from how far each car is.
    public override bool TellsWay => true;
    public override float SecondsOfLoading => Config.minLoadingTime;
    public override EndTexts EndTexts => Running?.EndTexts ?? base.EndTexts;

    public override string Cup(PropertyTable room, Medal medal) => Running is { } game ? Say($"{game.TrophyKey}_{medal}") : "";

    public override PlaceAwards AwardsIn(OrvoSettings settings) =>
        new(settings.awardsForRaceEventMode, settings.awardsCPForRaceEventMode, settings.awardsEPForRaceEventMode, settings.awardsSPForRaceEventMode);

    public override PlaceAwards MedalsIn(OrvoSettings settings) => base.MedalsIn(settings) with
    {
        CasePoints = [settings.goldMedalAwardEventMode, settings.silverMedalAwardEventMode, settings.bronzeMedalAwardEventMode],
        PassPoints = [settings.goldMedalEPRewardEventMode, settings.silverMedalEPRewardEventMode, settings.bronzeMedalEPRewardEventMode],
    };

    public override int QuickSeats(int online) => ModePlaces.PlayersOf(Type).Most;

    // Places are given to both sides in turn, so that a room that is half full has two teams, too.
    public override IEnumerable<int> DealPlaces(int seats) => Enumerable.Range(0, seats).GroupBy(place => BaseMiniGame.GetTeamByStartPlace(place, seats))
        .SelectMany(static side => side.Select(static (place, turn) => (place, turn))).OrderBy(static dealt => dealt.turn).Select(static dealt => dealt.place);

    public override string GameOn(Maps map) => PlayOptions.Game.Value ?? MiniGameChoice.GetRandomMiniGame(map);
    public override string NameOf(string? game) => IsKnown(game) ? Say(game + "_name") : base.NameOf(game);
    public override string GamesOf(Maps map) => string.Join(", ", MiniGameChoice.OpenOn(map).Select(NameOf));
    public override string About(PropertyTable? room) =>
        room?.Get<string>(RoomPropsKey.MINI_GAME_KEY) is { } game && IsKnown(game) ? Say(game + "_help") : base.About(room);
    public override void Report(string from) => PlayfabController.ReportAppMetricaEvent("Event", "PlayPressed", from);

    private static bool IsKnown(string? game) => game is not null && Config.miniGames.Values.Any(games => games.ContainsKey(game));

    public override RoomModel? Choose(RoomSearch wish, IEnumerable<RoomModel> open) => RoomSearch.Fullest(open.Where(wish.FitsClass));
}
