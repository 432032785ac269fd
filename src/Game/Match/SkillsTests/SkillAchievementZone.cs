using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;

namespace Orvo.Game.Match.SkillsTests;

/// <summary>A place of the course that the player has to drive through: a veil of light across the way. Only the next one is there for him.</summary>
public sealed class SkillAchievementZone : Component
{
    private const float Width = 11, Height = 6.4f, Depth = 2.4f, Below = 1;
    private const float BeamHeight = 46, BeamWidth = 1.6f;

    private static readonly Color GoalColor = Theme.Gold, WayColor = Theme.Good, PortalColor = Theme.Premium;

    /// <summary>The clip that is heard when the zone is reached.</summary>
    public string Audio { get; set; } = "SkillsTest/Zone";
    public int achievementZoneNumber { get; private set; }

    /// <summary>The pack with whose car the driver goes on, by its id and not by the car's model; null to keep his.</summary>
    public string? newIdCar { get; private set; }
    /// <summary>Puts the car onto the zone's own place and heading.</summary>
    public bool changeOrientation { get; private set; }
    public bool fullNitro { get; private set; }
    /// <summary>Takes the player to the next zone, which is reached with it. That one's settings tell whether he is moved and gets nitro.</summary>
    public bool teleport { get; private set; }

    internal static void Build(SceneObject zone)
    {
        zone.Add<BoxCollider>(static gate =>
            (gate.IsTrigger, gate.Size, gate.Center) = (true, new Vector3(Width, Height + Below, Depth), new Vector3(0, (Height - Below) / 2, 0)));
        zone.Add<SkillAchievementZone>();
    }

    /// <summary>Takes over what the course says of it.</summary>
    public void Init(int number, SkillZoneParameters parameters, bool isLast)
    {
        achievementZoneNumber = number;
        newIdCar = parameters.idCarSpawn == SkillZoneParameters.NoCar ? null : parameters.idCarSpawn;
        (changeOrientation, fullNitro, teleport) = (parameters.changeOrientation, parameters.fullNitro, parameters.teleport);
        if (isLast) Audio = "SkillsTest/Finish";
        else if (teleport) Audio = "SkillsTest/Teleport";
        else if (newIdCar is not null) Audio = "SkillsTest/NewCar";
        Light(isLast ? GoalColor : teleport ? PortalColor : WayColor);
    }

    public void EnablingAchievementZone() => Object.Active = true;
    public void DisablingAchievementZone() => Object.Active = false;

    protected override void OnTriggerEnter(Collider other)
    {
        if (CarTag.GetCarTagFromCollider(other) is not { LerpCar.IsMine: true } car || GameManager.Instance?.currentGameMode is not SkillsTest test) return;
        if (test.CheckInToSkillZone(achievementZoneNumber, car.CarController)) UIObject.instance?.PlayClip(Audio);
    }

    private void Light(Color color)
    {
        var (veil, frame) = (new Material("Unlit/Additive").Set("_Color", color.WithAlpha(0.13f)), new Material("Unlit/Color").Set("_Color", color));
        Part(Shapes.Box(new Vector3(Width, Height, 0.02f)), new Vector3(0, Height / 2, 0), veil);
        Part(Shapes.Box(new Vector3(Width, 0.16f, 0.16f)), new Vector3(0, Height, 0), frame);
        Part(Shapes.Box(new Vector3(Width, 0.05f, 0.5f)), new Vector3(0, 0.04f, 0), frame);
        // A beam that is seen from afar: the zone itself may be hidden behind the edge of the platform on which the player drives.
        Part(Shapes.Cylinder(BeamWidth / 2, BeamWidth, BeamHeight), new Vector3(0, Height + BeamHeight / 2, 0), veil);
    }

    private void Part(Mesh mesh, Vector3 place, Material material)
    {
        var part = new SceneObject("Light", Object);
        part.Transform.LocalPosition = place;
        part.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material, drawn.Shadows) = (mesh, material, Shadows.Off));
    }
}
