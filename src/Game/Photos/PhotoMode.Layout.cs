/*
 * Builds the photo mode once for a match and ties its widgets to the settings. Create makes the
 * cameras and effects, then the widgets, then binds the settings, which need both. Sliders,
 * toggles and lists write into Settings, and listeners set the widgets silently when a setting
 * changes elsewhere, so the two agree without calling each other in a circle. Sticks and drone
 * buttons only hold values, which are read in each frame to fly the camera.
 */
using Orvo.Engine.Animation;
using Orvo.Engine.Graphics;
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Photos;

// The layout of the photo mode. The tools stand at the right edge, and one key hides everything.
public sealed partial class PhotoMode
{
    private const int Templates = 5;
    private const float SheetWidth = 640, SliderWidth = 280;

    /// <summary>
    /// The slider rows by their setting. ShowLens hides the shake rows through it and StepOut the
    /// wheel row, and both throw if the key has no row.
    /// </summary>
    private readonly Dictionary<FloatKey, SceneObject> lines = [];
    /// <summary>
    /// Two groups, because hiding the menu fades the first to nothing, while the second keeps a
    /// trace of itself.
    /// </summary>
    private Group menu = null!, cornerButtons = null!;
    private Component tools = null!, buttonDron = null!, shutter = null!;
    private TouchStick leftController = null!, rightController = null!;
    private GridSwitcher grid = null!;
    private Button lookToTargetB = null!;
    private Toggle outside = null!, himself = null!;
    private Image flash = null!;
    private Label hint = null!;
    /// <summary>
    /// What the hint was last written for. Open sets it to null, so that the next frame writes the
    /// hint again.
    /// </summary>
    private (DeviceKind Device, bool IsDriving)? hintedFor;

    /// <summary>The way in which the drone's held button flies it; zero while none is held.</summary>
    private Vector2 pressed;

    /// <summary>
    /// Read when the photo mode opens and when the drone buttons are switched. A change of device
    /// in between does not by itself show or hide the sticks.
    /// </summary>
    private static bool HasTouch => Devices.Last == DeviceKind.Touch;

    /// <summary>Puts the photo mode, closed, into the screen of a match.</summary>
    public static PhotoMode Create(UIObject hud)
    {
        var made = New<PhotoMode>("Photo mode").Fill().Hidden().LiesOverRoad();
        made.over = made.Object.Get<OverRoad>()!;
        // The shots belong to the match's screen object, not to the photo mode's, which is
        // inactive while closed.
        made.shots = hud.Object.Add<HiResScreenShots>();
        made.shots.Shot += made.Flash;
        made.AddCameras();
        hud.Holds(made.Build());
        // Must come after Build and AddCameras: it takes a method of the finished grid, and its
        // listeners reach for the effects and the current camera.
        made.BindSettings();
        Current<IPhotoMode>.It = Current<PhotoMode>.It = made;
        return made;
    }

    /// <summary>
    /// Needs StartCam to exist already, because the drone flies its camera and the other views copy
    /// from it.
    /// </summary>
    private void AddCameras()
    {
        effects = new SceneObject("Photo effects") { Active = false }.Add<EffectVolume>(static made => made.Order = EffectOrder);
        (tail, tailAndSight) = (View<TailCamera>("Follow camera"), View<TailCamera>("Follow and look camera"));
        // Asks for the place anew at each call, so the drone learns where the player is now, or
        // null if he has neither body nor car.
        drone = new DroneCamera(StartCam.Instance!.droneCam, static () => Home?.Position);
        (followCamera, lookCamera, followAndLook) = (new(tail), new(View<VirtualCamera>("Look camera")), new(tailAndSight));
        // ShowLens reads the current camera, so there must be one before the first opening.
        control = drone;

        // Makes a view that stays inactive until Take chooses it, with the priority and far
        // distance of the drone's camera.
        static T View<T>(string name) where T : VirtualCamera, new()
        {
            var view = new SceneObject(name) { Active = false };
            return view.Add<T>(static camera => (camera.Priority, camera.Far) = (StartCam.Instance!.droneCam.Priority, StartCam.Instance.droneCam.Far));
        }
    }

    /// <summary>
    /// Order matters: Thirds sets the grid that the grid switch in Sheet then uses. The corner
    /// buttons stand outside the menu's group, so they outlast it when it is hidden. The right
    /// stick is moved by -640 - 120 = -760, clear of the sheet, which reaches 640 + 40 = 680 from
    /// the right edge.
    /// </summary>
    private PhotoMode Build() => this.Holds(
        flash = Shape(Color.White.WithAlpha(0), 0, "Flash").Fill(),
        Thirds(),
        Area(name: "Photographer's menu").Fill().With(area => menu = area.Object.Add<Group>()).Holds(
            tools = Sheet().Hidden(),
            leftController = TouchStick.Make("Fly stick").Pin(Place.BottomLeft, 90, 220),
            rightController = TouchStick.Make("Turn stick").Pin(Place.BottomRight, -SheetWidth - 120, 90),
            buttonDron = DroneButtons().Hidden(),
            shutter = Column(18, across: Align.Start, name: "Shutter").Pin(Place.BottomLeft, 40, 40).Holds(
                Row(0, (20, 12), name: "Hint").On(Theme.Ink.WithAlpha(0.6f), Theme.CardRadius).Holds(hint = Text()),
                MainButton("", TakeScreenshot, "Take a picture").Says("photoTake"))),
        Row(12).Pin(Place.TopRight, -40, -40).With(row => cornerButtons = row.Object.Add<Group>()).Holds(
            lookToTargetB = IconButton(Icon.Lock, LookToTargetButton, "Turn with the player").Tells("photoTurnAlong").Hidden(),
            IconButton(Icon.Filter, SwitchTools, "Photo tools").Tells("photoTools"),
            IconButton(Icon.Picture, () => Settings.Booleans.Change(BooleanKey.MenuHidden, !Settings.Booleans[BooleanKey.MenuHidden]), "Hide the menu").Tells("photoMenuHidden"),
            IconButton(Icon.Close, ModeSwitch, "Leave the photo mode").Tells("photoLeave")));

    // Opens or closes the tools. If keys and gamepad were moving through them, they fly or drive again.
    private void SwitchTools()
    {
        if (IsInSheet) EnterSheet(false);
        else tools.Object.Active = !tools.Object.Active;
    }

    private Component Sheet()
    {
        Component[] pages =
        [
            Page(
                Line("photoFollow", follow = PlayerList("Follow a player")),
                Line("photoLookAt", lookAt = PlayerList("Look at a player")),
                Line(FloatKey.Lens), Line(FloatKey.Incline), Line(FloatKey.HeightChange), Line(FloatKey.MoveSpeed), Line(FloatKey.RotationSpeed),
                Switch(BooleanKey.StabilizationEnabled), Switch(BooleanKey.ButtonsEnabled),
                Line("photoShake", Shake()), Line(FloatKey.ShakeAmplitude), Line(FloatKey.ShakeFrequency)),
            Page(
                Switch(BooleanKey.DofEnabled), Line(FloatKey.DepthOfSharpness), himself = Switch(BooleanKey.DofTarget),
                Switch(BooleanKey.ShadowsEnabled), Line(FloatKey.ShadowsIntensity), Line(FloatKey.ShadowsRadius),
                Switch(BooleanKey.BakedLightsEnabled), Switch(BooleanKey.HeadLightsDisabled)),
            Page(
                Line(FloatKey.WheelRotation), outside = Switch(BooleanKey.OutsideCar), Switch(BooleanKey.ControlsEnabled), Switch(BooleanKey.GridEnabled).With(own => grid.Toggle = own),
                Switch(BooleanKey.NamesHidden), Switch(BooleanKey.ActivityHidden), Switch(BooleanKey.CarNumbersDisabled)),
        ];
        // One tab for each page, in the same order. The tabs' objects bear the text keys as names,
        // which the next step turns into labels.
        var tabs = Tabs("photoCamera", "photoLight", "photoScene");
        foreach (var tab in tabs.Object.GetInChildren<Toggle>(hidden: true)) tab.Says(tab.Object.Name);
        return Column(12, (28, 20), name: "Photo sheet").OnPanel().Width(SheetWidth).Height(780).Pin(Place.TopRight, -40, -202).Holds(
            tabs.Switches(pages),
            Kit.Line(),
            Area(name: "Pages").Grow().Holds(pages),
            Row(8, name: "Templates").Holds(Looks().Grow(), IconButton(Icon.Undo, ResetSettings, "Reset the look").Tells("photoReset")));
    }

    private static Component Page(params ReadOnlySpan<Component> lines) => Scroll(Column(4).Holds(lines)).Fill();

    // The templates to choose from, by their numbers.
    private Component Looks()
    {
        // The labels run from 1 to 5, but the choice starts at 0, the template that the first
        // opening loads.
        var chosen = Choices(0, SwitchTemplate, [.. Enumerable.Range(1, Templates).Select(static look => look.ToString())]);
        // SwitchTemplate changes this setting itself, so the answer must be silent.
        Settings.Integers.AddListener(IntegerKey.ProfileIndex, chosen.SetSilently);
        // Narrower than usual, because the row also holds the reset button.
        foreach (var look in chosen.Object.GetInChildren<Flow>(hidden: true)) look.Padding = (18, 0);
        return chosen;
    }

    private Component Shake()
    {
        // The options keep the order of Shakes, because ShowLens uses the chosen number as an
        // index into it. Number 0 is no shake.
        shake = DropDown([.. Shakes.Select(static shake => Say(shake.Name))], 0, value => Settings.Integers.Change(IntegerKey.ShakeProfileIndex, value), "Shake");
        Settings.Integers.AddListener(IntegerKey.ShakeProfileIndex, shake.SetSilently);
        return shake;
    }

    private static Component Line(string text, Component control) => Row(name: text).Height(Theme.Touch).Holds(Text().Says(text).Grow(), control.Width(SliderWidth)).AsLine();

    private Component Line(FloatKey key)
    {
        // Throws if the game's settings list no range for the key, so a new slider needs an entry
        // there first.
        var range = OrvoSettings.Instance.rangeFloatValues.First(range => range.key == key).minMax;
        var slider = Slider(range.X, range.Y, Settings.Floats[key], value => Settings.Floats.Change(key, value), name: $"{key}");
        Settings.Floats.AddListener(key, slider.SetSilently);
        // FloatKey.Lens, for example, gets the text key "photoLens".
        return Line($"photo{key}", slider).With(line => lines[key] = line.Object);
    }

    private Toggle Switch(BooleanKey key)
    {
        // Starts off, whatever the setting holds, and takes the real value only through the
        // listener below.
        var toggle = Toggle(" ", false, value => Settings.Booleans.Change(key, value), $"{key}").Says($"photo{key}");
        Settings.Booleans.AddListener(key, value => toggle.SetSilently(value));
        return toggle;
    }

    // Four lines that divide the picture into thirds.
    private Component Thirds()
    {
        var lines = Area(name: "Thirds").Fill().Hidden();
        // Each round adds one level and one upright line, at a third and then at two thirds.
        foreach (var third in (ReadOnlySpan<float>)[1 / 3f, 2 / 3f])
            lines.Holds(Across(new(0, third), new(1, third)), Across(new(third, 0), new(third, 1)));
        // Sits on the photo mode's own object, since the lines themselves start hidden.
        grid = Object.Add<GridSwitcher>(made => made.Grid = lines.Object);
        return lines;

        // Anchors stretch the line one way, and the size gives its thickness the other way. From
        // (0, 1/3) to (1, 1/3) the Y values are equal, so the height is 2, and the width adds 0 to
        // the full span.
        static Component Across(Vector2 from, Vector2 to) => Shape(Color.White.WithAlpha(0.5f), name: "Third").With(line =>
        {
            (line.Rect.AnchorMin, line.Rect.AnchorMax) = (from, to);
            (line.Rect.Width, line.Rect.Height) = (from.X == to.X ? 2 : 0, from.Y == to.Y ? 2 : 0);
        });
    }

    /// <summary>Buttons for players who fly with the mouse alone.</summary>
    private Component DroneButtons()
    {
        // A held button counts as a stick that is pushed this far.
        const float Pace = 0.4f;
        return Area(340, 340, "Drone buttons").Pin(Place.BottomLeft, 60, 220).Holds(
            Key(Icon.Up, Place.Top, Vector2.UnitY), Key(Icon.Down, Place.Bottom, -Vector2.UnitY), Key(Icon.Left, Place.Left, -Vector2.UnitX), Key(Icon.Right, Place.Right, Vector2.UnitX));

        // All four share the field pressed, so the last one pressed counts. Up gives (0, 0.4),
        // which ReadFlight adds to the left stick before it limits the sum to length 1.
        Component Key(string sign, Vector2 place, Vector2 way)
        {
            var key = Area().On(TouchStick.Glass, 24, 3, catches: true).Size(104, 104).Pin(place).Holds(Sign(sign, 48, Theme.Text).Pin(Place.Middle));
            key.Object.Add<Touchable>(touch =>
            {
                touch.Pressed.Bind(_ => pressed = Pace * way);
                touch.Released.Bind(_ => pressed = Vector2.Zero);
            });
            return key;
        }
    }

    /// <summary>Writes the keys by their names on the player's keyboard.</summary>
    private void WriteHint()
    {
        var now = (Devices.Last, IsDriving);
        // Called in every frame, but the text is only put together again when the device or the
        // driving changes.
        if (hintedFor == now) return;
        hintedFor = now;
        // Only the gamepad has a text for driving, because HearKeys hides the hint from other
        // devices while the player drives.
        hint.Text = Devices.Last == DeviceKind.Gamepad
            ? Fill(IsDriving ? "photoHintDrive" : "photoHintPad",
                "{SHOT}", KeyCaps.NameOf(IsDriving ? PadButton.Back : PadButton.South), "{TOOLS}", KeyCaps.NameOf(PadButton.North), "{LEAVE}", KeyCaps.NameOf(PadButton.East))
            : Fill("photoHint", "{FLY}", $"{KeyCaps.NameOf(Key.W)}{KeyCaps.NameOf(Key.A)}{KeyCaps.NameOf(Key.S)}{KeyCaps.NameOf(Key.D)}",
                "{SINK}", KeyCaps.NameOf(Key.Q), "{RISE}", KeyCaps.NameOf(Key.E), "{HIDE}", KeyCaps.NameOf(Key.H));

        // The names come in pairs: a placeholder, then what replaces it.
        static string Fill(string key, params string[] names) => LocalizationService.Instance.GetTextWithArgument(key, names);
    }

    private void Flash()
    {
        Hud.PlayQueued(HiResScreenShots.Click);
        // Falls from 0.8 to 0 in half a second, so it is 0.4 halfway. It runs in real time, apart
        // from the game's clock.
        Tween.Run(0.5f, t => flash.Color = Color.White.WithAlpha(0.8f * (1 - t)), flash).InRealTime();
    }

    /// <summary>
    /// For places that need the finished text itself, such as the options of a list.
    /// </summary>
    private static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);
}
