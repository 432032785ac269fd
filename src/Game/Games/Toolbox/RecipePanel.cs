using Orvo.Engine.Ui;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Pickups;
using static Orvo.Engine.Ui.Kit;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Games.Toolbox;

/// <summary>What the player still has to get: a picture a piece, ticked off when he has it.</summary>
public sealed class RecipePanel : Component
{
    private const float Side = 84;

    private readonly List<(Image Card, Image Picture, Label Tick)> slots = [];

    public static RecipePanel Make(UIObject hud, int pieces)
    {
        var row = Row(10, (16, 10), Align.Middle, name: "Recipe").On(Theme.Ink.WithAlpha(0.55f), Theme.CardRadius).Pin(Place.Bottom, 0, 36).Hidden();
        var made = row.Object.Add<RecipePanel>();
        for (var i = 0; i < pieces; i++)
        {
            var (card, picture, tick) = (Shape(Theme.Raised, Theme.CardRadius, "Piece").Size(Side, Side), Picture(null, 0, 0).Fill(8, 8, 8, 8),
                Sign(Icon.Check, Theme.Caption, Theme.Good).Pin(Place.BottomRight, -2, 2).Hidden());
            made.slots.Add((card, picture, tick));
            row.Holds(card.Holds(picture, tick));
        }
        hud.gameUI.Get<Rect>()!.Holds(row);
        return made;
    }

    /// <param name="isRight">None until he has something there.</param>
    public void Show(int piece, BoosterType kind, bool? isRight)
    {
        Object.Active = true;
        var isDone = isRight is not null;
        var (card, picture, tick) = slots[piece];
        picture.Sprite = PickupLooks.GetBoosterIcon(kind);
        picture.Color = Color.White.WithAlpha(isDone ? 0.45f : 1);
        card.Color = isRight is { } right ? Color.Lerp(Theme.Raised, right ? Theme.Good : Theme.Bad, 0.3f) : Theme.Raised;
        (tick.Text, tick.Color) = isRight == false ? (Icon.Close, Theme.Bad) : (Icon.Check, Theme.Good);
        if (tick.Object.Active == isDone) return;
        tick.Object.Active = isDone;
        if (isDone) card.Pulse(1.2f);
    }
}
