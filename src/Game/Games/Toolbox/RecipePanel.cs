using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Pickups;
using static Orvo.Engine.Ui.Kit;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Games.Toolbox;

/// <summary>What the player has to get: a picture for each piece, with a tick once he has it, or a cross once he has missed it.</summary>
public sealed class RecipePanel : Component
{
    private const float PieceSize = 84, LargeScale = 1.7f, SecondsToShrink = 0.4f, DimAlpha = 0.4f;

    private readonly List<(Image Card, Image Picture, Label Tick)> slots = [];

    public static RecipePanel Make(UIObject hud, int pieces)
    {
        var row = Row(10, (16, 10), Align.Middle, name: "Recipe").On(Theme.Ink.WithAlpha(0.55f), Theme.CardRadius).Pin(Place.Bottom, 0, 36).Hidden();
        var made = row.Object.Add<RecipePanel>();
        for (var i = 0; i < pieces; i++)
        {
            var (card, picture, tick) = (Shape(Theme.Raised, Theme.CardRadius, "Piece").Size(PieceSize, PieceSize), Picture(null, 0, 0).Fill(8, 8, 8, 8),
                Sign(Icon.Check, Theme.Caption, Theme.Good).Pin(Place.BottomRight, -2, 2).Hidden());
            made.slots.Add((card, picture, tick));
            row.Holds(card.Holds(picture, tick));
        }
        hud.gameUI.Get<Rect>()!.Holds(row);
        return made;
    }

    /// <summary>Shows the panel large for some seconds, so that players learn what to look for.</summary>
    public void Present(float seconds)
    {
        Transform.LocalScale = new Vector3(LargeScale);
        After(seconds, () => Tween.Run(SecondsToShrink, passed => Transform.LocalScale = new Vector3(Maths.Lerp(LargeScale, 1, passed)), this));
    }

    /// <param name="isRight">Whether the piece in this place is the right one; null while the place is empty.</param>
    /// <param name="isNext">Whether this piece comes next, where pieces have an order. It shines, and later ones are dim.</param>
    public void Show(int piece, BoosterType kind, bool? isRight, bool? isNext = null)
    {
        Object.Active = true;
        var isDone = isRight is not null;
        var (card, picture, tick) = slots[piece];
        picture.Sprite = PickupLooks.GetBoosterIcon(kind);
        var shines = !isDone && isNext == true;
        picture.Color = Color.White.WithAlpha(isDone || isNext == false ? DimAlpha : 1);
        card.Color = isRight is { } right ? Color.Lerp(Theme.Raised, right ? Theme.Good : Theme.Bad, 0.3f) : shines ? Color.Lerp(Theme.Raised, Theme.Gold, 0.6f) : Theme.Raised;
        (tick.Text, tick.Color) = isRight == false ? (Icon.Close, Theme.Bad) : (Icon.Check, Theme.Good);
        if (tick.Object.Active == isDone) return;
        tick.Object.Active = isDone;
        if (isDone) card.Pulse(1.2f);
    }
}
