using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

/// <summary>
/// Describes a kind of match: all that the rest of the game asks about it. The card stands beside the rules of its kind, and
/// <see cref="GameManager.Modes"/> finds it wherever that is. What it does not override here is as for most kinds.
/// </summary>
public partial class ModeCard(GameType type)
{
    public GameType Type { get; } = type;

    /// <summary>This version of the game has rules for it.</summary>
    public virtual bool IsPlayed => false;

    /// <summary>Its letter in the font of icons.</summary>
    public virtual string Sign => Icon.Road;

    /// <summary>The match has neither start nor end: players come and go, and keep at once what they earn.</summary>
    public virtual bool IsEndless => false;

    /// <summary>It is played on the season's variants of its maps.</summary>
    public virtual bool FollowsSeasons => false;

    /// <summary>Nobody drives a car of his own.</summary>
    public virtual bool LendsCars => false;

    /// <summary>It is driven along the map's routes: from their grids, between their barriers, for the pickups beside them.</summary>
    public virtual bool OnRoute => false;

    /// <summary>The way is shown, and a car that leaves it is brought back.</summary>
    public virtual bool LeadsWay => false;

    /// <summary>Every car sends how far it is along its way.</summary>
    public virtual bool TellsWay => LeadsWay;

    /// <summary>Drifts are scored.</summary>
    public virtual bool ScoresDrifts => false;

    /// <summary>The player may switch traction control while he drives.</summary>
    public virtual bool SwitchesTraction => true;

    /// <summary>It counts among the player's races.</summary>
    public virtual bool CountsAsRace => true;

    /// <summary>The feat for which a second in the air counts, too; null for none.</summary>
    public virtual Feat? AirSecond => null;

    /// <summary>
    /// Begins the keys of two hints for newcomers. With "Bomb" they are "BombTrue", for a player who gets the bomb, and "BombFalse", when another one
    /// gets it.
    /// </summary>
    public virtual string Hint => "";

    /// <summary>The player has to watch something high up ahead, so messages are shown lower than usual.</summary>
    public virtual bool WatchesAhead => false;

    /// <summary>A reminder for newcomers, once a match: the key under which the reminders are counted, and the key of the text.</summary>
    public virtual (string Counter, string Text)? Reminder => null;

    /// <summary>
    /// What lies in the bag from which pickups are drawn where there is no route: all of this three times, so a kind that stands here twice comes
    /// twice as often.
    /// </summary>
    public virtual Booster.BoosterType[] Pickups =>
    [
        Booster.BoosterType.Nitro, Booster.BoosterType.Nitro50, Booster.BoosterType.SlowdownRandom, Booster.BoosterType.Untouchable,
        Booster.BoosterType.AntiOverheat, Booster.BoosterType.NitroCooldown,
    ];

    /// <summary>How likely a pickup lies on its place beside a route, 0 to 1.</summary>
    public virtual float PickupChance => 0.8f;

    /// <summary>Puts the rules onto the object of the game manager.</summary>
    public virtual GameMode Begin(SceneObject game) => throw new InvalidOperationException($"No mode set by {Type}");

    /// <summary>Where a car starts: on the grid of the room's route, or in the arena.</summary>
    /// <param name="place">The number that the room's master has given the player.</param>
    public virtual Transform StartPlace(MatchMap map, int place) => OnRoute
        ? At(At(map.pathConfigs, RoomClient.Current.Room!.Properties.Get<int>(RoomPropsKey.PATH_KEY)).spawnPointsParent.Children, place)
        : At(map.RespawnPositionArena, place).Transform;

    private static T At<T>(IReadOnlyList<T> places, int place) => places[Math.Clamp(place, 0, places.Count - 1)];
}

/// <summary>The card of a kind of match whose rules are <typeparamref name="T"/>.</summary>
public class ModeCard<T>(GameType type) : ModeCard(type) where T : GameMode, new()
{
    public override bool IsPlayed => true;
    public override GameMode Begin(SceneObject game) => game.Add<T>();
}
