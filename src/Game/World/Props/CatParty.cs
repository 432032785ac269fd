using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;
using Orvo.Game.Photos;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Game.World.Props;

/// <summary>Cats that dance on a roof at night, where only a flying camera finds them.</summary>
[OnMaps("cat party")]
public sealed class CatPartyDesign : MapThing
{
    /// <summary>Metres by which the drawn roof lies above the solid walls.</summary>
    private const float Curb = 0.5f;
    /// <summary>Metres above the place from which the roof is looked for.</summary>
    private const float Above = 70;
    /// <summary>The party's size in metres. The room in which it is heard is 2.4 times as wide and 1.6 times as high.</summary>
    private const float Size = 7;
    /// <summary>The size of the cats.</summary>
    private const float CatSize = 0.66f;
    private static readonly Color[] Furs = [Color.Hex("#F2A65A"), Color.Hex("#8E98A8"), Color.Hex("#FFF3E2"), Color.Hex("#6B4A3A"), Color.Hex("#4A5260"), Color.Hex("#E8C39A")];

    /// <summary>Metres from the place, which is on the ground, to the roof on its right.</summary>
    public float Aside;

    protected override void Build(SceneObject thing)
    {
        var place = thing.Transform.Position + thing.Transform.Right * Aside;
        if (PhysicsWorld.Ray(place + Above * Vector3.UnitY, -Vector3.UnitY, Above, out var roof)) thing.Transform.Position = roof.Point + Curb * Vector3.UnitY;
        var visual = new SceneObject("Party", thing) { Active = false };
        visual.Transform.LocalScale = new Vector3(CatSize);
        PartyLooks.Put(visual, "DanceFloor").Shadows = Shadows.Off;
        for (var i = 0; i < Furs.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Furs.Length);
            var cat = Put("PartyCat", new Vector3(sin * 1.9f, 0.12f, cos * 1.9f), i * 360f / Furs.Length + 180);
            cat.Tint = Furs[i];
            cat.Object.Add<RandomAnimation>();
        }
        var discJockey = Put("PartyCat", new Vector3(0, 0.35f, -3.1f), 0);
        discJockey.Tint = Color.Hex("#3A3F4C");
        discJockey.Object.Add<RandomAnimation>(static dance => dance.Jump = 0.4f);
        Put("CatDesk", new Vector3(0, 0.12f, -2.6f), 0);

        var ball = Put("DiscoBall", new Vector3(0, 3.3f, 0), 0);
        ball.Object.Add<BallIdleAnimation>(static idle => (idle.TiltAngle, idle.FloatHeight) = (0, 0.05f));
        var halo = Put("Halo", new Vector3(0, 3.3f, 0), 0);
        (halo.Material, halo.Tint) = (new Material("Unlit/Additive"), Color.Hex("#5A3A90"));
        // Breathes once with each beat of the music, to which the cats dance.
        halo.Object.Add<GlowPulse>(static glow => (glow.PulseSpeed, glow.ScaleAmplitude) = (12.98f, 0.08f));
        var lamp = new SceneObject("Lamp", visual);
        lamp.Transform.LocalPosition = new Vector3(0, 2.8f, 0.8f);
        lamp.Add<Light>(static lamp => (lamp.Kind, lamp.Color, lamp.Range) = (LightKind.Point, Color.Hex("#FFD0F0"), 11));
        lamp.Add<LightFlicker>(static flicker => (flicker.MinIntensity, flicker.MaxIntensity, flicker.FlickerSpeed) = (9, 22, 4));
        var wave = Put("LightRing", new Vector3(0, 0.16f, 0), 0);
        (wave.Material, wave.Tint) = (new Material("Unlit/Additive"), Color.Hex("#7A50C8"));
        visual.Add<RingPulse>(ring => (ring.Ring, ring.Interval, ring.StartScale, ring.EndScale, ring.Duration) = (wave, new Spread(0.5f, 1.6f), 0.6f, 3.4f, 0.9f));

        var room = thing.Add<BoxCollider>(static room => (room.IsTrigger, room.Size, room.Center) = (true, new Vector3(2.4f * Size, 1.6f * Size, 2.4f * Size), new Vector3(0, Size / 2, 0)));
        thing.Add<CatPartyController>(party => (party.Visual, party.Room) = (visual, room));

        MeshRenderer Put(string shape, Vector3 at, float turn)
        {
            var part = new SceneObject(shape, visual);
            part.Transform.SetLocalPose(at, Maths.FromAngles(0, turn, 0));
            var drawn = PartyLooks.Put(part, shape);
            drawn.Shadows = Shadows.Off;
            return drawn;
        }
    }
}

/// <summary>Shows the party only to the camera drone. Close by, the party's music takes the place of the player's.</summary>
public sealed class CatPartyController : Component
{
    private const string MusicChannel = "vca:/Music", OwnMusic = "event:/Places/Cats";

    private SoundEmitter emitter = null!;
    private PhotoMode? drone;
    private bool isHeard;

    public SceneObject Visual { get; set; } = null!;
    public Collider Room { get; set; } = null!;

    protected override void OnWake()
    {
        emitter = Object.Add<SoundEmitter>(static music => music.Event = OwnMusic);
        AudioManager.Instance?.InitializeEventEmitter(emitter);
        StartRoutine(Begin());
    }

    protected override void OnFrame()
    {
        if (!Visual.Active || Camera.Main is not { } camera) return;
        var isInside = Room.Bounds.Contains(camera.Transform.Position);
        if (isInside != isHeard) SetSound(isInside);
    }

    protected override void OnDestroyed()
    {
        if (isHeard) SetSound(false);
        if (drone is null) return;
        drone.OnEnabledEvent -= Show;
        drone.OnDisabledEvent -= Hide;
    }

    private IEnumerator Begin()
    {
        while (PhotoMode.Instance is null) yield return null;
        drone = PhotoMode.Instance;
        drone.OnEnabledEvent += Show;
        drone.OnDisabledEvent += Hide;
        if (drone.IsOpen) Show();
    }

    private void Show() => Visual.Active = true;

    private void Hide()
    {
        Visual.Active = false;
        if (isHeard) SetSound(false);
    }

    private void SetSound(bool on)
    {
        isHeard = on;
        if (on) emitter.Play();
        else emitter.Stop();
        Sound.Channel(MusicChannel)?.Volume = on ? 0 : Store.Main.GetFloat(MusicRandom.MUSIC_VOLUME_KEY, 1);
    }
}
