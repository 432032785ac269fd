using Orvo.Engine.Ui;
using Orvo.Game.Base;

namespace Orvo.Game.Widgets;

/// <summary>Lets the player move or resize one of the driving controls, in the settings.</summary>
public class ButtonCustomizator : Component, IDraggable
{
    // Units of drag that double a control.
    private const float FullDrag = 200;

    // Where the finger took hold: seen from the control when it is moved, in the whole field when it is resized.
    private Vector2 grip;

    /// <summary>The driving controls. Their names are part of what is stored.</summary>
    public enum ButtonType
    {
        Gas,
        Brake,
        Handbrake,
        Right,
        Left,
        SteeringWheel,
        Talk,
        EmojiPanel,
        EmojiButton,
        Nitro,
        Respawn,
        Jump,
    }

    public enum CustomizeType
    {
        Position,
        Size,
    }

    public ButtonType Type { get; set; }
    public CustomizeType Customizes { get; set; }
    public Transform ObjectToCustomize { get; set; } = null!;

    /// <summary>Applies what is stored. If nothing is, the present place and size become the ones to return to.</summary>
    /// <param name="defaultProperties">The place and size to return to, and not those that the player has chosen.</param>
    public void LoadProperties(bool defaultProperties)
    {
        if (ButtonLayout.Read(Type, Customizes, defaultProperties) is not { } stored)
        {
            SaveProperties(true);
            return;
        }
        if (Customizes == CustomizeType.Position) ObjectToCustomize.LocalPosition = stored;
        else ObjectToCustomize.LocalScale = stored;
        if (defaultProperties) SaveProperties(false);
    }

    public void SaveProperties(bool defaultProperties) =>
        ButtonLayout.Write(Type, Customizes, defaultProperties,
            Customizes == CustomizeType.Position ? ObjectToCustomize.LocalPosition : ObjectToCustomize.LocalScale);

    public void ResetProperties() => LoadProperties(true);

    protected override void OnStart()
    {
        ObjectToCustomize.GivePlace();
        LoadProperties(false);
    }

    void IDraggable.BeginDrag(Pointer pointer) =>
        grip = pointer.In(Field) - (Customizes == CustomizeType.Position ? Flat(ObjectToCustomize.LocalPosition) : Vector2.Zero);

    void IDraggable.Drag(Pointer pointer)
    {
        if (Customizes == CustomizeType.Position)
        {
            ObjectToCustomize.LocalPosition = new Vector3(pointer.In(Field) - grip, 0);
            return;
        }
        var size = Math.Clamp(Vector2.Distance(pointer.In(Field), grip) / FullDrag + 1, 1, ButtonLayout.LargestSize);
        var now = ObjectToCustomize.LocalScale;
        ObjectToCustomize.LocalScale = new Vector3(MathF.CopySign(size, now.X), MathF.CopySign(size, now.Y), now.Z);
    }

    void IDraggable.EndDrag(Pointer pointer) => SaveProperties(false);

    private Rect Field => ObjectToCustomize.Parent!.Object.GetOrAdd<Rect>();
    private static Vector2 Flat(Vector3 v) => new(v.X, v.Y);
}

/// <summary>Gives a driving control the place and size that the player chose.</summary>
public class ButtonCustomizationLoader : Component
{
    public ButtonCustomizator.ButtonType Type { get; set; }

    protected override void OnStart()
    {
        Transform.GivePlace();
        LoadProperties();
    }

    public void LoadProperties()
    {
        if (ButtonLayout.Read(Type, ButtonCustomizator.CustomizeType.Position, defaults: false) is { } position) Transform.LocalPosition = position;
        if (ButtonLayout.Read(Type, ButtonCustomizator.CustomizeType.Size, defaults: false) is { } size) Transform.LocalScale = size;
    }
}

/// <summary>The stored layout of the driving controls: GasPositionX, DefaultGasSizeY and so on.</summary>
internal static class ButtonLayout
{
    /// <summary>How many times its own size a control can get.</summary>
    public const float LargestSize = 2;

    private const string DefaultPrefix = "Default";

    /// <summary>None unless all three axes are there.</summary>
    public static Vector3? Read(ButtonCustomizator.ButtonType control, ButtonCustomizator.CustomizeType kind, bool defaults)
    {
        var key = Key(control, kind, defaults);
        if (!Store.Main.Has(key + "X") || !Store.Main.Has(key + "Y") || !Store.Main.Has(key + "Z")) return null;
        var stored = new Vector3(Store.Main.GetFloat(key + "X"), Store.Main.GetFloat(key + "Y"), Store.Main.GetFloat(key + "Z"));
        return kind == ButtonCustomizator.CustomizeType.Size ? Vector3.Clamp(stored, new Vector3(-LargestSize), new Vector3(LargestSize)) : stored;
    }

    public static void Write(ButtonCustomizator.ButtonType control, ButtonCustomizator.CustomizeType kind, bool defaults, Vector3 value)
    {
        var key = Key(control, kind, defaults);
        Store.Main.Set(key + "X", value.X);
        Store.Main.Set(key + "Y", value.Y);
        Store.Main.Set(key + "Z", value.Z);
    }

    private static string Key(ButtonCustomizator.ButtonType control, ButtonCustomizator.CustomizeType kind, bool defaults) =>
        $"{(defaults ? DefaultPrefix : "")}{control}{kind}";
}
