using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Routes;

namespace Orvo.Workshop.Mapmaking.Matches;

/// <summary>Puts into a scene what matches look for: routes, start places, slots for pickups, lines for bots.</summary>
internal static class MatchSetter
{
    public static MatchMap Set(MatchPlan plan, float reach, ShadeGrid heights)
    {
        var manager = new SceneObject("GameManager");
        var map = manager.Add<MatchMap>();
        // Speeds are sent within the same bounds as places, so 120 m/s must fit on every axis.
        var (low, high) = (Math.Min(-120, heights.Tops.Min() - 40), Math.Max(160, heights.Tops.Max() + 80));
        new SceneObject("Borders").Add<SettingMapBorders>(borders =>
            borders.bounds = new Bounds(new Vector3(-reach - 200, low, -reach - 200), new Vector3(reach + 200, high, reach + 200)));
        new SceneObject("Lamps").Add<RealtimeLightsFlag>();
        map.Ground = plan.Ground ?? new Bounds(new Vector3(-reach, low, -reach), new Vector3(reach, high, reach));

        map.RespawnPositionArena = [.. plan.Arena.Select((stand, i) => Place("Arena " + i, stand, Group("Arena places", manager)).Object)];
        foreach (var route in plan.Routes) map.pathConfigs.Add(Route(route, map.pathConfigs.Count, manager));
        var places = Places(plan, map, manager);
        var barriers = plan.Routes.Select((route, i) => Barriers(route, i, manager)).ToList();
        map.gameModesData = [.. Enum.GetValues<GameType>().Where(static type => type != GameType.Unknown)
            .Select(type => Mode(GameManager.Modes[type], plan, places, barriers, manager))];
        if (plan.LightStop is { } stop) LightStop.Make(stop, manager);
        if (plan.Routes.Length > 0) map.training = Training(plan, map, manager);
        return map;
    }

    /// <summary>The places that all kinds of match share; each kind uses what it needs.</summary>
    private static GameModeData Places(MatchPlan plan, MatchMap map, SceneObject manager)
    {
        var group = new SceneObject("Places", manager);
        var data = new GameModeData
        {
            driftBoostersParent = new SceneObject("Drift points", group).Transform,
            crownSpawnsParent = Points("Crowns", plan.Crowns),
            bombardmentSpawnsParent = Points("Bombardments", plan.Bombs),
            gearsSpawnPoint = Point("Gears", plan.Gears, group),
            aiPaths = plan.Routes.Length > 0 ? Lines(TrainingOf(plan).Race, group) : [],
        };
        foreach (var pickup in plan.Routes.SelectMany(route => route.DriftPoints)) PickupSlot(data.driftBoostersParent.Object, pickup, 1);
        if (plan.Doll is { } place)
        {
            var doll = DollMaker.Make(place, manager);
            DollMaker.Light(doll, plan.Routes[0], manager);
            (data.observer, data.finish) = (doll.Transform, map.pathConfigs[0].finishPoint);
        }
        return data;

        Transform Points(string name, Vector3[] places)
        {
            var parent = new SceneObject(name, group);
            foreach (var place in places) Point("Place", place, parent);
            return parent.Transform;
        }
    }

    /// <summary>The shared places, with the pickups of one kind of match.</summary>
    private static GameModeData Mode(ModeCard card, MatchPlan plan, GameModeData places, List<SceneObject> barriers, SceneObject manager)
    {
        var pickups = new SceneObject("Pickups of " + card.Type, manager);
        var data = places with { boostersParent = pickups.Transform };
        if (!card.OnRoute || plan.Routes.Length == 0)
        {
            foreach (var place in plan.Pickups) Point("Slot", place, pickups);
            // Pickups are drawn from a bag, in which all that the card lists lies three times.
            return data with { availableBoosters = [.. Enumerable.Repeat(card.Pickups, 3).SelectMany(static kinds => kinds)] };
        }
        // The slots of drift points count from 100, so there is room for 99 others.
        foreach (var pickup in plan.Routes.SelectMany(route => route.Pickups).Take(99)) PickupSlot(pickups, pickup, card.PickupChance);
        return data with
        {
            // Each race shows its own barriers and hides the others', as one race may follow another.
            objectsToEnable = [.. barriers.Select((own, i) => new EnabledObjects { ConfigId = i, Objects = [own] })],
            objectsToDisable = [.. barriers.Select((own, i) => new EnabledObjects { ConfigId = i, Objects = [.. barriers.Where(other => other != own)] })],
        };
    }

    private static PathConfig Route(RoutePlan plan, int number, SceneObject manager)
    {
        var group = new SceneObject("Route " + number, manager);
        var grid = new SceneObject("Grid", group);
        for (var i = 0; i < plan.Grid.Length; i++) Place("Place " + i, plan.Grid[i], grid);
        foreach (var brake in plan.Brakes)
            Place("Brake zone", brake.Middle, group).Object.Add<BoxCollider>(zone =>
                (zone.IsTrigger, zone.Size, zone.Center) = (true, new Vector3(brake.Width, 7, brake.Length), new Vector3(0, 2, 0)))
                .Object.Add<Tarvo_AIBrakeZone>(zone => zone.targetSpeed = brake.Speed);
        var finish = Place("Finish", plan.Finish, group);
        finish.LocalScale = new Vector3(plan.FinishWidth / RouteGates.Road, 1, 1);
        return new PathConfig
        {
            isLooped = plan.IsLooped,
            lapCount = plan.Laps,
            hasNextPath = plan.Next is not null,
            nextPathIndex = plan.Next ?? 0,
            leftBorderSpline = new BorderSpline(plan.Left),
            rightBorderSpline = new BorderSpline(plan.Right),
            waypointSpline = new BorderSpline([.. plan.Left.Zip(plan.Right, static (left, right) => (left + right) / 2)]),
            spawnPointsParent = grid.Transform,
            finishPoint = finish,
        };
    }

    private static List<AIPath> Lines(RoutePlan route, SceneObject group) => [.. route.Lines.Select((line, i) =>
    {
        var parent = new SceneObject("Line " + i, group);
        // One bot follows the middle line, and two follow each of those beside it.
        return new AIPath
        {
            pathTypeId = i,
            botsCount = i == 0 ? 1 : 2,
            waypointsContainer = parent.Add<Tarvo_AIWaypointsContainer>(container => container.waypoints = [.. line.Select(place => Point("Waypoint", place, parent))]),
        };
    })];

    /// <summary>A free drive and the race that it leads to; without such a pair the race alone.</summary>
    private static (RoutePlan Drive, RoutePlan Race) TrainingOf(MatchPlan plan)
    {
        var drive = plan.Routes.FirstOrDefault(route => route.Next is not null) ?? plan.Routes[0];
        return (drive, drive.Next is { } next ? plan.Routes[next] : drive);
    }

    private static TrainingPlaces Training(MatchPlan plan, MatchMap map, SceneObject manager)
    {
        var (drive, race) = TrainingOf(plan);
        var group = new SceneObject("Training", manager);
        var grid = map.pathConfigs[Array.IndexOf(plan.Routes, race)].spawnPointsParent.Children;
        return new TrainingPlaces
        {
            racePlayerSpawnPoint = grid[^1],
            botRaceSpawnPoints = [.. grid.Take(grid.Count - 1)],
            startPlayerSpawnPoint = Place("Player", drive.Grid[0], group),
            botStartSpawnPoints = [.. drive.Grid.Skip(1).Take(5).Select((stand, i) => Place("Bot " + (i + 1), stand, group))],
            botTriggers = [.. Triggers(race, group)],
        };
    }

    /// <summary>
    /// Triggers at three points of a race that put the last bot back on the road ahead of the player, out of sight behind the next bends.
    /// </summary>
    private static IEnumerable<BotTrigger> Triggers(RoutePlan race, SceneObject group)
    {
        const int Ahead = 4;
        var line = race.Lines[^1];
        for (var part = 1; part <= 3; part++)
        {
            var passed = line.Length * part / 4;
            if (passed + Ahead + 1 >= line.Length) yield break;
            var (place, next) = (line[passed + Ahead], line[passed + Ahead + 1]);
            var turn = MathF.Atan2(next.X - place.X, next.Z - place.Z) * Maths.ToDegrees;
            yield return new BotTrigger
            {
                triggeredWaypoint = passed,
                targetWaypoint = passed + Ahead + 1,
                respawnPoint = Place("Trigger " + part, new Stand(place, turn), group)
            };
        }
    }

    /// <summary>Red and white walls across the roads that lead off the route, hidden until it is raced.</summary>
    private static SceneObject Barriers(RoutePlan route, int number, SceneObject group)
    {
        var barriers = new SceneObject("Barriers of route " + number, group) { Active = false };
        foreach (var block in route.Blocks) RoadBlock.Build(Place("Barrier", block.Middle, barriers).Object, block.Width);
        return barriers;
    }

    /// <param name="weight">The chance that the pickup lies there, 0 to 1.</param>
    private static void PickupSlot(SceneObject parent, PickupPlan pickup, float weight) =>
        Point(pickup.Kind.ToString(), pickup.Place, parent).Object.Add<BoosterChance>(chance => chance.variations =
        [
            new BoosterChance.Chance
            {
                booster = pickup.Kind,
                weight = weight,
                // Each player takes these for himself, so that they stay for the others.
                onlyLocalDestroy = pickup.Kind is Booster.BoosterType.Nitro50 or Booster.BoosterType.DriftPoint or Booster.BoosterType.DriftPointV2,
            },
        ]);

    private static SceneObject Group(string name, SceneObject parent) =>
        parent.Transform.Children.FirstOrDefault(child => child.Object.Name == name)?.Object ?? new SceneObject(name, parent);

    private static Transform Place(string name, Stand stand, SceneObject parent)
    {
        var place = Point(name, stand.Place, parent);
        place.LocalAngles = new Vector3(0, stand.Turn, 0);
        return place;
    }

    private static Transform Point(string name, Vector3 place, SceneObject parent)
    {
        var point = new SceneObject(name, parent).Transform;
        point.Position = place;
        return point;
    }
}
