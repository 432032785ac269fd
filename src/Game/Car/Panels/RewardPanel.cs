using Orvo.Contract;
using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Car.Panels;

/// <summary>What the driver has just been paid: it rises over the car, rolls up to the amount and sinks again. No match shows it.</summary>
public sealed class RewardPanel : CarUIPanel
{
    private const float EmojiRise = 0.5f;

    private readonly Vector3 closedPanelPosition = new(0, -150, 0);
    private Rect textPanelTransform = null!;
    private Label currencyIcon = null!;
    private RollingCounter _rouletteText = null!;
    private Transform? _emojiTransform;
    private Routine? _currentPanelAnimation;
    /// <summary>The reward has raised an emoji, which has to come down again.</summary>
    private bool _trig;

    public float animationTime = 0.5f;

    /// <summary>All that was shown here so far. Nothing in the game reads it.</summary>
    public int CurrentRewardAmount { get; private set; }

    public override void Init(IRoomCar lerpCar)
    {
        base.Init(lerpCar);
        HangOn(CarUI.TopCanvas);
    }

    /// <param name="emoji">The emoji over the car, which makes room for the panel.</param>
    public void AddReward(int amount, Currency currency, Transform? emoji)
    {
        _emojiTransform = emoji;
        if (emoji is { Object.ActiveInTree: true })
        {
            emoji.LocalPosition += new Vector3(0, EmojiRise, 0);
            _trig = true;
        }
        if (_currentPanelAnimation is { IsDone: false } || !Running) return;
        currencyIcon.Text = OrvoSettings.Instance.GetCurrencyVisual(currency.ToString()).IconCode;
        _currentPanelAnimation = StartRoutine(Show(amount));
        Current<ICarHud>.It?.ShowMoney();
    }

    internal static void Build(RewardPanel made)
    {
        made.Size(460, 150).Pin(Place.Middle, 0, 155);
        made.Object.Add<Mask>();
        made.Holds(made.textPanelTransform = Area(460, 150, "panel").Size(460, 150).Pin(Place.Middle).Holds(
            Row(14, name: "amount").Pin(Place.Middle).Holds(
                made.currencyIcon = Text("", 84, name: "currency"),
                made._rouletteText = RollingCounter.Make(0, 96, CellAlignment.Left, 5))));
        made.textPanelTransform.Transform.LocalPosition = made.closedPanelPosition;
    }

    private IEnumerator Show(int amount)
    {
        var panel = textPanelTransform.Transform;
        _rouletteText.SetValueInstant(0);
        yield return panel.LocalMoveTo(Vector3.Zero, animationTime).With(Ease.OutCubic);
        _rouletteText.SetValue(amount);
        yield return Wait.Seconds(animationTime);
        yield return panel.ScaleTo(new Vector3(1.3f), animationTime / 2);
        yield return panel.ScaleTo(Vector3.One, animationTime / 2);
        yield return Wait.Seconds(animationTime);
        yield return panel.LocalMoveTo(closedPanelPosition, animationTime).With(Ease.InCubic);
        if (_trig && _emojiTransform is { Object.IsDestroyed: false } emoji) emoji.LocalPosition -= new Vector3(0, EmojiRise, 0);
        _trig = false;
        CurrentRewardAmount += amount;
    }
}
