using Orvo.Game.Match.Cars;
using Orvo.Game.People;

namespace Orvo.Game.Commands;

/// <summary>A trick with several states; the first is the unchanged car. The word alone switches to another state; a number after it chooses which.</summary>
public abstract class CommandWithStates(AprilCommandType type) : Command(type), IAprilCommand
{
    /// <summary>Nothing in the game listens to it.</summary>
    public event Action<Command>? OnCommandEnded;

    public int CurrentStateIndex { get; private set; }
    public bool IsActive => CurrentStateIndex > 0;

    /// <summary>All states but the first, the unchanged car.</summary>
    protected CommandState[] States { get; private set; } = [];

    protected abstract int NextStateIndex { get; }

    protected int StatesCount => States.Length + 1;

    private CommandState? Current => CurrentStateIndex == 0 ? null : States[CurrentStateIndex - 1];

    public override void Init(LerpCar car, LerpCharacter character)
    {
        base.Init(car, character);
        States = Make(car, character);
    }

    public override bool ArgumentsValid(string[] args) => IsNumbered(args);

    public override void Execute(string[] args)
    {
        ChangeState(args.Length == 1 ? NextStateIndex : int.Parse(args[1]));
        ShowNotification($"{Key}_{CurrentStateIndex}");
    }

    public override string NetworkCommandTextModifier(string commandText) => $"{Key} {CurrentStateIndex}";

    public override void Reset()
    {
        if (CurrentStateIndex != 0) ChangeState(0);
    }

    protected abstract CommandState[] Make(LerpCar car, LerpCharacter character);

    private void ChangeState(int target)
    {
        Current?.OnExit();
        CurrentStateIndex = target % StatesCount;
        Current?.OnEnter();
        if (CurrentStateIndex == 0) OnCommandEnded?.Invoke(this);
    }
}

/// <summary>One state of a trick. What it changes when it begins, it puts back when it ends.</summary>
public abstract class CommandState(LerpCar car)
{
    protected LerpCar Car => car;

    public abstract void OnEnter();
    public abstract void OnExit();
}
