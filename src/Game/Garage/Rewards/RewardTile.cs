using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Rewards;

/// <summary>
/// A reward on a card, in its own light: picture or coin, and below it what it is and how much. Put it into a button or a list; a mark tells whether
/// the reward is taken, locked or ready to be taken.
/// </summary>
public sealed class RewardTile : Component
{
    private const float Faded = 0.4f, Foot = 40;

    private Image back = null!, picture = null!, ground = null!;
    private Label coin = null!, kind = null!, title = null!, amount = null!, sign = null!;
    private Component room = null!, mark = null!;
    private Group content = null!;
    private Reward? shown;
    private Vector2 size;

    public static RewardTile Make(Reward reward, float width = 208, float height = 208)
    {
        var made = Make(width, height);
        made.Show(reward);
        return made;
    }

    public static RewardTile Make(float width = 208, float height = 208)
    {
        var made = New<RewardTile>("Reward").Size(width, height);
        made.size = new Vector2(width, height);
        return made.Holds(
            made.back = Shape(Theme.Raised, Theme.CardRadius, "Back").Fill().With(static back => back.Border = 2),
            Area(name: "Content").Fill().With(area => made.content = area.Object.Add<Group>()).Holds(
                made.ground = Shape(Theme.Disabled, 5, "Ground").Fill(10, 10, 10, Foot + 6).Hidden(),
                made.picture = Picture(null, name: "Picture").Fill(10, 10, 10, Foot + 6).Hidden(),
                made.coin = Text(align: Align.Middle, name: "Coin"),
                made.kind = Text(size: 20, color: Theme.Muted, align: Align.Middle, name: "Kind").Fill(8, height - Foot - 52, 8, Foot + 2).Wrapped()
                    .With(static text => (text.Overflow, text.Upright, text.LineHeight) = (Overflow.Shrink, Align.End, 1.1f)),
                made.room = Area(name: "Room").Fill(8, 8, 8, Foot),
                made.title = Text(size: Theme.Small, align: Align.Middle, name: "Name").Fill(8, height - Foot - 2, 8, 8)
                    .With(static text => text.Overflow = Overflow.Shrink),
                made.amount = Title(size: Theme.Normal, align: Align.Middle, name: "Amount").Fill(8, height - Foot - 4, 8, 8)
                    .With(static text => text.Overflow = Overflow.Shrink)),
            made.mark = Row(0, along: Align.Middle, name: "Mark").On(Theme.Ink.WithAlpha(0.85f), 20).Size(40, 40).Pin(Place.TopRight, -6, -6).Hidden()
                .Holds(made.sign = Sign("", Theme.Small)));
    }

    public void Show(Reward reward)
    {
        if (reward == shown) return;
        shown = reward;
        var look = RewardLook.Of(reward);
        Object.Name = reward.Id;
        (back.Color, back.Bottom, back.Edge) = (Theme.Raised, Color.Lerp(Theme.Raised, look.Color, 0.34f), Color.Lerp(Theme.Line, look.Color, 0.5f));
        // Money is known by its coin, all else by its name.
        (title.Text, amount.Text, amount.Color) = (look.Coin.Length > 0 ? "" : $"{look.Name} {look.Amount}".Trim(), look.Coin.Length > 0 ? look.Amount : "", look.Color);
        coin.Text = look.Coin;
        kind.Text = reward.Kind == RewardKind.Currency && reward.Id is not (nameof(Currency.SL) or nameof(Currency.GL)) ? look.Name : "";
        // A long name takes a second line, and the coin makes room for it.
        var isLong = kind.NaturalWidth > size.X - 16;
        coin.Size = (size.Y - Foot - 16) * (isLong ? 0.55f : 0.7f);
        coin.Fill(0, 8, 0, Foot + (isLong ? 36 : 8));
        picture.Object.Active = ground.Object.Active = false;
        // Removes the waiting sign of the reward before, whose picture may still be on its way.
        room.Object.DestroyChildren();
        if (look.Coin.Length == 0) ShowPicture(reward, look).ByItself();
    }

    /// <summary>Marks the reward as taken, locked or ready to be taken. Without an icon the tile is plain.</summary>
    /// <param name="isFaded">Whether the tile steps back, such as for a reward that is taken already or a car that a clan has not opened.</param>
    public void Mark(string? icon, Color color, bool isFaded = false)
    {
        mark.Object.Active = icon is not null;
        (sign.Text, sign.Color) = (icon ?? "", color);
        content.Alpha = isFaded ? Faded : 1;
    }

    private async Task ShowPicture(Reward reward, RewardLook look)
    {
        room.Holds(LoadingStripes.ForPicture());
        var taken = await look.GetPicture(this);
        if (IsDestroyed || shown != reward) return;
        room.Object.DestroyChildren();
        if (taken is null) return;
        picture.Sprite = taken;
        ground.Object.Active = look.IsDecal;
        picture.FadeIn();
    }
}
