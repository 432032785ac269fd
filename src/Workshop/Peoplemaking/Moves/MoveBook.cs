using Orvo.Engine.Animation;
using Orvo.Game.People.Movement;

namespace Orvo.Workshop.Peoplemaking.Moves;

/// <summary>
/// Everything that a body can do: it stands, walks and runs as the game moves it, sits while it drives, and plays gestures by name. Clips are made when
/// they are first played.
/// </summary>
internal sealed class MoveBook(Anatomy anatomy)
{
    /// <summary>The speeds, in metres a second, at which the animator's "Speed" is 1: when running, and when sprinting.</summary>
    private const float RunSpeed = 3, SprintSpeed = 6;

    /// <summary>From this "Magnitude" on, somebody counts as walking and ends his gesture.</summary>
    private const float Moving = 0.1f;

    /// <summary>The thickness of clothes, on which hands rest, by <see cref="CharacterCustomizationPart.Thickness"/>.</summary>
    public static readonly Sleeves[] Worn = [new(0.013f, AreLong: false), new(0.013f, AreLong: true), new(0.017f, AreLong: true), new(0.022f, AreLong: true),
        new(0.028f, AreLong: true)];

    private static readonly int Speed = Animator.Id("Speed"), Magnitude = Animator.Id("Magnitude");

    private static readonly Lazy<Dictionary<string, MoveDesign>> Designs = new(static () => PeopleFile.Read<Dictionary<string, MoveDesign>>("moves"));
    private Puppet? puppet;

    /// <summary>The entry of <see cref="Worn"/> that is nearest to a garment.</summary>
    public static int ThicknessOf(TopDesign top)
    {
        if (top.Sleeves < 0.9f) return 0;
        var cloth = (0.8f * top.Off + top.Wide) / 1000;
        return Enumerable.Range(1, Worn.Length - 1).MinBy(thickness => MathF.Abs(Worn[thickness].Cloth - cloth));
    }

    public AnimatorPlan Write()
    {
        var plan = new AnimatorPlan();
        var idle = Motion.Blend("IdleRandom", (0, Play("Idle_0")), (1, Motion.Blend("IdleAnimationIndex",
            (0, Play("Idle_1")), (1, Play("Idle_2")), (2, Play("Idle_3")), (3, Play("Idle_4")))));
        var (walk, run, sprint) = (Play(nameof(Gait.Walk), Gait.Walk), Play(nameof(Gait.Run), Gait.Run), Play(nameof(Gait.Sprint), Gait.Sprint));
        StateExit sits = new("Driving", static animator => animator.GetBool("IsDriving"));
        StateExit stands = new("GetOut", static animator => !animator.GetBool("IsDriving"), Fade: 0.12f);
        StateExit walks = new("Locomotion", static animator => animator.GetFloat("Magnitude") > Moving);
        plan.Add(new AnimatorState("Locomotion", Motion.Blend("Magnitude", (0, idle),
            (1, Motion.Blend("Speed", (Gait.Walk.Speed / RunSpeed, walk), (1, run)))))
        {
            Exits =
            [
                sits, new("Lean", static animator => animator.GetBool("Leans"), Fade: 0.4f),
                new("Sprint", static animator => animator.GetBool("Sprint") && animator.GetFloat("Magnitude") > 0.5f, Fade: 0.25f, InStep: true),
            ],
            Behaviours = [static () => new IdleController()],
            Pace = static animator => Pace(animator, RunSpeed, Gait.Walk, Gait.Run),
        });
        plan.Add(new AnimatorState("Sprint", Motion.Blend("Speed", (RunSpeed / SprintSpeed, run), (1, sprint)))
        {
            Exits = [sits, new("Locomotion", static animator => !animator.GetBool("Sprint") || animator.GetFloat("Magnitude") <= 0.5f, Fade: 0.25f, InStep: true)],
            Pace = static animator => Pace(animator, SprintSpeed, Gait.Run, Gait.Sprint),
        });
        plan.Add(new AnimatorState("Driving", Play("Driving")) { Exits = [stands] });
        plan.Add(new AnimatorState("GetOut", Play("GetOut")) { Exits = [sits, walks, new("Locomotion", Fade: 0.3f)] });
        plan.Add(new AnimatorState("Lean", Play("Lean")) { Exits = [sits, new("Locomotion", static animator => !animator.GetBool("Leans"), Fade: 0.3f)] });
        plan.Add(new AnimatorState("Jump", Play("Jump")) { Exits = [sits, new("Locomotion")] });
        foreach (var (name, move) in Designs.Value)
        {
            if (name.StartsWith("Idle_") || plan.Find(name) is not null) continue;
            plan.Add(new AnimatorState(name, Play(name))
            {
                Tag = "Custom",
                Holds = move.Thing,
                Rounds = move.Rounds,
                FreesHands = move.Seated,
                Exits = move.Seated ? [stands, new("Driving", Fade: 0.35f)] : [sits, walks, new("Locomotion", Fade: 0.35f)],
            });
        }
        return plan;
    }

    /// <summary>How fast to play the steps, so that feet don't slide: for speeds between two gaits, and below the slower one.</summary>
    /// <param name="fullSpeed">Metres a second at which the animator's "Speed" is 1.</param>
    private static float Pace(Animator animator, float fullSpeed, Gait slow, Gait fast)
    {
        const float Slowest = 0.35f, Fastest = 1.3f;
        var speed = animator.GetFloat(Speed) * fullSpeed;
        var share = Math.Clamp((speed - slow.Speed) / (fast.Speed - slow.Speed), 0, 1);
        var usual = Maths.Lerp(slow.Speed * slow.Length, fast.Speed * fast.Length, share) / Maths.Lerp(slow.Length, fast.Length, share);
        return Maths.Lerp(1, Math.Clamp(speed / usual, Slowest, Fastest), animator.GetFloat(Magnitude));
    }

    /// <summary>
    /// Hands rest on the clothes, so each thickness of cloth has a clip of its own, made when it is first needed. Whoever sits has one clip for all.
    /// </summary>
    private Motion Play(string name) => Designs.Value[name].Seated ? Motion.Made(() => Record(name, Worn[0]))
        : Motion.Blend(CharacterAnimationController.Thickness,
            [.. Worn.Select((worn, thickness) => ((float)thickness, Motion.Made(() => Record(name, worn))))]);

    private Clip Record(string name, Sleeves worn)
    {
        var puppet = Puppet();
        puppet.Wears = worn;
        return Designs.Value[name].Record(name, puppet);
    }

    private Motion Play(string name, Gait gait) => Motion.Made(() => Puppet().Record(name, gait.Length, loops: true, gait.At,
        new ClipEvent(0.02f, "OnFootstep"), new ClipEvent(gait.Length / 2 + 0.02f, "OnFootstep")));

    // A scene that ends destroys the puppet, so a new one is made when it is gone.
    private Puppet Puppet() => puppet?.IsAlive == true ? puppet : puppet = new Puppet(anatomy);
}

/// <summary>A movement as its designer writes it: content/people/moves.json.</summary>
internal sealed record MoveDesign
{
    /// <summary>Seconds by which hands and head follow the body.</summary>
    private const float Lag = 0.05f;

    /// <summary>Seconds in which all its poses are taken once.</summary>
    public float Time { get; init; } = 2;

    /// <summary>How often a gesture is played before it ends.</summary>
    public int Rounds { get; init; } = 1;

    /// <summary>Whether the poses follow once more with right and left exchanged.</summary>
    public bool Mirrored { get; init; }

    /// <summary>Whether the body sits like a driver, below the waist.</summary>
    public bool Seated { get; init; }

    /// <summary>The template of a thing held in the right hand.</summary>
    public string? Thing { get; init; }
    public Dictionary<string, float[]>[] Poses { get; init; } = [];

    public Clip Record(string name, Puppet puppet)
    {
        var poses = Poses.Select(values => new Pose(Seated ? Sit(values) : values, isOnOneLeg: !Seated && !Mirrored)).ToList();
        if (Mirrored) poses.AddRange([.. poses.Select(static pose => pose.Mirrored())]);
        // A movement whose last pose is empty ends at ease and stops there; all others repeat, and so does standing idly.
        var isRound = Poses[^1].Count > 0 || name.StartsWith("Idle");
        var count = isRound ? poses.Count : poses.Count - 1;
        return puppet.Record(name, Time, isRound, share => At(share).Trailed(At(share - Lag / Time)),
            name == "Jump" ? [new ClipEvent(Time * 0.8f, "OnLand")] : []);

        Pose At(float share)
        {
            share = isRound ? Maths.Repeat(share, 1) : Math.Max(share, 0);
            var at = Math.Min((int)(share * count), count - 1);
            return Pose.Between(Key(at - 1), Key(at), Key(at + 1), Key(at + 2), share * count - at);
        }

        Pose Key(int i) => isRound ? poses[(i + poses.Count) % poses.Count] : poses[Math.Clamp(i, 0, poses.Count - 1)];
    }

    private static Dictionary<string, float[]> Sit(Dictionary<string, float[]> values) => new(values)
    {
        ["hips"] = [0, -0.46f, 0],
        ["turn"] = [-14, 0, 0],
        ["feet"] = [0.02f, 0.02f, 0.52f],
        ["soles"] = [-14, 6, 0],
    };
}
