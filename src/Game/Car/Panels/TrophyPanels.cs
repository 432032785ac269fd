using Orvo.Engine.Ui;
using Orvo.Game.Base;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Car.Panels;

/// <summary>Shows beside the player's own car how long he has carried the bomb.</summary>
public class BombUIPanelLocalPlayer : CarUIPanel
{
    private Image progressBarImage = null!;

    public override void Init(IRoomCar lerpCar)
    {
        base.Init(lerpCar);
        HangOn(CarUI.LeftCanvas);
        UpdatePanel(0);
    }

    /// <param name="fill">How much of the time that ends the match he has had it, 0 to 1.</param>
    public void UpdatePanel(float fill) => progressBarImage.Amount = fill;

    internal void Build(Color color, string marker) => this.Size(190, 190).Pin(Place.Middle).Holds(
        Dial.Ring(190, color, out progressBarImage),
        Picture(Assets.Load<Sprite>("Markers/" + marker), name: "icon").Size(112, 112).Pin(Place.Middle));
}

/// <summary>How long the player has carried the crown.</summary>
public sealed class CrownUIPanelLocalPlayer : BombUIPanelLocalPlayer;

/// <summary>Marks the car of another player that carries the bomb.</summary>
public class BombUIPanelRemotePlayer : CarUIPanel
{
    private const float BeatsPerSecond = 1.6f;

    private Image icon = null!;

    public override bool YieldsToEmoji => true;
    public override bool IsDue => Current<ITrophyMatch>.It?.Shows(this) == true;

    public override void Init(IRoomCar lerpCar)
    {
        base.Init(lerpCar);
        HangOn(CarUI.TopCanvas);
        Transform.ToFirst();
    }

    protected override void OnFrame() =>
        icon.Transform.LocalScale = new Vector3(1 + 0.09f * MathF.Pow(MathF.Sin((float)Clock.Time * BeatsPerSecond * MathF.PI), 4));

    internal void Build(string marker) => this.Size(170, 170).Pin(Place.Middle, 0, 155).Holds(
        icon = Picture(Assets.Load<Sprite>("Markers/" + marker), name: "icon").Size(170, 170).Pin(Place.Middle));
}

/// <summary>Marks the car of another player that carries the crown.</summary>
public sealed class CrownUIPanelRemotePlayer : BombUIPanelRemotePlayer;
