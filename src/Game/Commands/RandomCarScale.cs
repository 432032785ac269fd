using Orvo.Game.Match.Cars;
using Orvo.Game.People;

namespace Orvo.Game.Commands;

/// <summary>Gives the car odd proportions, or lets it beat like a loudspeaker. All players have the same table of shapes, so only a number is sent.</summary>
public sealed class RandomCarScale() : Command(AprilCommandType.RndScale), IAprilCommand
{
    /// <summary>How many shapes the table has.</summary>
    private const int Scales = 100;
    /// <summary>In how many of 100 uses the car beats in place of taking one of them.</summary>
    private const int ChanceToJokeAnimation = 50;

    /// <summary>A number beyond the table, by which the copies of a car learn that it beats. Nobody types it.</summary>
    private const int Beat = Scales;
    /// <summary>Width, height and length are each drawn between these factors.</summary>
    private const float Least = 0.1f, Most = 2;

    /// <summary>Below this a car can't be told from its own wheels.</summary>
    private const float LeastVisible = 0.35f;

    private static readonly Vector3[] ScalesCache = MakeTable();

    /// <summary>The place of the present shape in the table, or <see cref="Beat"/>.</summary>
    private int scaleIndexCache;
    private HardBassAnimation animation = null!;
    private CarShape shape = null!;

    /// <summary>Nothing in the game listens to it.</summary>
    public event Action<Command>? OnCommandEnded;

    public override bool ShowExecutionNotification => true;

    public bool IsScaled { get; private set; }
    public bool IsActive => IsScaled;

    public override void Init(LerpCar car, LerpCharacter character)
    {
        base.Init(car, character);
        shape = new CarShape(car);
        animation = new HardBassAnimation(car, shape.Set);
    }

    public override bool ArgumentsValid(string[] args) => IsNumbered(args, Car.IsMine ? Scales - 1 : Beat);

    public override void Execute(string[] args)
    {
        animation.Stop();
        IsScaled = true;
        scaleIndexCache = args.Length == 2 ? int.Parse(args[1]) : Random.Shared.Next(100) < ChanceToJokeAnimation ? Beat : Random.Shared.Next(Scales);
        if (scaleIndexCache == Beat) animation.Play();
        else shape.Set(ScalesCache[scaleIndexCache]);
    }

    public override string NetworkCommandTextModifier(string commandText) => $"{Key} {scaleIndexCache}";

    public override void Reset()
    {
        if (!IsScaled) return;
        IsScaled = false;
        animation.Stop();
        OnCommandEnded?.Invoke(this);
    }

    public override void OnOtherCommandExecuted(Command command)
    {
        if (command is not ResetCarScale) return;
        ShowNotification(IsScaled ? "rstscale_off" : "rstscale_error");
        Reset();
    }

    private static Vector3[] MakeTable()
    {
        var dice = new Random(0);
        return [.. Enumerable.Range(0, Scales).Select(_ => new Vector3(Next(), Next(), Next()))];

        float Next() => MathF.Max(LeastVisible, Least + (Most - Least) * dice.NextSingle());
    }
}

/// <summary>Gives the car its own shape back: <see cref="RandomCarScale"/> ends when it hears of this command.</summary>
public sealed class ResetCarScale() : Command(AprilCommandType.RstScale)
{
    public override void Execute(string[] args)
    {
    }

    public override void Reset()
    {
    }
}
