using Orvo.Game.Match.Party;

namespace Orvo.Game.Games.Castles;

/// <summary>A load of sand that flies from one thing to another, which may both be driving, and trickles on its way.</summary>
public sealed class SandFlight : Component
{
    public const float Seconds = 0.7f;
    private const float ArcHeight = 5, StartHeight = 1.5f, SecondsOfDust = 1.4f;

    private Transform from = null!, to = null!;
    private Particles sand = null!;
    /// <summary>The share of the way that lies behind the load.</summary>
    private float flown;

    public static void Show(Transform from, Transform to)
    {
        var load = new SceneObject("Flying sand");
        load.Transform.Position = from.Position;
        load.Transform.LocalScale = new Vector3(0.14f);
        PartyLooks.Put(load, "SandHeap");
        // The heap's shape is open below, so a second one closes it.
        var below = new SceneObject("Below", load);
        (below.Transform.LocalRotation, below.Transform.LocalScale) = (Maths.FromAngles(180, 0, 0), new Vector3(1, 0.6f, 1));
        PartyLooks.Put(below, "SandHeap");
        load.Add<SandFlight>(flight => (flight.from, flight.to, flight.sand) = (from, to, Trickle(new SceneObject("Trickle", load))));
    }

    /// <summary>Sand that falls from a thing, and does not move along with it.</summary>
    internal static Particles Trickle(SceneObject thing) => thing.Add<Particles>(static sand =>
    {
        (sand.Rate, sand.Gravity, sand.Color, sand.Material) = (260, 0.9f, Color.Hex("#E3BC74"), new Material("Particles/Smoke"));
        (sand.Life, sand.Speed, sand.Size) = (new Spread(0.4f, 0.9f), new Spread(0.3f, 1.6f), new Spread(0.15f, 0.5f));
        (sand.Angle, sand.ColorOverLife) = (new Spread(0, 360), new Gradient(new(0, Color.White), new(0.6f, Color.White), new(1, Color.White.WithAlpha(0))));
        (sand.Shape, sand.ShapeSize) = (EmitterShape.Sphere, new Vector3(0.5f));
    });

    protected override void OnFrame()
    {
        flown += Clock.FrameTime / Seconds;
        if (flown >= 1 || from.Object.IsDestroyed || to.Object.IsDestroyed)
        {
            Land();
            return;
        }
        Transform.Position = Vector3.Lerp(from.Position, to.Position, flown) + (StartHeight + 4 * ArcHeight * flown * (1 - flown)) * Vector3.UnitY;
        Transform.Rotation = Maths.FromAngles(flown * 400, flown * 260, 0);
    }

    // The load is gone, but what has trickled from it falls on.
    private void Land()
    {
        sand.Emits = false;
        sand.Emit(30);
        foreach (var half in Object.GetInChildren<MeshRenderer>()) half.Destroy();
        Enabled = false;
        After(SecondsOfDust, Object.Destroy);
    }
}
