/*
 * Checks which parts of a canvas that rides through the world land in Canvas.Fresh: moving the
 * whole canvas must add none, and turning one part must add one. The constructor sets a static
 * drawing switch that Dispose clears again, so that it does not outlast the test.
 */
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Tests.Engine.Ui;

/// <summary>Canvases that ride through the world, such as the instruments of a car.</summary>
public sealed class WorldCanvasTests : FreshGame
{
    public WorldCanvasTests() => Canvas.DrawsWithoutWindow = true;

    public override void Dispose()
    {
        Canvas.DrawsWithoutWindow = false;
        base.Dispose();
    }

    [Fact]
    public void On_a_moving_canvas_only_the_parts_that_move_are_drawn_anew()
    {
        var canvas = new SceneObject("Board").Add<Canvas>(static board => board.InWorld = true);
        canvas.Rect.Size = new Vector2(400, 400);
        Rect axle;
        canvas.Holds(Shape(Color.White).Size(50, 50).Pin(Place.Left), axle = Area(2, 2).Pin(Place.Middle)
            .Holds(Shape(Color.White).Size(10, 100).Pin(Place.Middle, 0, 50)));
        Play(3);
        for (var turn = 1; turn <= 4; turn++)
        {
            // Emptied on each turn, so that both assertions count what this turn's frames have
            // drawn.
            canvas.Fresh.Clear();
            canvas.Transform.Position += new Vector3(0.3f, 0, 400);
            Play();
            Assert.Empty(canvas.Fresh);
            axle.Transform.LocalRotation = Maths.AxisAngle(Vector3.UnitZ, turn * 30);
            Play();
            Assert.Single(canvas.Fresh);
        }
    }
}
