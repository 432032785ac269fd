using Orvo.Game.Base;

namespace Orvo.Game.Match.Routes;

/// <summary>
/// Follows a car along a route: how far it has come, and whether it leaves the road, turns back or takes a short cut. All is measured by the posts along
/// both edges of the road.
/// </summary>
public sealed class RouteProgress
{
    /// <summary>The car's nearest post is looked for among so many before and behind the last one.</summary>
    private const int Window = 10;
    /// <summary>A car that is more posts behind the farthest one it has reached drives the wrong way.</summary>
    private const int BackwardPosts = 6;
    /// <summary>A car that is more metres away from its last good place has taken a short cut.</summary>
    private const float LongestLeap = 50;
    /// <summary>Metres beyond the edge that still count as the road: kerbs are there to be driven over.</summary>
    private const float Verge = 3;
    /// <summary>The most metres that a car can drive between two looks. More is a jump.</summary>
    private const float LongestStep = 15;
    /// <summary>A car that has driven this part of the skipped road's length beside the road has cut nothing.</summary>
    private const float HonestShare = 0.9f;
    /// <summary>A car on this first part of the lap has crossed the start.</summary>
    private const float StartShare = 0.03f;
    /// <summary>Before the start, a car whose squared distance from the line has grown by more than this factor has driven off the other way.</summary>
    private const float StartTolerance = 1.2f;

    private readonly Edge left = new(), right = new();
    private PathConfig route = new();
    private Vector3 lastGood, last;
    // Metres driven since the last good place.
    private float covered;
    // The squared distance from the start line: when the lap began, and now.
    private float startDistance, distance;

    /// <summary>The part of the lap that the car has behind it, 0 to 1.</summary>
    public float Value { get; private set; }
    /// <summary>The car has crossed the start on this lap; before, only driving off the other way counts against it.</summary>
    public bool HasStarted { get; private set; }
    public bool IsOnRoad { get; private set; } = true;
    public bool IsBackwards { get; private set; }
    public bool IsCutting { get; private set; }

    public bool IsCorrectWay =>
        (IsOnRoad || !route.checkCarOnPath) && !(IsBackwards && route.checkWrongDirection) && !(IsCutting && route.checkTryingToCut);

    /// <summary>The car drives as it may not. Its driver is warned, and brought back if he goes on.</summary>
    public bool IsLost => HasStarted ? !IsCorrectWay : distance > StartTolerance * startDistance;

    /// <summary>The car goes forward, but beside the road.</summary>
    public bool IsBesideRoad => HasStarted && !IsOnRoad && !IsBackwards;

    public void Choose(PathConfig path)
    {
        route = path;
        left.Posts = Posts(path.leftBorderSpline);
        right.Posts = Posts(path.rightBorderSpline);
        Restart();

        Vector3[] Posts(BorderSpline spline)
        {
            var posts = Enumerable.Range(0, spline.Count).Select(i => spline[i]).ToArray();
            if (path.reverse) Array.Reverse(posts);
            return posts;
        }
    }

    /// <summary>Forgets how far the car has come, for a new lap or another route. <see cref="Begin"/> follows.</summary>
    public void Restart()
    {
        left.Reset();
        right.Reset();
        Value = 0;
    }

    /// <summary>Begins each lap and each route at the place where the car is now. It has to cross the start from there.</summary>
    public void Begin(Vector3 car)
    {
        (lastGood, last, covered, HasStarted) = (car, car, 0, false);
        startDistance = distance = Vector3.DistanceSquared(car, StartLine);
    }

    public void Look(Vector3 car)
    {
        var (leftPost, rightPost) = (left.NearestAhead(car), right.NearestAhead(car));
        left.Nearest = left.NearestAround(car);
        right.Nearest = right.NearestAround(car);
        var (l, r) = (left.Posts[left.Nearest], right.Posts[right.Nearest]);
        var reach = Vector3.Distance(l, r) + Verge;
        IsOnRoad = Vector3.Distance(car, l) < reach && Vector3.Distance(car, r) < reach;
        IsBackwards = left.Nearest < left.Reached - BackwardPosts || right.Nearest < right.Reached - BackwardPosts;
        var share = (float)(leftPost + rightPost) / (left.Posts.Length + right.Posts.Length);
        if (share is > 0 and < StartShare) HasStarted = true;
        if (!HasStarted)
        {
            distance = Vector3.DistanceSquared(car, StartLine);
            return;
        }
        covered += MathF.Min(Vector3.Distance(car, last), LongestStep);
        last = car;
        // A car that slid off in a bend and came back farther on has lost time enough, and may go on.
        var isBack = IsOnRoad && !IsBackwards && covered >= HonestShare * (left.Skipped + right.Skipped) / 2;
        IsCutting = !isBack && Vector3.DistanceSquared(car, lastGood) > LongestLeap * LongestLeap;
        if (!IsCorrectWay) return;
        covered = 0;
        left.Reached = Math.Max(left.Reached, left.Nearest);
        right.Reached = Math.Max(right.Reached, right.Nearest);
        lastGood = car;
        Value = Math.Max(Value, share);
    }

    /// <summary>The middle of the road at the last good place, and the way on from there. The car is expected there from now on.</summary>
    public Transformation PlaceToReturn(Vector3 finish)
    {
        var (l, r) = (left.NearestAhead(lastGood), right.NearestAhead(lastGood));
        var place = (left.Posts[l] + right.Posts[r]) / 2;
        var next = l + 1 < left.Posts.Length && r + 1 < right.Posts.Length ? (left.Posts[l + 1] + right.Posts[r + 1]) / 2 : finish;
        (left.Nearest, right.Nearest) = (left.Reached, right.Reached);
        return new Transformation(place, Maths.LookRotation((next - place) with { Y = 0 }));
    }

    private Vector3 StartLine => (left.Posts[0] + right.Posts[0]) / 2;

    private sealed class Edge
    {
        public Vector3[] Posts = [];
        public int Nearest;
        public int Reached;

        /// <summary>Metres of road between the farthest good post and the one beside the car.</summary>
        public float Skipped
        {
            get
            {
                var length = 0f;
                for (var i = Reached; i < Nearest; i++) length += Vector3.Distance(Posts[i], Posts[i + 1]);
                return length;
            }
        }

        public void Reset() => Nearest = Reached = 0;
        /// <summary>The nearest post from the farthest good one on.</summary>
        public int NearestAhead(Vector3 car) => Closest(car, Reached, Reached + Window);
        /// <summary>The nearest post on either side of the last one.</summary>
        public int NearestAround(Vector3 car) => Closest(car, Nearest - Window, Nearest + Window);

        private int Closest(Vector3 car, int from, int to)
        {
            var best = 0;
            var shortest = float.MaxValue;
            for (var i = Math.Max(from, 0); i < Math.Min(to, Posts.Length); i++)
            {
                var far = Vector3.DistanceSquared(Posts[i], car);
                if (far >= shortest) continue;
                (best, shortest) = (i, far);
            }
            return best;
        }
    }
}
