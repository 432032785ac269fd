using Orvo.Game.Match.Cars;
using Orvo.Game.People;

namespace Orvo.Game.Commands;

/// <summary>A trick that is on or off. The word alone toggles it; a 0 after the word switches it off, any other number on.</summary>
public abstract class SwitchableCommand(AprilCommandType type) : Command(type), IAprilCommand
{
    /// <summary>Nothing in the game listens to it.</summary>
    public event Action<Command>? OnCommandEnded;

    public bool Enabled { get; private set; }
    public bool IsActive => Enabled;

    protected virtual string EndMessage => $"{Key}_off";

    public override bool ArgumentsValid(string[] args) => IsNumbered(args);

    public override void Execute(string[] args)
    {
        var wanted = args.Length == 1 ? !Enabled : int.Parse(args[1]) != 0;
        // Switched on twice, a trick would note its own changes as the car's usual state.
        if (wanted == Enabled) return;
        if (!wanted)
        {
            Reset();
            ShowNotification(EndMessage);
        }
        else if (CanStart())
        {
            Enabled = true;
            OnStart();
            ShowNotification($"{Key}_on");
        }
        else
        {
            ShowNotification($"{Key}_error");
        }
    }

    public override string NetworkCommandTextModifier(string commandText) => $"{Key} {(Enabled ? 1 : 0)}";

    public override void Reset()
    {
        if (!Enabled) return;
        Enabled = false;
        OnEnd();
        OnCommandEnded?.Invoke(this);
    }

    protected virtual bool CanStart() => true;
    protected abstract void OnStart();
    protected abstract void OnEnd();
}

/// <summary>A trick of the whole place, which has its own component there. Without it the word means nothing.</summary>
public abstract class CommandWithController<T>(AprilCommandType type) : SwitchableCommand(type) where T : CommandController
{
    protected T? Controller { get; private set; }

    public override void Init(LerpCar car, LerpCharacter character)
    {
        base.Init(car, character);
        Controller = Scenes.First<T>();
        if (car.IsMine) Controller?.Init(car, character);
    }

    public override bool ArgumentsValid(string[] args) => Controller is not null && base.ArgumentsValid(args);
}

/// <summary>Something of the place that commands start and end.</summary>
public abstract class CommandController : Component
{
    /// <summary>The player's own car; none until he sits in it.</summary>
    protected LerpCar? Car { get; private set; }
    protected LerpCharacter? Character { get; private set; }

    public bool IsRunning { get; private set; }

    public virtual void Init(LerpCar playerCar, LerpCharacter character) => (Car, Character) = (playerCar, character);

    public void Run()
    {
        if (IsRunning) return;
        IsRunning = true;
        OnRun();
    }

    public void Stop()
    {
        if (!IsRunning) return;
        IsRunning = false;
        OnStop();
    }

    protected abstract void OnRun();
    protected abstract void OnStop();
}
