using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match;

namespace Orvo.Game.World.Wilds;

/// <summary>Where a stream comes down: spray hangs over it. The place lies on the stream's bank and faces the water.</summary>
[OnMaps("waterfall")]
public sealed class WaterfallDesign : MapThing
{
    /// <summary>Metres by which the bed may lie lower or higher than the bank.</summary>
    private const float MostDrop = 20;

    /// <summary>Metres from the bank to the middle of the water.</summary>
    public float Away = 10;

    protected override void Build(SceneObject thing) => thing.Add<WaterfallManager>(fall =>
        fall.SplashConstantEmitPoints = [.. new[] { -2, 2 }.Select(side => OnGround(thing.Transform.PointToWorld(new Vector3(side, 0, Away))))]);

    private static Vector3 OnGround(Vector3 place) =>
        PhysicsWorld.Ray(place + MostDrop * Vector3.UnitY, -Vector3.UnitY, 2 * MostDrop, out var bed, GameLayers.HidesCars) ? bed.Point : place;
}

/// <summary>Keeps water flying up at some points while anybody is near enough to see it.</summary>
public sealed class WaterfallManager : Component
{
    private const float Farthest = 260, SplashesASecond = 26;

    private Particles splashes = null!;
    private float due;

    public IReadOnlyList<Vector3> SplashConstantEmitPoints { get; set; } = [];

    protected override void OnWake() => splashes = new SceneObject("Spray", Object).Add<Particles>(static water =>
    {
        (water.Material, water.Emits, water.Most, water.Color) = (new Material("Particles/Smoke"), false, 160, Color.Hex("#EAF4F8").WithAlpha(0.55f));
        (water.Gravity, water.Drag, water.SizeOverLife) = (0.25f, 0.5f, Curve.Linear(0, 0.5f, 1, 2.2f));
        water.ColorOverLife = new Gradient(new(0, Color.White.WithAlpha(0)), new(0.15f, Color.White), new(1, Color.White.WithAlpha(0)));
    });

    protected override void OnFrame()
    {
        if (Camera.Main is not { } camera || Vector3.Distance(camera.Transform.Position, Transform.Position) > Farthest) return;
        for (due += Clock.FrameTime * SplashesASecond * Quality.Particles; due >= 1; due--)
            foreach (var point in SplashConstantEmitPoints)
            {
                var beside = new Vector3(Draw.Float(-1, 1), 0, Draw.Float(-1, 1));
                splashes.Emit(point + beside * 2.4f, beside * 1.5f + Vector3.UnitY * Draw.Float(1.5f, 5), Draw.Float(0.9f, 2.4f), Draw.Float(0.8f, 1.6f));
            }
    }
}
