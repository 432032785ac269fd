/*
 * Dresses the season's shapes in one shared set of materials and makes puffs of snow. Put lets
 * PartyLooks place the shape, then swaps in the shared finishes, so a change to one of these
 * materials shows on whatever wears it. Powder's particles don't flow by themselves: the caller
 * asks for a burst with Emit, as SnowBurst does.
 */
using Orvo.Game.Match.Party;

namespace Orvo.Game.World.Seasonal;

/// <summary>What the season's things are made of.</summary>
internal static class SeasonLooks
{
    /// <summary>
    /// Metres from which a shape is no longer drawn, as its only detail level ends there without a
    /// simpler mesh.
    /// </summary>
    private const float Sight = 260;

    // In the order of the shapes' parts: snow, whatever is painted, and what shines.
    private static readonly Material[] Finishes =
    [
        new Material("Lit") { Name = "Fresh snow" }.Set("_Smoothness", 0.35f).Set("_EmissionColor", new Color(0.1f, 0.13f, 0.18f)),
        new Material("Lit") { Name = "Season paint" }.Set("_Smoothness", 0.5f),
        new Material("Unlit/Color") { Name = "Season light" },
    ];

    public static MeshRenderer Put(SceneObject on, string shape)
    {
        // This comes first, because it yields the renderer whose materials and levels are replaced
        // next.
        var drawn = PartyLooks.Put(on, shape);
        (drawn.Materials, drawn.Levels) = (Finishes, [new DetailLevel(Sight, null)]);
        return drawn;
    }

    /// <summary>Snow that is thrown up and sinks.</summary>
    public static Particles Powder(SceneObject on, float size) => new SceneObject("Powder", on).Add<Particles>(snow =>
    {
        (snow.Emits, snow.Material, snow.Color) = (false, new Material("Particles/Smoke"), Color.Hex("#F2F7FF").WithAlpha(0.85f));
        (snow.Gravity, snow.Drag) = (0.25f, 0.8f);
        (snow.Life, snow.Speed, snow.Size, snow.Angle) = (new Spread(0.5f, 1.3f), new Spread(1, 5), new Spread(0.4f * size, size), new Spread(0, 360));
        (snow.Shape, snow.ShapeSize) = (EmitterShape.Sphere, new Vector3(0.5f * size));
        // A puff swells as it thins: one of size 1.9 starts at 0.95 and ends at 3.42.
        snow.SizeOverLife = Curve.Linear(0, 0.5f, 1, 1.8f);
        snow.ColorOverLife = new Gradient(new(0, Color.White), new(0.3f, Color.White), new(1, Color.White.WithAlpha(0)));
    });
}
