using Orvo.Engine.Audio;
using Orvo.Engine.Ui;
using Orvo.Game.Games.Toolbox;
using Orvo.Game.Match.Party;
using Orvo.Game.Match.Pickups;

namespace Orvo.Game.World.Seasonal;

/// <summary>Two pairs of reindeer, a sleigh, and behind it a circle of light on the road for those who follow.</summary>
public sealed class Santa : Component
{
    /// <summary>Metres by which all of them float over the way, and by which the circle follows behind the sleigh.</summary>
    private const float Height = 0.9f, CircleBehind = 9;
    /// <summary>Metres from the sleigh to the nearer pair, from there to the other, and from the middle to each reindeer.</summary>
    private const float FirstPair = 4.3f, BetweenPairs = 2.7f, Apart = 0.72f;

    private static readonly Vector3 Hand = new(-0.38f, 1.56f, 0.5f), Collar = new(0, 1.55f, 0.6f);
    private static readonly Color Leather = Color.Hex("#3A2416");

    private readonly List<Transform> deer = [];
    private readonly Line[] reins = new Line[2];
    private Transform sleigh = null!, circle = null!;
    private RayVFX ring = null!;
    private SoundInstance bells = null!;

    /// <summary>Tells whether the player's car is in the circle.</summary>
    public EnterCarZone Circle { get; private set; } = null!;

    /// <summary>Puts Santa, his sleigh and the circle where they are after so many seconds of the ride.</summary>
    public void Show(SantaRide ride, float seconds)
    {
        var metres = ride.MetresAfter(seconds);
        Put(sleigh, 0, 2.5f);
        for (var i = 0; i < deer.Count; i++)
        {
            var rotation = Put(deer[i], FirstPair + i / 2 * BetweenPairs, 1);
            var gallop = MathF.Sin((metres * 0.55f + i * 0.23f) * MathF.Tau / 2);
            deer[i].Position += Vector3.Transform(new Vector3(i % 2 == 0 ? -Apart : Apart, 0.14f * gallop, 0), rotation);
            deer[i].Rotation = rotation * Maths.FromAngles(9 * gallop, 0, 0);
        }
        for (var side = 0; side < reins.Length; side++)
            reins[side].SetPoints(sleigh.PointToWorld(Hand), deer[side].PointToWorld(Collar), deer[side + 2].PointToWorld(Collar));
        circle.Position = ride.RoadAt(metres - CircleBehind);
        var diameter = ride.DiameterAfter(seconds);
        Circle.Size = new Vector3(diameter, 6, diameter);
        ring.Transform.LocalScale = new Vector3(diameter / 2, 1, diameter / 2);

        // Half the thing's length tells which two places of the way are under its ends, and so how it slopes.
        Quaternion Put(Transform thing, float ahead, float half)
        {
            var (back, front) = (ride.PlaceAt(metres + ahead - half), ride.PlaceAt(metres + ahead + half));
            thing.SetPose((back + front) / 2 + Height * Vector3.UnitY, Maths.LookRotation(front - back));
            return thing.Rotation;
        }
    }

    protected override void OnWake()
    {
        sleigh = new SceneObject("Sleigh", Object).Transform;
        PartyLooks.Put(sleigh.Object, "Sleigh");
        PartyLooks.Put(new SceneObject("Santa", sleigh.Object), "Santa");
        for (var i = 0; i < 4; i++)
        {
            deer.Add(new SceneObject("Reindeer", Object).Transform);
            PartyLooks.Put(deer[i].Object, i == 2 ? "FirstReindeer" : "Reindeer");
        }
        for (var i = 0; i < reins.Length; i++)
            reins[i] = new SceneObject("Rein", Object).Add<Line>(static rein => (rein.Width, rein.StartColor, rein.EndColor) = (0.035f, Leather, Leather));
        Glitter(sleigh.Object);
        circle = new SceneObject("Circle", Object).Transform;
        ring = new SceneObject("Ring", circle.Object).Add<RayVFX>();
        Circle = circle.Object.Add<EnterCarZone>(static zone => zone.IsRound = true);
        Circle.ShowBy(ring, RayVFX.Zone, Color.Hex("#FF4B5C"));
    }

    protected override void OnStart() => bells = Sound.Play("event:/World/Sleigh", sleigh.Object);
    protected override void OnDestroyed() => bells?.Stop();

    private static void Glitter(SceneObject on) => new SceneObject("Glitter", on).Add<Particles>(static dust =>
    {
        (dust.Material, dust.Color, dust.Rate) = (new Material("Particles/Additive"), Color.Hex("#FFE2A0"), 60);
        (dust.Gravity, dust.Drag) = (0.04f, 0.6f);
        (dust.Life, dust.Speed, dust.Size) = (new Spread(0.8f, 2), new Spread(0.1f, 0.8f), new Spread(0.05f, 0.16f));
        (dust.Shape, dust.ShapeSize, dust.ShapePosition) = (EmitterShape.Box, new Vector3(1.8f, 0.6f, 1), new Vector3(0, 0.4f, -2.2f));
        dust.ColorOverLife = new Gradient(new(0, Color.White.WithAlpha(0)), new(0.15f, Color.White), new(1, Color.White.WithAlpha(0)));
    });
}
