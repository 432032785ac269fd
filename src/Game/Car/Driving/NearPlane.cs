using Orvo.Engine.Physics;
using Orvo.Game.Base;

namespace Orvo.Game.Car.Driving;

/// <summary>
/// How far from the camera the picture of the chase view begins. An awning, a sign or branches between camera and car do not stop the camera:
/// they are left out of the picture, as long as that cuts nothing solid open.
/// </summary>
internal static class NearPlane
{
    /// <summary>Metres; less would leave too little depth for what is far, and lit signs down the street would flicker.</summary>
    public const float Usual = 0.3f;

    // Metres that are left between the beginning of the picture and the car, or whatever else it must not cut open.
    private const float BeforeCar = 0.5f, BeforeWall = 0.1f;
    // A person's height, and how far his arms reach.
    private const float Tall = 1.8f, Elbow = 0.5f;
    private const int Solid = ~(1 << GameLayers.CarCollider | 1 << GameLayers.IgnoreRaycast);

    private static readonly List<Collider> Met = [];

    // Where the picture ends, from -1 to 1 each way.
    private static readonly Vector2[] Edges = [new(-1, -1), new(0, -1), new(1, -1), new(-1, 0), new(1, 0), new(-1, 1), new(0, 1), new(1, 1)];

    /// <summary>
    /// Metres ahead of the eye where the picture may begin: before the car, a person, or something solid that reaches beyond the picture's edge, whichever
    /// is nearest.
    /// </summary>
    /// <param name="lens">The height of the picture in degrees.</param>
    public static float UpTo(Body car, in Bounds outline, Transform eye, float lens, float aspect)
    {
        var (ahead, place) = (eye.Forward, car.Transform);
        var near = Vector3.Dot(place.PointToWorld(outline.Center) - eye.Position, ahead) - BeforeCar
            - MathF.Abs(Vector3.Dot(place.Right, ahead)) * outline.Extents.X
            - MathF.Abs(Vector3.Dot(place.Up, ahead)) * outline.Extents.Y
            - MathF.Abs(Vector3.Dot(place.Forward, ahead)) * outline.Extents.Z;
        var half = MathF.Tan(lens * Maths.ToRadians / 2);
        foreach (var edge in Edges)
        {
            if (near <= Usual) return Usual;
            // Not normalised: its whole length leads one metre ahead.
            var way = ahead + half * (edge.X * aspect * eye.Right + edge.Y * eye.Up);
            if (PhysicsWorld.Ray(eye.Position, way, near * way.Length(), out var hit, Solid, car)) near = hit.Distance / way.Length() - BeforeWall;
        }
        if (near <= Usual) return Usual;
        // Rays pass through people, so they are looked for by a box: the picture begins before them and cuts nobody open.
        PhysicsWorld.InBox(eye.Position + near / 2 * ahead, near * new Vector3(2 * half * aspect, 2 * half, 1), eye.Rotation, Met,
            1 << GameLayers.Character, triggers: true);
        foreach (var person in Met)
        {
            var feet = Vector3.Dot(person.Transform.Position - eye.Position, ahead);
            near = Math.Min(near, feet + Math.Min(0, Tall * ahead.Y) - Elbow);
        }
        Met.Clear();
        return Math.Max(Usual, near);
    }
}
