/*
 * Builds the object that carries a car's panels: the controller and six world canvases, each on a
 * child object of the host. Hang gives them all the same scale and layer, and keeps them from
 * taking focus or touches. Init must follow, as it moves the left, right, hood and top canvases to
 * the points of the car's config; the other two stay where they are put here.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Base;

namespace Orvo.Game.Car.Panels;

public sealed partial class CarUIController
{
    /// <summary>Metres that a unit of a panel measures.</summary>
    private const float UnitSize = 0.0032f;

    // Nothing hangs on the last two.
    private Canvas rightCanvas = null!, leftCanvas = null!, hoodCanvas = null!, topCanvas = null!, topBackCanvas = null!, upCanvas = null!;

    public Canvas RightCanvas => rightCanvas;
    public Canvas LeftCanvas => leftCanvas;
    public Canvas HoodCanvas => hoodCanvas;
    public Canvas TopCanvas => topCanvas;

    internal static void Build(SceneObject host) => host.Add<CarUIController>(made =>
    {
        made.leftCanvas = Hang("Left", 480, 300, default);
        made.rightCanvas = Hang("Right", 480, 300, default);
        made.hoodCanvas = Hang("Hood", 300, 300, default);
        made.topCanvas = Hang("Top", 900, 400, default);
        made.topBackCanvas = Hang("TopBack", 600, 300, new Vector3(0, 1.9f, -1.4f));
        made.upCanvas = Hang("Up", 600, 300, new Vector3(0, 2.8f, 0));

        // Width and height are in panel units: 480 by 300 at UnitSize measures about 1.54 by 0.96
        // metres.
        Canvas Hang(string name, float width, float height, Vector3 place)
        {
            var thing = new SceneObject(name, host) { Layer = GameLayers.CarUI };
            thing.Transform.LocalPosition = place;
            thing.Transform.LocalScale = new Vector3(UnitSize);
            var canvas = thing.Add<Canvas>(static canvas => (canvas.InWorld, canvas.TakesFocus) = (true, false));
            thing.GetOrAdd<Rect>().Size = new Vector2(width, height);
            thing.Add<Group>(static group => group.CatchesTouches = false);
            return canvas;
        }
    });
}
