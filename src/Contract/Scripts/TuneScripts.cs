namespace Orvo.Contract.Scripts;

/// <summary>What is fitted to a car and painted on it. All answer with the car's whole tuning. Colours are six hexadecimal digits.</summary>
public static class TuneScripts
{
    public static readonly Script<ByCar> Get = new("tune", "getCarTunung");
    public static readonly Script<Plate> SetPlate = new("tune", "setPlate");
    public static readonly Script<BodyPart> SetBodyPart = new("tune", "setBodyPart");
    public static readonly Script<Decal> SetDecal = new("tune", "setColorableBodyPart");
    public static readonly Script<Hood> SetHood = new("tune", "setPaintableBodyPart");
    public static readonly Script<Look> SetCarColor = new("tune", "setCarColor");
    public static readonly Script<Tint> SetGlassColor = new("tune", "setGlassColor");
    public static readonly Script<Look> SetNeon = new("tune", "setNeon");
    public static readonly Script<Look> SetCloud = new("tune", "setCloud");
    public static readonly Script<Wheels> SetWheels = new("tune", "setWheels");
    public static readonly Script<Drive> SetWheelType = new("tune", "setWheelType");
}

public interface ITuningChange
{
    /// <summary>The car.</summary>
    string cid { get; }
}

public sealed record Plate(string cid, string plt) : ITuningChange;

/// <param name="tid">The player's tuning item; none for the stock part.</param>
/// <param name="sl">The place's key in <see cref="CarInstanceTuning"/>.</param>
public sealed record BodyPart(string cid, string? tid, string sl) : ITuningChange;

public sealed record Decal(string cid, string? tiid, string sl, string c) : ITuningChange;

/// <param name="t">A <see cref="PaintType"/> number.</param>
public sealed record Hood(string cid, string? tid, string sl, int t, string c) : ITuningChange;

/// <param name="t">The number of a kind of paint, neon or smoke.</param>
public sealed record Look(string cid, int t, string c) : ITuningChange;

/// <param name="a">The tint level.</param>
public sealed record Tint(string cid, int a, string c) : ITuningChange;

/// <param name="d">The JSON text of <see cref="Disks"/>; none leaves them.</param>
/// <param name="t">The JSON text of <see cref="Tires"/>.</param>
/// <param name="c">The JSON text of <see cref="Cloud"/>.</param>
public sealed record Wheels(string cid, string? d = null, string? t = null, string? c = null) : ITuningChange;

public sealed record Drive(string cid, WheelType type) : ITuningChange;
