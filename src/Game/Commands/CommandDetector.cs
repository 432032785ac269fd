using Orvo.Game.Match;

namespace Orvo.Game.Commands;

/// <summary>Knows which commands are in force on the player's own car, and which ones he has ever found out.</summary>
public sealed class CommandDetector : Component
{
    public const string COMMAND_PREFS_KEY = "april_bugs_";

    private CommandExecutor _commandExecutor = null!;

    /// <summary>The one of the player's own car; none on maps where cars know no commands.</summary>
    public static CommandDetector? Own => MatchCarSpawner.Instance?.PlayerCarLerpCar.Alive()?.Object.Get<CommandDetector>();

    public IEnumerable<Command> ActiveCommands => _commandExecutor.Commands.Where(static command => command is IAprilCommand { IsActive: true });

    public static bool IsFound(AprilCommandType type) => Store.Main.Has(COMMAND_PREFS_KEY + type);

    /// <summary>Whether this command is in force.</summary>
    public bool ExistCheats(AprilCommandType type) => ActiveCommands.Any(command => command.CommandType == type);
    /// <summary>Whether all of these are.</summary>
    public bool ExistCheats(IEnumerable<AprilCommandType> types) => types.All(ExistCheats);

    /// <summary>Starts a command that the player has found before, without typing.</summary>
    public void Activate(AprilCommandType type) => _commandExecutor.TryExecuteCommand(type.ToString().ToLowerInvariant(), isCalledFromRpc: false);

    /// <summary>Ends commands that are in force, also where others see the car.</summary>
    public void End(Func<AprilCommandType, bool> which)
    {
        // A command ends when 0 follows it. For the car's shape 0 is one of the shapes, so that has a command of its own to end it.
        foreach (var command in ActiveCommands.Where(command => which(command.CommandType)).ToArray())
            _commandExecutor.TryExecuteCommand(command is RandomCarScale ? nameof(AprilCommandType.RstScale).ToLowerInvariant() : command.Key + " 0", isCalledFromRpc: false);
    }

    protected override void OnWake()
    {
        _commandExecutor = Object.Get<CommandExecutor>()!;
        _commandExecutor.OnCommandExecuted += static command =>
        {
            if (command is IAprilCommand) Store.Main.Set(COMMAND_PREFS_KEY + command.CommandType, 1);
        };
    }
}
