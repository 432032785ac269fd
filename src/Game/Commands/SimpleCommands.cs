using Orvo.Game.Car.Performance;

namespace Orvo.Game.Commands;

/// <summary>Makes all commands for one car.</summary>
internal static class AllCommands
{
    public static Command[] Make() =>
    [
        new BugsMod(), new Fly(), new Pistol(), new Optimization(), new FillNitro(), new DogMode(), new ChangeAudio(), new OffAudio(), new RandomCarScale(),
        new ResetCarScale(), new PartyMode(), new Labyrinth(), new SuperKick(),
    ];
}

public sealed class FillNitro() : Command(AprilCommandType.FillNos)
{
    public override bool ExecuteOnRemoteCars => false;
    public override bool ShowExecutionNotification => true;
    public override string ExecutionSound => "event:/Cars/BlowOff";

    public override void Execute(string[] args) => Car.Controller.FillNoS();

    public override void Reset()
    {
    }
}

/// <summary>Gives the car the sound of another engine.</summary>
public sealed class ChangeAudio() : Command(AprilCommandType.NewCarSounds)
{
    /// <summary>The models whose engines are heard: the loud one in every car but its own, which gets the humble one.</summary>
    private const string Loud = "VESSARI_NOTTURNA", Humble = "LUNEV_STEPA";

    /// <summary>The sound of the car's own engine, and the one that is heard in its place.</summary>
    private Tarvo_RES_camera? own, changed;

    public override bool ShowExecutionNotification => true;

    public override void Execute(string[] args)
    {
        if (changed is not null || Car.Controller.ResCamera is not { } engine) return;
        var other = Car.CarName == Loud ? Humble : Loud;
        if (Template.Create($"Tuning/{other}/EngineSound", Car.Object)?.Get<Tarvo_RES_camera>() is not { } sound) return;
        (own, changed) = (engine, sound);
        own.Object.Active = false;
        changed.Init(Car.Controller);
        Car.Controller.InitCarSoundConfiguration(other);
    }

    public override void Reset()
    {
        if (changed is null) return;
        if (!changed.IsDestroyed) changed.Object.Destroy();
        changed = null;
        if (Car.IsDestroyed || own.Alive() is not { } engine) return;
        engine.Object.Active = true;
        engine.Init(Car.Controller);
        Car.Controller.InitCarSoundConfiguration(Car.CarName);
    }

    public override void OnOtherCommandExecuted(Command command)
    {
        if (command is not OffAudio) return;
        ShowNotification(changed is null ? "soundoff_error" : "soundoff_off");
        Reset();
    }
}

/// <summary>Brings back the engine's own sound: <see cref="ChangeAudio"/> ends when it hears of this command.</summary>
public sealed class OffAudio() : Command(AprilCommandType.SoundOff)
{
    public override void Execute(string[] args)
    {
    }

    public override void Reset()
    {
    }
}
