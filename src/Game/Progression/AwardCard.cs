using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Progression;

/// <summary>Whether the player can take an award.</summary>
public enum AwardState
{
    /// <summary>Still to be earned.</summary>
    Ahead,
    Ready,
    /// <summary>Only for owners of the pass.</summary>
    NeedsPass,
    Taken,
}

/// <summary>One award of a track: what it is, and whether it can be taken. If so, the card is lit.</summary>
public sealed class AwardCard : Component
{
    private const float Foot = 54, Frame = 4;

    private RewardTile tile = null!;
    private Image frame = null!, medal = null!;
    private Flow foot = null!;
    private Label caption = null!, extra = null!;
    private Button button = null!;
    private Action? press;

    public static AwardCard Make(float width, float height)
    {
        var button = CardButton(name: "Award", padding: 0).Size(width, height);
        var made = button.Object.Add<AwardCard>();
        (made.button, made.frame) = (button, button.Object.Get<Image>()!);
        button.Clicked.Bind(_ => made.press?.Invoke());
        made.Holds(
            made.tile = RewardTile.Make(width, height - Foot).Pin(Place.Top),
            made.medal = Picture(null, 56, 56, "Medal").Pin(Place.TopLeft, 6, -6),
            made.extra = Text(size: 18, name: "Extra").Shadowed().Wrapped().Pin(Place.TopLeft, 12, -12),
            made.foot = Row(0, (10, 0), Align.Middle, name: "State").On(Color.Clear, Theme.CardRadius - Frame).Fill(Frame, height - Foot + Frame, Frame, Frame).Holds(
                made.caption = Title(size: Theme.Normal, align: Align.Middle)));
        // To the right of this text there has to be room for the lock.
        made.extra.Rect.MaxWidth = width - 76;
        return made;
    }

    /// <param name="text">The award's level. It stands at the foot of the card, except while the award can be taken.</param>
    /// <param name="color">The colour of the track.</param>
    /// <param name="press">What a press does; none for what can only be looked at.</param>
    public void Show(Reward reward, AwardState state, string text, Color color, Action? press)
    {
        this.press = press;
        tile.Show(reward);
        Object.Name = text;
        tile.Mark(state switch { AwardState.Taken => Icon.Check, AwardState.NeedsPass => Icon.Lock, _ => null },
            state == AwardState.Taken ? Theme.Good : color, isFaded: state == AwardState.Taken);
        var isReady = state == AwardState.Ready;
        (frame.Edge, frame.Border) = isReady ? (color, Frame) : (Theme.Line, 2);
        foot.On(isReady ? color : Color.Clear, Theme.CardRadius - Frame);
        (caption.Text, caption.Color) = isReady ? (LocalizationService.Instance.GetTextByKey("takeReward"), Theme.Ink) : (text, Theme.Muted);
        button.Usable = button.ShowsState = press is not null;
        button.IsMain = isReady;
        Mark(null, "");
    }

    /// <summary>What else a level brings: its medal, a second reward.</summary>
    public void Mark(Sprite? medal, string extra)
    {
        (this.medal.Sprite, this.extra.Text) = (medal, extra);
        this.medal.Object.Active = medal is not null;
    }
}

/// <summary>A step of a track: what owners of its pass get, and below it what everybody gets.</summary>
public sealed class AwardPair : Component
{
    private const float Gap = 12, CardHeight = 304;

    public const float Width = 238;

    public AwardCard ForOwners { get; private set; } = null!;
    public AwardCard ForAll { get; private set; } = null!;

    public static AwardPair Make()
    {
        var made = Column(Gap, name: "Step").Object.Add<AwardPair>();
        return made.Holds(made.ForOwners = AwardCard.Make(Width, CardHeight), made.ForAll = AwardCard.Make(Width, CardHeight));
    }

    /// <summary>The room that a screen leaves to its strip of awards. A strip with a single row stands in the middle of it.</summary>
    public static Component Room(Component strip) => Column(0, along: Align.Middle, name: "Awards").Grow().Holds(strip);

    /// <summary>The height of a strip of pairs with its bar.</summary>
    public static float StripHeight(bool isOwner) => (HasOwnersRow(isOwner) ? 2 * CardHeight + Gap : CardHeight) + AwardStrip.BelowCards;

    public void ShowOwners(bool isOwner) => ForOwners.Object.Active = HasOwnersRow(isOwner);

    /// <summary>The awards for owners are left out if the player has no pass and none is for sale.</summary>
    private static bool HasOwnersRow(bool isOwner) => isOwner || MoneyOffers.AreShown;
}
