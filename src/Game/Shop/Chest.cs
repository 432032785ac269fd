using Orvo.Contract;

namespace Orvo.Game.Shop;

/// <summary>A chest that stands on its object's ground, closed, with its front towards z.</summary>
public sealed class Chest : Component
{
    private static readonly Vector3 Hinge = new(0, 0.6f, -0.48f);

    // In the order of the shapes' parts: metal, whatever is painted, and what shines.
    private static readonly Material[] Finishes =
    [
        new Material("Lit") { Name = "Chest metal" }.Set("_Metallic", 0.55f).Set("_Smoothness", 0.72f),
        new Material("Lit") { Name = "Chest paint" }.Set("_Smoothness", 0.7f),
        new Material("Unlit/Color") { Name = "Chest light" },
    ];

    private Transform lid = null!;
    private MeshRenderer glow = null!;

    public static Chest Create(ChestRarity rarity, SceneObject parent)
    {
        var made = new SceneObject($"{rarity} chest", parent).Add<Chest>();
        Put(made.Object, "Body");
        made.glow = Put(new SceneObject("Glow", made.Object), "Glow");
        made.lid = new SceneObject("Lid", made.Object).Transform;
        made.lid.LocalPosition = Hinge;
        Put(made.lid.Object, "Lid");
        made.Shines = false;
        return made;

        MeshRenderer Put(SceneObject on, string part) =>
            on.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Materials) = (Assets.Load<Mesh>($"Chests/{rarity}/{part}"), Finishes));
    }

    /// <summary>How far its lid is open, in degrees.</summary>
    public float Opening { set => lid.LocalAngles = new Vector3(-value, 0, 0); }

    /// <summary>Light comes out of it.</summary>
    public bool Shines { set => glow.Enabled = value; }
}
