using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Routes;

namespace Orvo.Game.Tasks.Points;

/// <summary>Where a task of the street runs. Its rules stand in the settings, under the same name.</summary>
[OnMaps("task")]
public sealed class TaskPlaces : MapThing
{
    // Metres from one row of drivers to the next, and from the middle of the road to each of a row's two cars.
    private const float RowsApart = 9, Aside = 2.2f;

    /// <summary>Metres from the middle of a usual road to its edge, and the ground beside it that still counts as the way.</summary>
    private const float UsualRoad = 5.7f, Verge = 3;

    public CurvePath Path = new();

    /// <summary>Metres beside the way that a driver may use all the same: a drift needs more room.</summary>
    public float Leeway;

    /// <summary>Where the finish stands; without a place, at the end of the way.</summary>
    public TRS? Finish;

    public List<TRS> Collectables = [];

    /// <summary>How many more things to collect are strewn along the way.</summary>
    public int Strewn;

    /// <summary>How much larger than usual these things are. Flying cars need larger ones.</summary>
    public float StrewnSize = 1;

    /// <summary>Where the n-th driver starts: in pairs, the first ones in front. A task for a single driver may name the place.</summary>
    public TRS StartOf(int driver)
    {
        if (Start is not null) return Start;
        // How many points of the way he stands behind the line of the first row.
        var pointsBehind = (int)MathF.Ceiling((driver / 2 + 0.5f) * RowsApart / Spacing);
        // The way begins behind all starting places, so that nobody starts beside it.
        var (place, look) = PoseAt(Math.Max(0, FirstRow - pointsBehind));
        var side = Vector3.Transform(Vector3.UnitX, look) * (driver % 2 == 0 ? -Aside : Aside);
        return new TRS(place + side, look);
    }

    /// <summary>The place that counts: <see cref="Finish"/> if the designer has set it, or else the end of the way, as wide as the road.</summary>
    public TRS FinishPlace
    {
        get
        {
            if (Finish is not null) return Finish;
            var (place, look) = PoseAt(Path.curvePoints.Count - 1);
            var width = (Path.pathWidth - Verge) / UsualRoad;
            return new TRS(place, look, new Vector3(Math.Max(1, width), 1, 1));
        }
    }

    /// <summary>The things with places of their own, and those strewn along the way.</summary>
    public IEnumerable<TRS> AllCollectables => Collectables.Concat(Enumerable.Range(1, Strewn).Select(number =>
    {
        var (place, look) = PoseAt((Path.curvePoints.Count - 1) * number / (Strewn + 1));
        return new TRS(place, look, new Vector3(StrewnSize));
    }));

    /// <summary>The point of the way behind which the drivers stand in their rows.</summary>
    private int FirstRow => Math.Min(Path.curvePoints.Count / 4, (int)(4 * RowsApart / Spacing));

    /// <summary>Metres from one point of the way to the next.</summary>
    private float Spacing => Path.curvePoints.Count > 1 ? Math.Max(0.5f, Path.length / (float)(Path.curvePoints.Count - 1)) : 1;

    public override TaskConfig FindRules() =>
        StreetTasks.Instance.Find(Name) ?? throw new InvalidDataException($"There is no \"{Name}\" in content/settings/StreetTasks.");

    protected override void Build(SceneObject thing) { }

    private (Vector3 Place, Quaternion Look) PoseAt(int point)
    {
        var line = Path.curvePoints;
        var (before, after) = (line[Math.Max(point - 1, 0)], line[Math.Min(point + 1, line.Count - 1)]);
        return (line[point], Maths.LookRotation((after - before) with { Y = 0 }));
    }
}
