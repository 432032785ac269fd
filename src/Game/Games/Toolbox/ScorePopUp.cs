/*
 * Make builds one hidden label on the HUD and fills the fields that Show relies on. Both public
 * ways of showing a message end in the private Show, which runs a single tween and hides the label
 * when it is over. Messages do not queue: a new one replaces the one on screen.
 */
using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Match.Hud;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Games.Toolbox;

/// <summary>What has just happened to the player, large over the car; it rises and fades.</summary>
public sealed class ScorePopUp : Component
{
    private const float SecondsOfNumber = 1, SecondsOfWords = 2.5f;
    private const float SecondsToAppear = 0.15f, SecondsToFade = 0.5f, Rise = 60, Height = 150;

    private Label text = null!;
    private Image plate = null!;
    private Group whole = null!;

    public static ScorePopUp Make(UIObject hud)
    {
        var made = Row(0, (44, 14), Align.Middle, name: "Score").On(HudLook.NumberGlass, Theme.CardRadius).Pin(Place.Middle, 0, Height).Object.Add<ScorePopUp>();
        (made.plate, made.whole) = (made.Object.Get<Image>()!, made.Object.Add<Group>());
        made.text = Title("", Theme.Big, Theme.Gold, Align.Middle).Shadowed();
        hud.gameUI.Get<Rect>()!.Holds(made.Holds(made.text).Hidden());
        return made;
    }

    /// <summary>Shows words on a dark plate, so that they can be read before any background.</summary>
    public void Show(string told, Color? color = null, float seconds = SecondsOfWords) => Show(told, color ?? Theme.Gold, seconds, HudLook.NumberGlass);

    /// <summary>Shows points, for a shorter time than words.</summary>
    public void ShowGain(int points) => Show($"+{points}", Theme.Gold, SecondsOfNumber, Color.Clear);

    private void Show(string told, Color color, float seconds, Color behind)
    {
        Object.Active = true;
        // Without this, the tween of the message before would go on writing scale, alpha and
        // position beside the new one.
        Tween.StopAll(this);
        (text.Text, text.Color, plate.Color) = (told, color, behind);
        Tween.Run(seconds, passed =>
        {
            // Appearing and fading take fixed seconds, however long the message stays: with 2.5
            // seconds it is fully shown at 0.15 / 2.5 = 0.06 of the tween, and fades from 1 - 0.5
            // / 2.5 = 0.8.
            var (shown, gone) = (Math.Min(passed * seconds / SecondsToAppear, 1), Maths.Fraction(1 - SecondsToFade / seconds, 1, passed));
            Transform.LocalScale = new Vector3(1.4f - 0.4f * shown);
            whole.Alpha = shown * (1 - gone);
            this.RectOf().Position = new Vector2(0, Height + Rise * gone);
        }, this).Then(() => Object.Active = false);
    }
}
