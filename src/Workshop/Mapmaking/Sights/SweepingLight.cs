using Orvo.Game.Match;

namespace Orvo.Workshop.Mapmaking.Sights;

/// <summary>The light of a lighthouse: at night two beams go round over land and sea.</summary>
internal sealed class SweepingLight : Component
{
    /// <summary>
    /// "Height" is the lamp's. Half the width of a beam is "Lens" at the lamp and "Wide" at its end; "Dark" is the share of the night from which the light
    /// is on.
    /// </summary>
    private const float Height = 27.1f, Length = 230, Lens = 1.1f, Wide = 13, SecondsPerTurn = 15, Dark = 0.5f;
    private static readonly Material Shine = new("Unlit/Additive") { Name = "Beam" };
    private static readonly Mesh Beams = Make();

    protected override void OnWake()
    {
        if (Sky.Current.Night < Dark) return;
        Object.Add<MeshRenderer>(static drawn => (drawn.Mesh, drawn.Material, drawn.Shadows) = (Beams, Shine, Shadows.Off));
    }

    protected override void OnFrame() => Transform.LocalRotation = Maths.FromAngles(0, MapClock.Share(SecondsPerTurn) * 360, 0);

    /// <summary>Each beam is a flat and an upright sheet, bright along the middle and faded out at the edges and the end.</summary>
    private static Mesh Make()
    {
        var (page, light) = (new MeshPage(), Color.Hex("#6A5A34"));
        foreach (var direction in (ReadOnlySpan<int>)[-1, 1])
            foreach (var across in (ReadOnlySpan<Vector3>)[Vector3.UnitX, Vector3.UnitY])
                foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                {
                    var (start, end) = (new Vector3(0, Height, direction * Lens), new Vector3(0, Height, direction * Length));
                    int[] corners =
                    [
                        page.Corner(start, light), page.Corner(start + across * (side * Lens), Color.Black),
                        page.Corner(end + across * (side * Wide), Color.Black), page.Corner(end, Color.Black),
                    ];
                    page.Quad(corners[0], corners[1], corners[2], corners[3]);
                    page.Quad(corners[3], corners[2], corners[1], corners[0]);
                }
        return page.ToMesh();
    }
}
