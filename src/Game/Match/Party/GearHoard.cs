namespace Orvo.Game.Match.Party;

/// <summary>The gears that a car has, in a ring that turns over its roof: everybody sees whom it pays to hunt.</summary>
public sealed class GearHoard : Component
{
    private const int Most = 10;
    private const float Radius = 0.8f, Size = 0.4f, Height = 0.35f;

    private static readonly Mesh?[] Rings = new Mesh?[Most + 1];

    private MeshRenderer ring = null!;

    /// <summary>Shows how many gears a car has; more than ten look like ten.</summary>
    /// <param name="roof">The car's height.</param>
    public static void Show(SceneObject car, float roof, int count)
    {
        var hoard = car.Get<GearHoard>();
        if (hoard is null && count == 0) return;
        if (hoard is null) (hoard = car.Add<GearHoard>()).ring = PartyLooks.Show(car, "Gear", roof + Height);
        hoard.ring.Object.Active = count > 0;
        if (count > 0) hoard.ring.Mesh = Rings[Math.Min(count, Most)] ??= MakeRing(Math.Min(count, Most));
    }

    private static Mesh? MakeRing(int count)
    {
        if (Assets.Load<Mesh>("Party/Gear") is not { } gear) return null;
        // They stand along the ring, a single one in its middle.
        return Mesh.Merge([.. Enumerable.Range(0, count).Select(i => (gear, Matrix4x4.CreateScale(Size)
            * Matrix4x4.CreateTranslation(0, 0, count == 1 ? 0 : Radius) * Matrix4x4.CreateRotationY(i * MathF.Tau / count)))]);
    }
}
