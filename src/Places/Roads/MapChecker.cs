/*
 * Runs a map that stands in the scene through a row of separate checks and gathers what they find
 * as sentences; an empty result means that none of them objected. Check spreads the checks'
 * iterators into one list, so they have all run when it returns, whereas CheckSettings is lazy and
 * does its work only while somebody enumerates it. The checks compare the MatchMap and the scene's
 * components with the shared settings and with the design that MapWorkshop holds under the map's
 * name. Several cast rays through PhysicsWorld, so the map's colliders have to stand before Check
 * is called. Most checks carry on after a fault, so one run can name many.
 */
using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Lands;
using Orvo.Workshop.Mapmaking.Props;
using Orvo.Workshop.Mapmaking.Roads;

namespace Orvo.Places.Roads;

/// <summary>Looks at a map that stands in a scene and names everything that a match would miss. Only tests and samples ask it.</summary>
public static partial class MapChecker
{
    /// <summary>
    /// One value of GameType is not counted as a kind of match. The counted ones have to be
    /// numbered from 0 without gaps, because the checks below turn a position in a list into a
    /// GameType by a cast.
    /// </summary>
    private static readonly int KindsOfMatches = Enum.GetValues<GameType>().Length - 1;

    // What a match counts on: places for all cars at the start, and lines fine enough to follow.
    private const int MostPlayers = 10, ArenaPlaces = 11, GridPlaces = 6, TrainingGrid = 5, BorderPoints = 50, BotPoints = 10;
    // Metres: between two cars at least, from a place of the grid to its line at most, from the finish to the end of the borders, and off the ground.
    private const float CarLength = 4.5f, LongestGrid = 41, FinishReach = 12, MostOffGround = 0.5f;
    /// <summary>
    /// Metres between neighbouring points, along the middle of the borders and along a bot's line.
    /// The limits themselves are allowed: a step of exactly 9 m between border points passes, 9.1 m
    /// is reported.
    /// </summary>
    private const float ShortestBorderStep = 0.5f, LongestBorderStep = 9, ShortestBotStep = 25, LongestBotStep = 55;

    /// <summary>Metres before their last point at which bots turn back to the first one.</summary>
    private const float BotTurn = 20;

    /// <summary>Metres a second that have to fit into the borders, because speeds are packed in the same range as places.</summary>
    private const float FastestDrive = 120, FastestFall = 60;

    /// <summary>
    /// The name has to be that of the map in the scene: settings and design are looked up by it,
    /// while rays hit whatever stands there. A check that throws takes the findings of the others
    /// with it, as nothing is returned before the list is complete.
    /// </summary>
    public static IEnumerable<string> Check(MatchMap map, Maps name)
    {
        // This is null for a map without an entry, which is no fault by itself: Routes then
        // expects the map to have no routes.
        var races = OrvoSettings.Instance.MapsSettingsForRaceAndDrift.Find(entry => entry.map == name);
        return [.. Borders(), .. Manager(map), .. Arena(map), .. Routes(map, races), .. Pickups(map, name), .. Bots(map), .. Training(map, name), .. Cameras(),
            .. Grounds(), .. GroundSurvey.Survey(map.Ground, map.IsLost), .. Floating(name), .. Hanging(name), .. DeadEnds(name),
            .. Views(name), .. Shapeless(name), .. World(map, name)];
    }

    /// <summary>Finds faults in the settings that all maps share.</summary>
    public static IEnumerable<string> CheckSettings()
    {
        var settings = OrvoSettings.Instance;
        var types = settings.gameTypeSettings;
        // Each entry has to stand at the index that equals its own GameType. Swapping two entries
        // is reported, and so is a missing one, even if the rest are in order.
        if (types.Count < KindsOfMatches || types.Select((entry, i) => entry.gameType == (GameType)i).Contains(false))
            yield return "the kinds of matches are not in their order";
        // Needs 1 <= min <= max <= MostPlayers: 2 to 8 players pass, 4 to 12 do not, because the
        // limit is 10.
        foreach (var entry in types)
            if (entry.minPlayersCount < 1 || entry.maxPlayersCount < entry.minPlayersCount || entry.maxPlayersCount > MostPlayers)
                yield return $"{entry.gameType} is for {entry.minPlayersCount} to {entry.maxPlayersCount} players";
        // A kind without a list of maps counts as offering none, and a map that several kinds
        // offer is looked up and reported once.
        foreach (var map in types.SelectMany(entry => entry.maps ?? []).Distinct())
            if (!Scenes.Exists(map.ToString())) yield return $"{map} is offered, but there is no such scene";
        if (settings.configuringBots.Count is < 4 or > 6) yield return $"{settings.configuringBots.Count} cars drive the training race";
        if (settings.boosterLifetimes.Count == 0 || settings.gameTypeUnlockLevels.Length < KindsOfMatches || settings.ConnectiogRegions.Count == 0)
            yield return "pickups, levels or regions are missing";
        // Less time and more points earn the better medal, so the two comparisons run in opposite
        // directions: times of 60, 70 and 80 go with points of 3000, 2000 and 1000. Equal
        // neighbours are a fault too. The sentence names no route and comes once for each faulty
        // one.
        foreach (var path in settings.MapsSettingsForRaceAndDrift.SelectMany(map => map.pathConfigDatas))
            if (!(path.awardCoef > 0 && path.endTimerValue > 0 && path.goldMedalTime < path.silverMedalTime && path.silverMedalTime < path.bronzeMedalTime
                && path.goldMedalPoints > path.silverMedalPoints && path.silverMedalPoints > path.bronzeMedalPoints))
                yield return "the medals of a route are not in their order";
    }

    private static IEnumerable<string> Borders()
    {
        // The pattern fits exactly one element, so a second box is as much a fault as none, and
        // the size is not checked in either case.
        if (Scenes.All<SettingMapBorders>() is not [var borders])
        {
            yield return "there is not one box of borders";
            yield break;
        }
        var (low, high) = (borders.bounds.Min, borders.bounds.Max);
        // A speed can point either way along an axis, so the box has to reach far enough on both
        // sides of zero; its width alone is not enough. From -150 to 150 along X passes, while 0
        // to 300 is just as wide but has no room for -120.
        if (low.X > -FastestDrive || low.Z > -FastestDrive || high.X < FastestDrive || high.Z < FastestDrive || low.Y > -FastestFall || high.Y < FastestFall)
            yield return $"speeds do not fit into the borders {borders.bounds}";
    }

    private static IEnumerable<string> Manager(MatchMap map)
    {
        if (map.gameModesData.Length != KindsOfMatches) yield return $"{map.gameModesData.Length} kinds of matches have their data, not {KindsOfMatches}";
        // The index of an entry is its kind of match. A wrong number of entries does not stop this
        // loop, which goes through as many as there are.
        foreach (var (data, type) in map.gameModesData.Select((data, i) => (data, (GameType)i)))
            if (data.endTimerValue <= 0) yield return $"{type} lasts no time";
    }

    private static IEnumerable<string> Arena(MatchMap map)
    {
        var places = map.RespawnPositionArena.Select(place => place.Transform).ToList();
        if (places.Count < ArenaPlaces) yield return $"only {places.Count} cars have a place in the arena";
        foreach (var problem in Places("arena", places)) yield return problem;
    }

    /// <summary>Cars must not stand in each other, in a wall or in the air.</summary>
    private static IEnumerable<string> Places(string group, IReadOnlyList<Transform> places)
    {
        for (var i = 0; i < places.Count; i++)
        {
            // Looks only at earlier places, so each pair is compared once and is named with the
            // lower number first. Distances are taken between the places themselves, whichever way
            // the cars face.
            for (var j = 0; j < i; j++)
                if (Vector3.Distance(places[i].Position, places[j].Position) < CarLength) yield return $"{group}: places {j} and {i} overlap";
            // A positive number in the second sentence means that the place floats, a negative one
            // that it is sunk: a place at height 10 over ground at 10.8 is "-0.8 m off the
            // ground".
            if (GroundAt(places[i].Position) is not { } ground) yield return $"{group}: place {i} has no ground";
            else if (MathF.Abs(ground - places[i].Position.Y) > MostOffGround)
                yield return $"{group}: place {i} is {places[i].Position.Y - ground:0.0} m off the ground";
        }
    }

    /// <summary>The height of the ground near a place, whatever cars stand there.</summary>
    private static float? GroundAt(Vector3 place)
    {
        // Starts 2 m higher, so that the ground is also found when the place lies somewhat below
        // it.
        var from = place + Vector3.UnitY * 2;
        // The first ray reaches 3 m below the place. Each thing with a body that is hit moves the
        // start down, and the search ends once the start is 3 m below the place.
        while (from.Y > place.Y - 3 && PhysicsWorld.Ray(from, -Vector3.UnitY, 5, out var hit))
        {
            if (hit.Body is null) return hit.Point.Y;
            // Goes on 5 cm below the hit, so that the next ray does not start on the same surface
            // and the loop gets ahead even through several things with bodies.
            from = hit.Point - Vector3.UnitY * 0.05f;
        }
        return null;
    }

    private static IEnumerable<string> Routes(MatchMap map, MapSettingsForRaceAndDrift? races)
    {
        // Routes are matched with their settings by index, so a different count means that laps
        // and medals may belong to other routes.
        if (map.pathConfigs.Count != (races?.pathConfigDatas.Count ?? 0))
            yield return $"{map.pathConfigs.Count} routes, but the settings know {races?.pathConfigDatas.Count ?? 0}";
        for (var i = 0; i < map.pathConfigs.Count; i++)
        {
            var route = map.pathConfigs[i];
            var (left, right) = (route.leftBorderSpline, route.rightBorderSpline);
            if (left.Count != right.Count || left.Count < BorderPoints) yield return $"route {i}: its borders have {left.Count} and {right.Count} points";
            if (races is not null && i < races.pathConfigDatas.Count && races.pathConfigDatas[i].lapCount != route.lapCount)
                yield return $"route {i}: {route.lapCount} laps, but the settings say {races.pathConfigDatas[i].lapCount}";
            var grid = route.spawnPointsParent.Children;
            if (grid.Count < GridPlaces || grid.Any(place => place.Children.Count > 0))
                yield return $"route {i}: the grid has {grid.Count} places, or they hold others";
            foreach (var problem in Places($"grid of route {i}", grid)) yield return problem;
            // Points of the left and right border belong together by index; halfway between the
            // first two lies the middle of the starting line.
            var start = (left[0] + right[0]) / 2;
            foreach (var place in grid)
            {
                var away = Vector3.Distance(place.Position, start);
                // The product is negative when the line lies behind a car that stands at this
                // place. Facing the line from 30 m away gives about 30 and passes; the same place
                // turned round gives about -30 and is reported, although it is near enough.
                if (away > LongestGrid || Vector3.Dot(start - place.Position, place.Forward) < 0)
                    yield return $"route {i}: a place of the grid lies {away:0} m from the line, or behind it";
            }
            var end = (left[left.Count - 1] + right[right.Count - 1]) / 2;
            if (Vector3.Distance(route.finishPoint.Position, end) > FinishReach)
                yield return $"route {i}: the finish lies {Vector3.Distance(route.finishPoint.Position, end):0} m from the end of the borders";
            for (var j = 1; j < left.Count; j++)
            {
                // The points have to lie evenly, because whoever follows the borders looks at ten of them at a time.
                var step = Vector3.Distance((left[j] + right[j]) / 2, (left[j - 1] + right[j - 1]) / 2);
                // Ten points have nine steps between them, so these limits keep the stretch that
                // is looked at between 4.5 m and 81 m.
                if (step is > LongestBorderStep or < ShortestBorderStep)
                    yield return $"route {i}: point {j} of the borders lies {step:0.0} m behind the one before";
            }
        }
    }

    private static IEnumerable<string> Pickups(MatchMap map, Maps name)
    {
        foreach (var (data, type) in map.gameModesData.Select((data, i) => (data, (GameType)i)))
        {
            // Without this parent there is nothing to count, so the remaining checks are skipped
            // for this kind of match, those for its other places included.
            if (data.boostersParent is not { } parent)
            {
                yield return $"{type}: pickups have no places";
                continue;
            }
            if (parent.Children.Count is 0 or >= GameMode.FirstDriftPoint) yield return $"{type}: {parent.Children.Count} slots for pickups";
            if (parent.Children.Any(slot => slot.Children.Count > 0)) yield return $"{type}: a slot for pickups holds others, which shifts their numbers";
            // Keeps a null for each slot without a BoosterChance, because the checks below need to
            // tell none, some and all apart.
            var chances = parent.Children.Select(slot => slot.Object.Get<BoosterChance>()).ToList();
            if (chances.Any(chance => chance is null) && chances.Any(chance => chance is not null))
                yield return $"{type}: some slots are drawn by chance and others are not, which shifts their numbers";
            // The margin takes up rounding when fractions are added as floats. A sum below 1 is
            // allowed, and a slot without chances gives null, which is not greater than anything
            // and so passes.
            if (chances.Any(chance => chance?.variations.Sum(variation => variation.weight) > 1.001f))
                yield return $"{type}: the chances of a slot add up to more than 1";
            // The bag is needed only where no slot brings its own chances.
            if (chances.All(chance => chance is null) && data.availableBoosters.Count == 0) yield return $"{type}: the bag of pickups is empty";
            // Drift points matter only to a kind that is driven on a route, scores drifts and has
            // a route on this very map; for others their absence is no fault.
            if (GameManager.Modes[type] is { OnRoute: true, ScoresDrifts: true } card && card.RoutesOf(name).Count > 0)
            {
                var spots = data.driftBoostersParent?.Children.Select(spot => spot.Object.Get<BoosterChance>()).ToList() ?? [];
                // Only the first variation of a spot counts. A spot without a BoosterChance gives
                // null, which is neither kind of drift point and is therefore reported as
                // something else.
                if (spots.Count == 0
                    || spots.Any(spot => spot?.variations[0].booster is not (Booster.BoosterType.DriftPoint or Booster.BoosterType.DriftPointV2)))
                    yield return $"{type}: drift points have no places, or something else lies there";
            }
            if (data.crownSpawnsParent is null || data.bombardmentSpawnsParent is null || data.gearsSpawnPoint is null)
                yield return $"{type}: its places are missing";
        }
    }

    private static IEnumerable<string> Bots(MatchMap map)
    {
        if (map.pathConfigs.Count == 0) yield break;
        // The lines are taken from the first kind of match alone; those of other kinds are not
        // looked at here.
        var paths = map.gameModesData[0].aiPaths;
        if (paths.Count == 0) yield return "bots have no lines";
        for (var i = 0; i < paths.Count; i++)
        {
            // The id has to equal the index in the list, so reordering the lines means renumbering
            // them.
            if (paths[i].pathTypeId != i) yield return $"line {i} of the bots is called {paths[i].pathTypeId}";
            var places = paths[i].waypointsContainer?.waypoints ?? [];
            if (places.Count < BotPoints) yield return $"line {i} of the bots has {places.Count} points";
            for (var j = 1; j < places.Count; j++)
                if (Vector3.Distance(places[j].Position, places[j - 1].Position) is < ShortestBotStep or > LongestBotStep)
                    yield return $"line {i} of the bots: {Vector3.Distance(places[j].Position, places[j - 1].Position):0} m to point {j}";
            // Gathers the points off the drivable surface into one sentence for the line, with the
            // first of them as an example.
            if (places.Where(place => !map.Surface.IsOn(place.Position)).ToArray() is { Length: > 0 } lost)
                yield return $"line {i} of the bots: {lost.Length} points lie where nobody can drive, one at {lost[0].Position}";
        }
        // On an open race the last point has to lie at least BotTurn beyond the finish, measured
        // along the finish's forward direction. With 15 m on a straight line, bots would turn back
        // 5 m before the finish; with 25 m they turn 5 m after it. A looped race leads them over
        // the line again, so it is left out.
        if (map.training is { } training && RaceOf(map, training) is { isLooped: false } race)
            for (var i = 0; i < paths.Count; i++)
                if (Vector3.Dot(paths[i].waypointsContainer!.waypoints[^1].Position - race.finishPoint.Position, race.finishPoint.Forward) < BotTurn)
                    yield return $"line {i} of the bots ends before they have crossed the finish";
        if (Scenes.All<Tarvo_AIBrakeZone>().Any(zone => zone.targetSpeed <= 0)) yield return "a brake zone stops cars for good";
    }

    private static IEnumerable<string> Training(MatchMap map, Maps name)
    {
        // Only the map that the settings name for the training has to have its places.
        if (name != OrvoSettings.Instance.trainingMaps) yield break;
        if (map.training is not { } training)
        {
            yield return "the training race has no places";
            yield break;
        }
        if (training.botRaceSpawnPoints.Count < TrainingGrid || training.botStartSpawnPoints.Count < TrainingGrid || training.botTriggers.Count == 0)
            yield return "the training race has too few places or triggers";
        var start = map.pathConfigs.ElementAtOrDefault(OrvoSettings.Instance.pathConfig);
        var race = RaceOf(map, training);
        // If the first route leads on to another, that one has to be the race, otherwise the first
        // route itself: with route 0 leading to 2, the player's place in the race must belong to
        // the grid of route 2. An index outside the list gives null, which differs from any race
        // that was found.
        if ((start is { hasNextPath: true } ? map.pathConfigs[start.nextPathIndex] : start) != race)
            yield return "the free drive of the training does not lead to its race";
        // Places in the race follow the points passed, which start anew with each lap.
        if (race is { isLooped: true, lapCount: > 1 }) yield return "the training race has laps";
        // The player comes first, so the sentences call his place 0 and those of the bots 1 and
        // up. The race's own grid is checked in Routes.
        foreach (var problem in Places("training", [training.startPlayerSpawnPoint, .. training.botStartSpawnPoints])) yield return problem;
    }

    /// <summary>
    /// The training does not name its route. It is recognised by its grid, which has to be the
    /// direct parent of the player's place in the race; null means that no route has that grid.
    /// </summary>
    private static PathConfig? RaceOf(MatchMap map, TrainingPlaces training) =>
        map.pathConfigs.Find(route => route.spawnPointsParent == training.racePlayerSpawnPoint.Parent);

    private static IEnumerable<string> Cameras()
    {
        if (StartCam.Instance is not { } views) yield return "there is no driving camera";
        else if (views.Missing.Any()) yield return $"shots are missing: {string.Join(", ", views.Missing)}";
    }

    private static IEnumerable<string> Grounds()
    {
        var names = Scenes.All<MeshCollider>().Where(ground => ground.Object.Name.StartsWith("Solid")).Select(ground => ground.Surface?.Name ?? "none")
            .Distinct().ToList();
        // Two things have to hold: some mesh whose name starts with "Solid" is of asphalt, and
        // asphalt has index 0 among the ground materials.
        if (!names.Contains("Asphalt") || Tarvo_GroundMaterials.Instance.IndexOf(Surface.Named("Asphalt")) != 0)
            yield return "drifts count nowhere: no road is of the first kind of ground";
    }

    /// <summary>Finds things with a corner that has no finite place. Such a mesh is never drawn, nor is anything that was joined with it.</summary>
    private static IEnumerable<string> Shapeless(Maps name) =>
        MapWorkshop.Get(name.ToString()).Props.Select(static stand => (stand.Kind, stand.Variant)).Distinct().Where(static thing =>
        {
            // The pairs of kind and variant are distinct by now, so a mesh is gone through once,
            // however often the thing stands on the map. The squared length is not finite as soon
            // as one coordinate is not, which spares testing the three.
            var prop = PropShop.Find(thing.Kind)[thing.Variant];
            return prop.Near.Concat(prop.Far).Any(static part => part.Mesh.Positions.Any(static corner => !float.IsFinite(corner.LengthSquared())));
        }).Select(static thing => $"a {thing.Kind} has a corner that is nowhere");

    /// <summary>Finds views of the map from below the ground.</summary>
    private static IEnumerable<string> Views(Maps name)
    {
        var design = MapWorkshop.Design(name.ToString());
        // Up in the sky there is nothing below.
        if (design.Land.Kind == Skyland.Kind) yield break;
        var views = design.Views;
        // A view counts as above the ground if a ray straight down meets anything within 500 m.
        // The shift of a centimetre or two keeps the ray off edges and corners at round
        // coordinates.
        for (var i = 0; i < views.Length; i++)
            if (!PhysicsWorld.Ray(new Vector3(views[i][0] + 0.013f, views[i][1], views[i][2] + 0.017f), -Vector3.UnitY, 500, out _))
                yield return $"view {i} is from below the ground";
    }

    /// <summary>Finds walls under which a car could get its nose, as it would never get it out again.</summary>
    private static IEnumerable<string> Hanging(Maps name)
    {
        foreach (var group in MapWorkshop.Get(name.ToString()).Boxes.Where(Hangs).GroupBy(box => box.Surface))
            yield return $"{group.Count()} walls of {group.Key} hang above the ground, one at {group.First().Center:0}";

        // Whether there is room under the middle of one of its sides, but less than a gate has.
        static bool Hangs(MapBox box)
        {
            const float Above = 2.7f, Gate = 1.2f;
            for (var side = 0; side < 4; side++)
            {
                // The point lies 0.25 m outside the middle of a side and 2.7 m above the lower
                // edge of the box, whatever its height. For a box 3 m high that is 1.2 m above its
                // centre. It is worked out for an unturned box and turned with it afterwards.
                var beside = Vector3.Transform(Vector3.UnitZ, Maths.FromAngles(0, side * 90, 0)) * (box.Size / 2 + new Vector3(0.25f))
                    - Vector3.UnitY * (box.Size.Y / 2 - Above);
                // The gap under the wall is the distance less Above: a hit at 3.2 m means 0.5 m of
                // room, which is reported. Up to 0.15 m is tolerated, and with more than 1.2 m the
                // ray finds nothing, so the opening passes as a gate.
                if (PhysicsWorld.Ray(box.Center + Vector3.Transform(beside, Maths.FromAngles(0, box.Turn, 0)), -Vector3.UnitY, Above + Gate, out var hit)
                    && hit.Distance > Above + 0.15f) return true;
            }
            return false;
        }
    }

    /// <summary>Finds roads that end just before another one, which they were meant to join.</summary>
    private static IEnumerable<string> DeadEnds(Maps name)
    {
        const float Near = 25;
        var net = new RoadNet(MapWorkshop.Design(name.ToString()).Roads);
        // A ring has no ends. Ends are compared with the spots of other roads only, since sections
        // of the same road may well lie close together.
        foreach (var section in net.Sections.Where(section => !section.IsRing))
            foreach (var end in FreeEnds(section))
                if (net.Sections.Find(other => other.Road != section.Road && other.Spots.Any(spot => Vector3.Distance(spot.Place, end) < Near)) is { } missed)
                    yield return $"{section.Road.Design.Name} ends at {end:0}, just before {missed.Road.Design.Name}";

        static IEnumerable<Vector3> FreeEnds(RoadSection section)
        {
            if (section.StartsFree) yield return section.Spots[0].Place;
            if (section.EndsFree) yield return section.Spots[^1].Place;
        }
    }

    /// <summary>Finds things that float above the ground, or are sunk in it.</summary>
    private static IEnumerable<string> Floating(Maps name)
    {
        foreach (var group in MapWorkshop.Get(name.ToString()).Props.Where(IsLoose).GroupBy(prop => prop.Kind))
            yield return $"{group.Count()} x {group.Key} float or are sunk, one at {group.First().Place:0}";

        static bool IsLoose(PropStand stand)
        {
            var prop = stand.Prop;
            if (prop.Flies) return false;
            // Looks for the ground beside the thing's own trunk, where it has one. On a slope its foot reaches into the ground on the upper side.
            var aside = prop.Solid is { } solid ? solid.X / 2 * stand.Size + 0.12f : 0.013f;
            // The start rises with the distance from the trunk, because ground on the upper side
            // of a slope may be higher there. A trunk 1 m wide at size 1 gives 0.62 m aside and a
            // start about 1.76 m above the foot.
            var beside = stand.Place + Vector3.Transform(new Vector3(aside, 1.2f + aside * 0.9f, 0.017f), Maths.FromAngles(0, stand.Turn, 0));
            if (!PhysicsWorld.Ray(beside, -Vector3.UnitY, 8 + aside, out var hit)) return true;
            // This is the next thing of a row, which may touch it.
            if (hit.Collider is BoxCollider && hit.Collider.Surface?.Name == prop.Surface) return false;
            // Positive when the thing floats, negative when it is sunk. Both limits grow by 0.65 m
            // for each metre sideways, to allow for slopes: 0.62 m aside permits a gap of about
            // 0.52 m, while a thing without a trunk may float by about 0.13 m only.
            var gap = stand.Place.Y - hit.Point.Y;
            // Grass and pebbles may lie under a board.
            return gap > 0.12f + aside * 0.65f
                || (gap < -0.3f - (prop.Radius * stand.Size + aside) * 0.65f && (prop.Solid is not null || hit.Collider is not BoxCollider));
        }
    }
}
