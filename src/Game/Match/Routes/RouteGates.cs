using Orvo.Engine.Physics;
using Orvo.Engine.Ui;

namespace Orvo.Game.Match.Routes;

/// <summary>
/// Makes what is seen of a route: gates of light where a lap ends and at the finish, and the arrows on the road. A map may have a gantry over the line.
/// </summary>
public static class RouteGates
{
    /// <summary>Metres of road for which the gates are made. Over a wider road the finish line is stretched, and they with it.</summary>
    public const float Road = 10.5f;

    private const float Width = 11.4f, Height = 5.2f, Bar = 0.28f;
    /// <summary>Metres in which crossing the line counts: a car beside the road has come in, too.</summary>
    private const float Reach = 26;
    /// <summary>The number of the lap stands above the map's gantry, if there is one.</summary>
    private const float SignHeight = 9.9f;

    internal static void Register()
    {
        Template.Register("FinishAndCheckpoint/FinishModes", static line =>
        {
            Light(line, Theme.Accent);
            Flag(line);
            line.Add<PathFinish>();
        });
        Template.Register("FinishAndCheckpoint/LapCheckpoint", static line =>
        {
            Light(line, Theme.Info);
            var sign = new SceneObject("Lap", line);
            sign.Transform.LocalPosition = new Vector3(0, SignHeight, 0);
            line.Add<LapCheckpoint>().Sign = sign.Add<Text3D>(static text => (text.Size, text.Align, text.Color) = (1.7f, TextAlign.Center, Color.White));
        });
        // For street tasks, which add what notices the car.
        Template.Register("Prefabs/FinishTrigger", static line =>
        {
            Light(line, Theme.Accent);
            Flag(line);
        });
        Template.Register("Prefabs/PathRenderer", static way => way.Add<PathRenderer>());
    }

    /// <summary>A bright frame with a veil of light in it, through which the cars drive.</summary>
    private static void Light(SceneObject line, Color color)
    {
        const float Veil = 0.11f;
        var (frame, veil) = (new Material("Unlit/Color").Set("_Color", color), new Material("Unlit/Additive").Set("_Color", color.WithAlpha(Veil)));
        foreach (var side in new[] { -1, 1 }) Part(line, frame, new(side * Width / 2, Height / 2, 0), new(Bar, Height, Bar));
        Part(line, frame, new(0, Height, 0), new(Width + Bar, Bar, Bar));
        Part(line, veil, new(0, Height / 2, 0), new(Width, Height, 0.02f));
        line.Add<BoxCollider>(static gate =>
            (gate.Size, gate.Center, gate.IsTrigger) = (new Vector3(Reach, Height + 2, 2), new Vector3(0, Height / 2, 0), true));
    }

    /// <summary>Black and white squares across the road.</summary>
    private static void Flag(SceneObject line)
    {
        const int Columns = 10, Rows = 3;
        const float OverRoad = 0.05f, Side = Width / Columns;
        Material[] colors = [new Material("Unlit/Color").Set("_Color", Color.Hex("#F3F6FA")), new Material("Unlit/Color").Set("_Color", Theme.Ink)];
        for (var i = 0; i < Columns * Rows; i++)
        {
            var (column, row) = (i % Columns, i / Columns);
            var place = new Vector3((column - (Columns - 1) / 2f) * Side, OverRoad, (row - (Rows - 1) / 2f) * Side);
            Part(line, colors[(column + row) % 2], place, new(Side, 0.01f, Side));
        }
    }

    private static void Part(SceneObject line, Material material, Vector3 place, Vector3 size)
    {
        var part = new SceneObject("Part", line);
        part.Transform.LocalPosition = place;
        part.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material, drawn.Shadows) = (Shapes.Box(size), material, Shadows.Off));
    }
}
