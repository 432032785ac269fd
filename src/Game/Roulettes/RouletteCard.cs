using Orvo.Contract;
using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage.Rewards;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Roulettes;

/// <summary>A card of the daily spin. The card that is won steps forward. If it brings a piece of a discount, it tells how many the player has.</summary>
public sealed class RouletteCard : Component
{
    public const float Width = 330, Height = 400;

    private RewardTile tile = null!;
    private Image frame = null!;
    private Component discountPanel = null!;
    private Progress discountSlider = null!;
    private Label discountRate = null!;

    /// <summary>What the card shows now.</summary>
    public CardType TypeCard { get; private set; }

    public static RouletteCard Make()
    {
        var made = New<RouletteCard>("Card").Size(Width, Height);
        return made.Holds(
            made.frame = Shape(Theme.Gold.WithAlpha(0), Theme.CardRadius + 6, "Frame").Fill(-8, -8, -8, -8).With(static frame => (frame.Border, frame.Edge) = (6, Theme.Gold)).Hidden(),
            (made.tile = RewardTile.Make(Width, Height)).Fill(),
            made.discountPanel = Column(8, (20, 14), name: "Discount").OnPanel().Width(Width - 24).Pin(Place.Top, 0, -12).Hidden().Holds(
                made.discountRate = Title(size: Theme.Normal, align: Align.Middle), made.discountSlider = Progress(0, Theme.Good, 18)));
    }

    public static Reward RewardOf(CardType type, string? item, int amount) => type switch
    {
        CardType.SL_01 or CardType.SL_02 => new(RewardKind.Currency, nameof(Currency.SL), amount),
        CardType.GL_01 or CardType.GL_02 => new(RewardKind.Currency, nameof(Currency.GL), amount),
        CardType.CommonKey => new(RewardKind.Currency, nameof(Currency.RK), amount),
        CardType.LegendaryKey => new(RewardKind.Currency, nameof(Currency.LK), amount),
        CardType.SP_01 => new(RewardKind.Currency, nameof(Currency.SP), amount),
        CardType.Cars => new(RewardKind.Car, item!),
        // The server adds one piece at a time.
        CardType.CarsDiscount => new(RewardKind.Discount, item!),
        CardType.SkinPart => new(RewardKind.SkinPart, item!),
        _ => new(RewardKind.Animation, item!),
    };

    public void AssemblingCard(CardType type, string? item, int amount)
    {
        TypeCard = type;
        tile.Show(RewardOf(type, item, amount));
        SetWon(false);
    }

    public void SetWon(bool isWon)
    {
        frame.Object.Active = isWon;
        discountPanel.Object.Active = false;
        Tween.Run(Theme.Calm, t => Transform.LocalScale = new Vector3(new Vector2(isWon ? 1 + 0.1f * t : 1), 1), this).With(Ease.OutBack).InRealTime();
        if (isWon) Transform.ToLast();
    }

    /// <summary>Another piece of a discount: with all of them the car is free.</summary>
    public void PlayDiscountAnimation(int pieces)
    {
        var most = OrvoSettings.Economy.Services.MostDiscounts;
        discountPanel.FadeIn();
        discountSlider.Value = (pieces - 1f) / most;
        discountRate.Text = $"{pieces}/{most}";
        Tween.To(() => discountSlider.Value, value => discountSlider.Value = value, Math.Min(1, (float)pieces / most), 0.55f, this).After(0.45f)
            .With(Ease.OutQuad).InRealTime();
    }
}
