/*
 * Runs a party that all players on the map share. PartyDesign builds the dance floor, lamps and
 * picture wall and hands them to one PartyModeController. Each car's PartyMode joins and leaves
 * that controller, which counts the callers and drives the music and the three helper components
 * for colours, pictures and reflections. The cap is local: it goes on the car given to Init, the
 * player's own, whoever called for the party. Lights, Wall and Mirrors have to be set before the
 * first Join, since OnRun uses them unchecked.
 */
using Orvo.Engine.Audio;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Party;
using Orvo.Game.People;

namespace Orvo.Game.Commands;

/// <summary>Music and coloured light over the fair, and a cap on the player's car.</summary>
public sealed class PartyMode() : CommandWithController<PartyModeController>(AprilCommandType.PartyMode)
{
    /// <summary>
    /// Execute asks for this after Reset, so OnEnd has already left the party. IsRunning is then
    /// still true only if other callers remain.
    /// </summary>
    protected override string EndMessage => Controller is { IsRunning: true } ? "partymode_goeson" : base.EndMessage;

    protected override void OnStart() => Controller!.Join();

    protected override void OnEnd() => Controller.Alive()?.Leave();

    public override void OnOtherCommandExecuted(Command command)
    {
        // A pistol stands where the cap is, and a dog wears none.
        if (Car.IsMine && command is DogMode or Pistol) Controller.Alive()?.DestroyCap();
    }
}

/// <summary>The party at the fair, one for all players there. It begins when the first player calls for it, and ends when the last one leaves it.</summary>
public sealed class PartyModeController : CommandController
{
    /// <summary>How many players are in the party now.</summary>
    private int callers;
    private SoundInstance? music;
    private SceneObject? cap;

    internal MaterialsColorizer Lights { get; set; } = null!;
    internal MaterialTextureChanger Wall { get; set; } = null!;
    internal RefProbeTextureChanger Mirrors { get; set; } = null!;

    public override void Init(LerpCar playerCar, LerpCharacter character)
    {
        base.Init(playerCar, character);
        // The party may have begun before this player came.
        if (IsRunning) PutCap();
    }

    /// <summary>
    /// Run does nothing while the party is on, so a second caller only raises the count.
    /// </summary>
    public void Join()
    {
        callers++;
        Run();
    }

    /// <summary>
    /// Takes back one Join, so the two have to stay paired. With two callers, the first Leave
    /// lowers the count to 1 and changes nothing else; the second reaches 0 and stops the party.
    /// </summary>
    public void Leave()
    {
        if (--callers == 0) Stop();
    }

    /// <summary>
    /// The party itself goes on without the cap, and PutCap isn't called again until the next OnRun
    /// or Init.
    /// </summary>
    public void DestroyCap()
    {
        if (cap.Alive() is { } worn) worn.Destroy();
        cap = null;
    }

    protected override void OnRun()
    {
        Lights.StartColorsChanging();
        Wall.StartTexturesChanging();
        Mirrors.ChangeTexture(isOriginal: false);
        music = Sound.Play("event:/Games/Party", Object);
        PutCap();
    }

    protected override void OnStop()
    {
        Lights.StopColorization();
        Wall.StopTextureChanging();
        Mirrors.ChangeTexture(isOriginal: true);
        music?.Stop();
        DestroyCap();
    }

    protected override void OnDestroyed() => music?.Stop();

    /// <summary>
    /// Called from OnRun and from Init, since either the party or the player's car may come first.
    /// Without a car it does nothing, and a cap that still exists isn't doubled.
    /// </summary>
    private void PutCap()
    {
        if (Car.Alive() is not { } car || cap.Alive() is not null) return;
        cap = new SceneObject("Party cap", car.Object);
        cap.Transform.LocalPosition = AccessoryPoint.Of(car);
        PartyLooks.Put(cap, "PartyCap");
    }
}

/// <summary>Lets surfaces and lamps change their colours again and again.</summary>
internal sealed class MaterialsColorizer : Component
{
    private const float ColorChangeDelay = 0.5f;

    private static readonly Color[] Colors = [Color.Hex("#FF3D7F"), Color.Hex("#FFB02E"), Color.Hex("#3DF2B0"), Color.Hex("#3D9BFF"), Color.Hex("#B04DFF")];
    private static readonly Color Dark = Color.Hex("#2A2A34");

    private Routine? dance;

    public List<MeshRenderer> Surfaces { get; } = [];
    public List<Light> Lamps { get; } = [];

    public void StartColorsChanging()
    {
        // Ends a routine that still runs, so that two don't colour the same surfaces at once.
        StopColorization();
        dance = StartRoutine(Dance());
    }

    public void StopColorization()
    {
        dance?.Stop();
        foreach (var surface in Surfaces) surface.Tint = Dark;
        foreach (var lamp in Lamps) lamp.Enabled = false;
    }

    private IEnumerator Dance()
    {
        for (var turn = 1; ; turn++)
        {
            // Neighbouring indices lie two colours apart, and each turn moves on by three. At turn
            // 1, surfaces 0, 1 and 2 take colours 3, 0 and 2; at turn 2, surface 0 takes colour 1.
            for (var i = 0; i < Surfaces.Count; i++) Surfaces[i].Tint = Colors[(i * 7 + turn * 3) % Colors.Length];
            for (var i = 0; i < Lamps.Count; i++) (Lamps[i].Enabled, Lamps[i].Color) = (true, Colors[(i + turn) % Colors.Length]);
            yield return Wait.Seconds(ColorChangeDelay);
        }
    }
}

/// <summary>Shows one picture after the other in the air.</summary>
internal sealed class MaterialTextureChanger : Component
{
    private const float TextureChangeDelay = 1;

    private readonly Material material = new("Unlit/Transparent") { Name = "Party wall" };
    private Routine? show;

    /// <summary>The sprites, by name.</summary>
    public string[] Pictures { get; set; } = [];

    public void StartTexturesChanging()
    {
        StopTextureChanging();
        show = StartRoutine(Show());
    }

    public void StopTextureChanging()
    {
        show?.Stop();
        Object.Get<MeshRenderer>()!.Enabled = false;
    }

    private IEnumerator Show()
    {
        var wall = Object.Get<MeshRenderer>()!;
        (wall.Material, wall.Enabled) = (material, true);
        // The remainder starts the list over: with 16 pictures, turn 16 shows the first again.
        // Pictures must hold at least one name by then, since a length of 0 makes the division
        // throw.
        for (var turn = 0; ; turn++)
        {
            material.Set("_MainTex", Assets.Load<Sprite>(Pictures[turn % Pictures.Length])?.Texture);
            yield return Wait.Seconds(TextureChangeDelay);
        }
    }
}

/// <summary>Lets paint and glass near it mirror the colours of the party in place of the street.</summary>
internal sealed class RefProbeTextureChanger : Component
{
    private static readonly SkyLook OtherMap = new()
    {
        Top = new Color(0.9f, 0.05f, 0.5f),
        Horizon = new Color(0.05f, 0.55f, 0.8f),
        Ground = new Color(0.7f, 0.25f, 0.02f),
        Clouds = 0.8f,
    };

    private ReflectionProbe reflectionProbe = null!;

    /// <param name="isOriginal">The street is mirrored again.</param>
    public void ChangeTexture(bool isOriginal) => reflectionProbe.Enabled = !isOriginal;

    /// <summary>
    /// The probe starts switched off, so the street is mirrored until OnRun passes false to
    /// ChangeTexture.
    /// </summary>
    protected override void OnWake() => reflectionProbe = Object.Add<ReflectionProbe>(static probe => (probe.Instead, probe.Enabled) = (OtherMap, false));
}

/// <summary>A dance floor that cars may use, with lamps around it and faces that float behind it.</summary>
[OnMaps("party")]
public sealed class PartyDesign : MapThing
{
    private const float Tile = 3;
    private const int Columns = 8, Rows = 6;

    private static readonly Material Glass = new("Unlit/Color") { Name = "Dance floor" };

    protected override void Build(SceneObject thing)
    {
        var party = thing.Add<PartyModeController>();
        var lights = party.Lights = thing.Add<MaterialsColorizer>();
        var plate = Shapes.Plane(Tile - 0.12f, Tile - 0.12f);
        for (var i = 0; i < Columns * Rows; i++)
        {
            var tile = new SceneObject("Tile", thing);
            // Centres the grid on the object: tile 0 lies at x = (0 - 3.5) * 3 = -10.5 and z = (0
            // - 2.5) * 3 = -7.5, tile 47 at 10.5 and 7.5. The row relies on whole-number division.
            tile.Transform.LocalPosition = new Vector3((i % Columns - (Columns - 1) / 2f) * Tile, 0.03f, (i / Columns - (Rows - 1) / 2f) * Tile);
            lights.Surfaces.Add(tile.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material, drawn.Shadows) = (plate, Glass, Shadows.Off)));
        }
        foreach (var x in (ReadOnlySpan<int>)[-1, 1])
            foreach (var z in (ReadOnlySpan<int>)[-1, 1])
            {
                var lamp = new SceneObject("Party lamp", thing);
                lamp.Transform.LocalPosition = new Vector3(x * 14, 5, z * 11);
                lights.Lamps.Add(lamp.Add<Light>(static light => (light.Kind, light.Strength, light.Range) = (LightKind.Point, 60, 22)));
            }
        // Comes after the loops because it darkens only what Surfaces and Lamps already hold.
        lights.StopColorization();
        var wall = new SceneObject("Party wall", thing);
        wall.Transform.SetLocalPose(new Vector3(0, 5.5f, -14), Maths.AxisAngle(Vector3.UnitY, 180));
        wall.Add<MeshRenderer>(static drawn => (drawn.Mesh, drawn.Material, drawn.Shadows) = (Shapes.Quad(9, 9), Glass, Shadows.Off));
        party.Wall = wall.Add<MaterialTextureChanger>(static made => made.Pictures = [.. Enumerable.Range(1, 16).Select(static face => $"Emoji/emoji{face}")]);
        // Needs the MeshRenderer added above, and hides the wall until Show switches it on.
        party.Wall.StopTextureChanging();
        party.Mirrors = thing.Add<RefProbeTextureChanger>();
    }
}
