using Orvo.Engine.Animation;
using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Games.Toolbox;
using Orvo.Game.Match.Party;
using Orvo.Game.Match.Pickups;

namespace Orvo.Game.Games.Castles;

/// <summary>A castle of sand that grows level by level. Cars drive into it, to build or to rob.</summary>
public sealed class Castle : Component
{
    private const float Reach = 8, SecondsToGrow = 0.5f;
    /// <summary>The last level at which a castle still gets a new shape.</summary>
    public const int MostLevels = 10;

    private string look = "";
    private SceneObject body = null!, shelter = null!;
    private Particles dust = null!;
    private int level = -1;

    public CarEnterListener Visitors { get; private set; } = null!;

    public static Castle Make(SceneObject thing, string look, Color color)
    {
        thing.Add<SphereCollider>(static near => (near.Radius, near.IsTrigger) = (Reach, true));
        var castle = thing.Add<Castle>(made => made.look = look);
        castle.Visitors = thing.Add<CarEnterListener>();
        castle.body = new SceneObject("Walls", thing);
        var side = new SceneObject("Side", thing);
        side.Add<RayVFX>().SetSettings(color, RayVFX.Halo);
        side.Transform.LocalScale = new Vector3(2.7f, 1, 2.7f);
        // A low castle of sand on sand could not be seen from afar.
        new SceneObject("Mast", thing).Add<RayVFX>().SetSettings(color, RayVFX.Mast);
        castle.shelter = new SceneObject("Shelter", thing) { Active = false };
        castle.shelter.Add<RayVFX>().SetSettings(Theme.Good, RayVFX.Wall);
        castle.shelter.Transform.LocalScale = new Vector3(Reach + 1.2f, 3, Reach + 1.2f);
        castle.dust = new SceneObject("Dust", thing).Add<Particles>(static sand =>
        {
            (sand.Emits, sand.Gravity, sand.Color, sand.Material) = (false, 0.7f, Color.Hex("#EBC987"), new Material("Particles/Smoke"));
            (sand.Life, sand.Speed, sand.Size) = (new Spread(0.6f, 1.4f), new Spread(3, 8), new Spread(0.5f, 1.4f));
            (sand.Shape, sand.ShapeSize, sand.Angle) = (EmitterShape.Sphere, new Vector3(3), new Spread(0, 360));
        });
        castle.Show(0, isSafe: false);
        return castle;
    }

    /// <summary>Hides the walls after the match, for a player who stands in the castle.</summary>
    public void Open() => body.Active = false;

    public void Show(int newLevel, bool isSafe)
    {
        if (shelter.Active != isSafe) shelter.Active = isSafe;
        if (newLevel == level) return;
        if (level >= 0) dust.Emit(40);
        level = newLevel;
        body.Get<MeshRenderer>()?.Destroy();
        PartyLooks.Put(body, $"{look}{Math.Min(level, MostLevels)}", isSand: true);
        // Rises a little too high, and settles.
        Tween.Run(SecondsToGrow, passed => body.Transform.LocalScale = new Vector3(1, 0.6f + 0.4f * MathF.Sin(passed * MathF.PI * 0.75f) * 1.41f, 1), body.Get<MeshRenderer>()!)
            .Then(() => body.Transform.LocalScale = Vector3.One);
    }
}
