using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;
using static Orvo.Game.Widgets.ButtonCustomizator;

namespace Orvo.Game.Shell.Settings;

// The player puts the driving buttons where his hands are.
public sealed partial class SettingsManagerGame
{
    private readonly List<ButtonCustomizator> controlButtons = [];
    private Component? editor;
    // What was on show when the editor opened. The car's menu means that the player was at the wheel, and not on foot.
    private bool _carMenuActive;
    private bool _emojiButtonActive;

    /// <summary>The menu of a match at the wheel; null where there is none.</summary>
    public SceneObject? menuForCar { get; set; }
    /// <summary>The same on foot. Nothing in the game sets it, so the editor leaves that menu as it is.</summary>
    public SceneObject? menuForCharacter { get; set; }

    /// <summary>Opens the editor of the buttons on the screen, or closes it and gives back what was there.</summary>
    public void CustomizatorButton(bool value)
    {
        if (value) OpenEditor();
        else CloseEditor();
        if (Current<IMatchScreen>.It is not { } screen) return;
        if (value) (_carMenuActive, _emojiButtonActive) = (menuForCar is { Active: true }, screen.EmojiButton is { Active: true });
        Show(screen.EmojiButton, value || _emojiButtonActive);
        Show(screen.CarControls, value || _carMenuActive);
        Show(screen.CharacterControls, value || !_carMenuActive);
        Show(menuForCar, !value && _carMenuActive);
        Show(menuForCharacter, !value && !_carMenuActive);

        static void Show(SceneObject? thing, bool shown)
        {
            if (thing is not null) thing.Active = shown;
        }
    }

    public void ResetControlButtonsCustomProperties()
    {
        foreach (var handle in controlButtons) handle.ResetProperties();
    }

    /// <summary>Closes the settings, or the editor in their place.</summary>
    public void CloseAll()
    {
        if (editor.Alive() is not null) CustomizatorButton(false);
        Close();
    }

    private void OpenEditor()
    {
        if (editor.Alive() is not null || Tarvo_MobileButtons.Instance is not { } buttons) return;
        Close();
        controlButtons.Clear();
        editor = New<TouchArea>("Arrange").Fill().On(Theme.Ink.WithAlpha(0.35f), catches: true).LiesOverRoad(leavesScreen: true).Holds(
            Column(16, (32, 24), Align.Middle, Align.Middle).OnPanel().Pin(Place.Top, 0, -Margin).Holds(
                Text(align: Align.Middle).Says("layoutHint"),
                Row().Holds(
                    Button("", ResetControlButtonsCustomProperties, "Reset the layout").Says("resetLayout"),
                    MainButton("", () => CustomizatorButton(false), "Layout done").Says("layoutDone").AsBack())));
        this.Holds(editor);
        StartRoutine(AddHandles(buttons));
    }

    private IEnumerator AddHandles(Tarvo_MobileButtons buttons)
    {
        // The driving controls come back once the settings no longer cover the road.
        yield return Wait.EndOfFrame;
        if (editor.Alive() is not { } open) yield break;
        (ButtonType Type, Component? Control)[] controls =
        [
            (ButtonType.Gas, buttons.gasButton), (ButtonType.Brake, buttons.brakeButton), (ButtonType.Handbrake, buttons.handbrakeButton),
            (ButtonType.Left, buttons.leftButton), (ButtonType.Right, buttons.rightButton), (ButtonType.Nitro, buttons.NOSButton),
        ];
        foreach (var (type, control) in controls)
            if (control is { Object.ActiveInTree: true })
                open.Holds(Handle(control, type, CustomizeType.Position), Handle(control, type, CustomizeType.Size));
    }

    private void CloseEditor()
    {
        if (editor.Alive() is not { } open) return;
        editor = null;
        controlButtons.Clear();
        open.Object.Destroy();
        Open();
    }

    /// <summary>Lies over a button and moves it, or hangs at its corner and resizes it.</summary>
    private Component Handle(Component control, ButtonType type, CustomizeType kind)
    {
        var isMove = kind == CustomizeType.Position;
        var handle = Area(name: $"{kind} {type}").On(Theme.Accent.WithAlpha(isMove ? 0.25f : 1), isMove ? 24 : 10, 3, catches: true);
        handle.Object.Get<Image>()!.Edge = Theme.Accent;
        if (!isMove) handle.Holds(Sign(Icon.FullScreen, Theme.Normal, Theme.Ink).Pin(Place.Middle));
        controlButtons.Add(handle.Object.Add<ButtonCustomizator>(made =>
            (made.Type, made.Customizes, made.ObjectToCustomize) = (type, kind, control.Transform)));
        return handle.And<Rect, FollowsControl>(follower => (follower.Control, follower.IsCorner) = (control.RectOf(), !isMove));
    }

    /// <summary>Keeps a handle on the control that it changes.</summary>
    private sealed class FollowsControl : Component
    {
        // The size of a handle that hangs at a corner.
        private const float Corner = 56;

        public Rect Control { get; set; } = null!;
        public bool IsCorner { get; set; }

        protected override void OnStart() => Follow();
        protected override void OnLateFrame() => Follow();

        private void Follow()
        {
            var (left, low, width, height) = Control.Local;
            var parent = Transform.Parent!;
            var from = parent.PointToLocal(Control.Transform.PointToWorld(new Vector3(left, low, 0)));
            var to = parent.PointToLocal(Control.Transform.PointToWorld(new Vector3(left + width, low + height, 0)));
            var rect = Object.Get<Rect>()!;
            rect.Free = true;
            rect.Size = IsCorner ? new Vector2(Corner) : new Vector2(to.X - from.X, to.Y - from.Y);
            Transform.LocalPosition = IsCorner ? to : (from + to) / 2;
        }
    }
}
