using Orvo.Game.World.Machines;

namespace Orvo.Workshop.Mapmaking.Props;

/// <summary>
/// Lights up the signals at the crossings of a map. All signals for one street direction are drawn as a single mesh, and there is one such mesh for each
/// colour: to switch the signals, the mesh of another colour is drawn.
/// </summary>
internal static class CrossingLights
{
    public const string Signal = "signal";

    /// <summary>The middle of the housing, from the foot of the signal's mast.</summary>
    public static readonly Vector3 Head = new(0, 5.3f, 4.4f);

    public const float Radius = 0.25f;
    /// <summary>
    /// Metres: half a light's width, and from one light to the next. Seconds of green, to which those of yellow are added, and of yellow. How bright a light
    /// is that is off.
    /// </summary>
    private const float Lens = 0.13f, Apart = 0.35f, Green = 9, Yellow = 2, Unlit = 0.1f;
    private static readonly Material Glass = new("Unlit/Color") { Name = "Signals" };
    private static readonly Color[] Colors = [Color.Hex("#FF3B28"), Color.Hex("#FFC02E"), Color.Hex("#38F08C")];

    public static void AddTo(SceneObject root, IEnumerable<PropStand> props)
    {
        var heads = props.Where(static stand => stand.Kind == Signal)
            .Select(static stand => stand.Place + Vector3.Transform(Head * stand.Size, Maths.FromAngles(0, stand.Turn, 0))).ToList();
        if (heads.Count == 0) return;
        var signs = new[] { 0, 1 }.Select(sign => new SceneObject("Signals", root).Add<MeshRenderer>(static drawn =>
            (drawn.Material, drawn.Shadows, drawn.ReceivesShadows) = (Glass, Shadows.Off, false))).ToArray();
        var meshes = signs.Select((_, sign) => Enum.GetValues<LightType>().Select(lit => Build(heads, sign, lit)).ToArray()).ToArray();
        root.Add<LightsignManager>(lights =>
            (lights.signTime, lights.switchTime, lights.SetSignLight) = (Green, Yellow, (sign, lit) => signs[sign].Mesh = meshes[sign][(int)lit]));
    }

    /// <param name="sign">0 for signals that face north and south, 1 for east and west: streets with crossings run along these directions.</param>
    private static Mesh Build(List<Vector3> heads, int sign, LightType lit)
    {
        var page = new MeshPage();
        foreach (var head in heads)
            for (var side = -1; side <= 1; side += 2)
            {
                var outwards = sign == 0 ? Vector3.UnitZ * side : Vector3.UnitX * side;
                var right = Vector3.Cross(Vector3.UnitY, outwards) * Lens;
                foreach (var light in Enum.GetValues<LightType>())
                {
                    var middle = head + outwards * (Radius + 0.01f) + Vector3.UnitY * ((1 - (int)light) * Apart);
                    var color = light == lit ? Colors[(int)light] : (Colors[(int)light] * Unlit).WithAlpha(1);
                    var up = Vector3.UnitY * Lens;
                    int[] corners = [.. new[] { (-0.4f, 1f), (0.4f, 1f), (1f, 0.4f), (1f, -0.4f), (0.4f, -1f), (-0.4f, -1f), (-1f, -0.4f), (-1f, 0.4f) }
                        .Select(corner => page.Corner(middle - right * corner.Item1 + up * corner.Item2, outwards, Vector2.Zero, color))];
                    for (var i = 1; i + 1 < corners.Length; i++) page.Triangle(corners[0], corners[i], corners[i + 1]);
                }
            }
        return page.ToMesh();
    }
}
