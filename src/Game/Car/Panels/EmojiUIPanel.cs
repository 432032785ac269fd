using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Car.Panels;

/// <summary>Shows emojis over a car, one after the other. Signs that stand in their place step aside meanwhile.</summary>
public sealed class EmojiUIPanel : CarUIPanel
{
    private const float Height = 190;
    private const int MostWaiting = 5;

    /// <summary>Emojis that wait until those before them were shown.</summary>
    private readonly Queue<int> emojiIdicesQueue = [];
    private Image emojiImage = null!;
    private Routine? currentEmojiQueueShowing;

    // Seconds.
    public float animationMovingTime = 0.5f;
    public float animationIdleTime = 1;

    /// <summary>-1 while none is shown.</summary>
    public int activeEmojiId { get; private set; } = -1;

    public override void Init(IRoomCar lerpCar)
    {
        base.Init(lerpCar);
        HangOn(CarUI.TopCanvas);
        Transform.ToFirst();
        SetActive(false);
    }

    public void Enqueue(int emojiIndex)
    {
        if (emojiIdicesQueue.Count >= MostWaiting) return;
        emojiIdicesQueue.Enqueue(emojiIndex);
        if (currentEmojiQueueShowing is { IsDone: false }) return;
        SetActive(true);
        // Panels that the player has hidden show nothing, and keep nothing for later.
        if (Running) currentEmojiQueueShowing = StartRoutine(ShowQueue());
        else emojiIdicesQueue.Clear();
    }

    protected override void OnDisabled()
    {
        currentEmojiQueueShowing = null;
        SetActive(false);
        if (activeEmojiId < 0) return;
        // Also when the player hides the names while an emoji is on show.
        activeEmojiId = -1;
        emojiIdicesQueue.Clear();
        foreach (var panel in CarUI.Panels)
            if (panel is { IsDestroyed: false, YieldsToEmoji: true, IsDue: true }) panel.SetActive(true);
    }

    internal static void Build(EmojiUIPanel made)
    {
        made.Size(Height, Height).Pin(Place.Middle, 0, 165);
        made.Object.Add<Mask>();
        made.emojiImage = Picture(null, name: "emoji").Size(Height, Height).Pin(Place.Middle, 0, -Height);
        made.Holds(made.emojiImage);
    }

    private IEnumerator ShowQueue()
    {
        foreach (var panel in CarUI.Panels)
            if (panel.YieldsToEmoji) panel.SetActive(false);
        while (emojiIdicesQueue.TryDequeue(out var index))
        {
            activeEmojiId = index;
            emojiImage.Sprite = Assets.LoadIfAny<Sprite>($"Emoji/emoji{index}");
            yield return Move(0);
            yield return Wait.Seconds(animationIdleTime);
            yield return Move(-Height);
        }
        SetActive(false);
    }

    private Tween Move(float height) => emojiImage.Transform.LocalMoveTo(new Vector3(0, height, 0), animationMovingTime).With(Ease.InOutBack);
}
