namespace Orvo.Game.World.Props;

/// <summary>
/// What is in a glass or a tank: it leans, makes waves and foams as its vessel moves and turns. The mesh fills the vessel; the shader leaves out what is
/// above the surface.
/// </summary>
public sealed class Liquid : Component
{
    /// <summary>Physics steps in a second, to get the speed from the distance of one step.</summary>
    private const float StepsPerSecond = 50;

    /// <summary>The least volume in cubic metres: the waves' pace is divided by it.</summary>
    private const float LeastVolume = 1e-4f;

    /// <summary>How strongly the liquid sways for each degree by which the vessel turns in a step.</summary>
    private const float TurnToSway = MathF.PI / 200;

    private Material material = null!;
    private MeshRenderer meshRenderer = null!;
    // The velocityVelocity is the speed that the vessel loses, smoothed; lerpedVelocity is what it gains, smoothed once more.
    private Vector3 prevPos, velocity, prevVelocity, velocityVelocity, lerpedVelocity, lerpedAngVelocity, wobbleAmt;
    private Quaternion prevRot;
    private float foam, volume, wavesMult = 1;

    /// <summary>How far the liquid sways at most.</summary>
    public float WaveIntensity { get; set; } = 0.3f;

    /// <summary>Y tells how high the liquid stands: -0.5 is empty, 0.5 full. X and Z are metres from the middle.</summary>
    public Vector3 PlanePosition { get; set; }
    public float FoamSettleSpeed { get; set; } = 0.5f;

    /// <summary>The volume of a closed mesh in cubic metres, at the size that its place in the world gives it.</summary>
    public static float VolumeOfMesh(Mesh mesh, Matrix4x4 place)
    {
        var sum = 0f;
        foreach (var list in mesh.Triangles)
            for (var i = 0; i + 2 < list.Length; i += 3)
                sum += SignedVolumeOfTriangle(Corner(list[i]), Corner(list[i + 1]), Corner(list[i + 2]));
        return MathF.Abs(sum);

        Vector3 Corner(int index) => Vector3.Transform(mesh.Positions[index], place);
    }

    /// <summary>The volume between a triangle and the origin; negative for a triangle that faces the origin.</summary>
    public static float SignedVolumeOfTriangle(Vector3 p1, Vector3 p2, Vector3 p3) => Vector3.Dot(p1, Vector3.Cross(p2, p3)) / 6;

    protected override void OnStart()
    {
        meshRenderer = Object.Get<MeshRenderer>()!;
        material = meshRenderer.OwnMaterial();
        (prevPos, prevRot) = (Transform.Position, Transform.Rotation);
        // Measured at the origin: far from it the sum would be inexact.
        volume = MathF.Max(VolumeOfMesh(meshRenderer.Mesh!, Matrix4x4.CreateScale(Transform.Scale)), LeastVolume);
        Write();
    }

    // Runs in physics steps, as the liquid would sway more on a slow computer otherwise.
    protected override void OnPhysicsStep()
    {
        velocity = (Transform.Position - prevPos) * StepsPerSecond;
        velocityVelocity += (prevVelocity - velocity - velocityVelocity) * Clock.PhysicsStep;
        (prevPos, prevVelocity) = (Transform.Position, velocity);
        if (meshRenderer.IsSeen) Sway();
    }

    protected override void OnFrame()
    {
        if (meshRenderer.IsSeen) Write();
    }

    private void Sway()
    {
        const float Step = Clock.PhysicsStep;
        lerpedVelocity += (-velocityVelocity - lerpedVelocity) * (20 * Step);
        lerpedAngVelocity += (Turn() - lerpedAngVelocity) * (5 * Step);
        lerpedAngVelocity = Around((lerpedAngVelocity - Vector3.UnitY) / 2);
        wobbleAmt -= wobbleAmt * (2.5f * Step);
        foam = Math.Clamp(foam + (velocityVelocity.LengthSquared() - foam) * (FoamSettleSpeed * Step), 0, 1);
        wavesMult += (MathF.Pow(MathF.Sqrt(wobbleAmt.Length() * 1.25f) / 2 + 1, 3.5f) - wavesMult) * (2 * Step);
        var (gravity, most) = (Gravity, new Vector3(WaveIntensity));
        wobbleAmt = Vector3.Clamp(wobbleAmt + new Vector3(
            0.1f * gravity.X + 0.0001f * velocity.Y + 3 * lerpedAngVelocity.Z,
            0.01f * velocity.Y,
            0.1f * gravity.Z + 0.0001f * velocity.Y + 3 * lerpedAngVelocity.X), -most, most);
    }

    /// <summary>Which way the surface faces: straight up, unless its vessel gains or loses speed.</summary>
    private Vector3 Gravity => Around((Vector3.UnitY - lerpedVelocity) / 2);

    /// <summary>A measure of the vessel for its waves: the larger it is, the slower and wider they are.</summary>
    private float Size => MathF.Pow(volume * 0.001f, 0.25f);

    /// <summary>The direction after half a turn round the upright axis.</summary>
    private static Vector3 Around(Vector3 direction) => new(-direction.X, direction.Y, -direction.Z);

    /// <summary>How the vessel has turned since this was last asked, which is only while it is seen.</summary>
    private Vector3 Turn()
    {
        var turned = Quaternion.Normalize(Transform.Rotation * Quaternion.Inverse(prevRot));
        prevRot = Transform.Rotation;
        var axis = new Vector3(turned.X, turned.Y, turned.Z);
        if (axis.Length() is not (> 1e-5f and var sin)) return Vector3.Zero;
        var degrees = 2 * MathF.Atan2(sin, turned.W) * Maths.ToDegrees;
        return axis / sin * ((degrees > 180 ? degrees - 360 : degrees) * TurnToSway);
    }

    private void Write()
    {
        var (time, size, gravity, box) = ((float)(Clock.Time % 1000), Size, Gravity, meshRenderer.WorldBounds);
        var normal = Vector3.Normalize(new Vector3(
            gravity.X / 4 + wobbleAmt.X * MathF.Sin(time * 1.5f / size), 1, gravity.Z / 4 + wobbleAmt.Z * MathF.Sin(time / size)));
        var surface = box.Center + PlanePosition with { Y = PlanePosition.Y * (box.Max.Y - box.Min.Y) };
        material.Set("_Plane", new Vector4(normal, -Vector3.Dot(normal, surface))).Set("_WavesMult", wavesMult).Set("_MeshScale", 3 * size).Set("_Foam", foam);
    }
}
