using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Match.Hud;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.SkillsTests;

/// <summary>Acts when it was held until its ring is full. A player who lets go sooner is told so, and can press again at once.</summary>
public abstract class HoldButton : Component
{
    private const float Side = 96, HeldScale = 1.35f;
    private const float SecondsToFill = 0.5f, SecondsToEmpty = 1, SecondsToGrow = 0.2f, SecondsToShrink = 0.4f;
    private const float SecondsToRead = 2;

    private Image ring = null!;
    private Label keyName = null!;
    private DeviceKind? shownDevice;
    private bool isFilling, isHeld;
    /// <summary>It has acted, and listens to nobody until its ring has run empty.</summary>
    private bool isResting;
    /// <summary>How much of the ring fills in a second, or runs empty.</summary>
    private float filling, emptying;

    /// <summary>The key that works like the button; its name stands on the button.</summary>
    protected abstract InputAction Key { get; }

    public void Down()
    {
        if (isHeld || isResting || !CanAct) return;
        isFilling = isHeld = true;
        // The rest of the ring always takes the full time, so that several taps are no quicker than one press.
        filling = (1 - ring.Amount) / SecondsToFill;
    }

    /// <summary>The player lets go.</summary>
    public void Exit()
    {
        if (!isHeld) return;
        if (isFilling && Running) UIObject.instance?.NotificationPanel.ShowUniqueNotification(LocalizationService.Instance.GetTextByKey("holdLonger"), SecondsToRead, Icon.Timer);
        isFilling = isHeld = false;
        emptying = ring.Amount / SecondsToEmpty;
    }

    protected static T Make<T>(string icon, string name) where T : HoldButton, new()
    {
        var made = New<T>(name).Size(Side, Side);
        made.Holds(
            IconButton(icon, name: name).Fill().With(button =>
            {
                button.TakesFocus = false;
                // Room for the key below the sign.
                button.Object.Get<Flow>()!.Padding = new Edges(0, 0, 0, 22);
                button.Pressed.Bind(_ => made.Down());
                button.Released.Bind(_ => made.Exit());
            }),
            made.ring = Shape(Theme.Accent.WithAlpha(0.6f), Theme.CardRadius, "Ring").Fill().With(static ring =>
                (ring.CatchesTouches, ring.Way, ring.Amount) = (false, FillWay.Radial, 0)),
            made.keyName = Text("", Theme.Small, Theme.Muted, Align.End, "Key").Pin(Place.BottomRight, -8, 4));
        return made;
    }

    protected virtual bool CanAct => MatchCarSpawner.Instance?.PlayerCarController.Alive() is { canControl: true };

    protected abstract void Act();

    protected override void OnFrame()
    {
        ShowKey();
        if (Key.WasPressed) Down();
        if (Key.WasReleased) Exit();
        var time = Clock.RealFrameTime;
        var scale = Maths.MoveTowards(Transform.LocalScale.X, isHeld ? HeldScale : 1,
            (HeldScale - 1) * time / (isHeld ? SecondsToGrow : SecondsToShrink));
        Transform.LocalScale = new Vector3(scale, scale, 1);
        if (!isHeld) ring.Amount -= emptying * time;
        isResting &= isHeld || ring.Amount > 0;
        if (!isFilling) return;
        ring.Amount += filling * time;
        if (ring.Amount < 1) return;
        (isFilling, isResting) = (false, true);
        Act();
    }

    private void ShowKey()
    {
        var device = Devices.Last == DeviceKind.Gamepad ? DeviceKind.Gamepad : DeviceKind.Keyboard;
        if (shownDevice == device) return;
        shownDevice = device;
        keyName.Text = NameOfKey(device);
    }

    private string NameOfKey(DeviceKind device) => KeyCaps.NameOf(Key.Bindings.Find(binding => binding.Device == device)!.Controls.First());

    protected override void OnDisabled()
    {
        isFilling = isHeld = isResting = false;
        ring.Amount = 0;
        Transform.LocalScale = Vector3.One;
    }
}
