/*
 * Builds a hidden panel on the HUD once, then replays a timed sequence on it for each cocktail.
 * Make creates the pictures, and StartAnimation gives them their icons and starts Mix, which
 * gathers the parts, shakes, shows the result for the grade and fades out. All runs share the same
 * pictures, so a new run first stops the one before. A full run takes 0.8 + 1 + 2.5 + 0.3 = 4.6
 * seconds.
 */
using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Data.EventGames;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Pickups;
using static Orvo.Engine.Ui.Kit;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Games.Laps;

/// <summary>Shows at the edge of the screen how the parts of a cocktail's recipe fly into a shaker and become one, also if the player drove past some.</summary>
public sealed class AssembleAnimation : Component
{
    private const float MoveIngredientsInCenterTime = 0.8f, ShakeDuration = 1, ResultShowDelay = 2.5f, FadeDuration = 0.3f;
    private const float RingRadius = 150, PieceSize = 96, ShakeStrength = 14, Shakes = 7;

    private Image[] ingredients = [];
    private Image shine = null!, cocktail = null!;
    private Routine? playing;

    public static AssembleAnimation Make(UIObject hud, int pieces)
    {
        var made = New<AssembleAnimation>("Mixing").Size(400, 400).Pin(Place.Right, -30, 40);
        made.ingredients = [.. Enumerable.Range(0, pieces).Select(static _ => Picture(null, PieceSize, PieceSize).Pin(Place.Middle))];
        hud.gameUI.Get<Rect>()!.Holds(made.Holds(
            made.shine = Shape(Theme.Gold, 170, "Shine").Size(340, 340).Pin(Place.Middle), made.cocktail = Picture(null, 224, 280).Pin(Place.Middle)).Holds(made.ingredients).Hidden());
        return made;
    }

    /// <summary>
    /// Needs at least as many kinds as the pieces given to Make, since each picture takes the kind
    /// at its own index.
    /// </summary>
    public void StartAnimation(IReadOnlyList<BoosterType> kinds, CocktailGrade grade)
    {
        playing?.Stop();
        Object.Active = true;
        for (var i = 0; i < ingredients.Length; i++) ingredients[i].Sprite = PickupLooks.GetBoosterIcon(kinds[i]);
        playing = StartRoutine(Mix(grade));
    }

    private IEnumerator Mix(CocktailGrade grade)
    {
        cocktail.Sprite = Assets.Load<Sprite>("Cocktails/Mixing");
        cocktail.Transform.LocalScale = Vector3.One;
        yield return Tween.Run(MoveIngredientsInCenterTime, Gather, this);
        yield return Tween.Run(ShakeDuration, Shake, this);
        cocktail.Sprite = Assets.Load<Sprite>($"Cocktails/{grade}");
        cocktail.Pulse(1.3f);
        yield return Wait.Seconds(ResultShowDelay);
        yield return Tween.Run(FadeDuration, passed => Fade(1 - passed, grade == CocktailGrade.Ideal), this);
        Object.Active = false;

        void Gather(float passed)
        {
            // Squared, so that the parts start slowly and rush in at the end: halfway through,
            // near is 0.25 and they are still 112.5 from the middle.
            var near = passed * passed;
            for (var i = 0; i < ingredients.Length; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / ingredients.Length);
                ingredients[i].RectOf().Position = RingRadius * (1 - near) * new Vector2(sin, cos);
                ingredients[i].Color = Color.White.WithAlpha(passed < 1 ? 1 : 0);
            }
            Fade(near, false);
        }

        void Shake(float passed)
        {
            // Shakes must stay a whole number: both sines are then 0 at the end, and the shaker
            // comes to rest in the middle before the result replaces it.
            cocktail.RectOf().Position = ShakeStrength * new Vector2(MathF.Sin(passed * Shakes * MathF.Tau), MathF.Sin(passed * Shakes * MathF.PI));
            Fade(1, grade == CocktailGrade.Ideal && passed >= 1);
        }
    }

    /// <summary>
    /// The shine follows the cocktail at 0.3 of its alpha, so both vanish together.
    /// </summary>
    private void Fade(float alpha, bool shines) => (cocktail.Color, shine.Color) = (Color.White.WithAlpha(alpha), Theme.Gold.WithAlpha(shines ? 0.3f * alpha : 0));
}
