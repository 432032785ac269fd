using Orvo.Engine.Audio;
using Orvo.Game.Car.Driving;

namespace Orvo.Game.Match.Doll;

// How the doll looks and sounds: head, eyes, rays, its signal disc and its voice. Its body is added where the map is built.
public sealed partial class KillerDoll
{
    /// <summary>Values of <see cref="HeadYaw"/>.</summary>
    public const float FacingPlayers = 180, FacingAway = 0;

    /// <summary>Where the head turns on the body, where an eye sits in the head, and where the key sits in the body's side.</summary>
    public static readonly Vector3 Neck = new(0, 13.2f, 0), Eye = new(1.75f, 4.9f, 4.45f), KeyHole = new(-7.2f, 5.2f, 0);

    private const string Voice = "Doll/";
    /// <summary>Metres up to which the doll can be heard, and up to which it is as loud as can be.</summary>
    private const float Reach = 700, Near = 60;
    private const float BeamAtCar = 0.3f, BeamAtEye = 2.4f;
    private const float DegreesOfRocking = 5, RocksPerSecond = 0.8f, DegreesOfKey = 200;
    private static readonly Color Red = Color.Hex("#FF2A1A"), Flushed = Color.Hex("#FF6A58");

    private readonly Line[] lineRenderer = new Line[2];
    private readonly LensFlare[] flare = new LensFlare[2];
    private SoundSource audioDoll = null!, audioLazer = null!;
    private Particles Effects = null!;
    /// <summary>The song, and the sounds of the doll's turning, watching and shooting.</summary>
    private SoundClip? PesnyaK, povorot, Scan, laser;
    private float rocking, headYaw, anger;
    private bool sings;

    /// <summary>Everything that rocks along with a song.</summary>
    public Transform Trunk { get; private set; } = null!;
    public Transform dollsHead { get; private set; } = null!;

    /// <summary>A point just above the doll's eyes while it looks at the players.</summary>
    public Transform Brow { get; private set; } = null!;

    /// <summary>The eyes, which come out of the doll's head while it watches.</summary>
    public IEnumerable<Transform> Eyes => flare.Select(static eye => eye.Transform);

    /// <summary>The doll's face, which flushes with anger while it watches.</summary>
    public MeshRenderer? Face { get; set; }

    /// <summary>The key in the doll's side, which winds it up for the next song.</summary>
    public Transform Key { get; private set; } = null!;

    /// <summary>The disc in the doll's hand that shows the light: it has the colour of this material.</summary>
    public Material timerTablo { get; } = new Material("Unlit/Color") { Name = "Signal" }.Set("_Color", new Color(0, 1, 0));

    /// <summary>The lamps along the course, which show the same light.</summary>
    public Material CourseLamps { get; } = new Material("Lamp") { Name = "Course lamps" }.Set("_Color", new Color(0, 1, 0)).Set("_Intensity", 0.6f);

    /// <summary>It looks for cars that move.</summary>
    public bool IsWatching { get; private set; }

    /// <summary>Degrees in the world: 0 looks away from the players.</summary>
    public float HeadYaw
    {
        get => headYaw;
        set => dollsHead.LocalRotation = Maths.FromAngles(0, headYaw = value, 0);
    }

    public void PlaySong() => Say(PesnyaK, isSong: true);
    public void PlayMovement() => Say(povorot);
    public void PlayScan() => Say(Scan);

    /// <summary>The doll begins to watch: its eyes light up.</summary>
    public void StartFlare()
    {
        IsWatching = true;
        foreach (var eye in flare) eye.Object.Active = true;
    }

    public void StopFlare()
    {
        IsWatching = false;
        foreach (var eye in flare) eye.Object.Active = false;
    }

    /// <summary>The doll's own object never moves, so that distances can be measured to it. Whatever moves hangs on its trunk.</summary>
    public static KillerDoll Create(Vector3 place, SceneObject? parent = null)
    {
        var thing = new SceneObject("Doll", parent);
        thing.Transform.Position = place;
        var doll = thing.Add<KillerDoll>();
        doll.Build();
        return doll;
    }

    private void Build()
    {
        Trunk = new SceneObject("Trunk", Object).Transform;
        dollsHead = new SceneObject("Head", Trunk.Object).Transform;
        dollsHead.LocalPosition = Neck;
        HeadYaw = FacingPlayers;
        Brow = new SceneObject("Brow", Trunk.Object).Transform;
        Brow.LocalPosition = Neck + new Vector3(0, 1.2f * Eye.Y, -Eye.Z);
        Key = new SceneObject("Key", Trunk.Object).Transform;
        Key.LocalPosition = KeyHole;
        for (var i = 0; i < 2; i++)
        {
            var eye = new SceneObject("Eye", dollsHead.Object) { Active = false };
            eye.Transform.LocalPosition = Eye * new Vector3(i * 2 - 1, 1, 1);
            flare[i] = eye.Add<LensFlare>(static light => (light.Color, light.Size) = (Red, 0.3f));
            lineRenderer[i] = new SceneObject("Ray", Object) { Active = false }.Add<Line>(static ray =>
                (ray.Width, ray.EndWidth, ray.StartColor, ray.EndColor) = (BeamAtCar, BeamAtEye, Color.Hex("#FF5A40"), Red));
        }
        Effects = new SceneObject("Sparks").Add<Particles>(static sparks =>
        {
            (sparks.Emits, sparks.Rate, sparks.Speed) = (false, 500, new(4, 14));
            (sparks.Gravity, sparks.Life) = (1, new(0.2f, 0.7f));
            (sparks.Material, sparks.Shape, sparks.ShapeSize, sparks.Stretch) = (new Material("Particles/Additive"), EmitterShape.Sphere, new(1.4f), 0.04f);
            (sparks.Size, sparks.Color, sparks.Most) = (new(0.08f, 0.26f), Color.Hex("#FFC080"), 300);
        });
        audioDoll = Speaker("Voice");
        audioLazer = Speaker("Laser");
        (PesnyaK, povorot, Scan, laser) = (Clip("Song"), Clip("Turn"), Clip("Scan"), Clip("Laser"));

        static SoundClip? Clip(string name) => Assets.Load<SoundClip>(Sound.ClipFolder + Voice + name);
    }

    protected override void OnFrame()
    {
        if (Game is null) Stare();
        rocking = Maths.MoveTowards(rocking, sings && audioDoll.IsPlaying ? 1 : 0, Clock.FrameTime * 2);
        Trunk.LocalRotation = Maths.FromAngles(0, 0, MathF.Sin((float)Clock.Time * RocksPerSecond * MathF.Tau) * DegreesOfRocking * rocking);
        Key.LocalRotation = Maths.FromAngles((float)Clock.Time * DegreesOfKey * rocking, 0, 0);
        Glare();
    }

    private void Glare()
    {
        const float Quickness = 4, Bulge = 0.6f;
        anger = Maths.MoveTowards(anger, IsWatching ? 1 : 0, Clock.FrameTime * Quickness);
        Face?.Tint = Color.Lerp(Color.White, Flushed, anger);
        if (!IsWatching) return;
        foreach (var eye in flare)
        {
            eye.Transform.LocalScale = new Vector3(anger + Bulge * MathF.Sin(anger * MathF.PI));
            eye.Brightness = 0.8f - MathF.Abs(Maths.Repeat((float)Clock.Time * 1.5f, 1.6f) - 0.8f);
        }
    }

    /// <summary>Outside of its game the doll turns its head after the player as he drives by.</summary>
    private void Stare()
    {
        const float Sight = 260, DegreesPerSecond = 40;
        if (Tarvo_SceneManager.Instance.activePlayerVehicle.Alive() is not { } car) return;
        var toCar = car.Transform.Position - Transform.Position;
        if (toCar.LengthSquared() < Sight * Sight)
            HeadYaw = Maths.MoveTowardsAngle(HeadYaw, MathF.Atan2(toCar.X, toCar.Z) * Maths.ToDegrees, DegreesPerSecond * Clock.FrameTime);
    }

    private void Say(SoundClip? clip, bool isSong = false)
    {
        sings = isSong;
        audioDoll.Play(clip);
    }

    private SoundSource Speaker(string name)
    {
        var speaker = new SceneObject(name, Trunk.Object);
        speaker.Transform.LocalPosition = Neck;
        return speaker.Add<SoundSource>(static voice =>
            (voice.Group, voice.Spatial, voice.MinDistance, voice.MaxDistance, voice.Doppler) = ("Master/Sfx", 0.7f, Near, Reach, 0));
    }

    private void ShowBeams()
    {
        foreach (var ray in lineRenderer) ray.Object.Active = true;
        Effects.Emits = true;
        audioLazer.Play(laser);
    }

    private void HideBeams()
    {
        foreach (var ray in lineRenderer) ray.Object.Active = false;
        Effects.Emits = false;
        audioLazer.Stop();
    }

    /// <summary>Head and rays follow the car that is shot.</summary>
    private void Aim(Vector3 target, float part)
    {
        dollsHead.Rotation = Quaternion.Normalize(Quaternion.Lerp(dollsHead.Rotation, Maths.LookRotation(target - dollsHead.Position), Math.Clamp(part, 0, 1)));
        for (var i = 0; i < 2; i++) lineRenderer[i].SetPoints(target, flare[i].Transform.Position);
        Effects.Transform.Position = target;
    }
}
