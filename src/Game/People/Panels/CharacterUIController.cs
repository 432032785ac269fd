using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Panels;
using Orvo.Game.Match.Hud;

namespace Orvo.Game.People.Panels;

/// <summary>The name over the head of an avatar on foot. It faces the camera, and with distance it shrinks less than the avatar.</summary>
public sealed class CharacterUIController : Component
{
    // All in metres: above the avatar's feet, for one unit of the canvas, and the distances between which the name grows.
    private const float Height = 2.15f, UnitSize = 0.0022f, Near = 10, Far = 1000;
    private static readonly Curve SizeByDistance = Curve.Through((0, 1), (0.03f, 2), (0.1f, 5), (0.3f, 10), (1, 16));

    private Group group = null!;

    public static CharacterUIController Create(LerpCharacter character)
    {
        var thing = new SceneObject("Name", character.Object) { Layer = GameLayers.CarUI, Active = false };
        thing.Transform.LocalPosition = new Vector3(0, Height, 0);
        thing.Add<Canvas>(static canvas => (canvas.InWorld, canvas.TakesFocus) = (true, false));
        thing.GetOrAdd<Rect>().Size = new Vector2(900, 160);
        var made = thing.Add<CharacterUIController>();
        made.group = thing.Add<Group>(static group => group.CatchesTouches = false);
        var plate = NamePlate.Make();
        made.Holds(plate);
        plate.Show(character.Owner!);
        return made;
    }

    public void SetActive(bool value)
    {
        Object.Active = value;
        SetCanvasAlpha(UIObject.instance?.NameVisibility ?? 1);
    }

    /// <param name="transparency">How clearly the name is seen: 0 hides it, 1 shows it in full.</param>
    public void SetCanvasAlpha(float transparency) => group.Alpha = transparency;

    protected override void OnViewFrame()
    {
        if (Camera.Main is not { } camera) return;
        var way = Transform.Position - camera.Transform.Position;
        if (way.LengthSquared() > 1e-6f) Transform.Rotation = Maths.LookRotation(way);
        Transform.LocalScale = new Vector3(UnitSize * SizeByDistance.Evaluate(Maths.Fraction(Near, Far, way.Length())));
    }
}
