using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Match.Hud;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Games.Toolbox;

/// <summary>What has just happened to the player, large over the car; it rises and fades.</summary>
public sealed class ScorePopUp : Component
{
    /// <summary>Seconds for a number, which is taken in at a glance, and for words.</summary>
    public const float Glance = 1, Words = 2.5f;

    private const float Appears = 0.15f, Fades = 0.5f, Rise = 60, Height = 150;

    private Label text = null!;

    public static ScorePopUp Make(UIObject hud)
    {
        var made = New<ScorePopUp>("Score").Size(600, 120).Pin(Place.Middle, 0, Height);
        made.text = Title("", Theme.Big, Theme.Gold, Align.Middle).Shadowed().Fill();
        hud.gameUI.Get<Rect>()!.Holds(made.Holds(made.text).Hidden());
        return made;
    }

    public void Show(string told, Color? color = null, float seconds = Words)
    {
        Object.Active = true;
        Tween.StopAll(this);
        text.Text = told;
        var tint = color ?? Theme.Gold;
        Tween.Run(seconds, passed =>
        {
            var (shown, gone) = (Math.Min(passed * seconds / Appears, 1), Maths.Fraction(1 - Fades / seconds, 1, passed));
            Transform.LocalScale = new Vector3(1.4f - 0.4f * shown);
            text.Color = tint.WithAlpha(shown * (1 - gone));
            this.RectOf().Position = new Vector2(0, Height + Rise * gone);
        }, this).Then(() => Object.Active = false);
    }
}
