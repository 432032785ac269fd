namespace Orvo.Engine.Animation;

/// <summary>Adds up the poses of several clips on one tree of objects and lays the result on it.</summary>
internal sealed class PoseMixer(Transform root)
{
    private readonly Dictionary<string, int> jointIndices = [];
    /// <summary>For each track of a clip, the index of the joint that it moves in <see cref="joints"/>; -1 where there is no such joint.</summary>
    private readonly Dictionary<Clip, int[]> bindings = [];
    private readonly List<Joint> joints = [];
    private Sum[] sums = [];
    /// <summary>The remembered pose, joint by joint.</summary>
    private LocalPose[] before = [];

    /// <summary>Begins a new pose.</summary>
    public void Clear() => Array.Clear(sums);

    /// <param name="time">The moment of the clip, in seconds.</param>
    public void Add(Clip clip, float time, float weight)
    {
        var bound = bindings.TryGetValue(clip, out var known) ? known : Bind(clip);
        var share = clip.Length > 0 ? Math.Clamp(time / clip.Length, 0, 1) : 0;
        for (var i = 0; i < bound.Length; i++)
        {
            if (bound[i] < 0) continue;
            ref var sum = ref sums[bound[i]];
            var track = clip.Tracks[i];
            if (track.Turns.Length > 0) sum.AddTurn(Between(track.Turns, share), weight);
            if (track.Places.Length > 0) sum.AddPlace(Between(track.Places, share), weight);
            if (track.Scales.Length > 0) sum.AddScale(Between(track.Scales, share), weight);
        }
    }

    /// <summary>Remembers how everything stands, to fade from there.</summary>
    public void Remember()
    {
        if (before.Length < joints.Count) before = new LocalPose[sums.Length];
        for (var i = 0; i < joints.Count; i++) before[i] = joints[i].Target.Alive() is { } thing ? LocalPose.Of(thing.Transform) : joints[i].Rest;
    }

    /// <summary>Moves the objects. A fade below 1 leaves the rest to the remembered pose.</summary>
    public void Apply(float fade)
    {
        for (var i = 0; i < joints.Count; i++)
        {
            if (joints[i].Target.IsDestroyed) continue;
            var (transform, rest) = (joints[i].Target.Transform, joints[i].Rest);
            var pose = sums[i].Over(rest);
            if (fade < 1 && i < before.Length) pose = LocalPose.Mix(before[i], pose, fade);
            transform.SetLocalPose(pose.Place, pose.Turn);
            transform.LocalScale = pose.Scale;
        }
    }

    private int[] Bind(Clip clip)
    {
        var bound = new int[clip.Tracks.Length];
        for (var i = 0; i < bound.Length; i++)
        {
            var path = clip.Tracks[i].Path;
            if (!jointIndices.TryGetValue(path, out var index))
            {
                index = -1;
                if (Find(root, path) is { } found)
                {
                    index = joints.FindIndex(joint => joint.Target == found.Object);
                    if (index < 0)
                    {
                        index = joints.Count;
                        joints.Add(new Joint(found.Object, LocalPose.Of(found)));
                    }
                }
                jointIndices[path] = index;
            }
            bound[i] = index;
        }
        if (sums.Length < joints.Count) Array.Resize(ref sums, joints.Count);
        if (before.Length > 0 && before.Length < joints.Count)
        {
            var known = before.Length;
            Array.Resize(ref before, joints.Count);
            for (var i = known; i < joints.Count; i++) before[i] = joints[i].Rest;
        }
        return bindings[clip] = bound;
    }

    private static Transform? Find(Transform above, string path)
    {
        var name = path[(path.LastIndexOf('/') + 1)..];
        foreach (var child in above.Children)
        {
            // What was destroyed in this frame, such as a body that another one replaces, is still there.
            if (child.Object.IsDestroyed) continue;
            if (child.Object.Name == name && EndsWith(child, path)) return child;
            if (Find(child, path) is { } deeper) return deeper;
        }
        return null;
    }

    private static bool EndsWith(Transform thing, string path)
    {
        for (var at = thing; at is not null; at = at.Parent)
        {
            var cut = path.LastIndexOf('/');
            if (at.Object.Name != path[(cut + 1)..]) return false;
            if (cut < 0) return true;
            path = path[..cut];
        }
        return false;
    }

    private static Quaternion Between(Quaternion[] keys, float share)
    {
        var (first, next, t) = Step(keys.Length, share);
        return Quaternion.Lerp(keys[first], keys[next], t);
    }

    private static Vector3 Between(Vector3[] keys, float share)
    {
        var (first, next, t) = Step(keys.Length, share);
        return Vector3.Lerp(keys[first], keys[next], t);
    }

    private static (int First, int Next, float Share) Step(int count, float share)
    {
        var at = share * (count - 1);
        var first = Math.Min((int)at, count - 1);
        return (first, Math.Min(first + 1, count - 1), at - first);
    }

    private readonly record struct Joint(SceneObject Target, LocalPose Rest);

    private readonly record struct LocalPose(Vector3 Place, Quaternion Turn, Vector3 Scale)
    {
        public static LocalPose Of(Transform transform) => new(transform.LocalPosition, transform.LocalRotation, transform.LocalScale);

        public static LocalPose Mix(in LocalPose a, in LocalPose b, float t) =>
            new(Vector3.Lerp(a.Place, b.Place, t), Quaternion.Slerp(a.Turn, b.Turn, t), Vector3.Lerp(a.Scale, b.Scale, t));
    }

    /// <summary>Weighted turns, places and sizes of one object. What no clip moves stays as the object stood at first.</summary>
    private struct Sum
    {
        private Vector4 turn;
        private Vector3 place;
        private Vector3 scale;
        private float turned;
        private float placed;
        private float scaled;

        public void AddTurn(Quaternion value, float weight)
        {
            var q = new Vector4(value.X, value.Y, value.Z, value.W);
            // A quaternion and its negative are the same turn; the one nearer to the sum is added.
            turn += Vector4.Dot(turn, q) < 0 ? -q * weight : q * weight;
            turned += weight;
        }

        public void AddPlace(Vector3 value, float weight) => (place, placed) = (place + value * weight, placed + weight);
        public void AddScale(Vector3 value, float weight) => (scale, scaled) = (scale + value * weight, scaled + weight);

        public readonly LocalPose Over(in LocalPose rest) => new(
            placed > 0 ? place / placed : rest.Place,
            turned > 0 && turn.LengthSquared() > 1e-9f ? Quaternion.Normalize(new Quaternion(turn.X, turn.Y, turn.Z, turn.W)) : rest.Turn,
            scaled > 0 ? scale / scaled : rest.Scale);
    }
}
