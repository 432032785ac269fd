using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Roulettes;

/// <summary>A slot of the wheel: its prize in a slice of the disc, in the light of its rarity.</summary>
internal sealed class SlotView : Component
{
    private const float AlphaOfWon = 0.32f;

    private Image slice = null!, picture = null!;
    private Component check = null!, room = null!;
    private Group prize = null!;
    private Color plain, marked;
    private RewardLook reward = null!;

    public Signal<Button> Clicked { get; private set; } = null!;

    public bool Selected { set => slice.Color = value ? marked : plain; }

    public bool Collected
    {
        set
        {
            prize.Alpha = value ? AlphaOfWon : 1;
            check.Object.Active = value;
        }
    }

    /// <param name="size">The size of the whole disc.</param>
    public static SlotView Make(RouletteConfig roulette, int index, float size, RouletteVisualConfig look)
    {
        var count = roulette.slots.Count;
        var reward = RewardLook.Of(roulette.slots[index].reward);
        var made = New<SlotView>("Slice").Size(size, size).Pin(Place.Middle);
        // A prize is at most as wide as its slice is around the prize's middle.
        var width = MathF.Min(230, size * 0.34f * MathF.Tan(MathF.PI / count) * 2);
        // The button is smaller than its picture. Otherwise arrow keys would not find the way between the slots to the middle of the wheel.
        const float Over = 24;
        var button = New<TouchArea>($"Slot {index + 1}").Size(width - 2 * Over, 176 - 2 * Over).Pin(Place.Top, 0, -18 - Over).Object.Add<Button>();
        made.Clicked = button.Clicked;
        made.plain = Color.Lerp(Color.Lerp(look.Deep, Color.Black, index % 2 * 0.3f), reward.Color, 0.2f);
        made.marked = Color.Lerp(made.plain, reward.Color, 0.55f);
        made.Holds(
            made.slice = Shape(made.plain, size / 2, "Slice").Fill().With(slice =>
                (slice.Way, slice.Start, slice.Amount) = (FillWay.Radial, -180f / count, 1f / count)),
            Spoke(size, -180f / count, look),
            button.Holds(
                Area(name: "Content").Fill(-Over, -Over, -Over, -Over).With(area => made.prize = area.Object.Add<Group>()).Holds(
                    made.picture = Picture(null, name: "Picture").Fill(6, 8, 6, 34),
                    made.room = Area(name: "Room").Fill(6, 8, 6, 34),
                    Text(reward.Coin, 92, align: Align.Middle, name: "Coin").Fill(0, 8, 0, 44),
                    Title(reward.Amount, Theme.Normal, reward.Color, Align.Middle, "Amount").Fill(0, 134, 0, 0)),
                made.check = Sign(Icon.Check, Theme.Title, Theme.Good, "Won").Pin(Place.Middle).Hidden()));
        made.Transform.LocalAngles = new Vector3(0, 0, -360f * index / count);
        made.reward = reward;
        return made;
    }

    private static Rect Spoke(float size, float angle, RouletteVisualConfig look)
    {
        var arm = Area(size, size, "Spoke").Pin(Place.Middle).Holds(Shape(look.Main.WithAlpha(0.45f), name: "Line").Size(3, size / 2).Pin(Place.Top));
        arm.Transform.LocalAngles = new Vector3(0, 0, -angle);
        return arm;
    }

    /// <summary>Shows the prize's picture in its slice, unless a coin stands for the prize. On a new computer the picture may have to be made first.</summary>
    public async Task Hang()
    {
        if (reward.Coin.Length > 0) return;
        var waits = LoadingStripes.ForPicture();
        room.Holds(waits);
        var taken = await reward.GetPicture(this);
        if (IsDestroyed) return;
        waits.Object.Destroy();
        picture.Sprite = taken;
        picture.FadeIn();
    }
}
