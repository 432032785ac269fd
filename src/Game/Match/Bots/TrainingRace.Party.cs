using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;

namespace Orvo.Game.Match.Bots;

// While the newcomer gets to know his car, he is not alone: people dance beside the road ahead of him, and one of the bots drifts away in front of
// them.
public sealed partial class TrainingRace
{
    private const int Guests = 6;
    /// <summary>Metres along the road from the player's car to the first guest, and from one to the next.</summary>
    private const float FirstGuest = 16, BetweenGuests = 3;
    /// <summary>Metres from the edge of the road; they stand in two rows.</summary>
    private const float FirstRow = 1.4f, SecondRow = 2.8f;
    /// <summary>Metres above and below the road's edge between which a guest's ground is looked for.</summary>
    private const float HighestStep = 3;
    /// <summary>Metres that must be free around a car that appears, so that it does not touch the player's.</summary>
    private const float ClearRoad = 12;

    private readonly List<SceneObject> party = [];
    private BotInputPlayer? driftingBot;
    private Routine? partyRoutine;

    /// <summary>Places along the right edge of a route, in driving order, and the way across the road from each.</summary>
    public static IEnumerable<(Vector3 Place, Vector3 Sight)> PlacesAtRoadside(PathConfig route, Vector3 start)
    {
        var (left, right) = (route.leftBorderSpline, route.rightBorderSpline);
        var (passed, next, guests) = (0f, FirstGuest, 0);
        for (var i = Enumerable.Range(0, right.Count).MinBy(i => Vector3.DistanceSquared(right[i], start)); i + 1 < right.Count; i++)
        {
            var length = Vector3.Distance(right[i], right[i + 1]);
            for (; next < passed + length; next += BetweenGuests)
            {
                if (guests == Guests) yield break;
                var share = (next - passed) / length;
                var edge = Vector3.Lerp(right[i], right[i + 1], share);
                var across = Vector3.Normalize(Vector3.Lerp(left[i], left[i + 1], share) - edge);
                yield return (edge - across * (guests++ % 2 == 0 ? FirstRow : SecondRow), across);
            }
            passed += length;
        }
    }

    private void SetupParty()
    {
        if (Current<IMatchPeople>.It is not { } people) return;
        foreach (var (place, sight) in PlacesAtRoadside(Path.selectedConfig!, Places.startPlayerSpawnPoint.Position))
            if (PhysicsWorld.Ray(place + Vector3.UnitY * HighestStep, -Vector3.UnitY, 2 * HighestStep, out var ground, GameLayers.HidesCars))
                party.Add(people.BringGuest(ground.Point, Maths.LookRotation(sight with { Y = 0 }), number: carsWanted + party.Count));
    }

    private IEnumerator StartParty()
    {
        if (Places.partyDrive is not { Transforms.Count: > 0 } drive) yield break;
        while (!Bots.Any()) yield return null;
        var (bot, start) = (Bots.First(), drive.Transforms[0]);
        // The bot's car may take so long to build that the player is already there.
        if (Vector3.Distance(PlayerCar.Transform.Position, start.Position) < ClearRoad) yield break;
        bot.Rigidbody.Place(start.Position, start.Rotation);
        driftingBot = bot.Object.GetOrAdd<BotInputPlayer>();
        driftingBot.SetInputSave(drive);
        driftingBot.ReplayCompleted += OnDriftShown;
        driftingBot.Play();
    }

    private void OnDriftShown()
    {
        driftingBot!.ReplayCompleted -= OnDriftShown;
        driftingBot.Object.Get<Tarvo_CarControllerV3>()!.ForceStop(changeDrag: false);
    }

    private void CleanupParty()
    {
        partyRoutine?.Stop();
        driftingBot.Alive()?.Stop();
        foreach (var guest in party) guest.Destroy();
        party.Clear();
    }
}
