using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Routes;

namespace Orvo.Game.Commands;

/// <summary>Puts the player's own car at the start of the way through the lava.</summary>
public sealed class Labyrinth() : CommandWithController<LabyrinthController>(AprilCommandType.LavaMode)
{
    public override bool ExecuteOnRemoteCars => false;

    public override void Init(LerpCar car, People.LerpCharacter character)
    {
        base.Init(car, character);
        if (!car.IsMine || Controller is not { } lava) return;
        lava.playerRespawned -= TellRespawn;
        lava.playerRespawned += TellRespawn;
        lava.playerFinished -= Finish;
        lava.playerFinished += Finish;
    }

    public override bool ArgumentsValid(string[] args) => Car.IsMine && base.ArgumentsValid(args);

    public override void OnOtherCommandExecuted(Command command)
    {
        // The party at the fair, which has music of its own; not the kinds of match that are called PartyMode, too.
        if (command is PartyMode) Controller.Alive()?.StopSounds();
    }

    protected override bool CanStart() => !Character.IsPassenger;

    protected override void OnStart() => Controller!.Run();

    protected override void OnEnd()
    {
        if (Controller.Alive() is { } lava) lava.Stop();
    }

    private void TellRespawn()
    {
        if (Controller!.ShowNotification) ShowNotification("lavamode_respawned");
    }

    private void Finish()
    {
        // During a task the lava stays until the task ends it.
        if (!Controller!.ShowNotification) return;
        Reset();
        ShowNotification("lavamode_finished");
    }
}

/// <summary>The way through the lava. Whoever touches the lava begins again, and his engine overheats.</summary>
public sealed class LabyrinthController : CommandController
{
    private SoundInstance? ambience;
    private bool hasFinished;

    public Transform StartPlace { get; internal set; } = null!;
    public SceneObject Finish { get; internal set; } = null!;

    public event Action? playerRespawned;
    public event Action? playerFinished;

    /// <summary>Whether the player is told how he does. A task tells him in its own way.</summary>
    public bool ShowNotification { get; private set; } = true;

    public void NeedShowNotification(bool value) => ShowNotification = value;
    public void StopSounds() => ambience?.Stop();

    protected override void OnRun()
    {
        hasFinished = false;
        Begin();
    }

    protected override void OnStop() => StopSounds();

    protected override void OnDestroyed() => StopSounds();

    internal void OnPlayerTouchesLava()
    {
        if (Car.Alive() is not { } car) return;
        Begin();
        car.Tacom.Overheat += float.MaxValue;
        playerRespawned?.Invoke();
    }

    internal void OnPlayerFinished()
    {
        if (!IsRunning || hasFinished) return;
        hasFinished = true;
        StopSounds();
        playerFinished?.Invoke();
    }

    private void Begin()
    {
        if (Car.Alive() is not { } car) return;
        car.Object.Get<RespawnSystem>()!.BeginAt(new Transformation(StartPlace));
        if (Character is { IsDriver: false } walker) walker.EnterDrivingState();
        if (Scenes.First<PartyModeController>() is { IsRunning: true }) return;
        StopSounds();
        ambience = Sound.Play("event:/Games/Lava", Object);
    }
}

/// <summary>
/// A field of lava with slabs over it, drawn in rows from north to south: # is stone, S the start, F the finish, and all else burns. The thing stands in its
/// middle.
/// </summary>
[OnMaps("lava labyrinth")]
public sealed class LabyrinthDesign : MapThing
{
    /// <summary>Metres: the height of the slabs.</summary>
    private const float Height = 1.1f;
    /// <summary>Metres: the height of the lava.</summary>
    private const float Lava = 0.12f;
    /// <summary>Metres: the thickness of a slab's plate.</summary>
    private const float Plate = 0.06f;
    /// <summary>Metres: the width of the rim around the plate.</summary>
    private const float Rim = 0.28f;

    public string[] Rows = [];

    /// <summary>Metres from one slab to the next.</summary>
    public float Cell = 10;

    /// <summary>The direction in which the player starts, in degrees to the right of north.</summary>
    public float Heading;

    protected override void Build(SceneObject thing)
    {
        var controller = thing.Add<LabyrinthController>();
        var (width, length) = (Rows.Max(static row => row.Length), Rows.Length);
        // The lava ends with the outer slabs, so that one can drop from them to the ground but not get up.
        var size = new Vector3(width * Cell, 0, length * Cell);
        Surface(thing, size);
        var lava = new SceneObject("Lava touch", thing);
        lava.Add<BoxCollider>(touch => (touch.Size, touch.Center, touch.IsTrigger) = (size with { Y = 0.3f }, new Vector3(0, 0.15f, 0), true));
        lava.Add<CarTrigger>(touch => touch.Entered = controller.OnPlayerTouchesLava);

        var stone = new Material("Lit") { Name = "Slabs" }.Set("_Smoothness", 0.15f);
        // A plate on scorched rock: its dark rim shows where each slab ends.
        var (rock, plate) = (Shapes.Box(new Vector3(Cell + 0.02f, Height - 2 * Plate, Cell + 0.02f)), Shapes.Box(new Vector3(Cell - 2 * Rim, Plate, Cell - 2 * Rim)));
        // A mesh, because cars drive on the slabs: the search for free ground takes boxes for walls.
        var solid = Shapes.Box(new Vector3(Cell, Height, Cell));
        for (var row = 0; row < length; row++)
            for (var column = 0; column < Rows[row].Length; column++)
            {
                var sign = Rows[row][column];
                if (sign is not ('#' or 'S' or 'F')) continue;
                var place = new Vector3((column - (width - 1) / 2f) * Cell, Height / 2, ((length - 1) / 2f - row) * Cell);
                var block = new SceneObject("Slab", thing);
                block.Transform.LocalPosition = place;
                block.Add<MeshCollider>(slab => (slab.Mesh, slab.Convex, slab.Surface) = (solid, true, Engine.Physics.Surface.Named("Concrete")));
                block.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material) = (rock, stone)).Tint = Color.Hex("#2E2226");
                var cover = new SceneObject("Plate", block);
                cover.Transform.LocalPosition = new Vector3(0, (Height - Plate) / 2, 0);
                cover.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material) = (plate, stone)).Tint =
                    sign == 'F' ? Color.Hex("#3F8F5A") : sign == 'S' ? Color.Hex("#C9772E") : Color.Hex((row + column) % 2 == 0 ? "#6B6674" : "#78727F");
                var top = place with { Y = Height };
                if (sign == 'S')
                {
                    controller.StartPlace = new SceneObject("Start", thing).Transform;
                    controller.StartPlace.SetLocalPose(top, Maths.FromAngles(0, Heading, 0));
                }
                if (sign != 'F') continue;
                controller.Finish = new SceneObject("Finish", thing);
                controller.Finish.Transform.LocalPosition = top;
                controller.Finish.Add<BoxCollider>(gate => (gate.Size, gate.Center, gate.IsTrigger) = (new Vector3(Cell * 0.7f, 3, Cell * 0.7f), new Vector3(0, 1.5f, 0), true));
                controller.Finish.Add<CarTrigger>(gate => gate.Entered = controller.OnPlayerFinished);
                controller.Finish.Add<Match.Pickups.RayVFX>().SetSettings(Color.Hex("#35C989"), Match.Pickups.RayVFX.Beacon);
            }
    }

    private static void Surface(SceneObject thing, Vector3 size)
    {
        var glow = new SceneObject("Lava", thing);
        glow.Transform.LocalPosition = new Vector3(0, Lava, 0);
        var plane = Shapes.Plane(size.X, size.Z);
        glow.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material, drawn.Shadows) = (plane, new Material("Unlit/Color") { Name = "Lava" }, Shadows.Off));
        glow.Add<Glowing>();
        foreach (var x in (ReadOnlySpan<float>)[-0.25f, 0.25f])
        {
            var light = new SceneObject("Glow", thing);
            light.Transform.LocalPosition = new Vector3(x * size.X, 4, 0);
            light.Add<Light>(static lamp => (lamp.Kind, lamp.Color, lamp.Strength, lamp.Range) = (LightKind.Point, Color.Hex("#FF6A1E"), 50, 42));
        }
    }

    /// <summary>Lets the lava glow brighter and darker.</summary>
    private sealed class Glowing : Component
    {
        private static readonly Color Hot = Color.Hex("#FF7A18"), Cool = Color.Hex("#D93A0A");

        private MeshRenderer drawn = null!;

        protected override void OnWake() => drawn = Object.Get<MeshRenderer>()!;
        protected override void OnFrame() => drawn.Tint = Color.Lerp(Cool, Hot, 0.5f + 0.5f * MathF.Sin((float)Clock.Time * 1.4f));
    }
}

/// <summary>Tells when the player's own car comes in.</summary>
internal sealed class CarTrigger : Component
{
    public Action Entered { get; set; } = null!;

    protected override void OnTriggerEnter(Collider other)
    {
        if (CarTag.IsLocalPlayerCar(other)) Entered();
    }
}
