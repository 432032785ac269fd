using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

/// <summary>Shows what others write while the player drives, one message after the other.</summary>
public sealed class ChatPopUps : Component
{
    private const float LeastSeconds = 3.5f, SecondsToLook = 1, SecondsPerLetter = 0.07f;
    private const float TextWidth = 520, TextHeight = 76;

    /// <summary>The most messages of one sender that wait here, so that others get a word in. The chat keeps the rest.</summary>
    private const int MostOfOne = 3;

    private readonly Queue<Message> waiting = [];
    private Label nickname = null!, text = null!, sign = null!;
    private Component privately = null!;
    private Routine? showing;

    public bool IsShowing { get; private set; }

    private Flow Plate => sign.Transform.Parent!.Object.Get<Flow>()!;

    public void Add(Message message)
    {
        if (message.playfabID.Length > 0 && waiting.Count(other => other.playfabID == message.playfabID) >= MostOfOne) return;
        waiting.Enqueue(message);
        if (!IsShowing && Running) showing = StartRoutine(ShowAll());
    }

    /// <summary>Forgets all messages: the player reads them in the chat.</summary>
    public void Clear()
    {
        waiting.Clear();
        showing?.Stop();
        Plate.Object.Active = false;
    }

    internal static ChatPopUps Make()
    {
        var made = New<ChatPopUps>("Chat messages").Size(620, 124);
        return made.Holds(Row(16, (24, 8), name: "Message").On(HudLook.Glass, Theme.CardRadius).Fill().Hidden().Holds(
            made.sign = Sign(Icon.Chat, Theme.Caption, Theme.Accent),
            Column(2).Grow().Holds(
                Row(12).Holds(
                    made.nickname = Line(Theme.Small),
                    made.privately = Text(size: Theme.Small, color: Theme.Info).Says("privately")),
                made.text = Line(Theme.Normal).Width(TextWidth).Wrapped().With(static text => text.Overflow = Overflow.Shrink).Height(TextHeight))));

        // What players write is never read as tags.
        static Label Line(float size) => Kit.Text("", size).With(static line => (line.Plain, line.Overflow, line.RectOf().MaxWidth) = (true, Overflow.Dots, TextWidth));
    }

    // Messages that came while the screen was hidden are shown as soon as it is back.
    protected override void OnEnabled()
    {
        if (!IsShowing && waiting.Count > 0) showing = StartRoutine(ShowAll());
    }

    private IEnumerator ShowAll()
    {
        var plate = Plate;
        IsShowing = true;
        try
        {
            while (waiting.TryDequeue(out var message))
            {
                Write(message);
                plate.FadeIn();
                plate.SlideIn(-80, 0);
                // The driver reads it between two glances at the road.
                yield return Wait.Seconds(MathF.Max(LeastSeconds, SecondsToLook + SecondsPerLetter * message.text.Length));
                yield return plate.FadeOut();
            }
        }
        finally
        {
            IsShowing = false;
        }
    }

    private void Write(Message message)
    {
        var isGift = message.IsGift;
        sign.Text = isGift ? Icon.Gift : message.IsPrivate ? Icon.Person : Icon.Chat;
        sign.Color = message.IsPrivate ? Theme.Info : Theme.Accent;
        privately.Object.Active = message.IsPrivate;
        // A private message has an edge: the player sees that it is for him alone before he reads it.
        var plate = Plate.Object.Get<Image>()!;
        (plate.Border, plate.Edge) = (message.IsPrivate ? 3 : 0, Theme.Info);
        text.Text = message.text;
        // Long text gets smaller letters and is wrapped anew. Shrinking the finished lines alone would leave half of the plate empty.
        for (text.Size = Theme.Normal; text.Size > Theme.Small / 2 && text.NaturalHeight(TextWidth) > TextHeight;) text.Size -= 2;
        nickname.Object.Active = !isGift;
        if (isGift) return;
        nickname.Text = message.nickname;
        nickname.Color = message.isPlayerPremium ? OrvoSettings.Instance.clubMembershipNickColor : Theme.Accent;
    }
}
