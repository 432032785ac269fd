using Orvo.Engine.Audio;
using Orvo.Game.Base;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.People;

namespace Orvo.Game.Commands;

/// <summary>The commands that can be typed, in lower case. The tasks of the fair ask for them.</summary>
public enum AprilCommandType
{
    BugMode,
    FlyMode,
    GunMode,
    Optimization,
    FillNos,
    DogMode,
    NewCarSounds,
    SoundOff,
    RndScale,
    RstScale,
    PartyMode,
    LavaMode,
    SuperKick,
}

/// <summary>A trick that lasts until something ends it.</summary>
public interface IAprilCommand
{
    /// <summary>The trick is on now.</summary>
    bool IsActive { get; }
}

/// <summary>A word typed into the chat that plays a trick on the player's car. Each car has its own copy of every command, also in the games of other players.</summary>
public abstract class Command(AprilCommandType type)
{
    /// <summary>Seconds for which its messages stay.</summary>
    protected internal const float MessageDuration = 4;

    private static readonly char[] Blank = [' '];

    /// <summary>The word that is typed after "/", and the key of its notification.</summary>
    public string Key { get; } = type.ToString().ToLowerInvariant();

    public AprilCommandType CommandType => type;

    /// <summary>The other players see it, too.</summary>
    public virtual bool ExecuteOnRemoteCars => true;

    /// <summary>Whether the player reads the command's name when it starts. Some tell what they do in their own way.</summary>
    public virtual bool ShowExecutionNotification => false;

    /// <summary>Heard at the car when its player has typed it.</summary>
    public virtual string ExecutionSound => "";

    protected LerpCar Car { get; private set; } = null!;
    protected LerpCharacter Character { get; private set; } = null!;

    public static string[] Split(string text) => text.Split(Blank, StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);

    public virtual void Init(LerpCar car, LerpCharacter character) => (Car, Character) = (car, character);

    /// <param name="args">All words; the first is the key.</param>
    public virtual bool ArgumentsValid(string[] args) => args.Length == 1;

    public abstract void Execute(string[] args);

    /// <summary>Called before another command runs on the same car.</summary>
    public virtual void OnOtherCommandExecuted(Command command)
    {
    }

    /// <summary>The command that is sent to the other players after it has run here, so that the same happens to their copies of the car.</summary>
    public virtual string NetworkCommandTextModifier(string commandText) => commandText;

    /// <summary>Puts the car back as it was before the command.</summary>
    public abstract void Reset();

    /// <summary>Only the car's own player reads it.</summary>
    protected void ShowNotification(string key)
    {
        if (Car.IsMine) UIObject.instance?.NotificationPanel.ShowUniqueNotification(LocalizationService.Instance.GetTextByKey(key), MessageDuration);
    }

    /// <summary>Only the car's own player hears it.</summary>
    protected void PlaySound(string sound)
    {
        if (sound.Length > 0 && Car.IsMine) Sound.Play(sound, Car.Transform.Position);
    }

    /// <summary>Whether the command stands alone, or with a whole number from 0 up to <paramref name="most"/> after it.</summary>
    protected static bool IsNumbered(string[] args, int most = int.MaxValue) => args.Length == 1 || args.Length == 2 && int.TryParse(args[1], out var number) && number >= 0 && number <= most;
}
