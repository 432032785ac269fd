using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Match.Pickups;
using Orvo.Game.Widgets;

namespace Orvo.Game.Tasks.Challenges;

/// <summary>A thing on the way of a challenge, or a cargo to fetch. It is the player's as soon as he drives through it.</summary>
public sealed class Collectable : Component
{
    private const float Reach = 4, SignHeight = 1.7f;
    private const float SecondsToGo = 0.3f;

    private Text3D sign = null!;
    private RayVFX light = null!;
    private bool isCollected;
    private float size = 1;

    /// <summary>Whether it counts only for a car that slides.</summary>
    public bool OnlyInDrift { get; private set; }

    public static Collectable Make(TRS place, bool onlyInDrift)
    {
        var thing = new SceneObject("Collectable");
        thing.Transform.SetPose(place.position, place.rotation);
        thing.Transform.LocalScale = place.scale;
        var made = thing.Add<Collectable>();
        (made.OnlyInDrift, made.size) = (onlyInDrift, ((Vector3)place.scale).X);
        made.Paint(onlyInDrift ? Theme.Premium : Theme.Info);
        made.sign.Text = onlyInDrift ? Icon.Turn : Icon.Timer;
        return made;
    }

    /// <param name="hits">Whether the car does what the challenge asks for, such as sliding.</param>
    /// <returns>Whether it has just been taken, even by a car that does not do so: it is gone then, and brings nothing.</returns>
    public bool TakeBy(Vector3 car, bool hits)
    {
        var reach = Reach * size;
        if (isCollected || Vector3.DistanceSquared(car, Transform.Position) > reach * reach) return false;
        isCollected = true;
        Paint(hits ? Theme.Good : Theme.Bad);
        Tween.Run(SecondsToGo, t => Transform.LocalScale = new Vector3(size * (1 + t)), this).Then(() => Object.Active = false);
        return true;
    }

    protected override void OnWake()
    {
        light = Object.Add<RayVFX>();
        var icon = new SceneObject("Sign", Object);
        icon.Transform.LocalPosition = new Vector3(0, SignHeight, 0);
        sign = MarkerText.Add(icon, static text => (text.Font, text.Size, text.FacesCamera) = ("uno-fluentui-assets", 1, true));
    }

    private void Paint(Color color)
    {
        light.SetSettings(color, RayVFX.High);
        sign.Color = Color.Lerp(color, Color.White, 0.4f).WithAlpha(sign.Color.A);
    }
}
