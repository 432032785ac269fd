using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.People.Fitting;
using Orvo.Game.World;

namespace Orvo.Places.Roads;

/// <summary>Hides a map's cans beside its roads, if possible out of a passing driver's sight. They lie in the same places every time.</summary>
internal sealed class CanHider : Component
{
    /// <summary>Metres between two cans at least.</summary>
    private const float Apart = 220;
    /// <summary>Metres by which the ground may lie higher or lower than the road.</summary>
    private const float Unevenness = 2.5f;

    /// <summary>From where a driver had better not see a can: so many points of the route before it, with his eyes so many metres above the road.</summary>
    private const int Approach = 6;
    private const float Eyes = 1.3f;

    private static readonly List<Collider> Touched = [];

    /// <summary>Whether cans are hidden on a map. None are while there is no look to win with them.</summary>
    public static bool IsHere(string map) => OrvoSettings.Instance.VororuvCansConfig is { unlockPresetId: >= 0 } cans && cans.map == map;

    protected override void OnStart()
    {
        var number = OrvoSettings.Instance.VororuvCansConfig.number;
        var places = new List<Vector3>();
        foreach (var isHidden in new[] { true, false })
            foreach (var (place, eye) in Roadside())
                if (places.Count < number && places.TrueForAll(other => Vector3.Distance(other, place) > Apart)
                    && IsHidden(place, eye) == isHidden) places.Add(place);
        VororuvCansProgress.SceneCanIds = [.. places.Select(static (_, i) => $"{Scenes.Active.Name}_{i}")];
        for (var i = 0; i < places.Count; i++) VororuvCan.Hide(VororuvCansProgress.SceneCanIds[i], places[i]);
        VororuvCansProgress.Claim().ByItself();
    }

    /// <summary>Free places on both sides of all routes, each with the eye of a driver who comes towards it.</summary>
    private static IEnumerable<(Vector3 Place, Vector3 Eye)> Roadside()
    {
        foreach (var route in MatchMap.Instance!.pathConfigs)
            for (var i = Approach; i < route.leftBorderSpline.Count; i++)
            {
                var (left, right) = (route.leftBorderSpline[i], route.rightBorderSpline[i]);
                var eye = (route.leftBorderSpline[i - Approach] + route.rightBorderSpline[i - Approach]) / 2 + Eyes * Vector3.UnitY;
                foreach (var (edge, outwards) in new[] { (left, left - right), (right, right - left) })
                    foreach (var away in new[] { 7, 12, 17 })
                        if (IsFree(edge + Vector3.Normalize(outwards with { Y = 0 }) * away, out var place)) yield return (place, eye);
            }
    }

    private static bool IsFree(Vector3 near, out Vector3 place)
    {
        var isGround = PhysicsWorld.Ray(near + 4 * Unevenness * Vector3.UnitY, -Vector3.UnitY, 8 * Unevenness, out var ground, GameLayers.HidesCars);
        place = ground.Point;
        if (!isGround || MathF.Abs(place.Y - near.Y) > Unevenness || ground.Normal.Y < 0.85f) return false;
        PhysicsWorld.InSphere(place + 1.5f * Vector3.UnitY, 1.2f, Touched, GameLayers.HidesCars);
        return Touched.Count == 0;
    }

    private static bool IsHidden(Vector3 place, Vector3 eye)
    {
        var sight = place + 0.8f * Vector3.UnitY - eye;
        return PhysicsWorld.Ray(eye, sight, sight.Length(), out _, GameLayers.HidesCars);
    }
}
