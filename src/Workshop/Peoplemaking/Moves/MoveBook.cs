using Orvo.Engine.Animation;
using Orvo.Game.People.Movement;

namespace Orvo.Workshop.Peoplemaking.Moves;

/// <summary>
/// All that a body can do: it stands, walks and runs by how the game moves it, sits while it drives, and plays gestures by name. Clips are made when
/// they are first played.
/// </summary>
internal sealed class MoveBook(Anatomy anatomy)
{
    /// <summary>How fast one goes when "Speed" is 1: at a run, and at a sprint.</summary>
    private const float RunSpeed = 3, SprintSpeed = 6;
    private const float Moving = 0.1f;

    private static readonly Lazy<Dictionary<string, MoveDesign>> Designs = new(static () => PeopleFile.Read<Dictionary<string, MoveDesign>>("moves"));
    private Puppet? puppet;

    public AnimatorPlan Write()
    {
        var plan = new AnimatorPlan();
        var idle = Motion.Blend("IdleRandom", (0, Play("Idle_0")), (1, Motion.Blend("IdleAnimationIndex",
            (0, Play("Idle_1")), (1, Play("Idle_2")), (2, Play("Idle_3")), (3, Play("Idle_4")))));
        var (walk, run, sprint) = (Play(nameof(Gait.Walk), Gait.Walk), Play(nameof(Gait.Run), Gait.Run), Play(nameof(Gait.Sprint), Gait.Sprint));
        StateExit sits = new("Driving", static animator => animator.GetBool("IsDriving"));
        StateExit stands = new("Locomotion", static animator => !animator.GetBool("IsDriving"));
        StateExit walks = new("Locomotion", static animator => animator.GetFloat("Magnitude") > Moving);
        plan.Add(new AnimatorState("Locomotion", Motion.Blend("Magnitude", (0, idle),
            (1, Motion.Blend("Speed", (Gait.Walk.Speed / RunSpeed, walk), (1, run)))))
        {
            Exits =
            [
                sits, new("Lean", static animator => animator.GetBool("Leans"), Fade: 0.4f),
                new("Sprint", static animator => animator.GetBool("Sprint") && animator.GetFloat("Magnitude") > 0.5f, 0.25f, InStep: true),
            ],
            Behaviours = [static () => new IdleController()],
        });
        plan.Add(new AnimatorState("Sprint", Motion.Blend("Speed", (RunSpeed / SprintSpeed, run), (1, sprint)))
        {
            Exits = [sits, new("Locomotion", static animator => !animator.GetBool("Sprint") || animator.GetFloat("Magnitude") <= 0.5f, 0.25f, InStep: true)],
        });
        plan.Add(new AnimatorState("Driving", Play("Driving")) { Exits = [stands] });
        plan.Add(new AnimatorState("Lean", Play("Lean")) { Exits = [sits, new("Locomotion", static animator => !animator.GetBool("Leans"), Fade: 0.3f)] });
        plan.Add(new AnimatorState("Jump", Play("Jump")) { Exits = [sits, new("Locomotion")] });
        foreach (var (name, move) in Designs.Value)
        {
            if (name.StartsWith("Idle_") || plan.Find(name) is not null) continue;
            plan.Add(new AnimatorState(name, Play(name))
            {
                Tag = "Custom",
                Rounds = move.Rounds,
                FreesHands = move.Seated,
                Exits = move.Seated ? [stands, new("Driving", Fade: 0.35f)] : [sits, walks, new("Locomotion", Fade: 0.35f)],
            });
        }
        return plan;
    }

    private Motion Play(string name) => Motion.Made(() => Designs.Value[name].Record(name, Puppet()));

    private Motion Play(string name, Gait gait) => Motion.Made(() => Puppet().Record(name, gait.Length, true, gait.At,
        new ClipEvent(0.02f, "OnFootstep"), new ClipEvent(gait.Length / 2 + 0.02f, "OnFootstep")));

    // A scene that ends takes the puppet with it.
    private Puppet Puppet() => puppet?.IsAlive == true ? puppet : puppet = new Puppet(anatomy);
}

/// <summary>A movement as its designer writes it: content/people/moves.json.</summary>
internal sealed record MoveDesign
{
    public float Time { get; init; } = 2;
    public int Rounds { get; init; } = 1;
    public bool Mirrored { get; init; }

    /// <summary>Below the waist it sits as a driver does.</summary>
    public bool Seated { get; init; }
    public Dictionary<string, float[]>[] Poses { get; init; } = [];

    public Clip Record(string name, Puppet puppet)
    {
        var poses = Poses.Select(said => new Pose(Seated ? Sit(said) : said, leans: !Seated && !Mirrored)).ToList();
        if (Mirrored) poses.AddRange([.. poses.Select(static pose => pose.Mirrored())]);
        // A gesture that begins at ease ends there; all else goes round.
        var isRound = Poses[0].Count > 0 || name.StartsWith("Idle");
        var count = isRound ? poses.Count : poses.Count - 1;
        return puppet.Record(name, Time, isRound, share =>
        {
            var at = Math.Min((int)(share * count), count - 1);
            return Pose.Between(Key(at - 1), Key(at), Key(at + 1), Key(at + 2), share * count - at);
        }, name == "Jump" ? [new ClipEvent(Time * 0.8f, "OnLand")] : []);

        Pose Key(int i) => isRound ? poses[(i + poses.Count) % poses.Count] : poses[Math.Clamp(i, 0, poses.Count - 1)];
    }

    private static Dictionary<string, float[]> Sit(Dictionary<string, float[]> said) => new(said)
    {
        ["hips"] = [0, -0.46f, 0],
        ["turn"] = [-14, 0, 0],
        ["feet"] = [0.02f, 0.02f, 0.52f],
        ["soles"] = [-14, 6, 0],
    };
}
