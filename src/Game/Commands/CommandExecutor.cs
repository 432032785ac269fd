using Orvo.Engine.Audio;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.People;
using Orvo.Online.Rooms;

namespace Orvo.Game.Commands;

/// <summary>Lets cars hear commands. It stands on the one map where they do.</summary>
public sealed class CarCommands : Component, ICarCommands
{
    public void Await(LerpCar car)
    {
        // The player's own car gets its executor when he sits in it: before that he can type nothing for it.
        if (!car.IsMine) car.Object.GetOrAdd<CommandExecutor>();
    }

    public void Init(LerpCar car, LerpCharacter character)
    {
        car.Object.GetOrAdd<CommandExecutor>().Init(car, character);
        if (car.IsMine) car.Object.GetOrAdd<CommandDetector>();
    }

    protected override void OnWake()
    {
        Current<ICarCommands>.It = this;
        PlayCommands.Add("trick", static async command =>
        {
            if (await command.Need(static () => MatchCarSpawner.Instance?.PlayerCarLerpCar.Alive()?.Object.Get<CommandExecutor>(), "car that hears it") is { } executor
                && !executor.TryExecuteCommand(command.Text(0), isCalledFromRpc: false))
                command.Fail("there is no such trick");
        });
    }
}

/// <summary>Runs on one car what its player types, here and wherever others see the car.</summary>
public sealed class CommandExecutor : NetworkComponent
{
    private readonly Dictionary<string, Command> commands = new(StringComparer.Ordinal);

    /// <summary>Commands that arrived before the car had its driver. Only so many are kept, so that nobody can send them without end.</summary>
    private readonly List<string> early = [];
    private const int MostEarly = 50;

    private LerpCar car = null!;

    /// <summary>Raised just before a command runs on the player's own car, typed or not.</summary>
    public event Action<Command>? OnCommandExecuted;

    public IEnumerable<Command> Commands => commands.Values;

    public void Init(LerpCar car, LerpCharacter character)
    {
        this.car = car;
        if (commands.Count == 0)
            foreach (var command in AllCommands.Make()) commands.Add(command.Key, command);
        foreach (var command in commands.Values) command.Init(car, character);
        View.Client.NewcomerWaits -= TellNewcomer;
        if (car.IsMine) View.Client.NewcomerWaits += TellNewcomer;
        foreach (var told in early) TryExecuteCommand(told, isCalledFromRpc: true);
        early.Clear();
    }

    /// <returns>Whether it was a command. If not, it is what the player says.</returns>
    public bool TryExecuteCommand(string commandText, bool isCalledFromRpc)
    {
        var words = Command.Split(commandText);
        if (words.Length == 0 || !commands.TryGetValue(words[0], out var command) || !command.ArgumentsValid(words)) return false;
        if (!isCalledFromRpc) UIObject.instance?.CloseChat();
        foreach (var other in commands.Values)
            if (other != command) other.OnOtherCommandExecuted(command);
        if (car.IsMine) OnCommandExecuted?.Invoke(command);
        command.Execute(words);
        if (isCalledFromRpc) return true;
        PlayfabController.ReportAppMetricaEvent("Cheats", "Command", command.Key);
        if (command.ExecutionSound.Length > 0) Sound.Play(command.ExecutionSound, car.Transform.Position);
        if (command.ShowExecutionNotification)
            UIObject.instance?.NotificationPanel.ShowUniqueNotification(LocalizationService.Instance.GetTextByKey(command.Key), Command.MessageDuration);
        if (command.ExecuteOnRemoteCars) View.Call(To.Others, OnCommandExecutedOnRemoteCar, command.NetworkCommandTextModifier(commandText));
        return true;
    }

    protected override void OnDestroyed()
    {
        View.Client.NewcomerWaits -= TellNewcomer;
        foreach (var command in commands.Values) command.Reset();
    }

    [Remote(From = Caller.Owner)]
    private void OnCommandExecutedOnRemoteCar(string commandText)
    {
        var told = commandText.ToLowerInvariant();
        if (commands.Count > 0) TryExecuteCommand(told, isCalledFromRpc: true);
        else if (early.Count < MostEarly) early.Add(told);
    }

    /// <summary>Sends a newcomer the tricks that are on, so that he sees the car as it is.</summary>
    private void TellNewcomer(RoomPlayer player)
    {
        foreach (var command in commands.Values)
            if (command is IAprilCommand { IsActive: true } && command.ExecuteOnRemoteCars)
                View.Call(player, OnCommandExecutedOnRemoteCar, command.NetworkCommandTextModifier(command.Key));
    }
}
