using Orvo.Contract;
using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Widgets.Sounds;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

/// <summary>Keeps a message on the screen, and its text fresh, for as long as there is something to tell.</summary>
public interface IExternalNotificationController
{
    bool IsNotificationActive();
    string GetText();

    /// <summary>What to wait for before the text is asked for again; null waits for the next frame.</summary>
    Wait? CreateAwaiter();
}

/// <summary>Short messages, shown one after the other.</summary>
public sealed class NotificationPanel : Component
{
    /// <summary>Two, since one message leaves while the next one comes.</summary>
    private const int Pool = 2;
    /// <summary>The width of texts that leave room for the street's offers and the menu at the right.</summary>
    public const float BesideOffers = 590;
    private const float CurrencySeconds = 1;
    private const float Width = 1100, HeightOfLine = 66;

    private readonly Queue<Message> _messagesQueue = [];
    private readonly Notification[] notifications = new Notification[Pool];
    private Image flash = null!;
    private Routine? _messageQueueDisplaying;
    /// <summary>Which of the notifications is on the screen, or comes next.</summary>
    private int current;

    private sealed record Message(string Text, float Duration, string Icon, bool WithFlash, IExternalNotificationController? Controller, string Clip);

    /// <summary>Wider texts take several lines.</summary>
    public float WidthOfText
    {
        set
        {
            foreach (var notification in notifications) notification.WidthOfText = value;
        }
    }

    public bool IsMessageQueueDisplaying => _messageQueueDisplaying is { IsDone: false };

    /// <param name="icon">A sign of the icon font.</param>
    /// <param name="controller">Decides in place of the duration how long the message stays.</param>
    public void ShowNotification(string text, float duration, string icon = Icon.Info, bool withFlash = false,
        IExternalNotificationController? controller = null, string clip = "")
    {
        _messagesQueue.Enqueue(new(text, duration, icon, withFlash, controller, clip));
        if (!IsMessageQueueDisplaying && Running) _messageQueueDisplaying = StartRoutine(ShowQueue());
    }

    /// <summary>Cuts short what is on the screen, unless it says the same. Messages that wait already still come before this one.</summary>
    public void ShowUniqueNotification(string text, float duration, string icon = Icon.Info, bool withFlash = false,
        IExternalNotificationController? controller = null, string clip = "")
    {
        if (IsMessageQueueDisplaying)
        {
            if (notifications[current].Text == text) return;
            _messageQueueDisplaying!.Stop();
            notifications[current].Leave();
        }
        ShowNotification(text, duration, icon, withFlash, controller, clip);
    }

    /// <summary>Takes off what is shown, and forgets what waits.</summary>
    public void Clear()
    {
        _messagesQueue.Clear();
        if (!IsMessageQueueDisplaying) return;
        _messageQueueDisplaying!.Stop();
        notifications[current].Leave();
    }

    public void ShowCurrencyNotification(Currency currency, int amount, string clip = "") =>
        ShowNotification($"+{amount} {OrvoSettings.Instance.GetCurrencyVisual(currency.ToString()).IconCode}", CurrencySeconds, "", clip: clip);

    internal static NotificationPanel Make()
    {
        var made = New<NotificationPanel>("Notifications").Size(Width, HeightOfLine);
        made.Holds(made.flash = Shape(Theme.Accent.WithAlpha(0), 60, "Flash").With(static light => light.Soft = 60).Size(1000, 110).Pin(Place.Middle));
        for (var i = 0; i < Pool; i++) made.Holds(made.notifications[i] = Notification.Make());
        made.WidthOfText = BesideOffers;
        return made;
    }

    protected override void OnDisabled()
    {
        _messageQueueDisplaying?.Stop();
        _messagesQueue.Clear();
    }

    // The panel grows with a long message, so that what stands below it makes room.
    protected override void OnLateFrame()
    {
        var height = IsMessageQueueDisplaying ? Math.Max(HeightOfLine, notifications[current].RectOf().Height) : HeightOfLine;
        if (height != this.RectOf().Height) this.Size(Width, height);
    }

    private IEnumerator ShowQueue()
    {
        while (_messagesQueue.TryDequeue(out var message))
        {
            if (message.WithFlash) Flash();
            var shown = notifications[current];
            shown.Come(message.Text, message.Icon);
            if (message.Clip.Length > 0) Play(message.Clip);
            if (message.Controller is { } controller)
                for (; controller.IsNotificationActive(); shown.Text = controller.GetText()) yield return controller.CreateAwaiter();
            else
                yield return Wait.Seconds(message.Duration);
            shown.Leave();
            current = (current + 1) % Pool;
        }
    }

    private void Flash() => Tween.Run(1, t => flash.Color = flash.Color.WithAlpha(0.6f * MathF.Sin(t * MathF.PI)), this).InRealTime();

    private static void Play(string clip)
    {
        if (UIObject.instance is { } hud) hud.PlayClip(clip);
        else SoundManager.instance?.PlayClip(clip);
    }

    /// <summary>One message: it comes from below and leaves upwards.</summary>
    private sealed class Notification : Component
    {
        private const float Way = 60;

        private Label text = null!, sign = null!;
        private Group group = null!;
        private Tween? movement;

        public string Text { get => text.Text; set => text.Text = value; }
        public float WidthOfText { set => text.Rect.MaxWidth = value; }

        public static Notification Make()
        {
            var made = Row(16, new Edges(30, 14, 36, 14), Align.Middle, name: "Notification").On(Theme.Panel, Theme.CardRadius).Pin(Place.Top)
                .Object.Add<Notification>();
            made.Object.Get<Image>()!.Lean = Theme.Lean;
            made.group = made.Object.Add<Group>(static group => (group.Alpha, group.CatchesTouches) = (0, false));
            return made.Holds(made.sign = Sign("", Theme.Caption, Theme.Accent), made.text = Text("", Theme.Normal).Wrapped());
        }

        public void Come(string message, string icon)
        {
            (text.Text, sign.Text) = (message, icon);
            sign.Object.Active = icon.Length > 0;
            Move(from: -Way, to: 0, alpha: 0, alphaAfter: 1);
        }

        public void Leave() => Move(from: 0, to: Way, alpha: 1, alphaAfter: 0);

        private void Move(float from, float to, float alpha, float alphaAfter)
        {
            movement?.Stop();
            var rect = this.RectOf();
            movement = Tween.Run(Theme.Calm, t =>
            {
                rect.Position = new Vector2(0, Maths.Lerp(from, to, t));
                group.Alpha = Maths.Lerp(alpha, alphaAfter, t);
            }, this).With(Ease.OutCubic);
        }
    }
}
