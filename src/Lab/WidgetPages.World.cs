using Orvo.Engine.Ui;
using Orvo.Places;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Lab;

/// <summary>The interface in the world: a board that can be pressed, and marks that follow things.</summary>
[Scene("WidgetsInWorld")]
public static class WidgetsInWorld
{
    public static void Build()
    {
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(1.2f, 1.9f, -4.6f);
        camera.Transform.LookAt(new Vector3(-0.3f, 1.1f, 0));
        new SceneObject("Sky").Add<Sky>().Look = SkyLook.Evening;
        Stagecraft.Floor(null, 6, Vector3.Zero);
        var box = new SceneObject("Box").Add<MeshRenderer>();
        box.Mesh = Shapes.Box(Vector3.One);
        box.Material = new Material("Lit").Set("_Color", Theme.Accent);
        box.Transform.Position = new Vector3(-2, 0.5f, 0);

        var board = new SceneObject("Board").Add<Canvas>(canvas => canvas.InWorld = true);
        board.Rect.Size = new Vector2(640, 400);
        board.Transform.Position = new Vector3(0.5f, 1.35f, 0.4f);
        board.Transform.Angles = new Vector3(0, 15, 0);
        board.Transform.LocalScale = new Vector3(0.0045f);
        Label said = null!;
        board.Holds(Column(20, 32).Fill().OnPanel().Holds(
            Title("In the world"),
            said = Text("It has its size and place among the cars.", color: Theme.Muted).Wrapped(),
            Space(),
            MainButton("Touch it", () => said.Text = "Touched")));

        Canvas.Create("Screen").Holds(
            Mark("Box", box.Transform, default),
            Mark("Far away", null, new Vector2(800, 420)));
    }

    /// <summary>A mark over a thing, or over a far point where there is none.</summary>
    /// <param name="ellipse">Half its width and height: the mark stays within it, round the middle of the screen. 0 lets it go anywhere.</param>
    private static Component Mark(string text, Transform? target, Vector2 ellipse) =>
        Column(4, (16, 10), name: text).On(Theme.Panel, 8).Holds(Text(text, Theme.Small)).And<Flow, Marker>(marker =>
        {
            (marker.Target, marker.Ellipse) = (target, ellipse);
            marker.Point = target is null ? new Vector3(50, 3, 10) : new Vector3(0, 0.9f, 0);
        });
}
