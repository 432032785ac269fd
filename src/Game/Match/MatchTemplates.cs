using Orvo.Engine.Physics;
using Orvo.Game.Match.Pickups;
using Orvo.Game.Match.Routes;
using Theme = Orvo.Engine.Ui.Theme;

namespace Orvo.Game.Match;

/// <summary>What matches put on their maps.</summary>
public static class MatchTemplates
{
    private const float LineWidth = 30, LineHeight = 8;

    public static void Register()
    {
        Template.Register("NewBoosters/Booster", PickupLooks.Build);
        Template.Register("FinishAndCheckpoint/FinishModes", static line =>
        {
            Arch(line, Theme.Accent);
            line.Add<PathFinish>();
        });
        Template.Register("FinishAndCheckpoint/LapCheckpoint", static line =>
        {
            Arch(line, Theme.Info);
            var sign = new SceneObject("Lap", line);
            sign.Transform.LocalPosition = new Vector3(0, LineHeight + 1.5f, 0);
            line.Add<LapCheckpoint>().Sign = sign.Add<Text3D>(static text =>
                (text.Size, text.Align, text.Color, text.FacesCamera) = (4, TextAlign.Center, Color.White, true));
        });
    }

    // Two lit posts and a beam over the road; only the space between them counts.
    private static void Arch(SceneObject line, Color color)
    {
        var light = new Material("Unlit/Color").Set("_Color", color);
        Bar(new(-LineWidth / 2, LineHeight / 2, 0), new(0.35f, LineHeight, 0.35f));
        Bar(new(LineWidth / 2, LineHeight / 2, 0), new(0.35f, LineHeight, 0.35f));
        Bar(new(0, LineHeight, 0), new(LineWidth, 0.5f, 0.35f));
        line.Add<BoxCollider>(static gate =>
            (gate.Size, gate.Center, gate.IsTrigger) = (new Vector3(LineWidth, LineHeight, 2), new Vector3(0, LineHeight / 2, 0), true));

        void Bar(Vector3 place, Vector3 size)
        {
            var bar = new SceneObject("Bar", line);
            bar.Transform.LocalPosition = place;
            bar.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material) = (Shapes.Box(size), light));
        }
    }
}
