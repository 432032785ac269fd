/*
 * Checks how the main camera is steered by shots, and how points travel between the world and the
 * screen. xUnit builds a new instance for each test, so every one starts from the constructor's
 * car and a camera whose CameraBrain has no shot yet. A test typically adds or switches shots,
 * lets frames pass with Play or PlaySeconds, and only then reads where the brain has put its own
 * transform. The time that passes matters: blends, tracks and shakes are checked after counted
 * frames or seconds.
 */
using Orvo.Engine.Graphics;
using Orvo.Engine.Ui;

namespace Orvo.Tests.Engine.Graphics;

public sealed class CameraTests : FreshGame
{
    private readonly CameraBrain brain;
    private readonly SceneObject car;

    public CameraTests()
    {
        // Stays at the origin until a test moves it, so a shot's FollowOffset is also the place in
        // the world where the camera is expected.
        car = new SceneObject("Car");
        var thing = new SceneObject("Camera");
        thing.Add<Camera>();
        brain = thing.Add<CameraBrain>();
    }

    /// <summary>
    /// The shot follows and looks at the car; it has an object of its own, so a test can end it by
    /// making that object inactive.
    /// </summary>
    private VirtualCamera Shot(string name, Vector3 offset, float lens = 50)
    {
        var shot = new SceneObject(name).Add<VirtualCamera>();
        (shot.Follow, shot.LookAt, shot.FollowOffset, shot.FieldOfView) = (car.Transform, car.Transform, offset, lens);
        return shot;
    }

    private static void Near(Vector3 expected, Vector3 actual, float within = 0.02f) =>
        Assert.True(Vector3.Distance(expected, actual) < within, $"Expected {expected}, got {actual}.");

    [Fact]
    public void APointOnTheScreenLeadsBackToWhereItCameFrom()
    {
        var camera = Camera.Main!;
        camera.Transform.Position = new Vector3(3, 2, -5);
        camera.Transform.Angles = new Vector3(10, 30, 5);
        foreach (var orthographic in new[] { false, true })
        {
            camera.Orthographic = orthographic;
            // The point is chosen in the camera's own space, 7 in front of it, which is why
            // ToScreen must give 7 as Z in both projections.
            var point = camera.Transform.PointToWorld(new Vector3(1, -0.5f, 7));
            var seen = camera.ToScreen(point);
            var (origin, direction) = camera.ToRay(new Vector2(seen.X, seen.Y));
            Assert.Equal(7, seen.Z, 0.01f);
            // Takes the spot on the ray that is closest to the point. The dot product is a
            // distance along the ray only while direction has length 1, so this checks that too.
            Near(point, origin + direction * Vector3.Dot(point - origin, direction));
        }
    }

    [Fact]
    public void TheShownShotTakesOverInABlend()
    {
        var near = Shot("Near", new Vector3(0, 0, -4), 40);
        Play();
        Near(new Vector3(0, 0, -4), brain.Transform.Position);
        Assert.False(brain.IsBlending);

        // Near stays active, yet the newer shot takes over. After 1 of 2 seconds everything is
        // halfway: height 2 between 0 and 4, field of view 60 between 40 and 80.
        var far = Shot("Far", new Vector3(0, 4, -4), 80);
        brain.BlendTime = 2;
        PlaySeconds(1);
        Assert.True(brain.IsBlending);
        Near(new Vector3(0, 2, -4), brain.Transform.Position);
        Assert.Equal(60, Camera.Main!.FieldOfView, 0.5f);

        PlaySeconds(1.1);
        Assert.False(brain.IsBlending);
        // With Far inactive the brain falls back to Near, and a BlendTime of 0 brings it there
        // within one frame.
        far.Object.Active = false;
        brain.BlendTime = 0;
        Play();
        Assert.Same(near, brain.Active);
        Near(new Vector3(0, 0, -4), brain.Transform.Position);
    }

    [Fact]
    public void ABlendStartsWhereTheCameraIsAndComesAlongWithAFastCar()
    {
        Shot("Chase", new Vector3(0, 0, -4));
        Play();
        // While the brain is off, the camera can be put where no shot would have it; the blend
        // must then start from there and not from Chase.
        brain.Enabled = false;
        brain.Transform.Position = new Vector3(0, 3, -4);
        brain.Enabled = true;
        Shot("Hood", Vector3.Zero);
        brain.BlendTime = 1;
        for (var i = 0; i < 15; i++)
        {
            // 216 km/h.
            car.Transform.Position += new Vector3(0, 0, 60 * Frame);
            Play();
            if (i == 0) Near(new Vector3(0, 3, -4), brain.Transform.Position, 0.1f);
        }
        Assert.True(brain.IsBlending);
        // The blend starts 5 from the car (3 up, 4 back). Below 4.9 it has come closer although
        // the car drove on; a start left standing in the world would fall far behind. Above 0.5 it
        // is not yet over.
        Assert.InRange(Vector3.Distance(car.Transform.Position, brain.Transform.Position), 0.5f, 4.9f);
    }

    [Fact]
    public void AShotThatIsCutToIsAlsoCutFrom()
    {
        Shot("Chase", new Vector3(0, 0, -4));
        Play();
        var seat = Shot("Seat", Vector3.Zero);
        // Set on the shot and not on the brain: it must hold for the way in and also for the way
        // back to Chase, which has no time of its own.
        seat.BlendTime = 0;
        Play();
        Near(Vector3.Zero, brain.Transform.Position);
        seat.Object.Active = false;
        Play();
        Near(new Vector3(0, 0, -4), brain.Transform.Position);
    }

    [Fact]
    public void AShotInAnotherPartOfTheMapIsCutTo()
    {
        Shot("Here", new Vector3(0, 0, -4));
        Play();
        car.Transform.Position = new Vector3(500, 0, 0);
        // Both shots follow the car, but the camera still stands at the old place, 500 away. No
        // blend time is set here, so the cut comes from the distance alone.
        Shot("There", new Vector3(0, 0, -4));
        Play();
        Assert.False(brain.IsBlending);
        Near(new Vector3(500, 0, -4), brain.Transform.Position);
    }

    [Theory]
    [InlineData(0, 0.5f, Binding.Target, -5f, 0f)]
    [InlineData(90, 0.5f, Binding.Target, 0f, 5f)]
    [InlineData(270, 0.5f, Binding.Target, 0f, -5f)]
    [InlineData(0, 0.5f, Binding.World, 0f, -5f)]
    [InlineData(0, 1f, Binding.World, 0f, -2f)]
    public void AnOrbitStandsAroundItsTarget(float degrees, float height, Binding binding, float expectedX, float expectedZ)
    {
        // The car faces +X, so behind it is -X for Binding.Target, while Binding.World keeps -Z.
        // Adding 90 degrees to the car's own 90 leads to +Z. The tilt of 40 must not tip the
        // circles.
        car.Transform.Angles = new Vector3(0, 90, 40);
        var orbit = new SceneObject("Orbit").Add<OrbitCamera>();
        (orbit.Follow, orbit.LookAt, orbit.Binding) = (car.Transform, car.Transform, binding);
        // Height and radius of each circle, the highest first.
        (orbit.Orbits[0], orbit.Orbits[1], orbit.Orbits[2]) = (new(4, 2), new(2, 5), new(0, 3));
        // A height of 0 is on the lowest circle, and 1 on the highest.
        (orbit.X.Value, orbit.Y.Value) = (degrees, height);

        Play();

        Near(new Vector3(expectedX, height * 4, expectedZ), brain.Transform.Position);
        Assert.Equal(degrees, orbit.X.Value);
    }

    [Fact]
    public void ATrackIsRiddenAtAnEvenSpeed()
    {
        var ride = new SceneObject("Ride").Add<TrackCamera>();
        // The pieces are 1 and 9 long, so a ride with equal time for each piece would miss x = 5
        // after 2.5 seconds at speed 2. Later it waits at the end.
        ride.Track = [Vector3.Zero, new(1, 0, 0), new(10, 0, 0)];
        ride.Speed = 2;
        PlaySeconds(2.5);
        Near(new Vector3(5, 0, 0), ride.Transform.Position);
        PlaySeconds(10);
        Near(new Vector3(10, 0, 0), ride.Transform.Position);

        (ride.Follow, ride.StaysNearTarget) = (car.Transform, true);
        // The nearest point of the track is x = 3; the sideways distance of 7 must not matter.
        car.Transform.Position = new Vector3(3, 0, 7);
        Play();
        Assert.InRange(ride.Transform.Position.X, 2, 4);
    }

    [Fact]
    public void A_sign_lies_on_its_thing_in_every_picture_while_the_view_turns()
    {
        var orbit = new SceneObject("Orbit").Add<OrbitCamera>();
        (orbit.Follow, orbit.LookAt) = (car.Transform, car.Transform);
        Play();
        var canvas = Canvas.Create("Signs");
        // The sign is made late in a frame, when the other components have had their turn.
        var hand = new SceneObject("Hand").Add<Doing>();
        hand.Do = () => new SceneObject("Sign", canvas.Object).Add<Marker>().Point = Vector3.UnitX;
        for (var i = 0; i < 5; i++)
        {
            orbit.X.Value += 20;
            Play();
            // Both are read after the same frame. A sign placed before the camera turned would lag
            // 20 degrees behind, and the first round also covers the frame in which it was made.
            var (seen, sign) = (Camera.Main!.ToScreen(Vector3.UnitX), canvas.Object.FirstInChildren<Marker>()!.Transform.Position);
            Near(seen with { Z = 0 }, sign, 0.1f);
        }
    }

    [Fact]
    public void A_sign_over_a_thing_that_is_gone_is_seen_nowhere()
    {
        // There is no shot in this test, so the camera stays where it is put, with the car
        // straight ahead.
        brain.Transform.Position = new Vector3(0, 0, -5);
        var sign = new SceneObject("Sign", Canvas.Create("Signs").Object).Add<Marker>();
        sign.Target = car.Transform;
        Play();
        Assert.True(IsSeen());
        car.Destroy();
        Play();
        Assert.False(IsSeen());

        bool IsSeen() => sign.Transform.Position is { X: >= 0, Y: >= 0 } place && place.X <= Screen.Width && place.Y <= Screen.Height;
    }

    private sealed class Doing : Component
    {
        public Action? Do { get; set; }

        protected override void OnLateFrame()
        {
            Do?.Invoke();
            // Runs the action once, so that one sign is made and not one in each frame.
            Do = null;
        }
    }

    [Fact]
    public void ShakesAndKnocksFade()
    {
        // Without a target the shot rests at the origin, so the length of the position is what
        // shake and push add.
        new SceneObject("Shot").Add<VirtualCamera>();
        Play();
        brain.Shake(1);
        brain.Push(new Vector3(0, 0, 3));
        Play(4);
        Assert.True(brain.Transform.Position.Length() > 0.03f);
        PlaySeconds(3);
        Near(Vector3.Zero, brain.Transform.Position);
    }

    /// <summary>Panels leave a part of the picture free: what the shot looks at stands in its middle, as large as it fits in there.</summary>
    [Theory]
    [InlineData(0.7f, 0.6f, 0.6f, 0.8f)]
    [InlineData(0.5f, 0.5f, 1, 1)]
    [InlineData(0.3f, 0.4f, 0.4f, 0.3f)]
    public void AShotFillsItsFrame(float x, float y, float width, float height)
    {
        var view = Shot("View", new Vector3(3, 1.2f, -4));
        view.Binding = Binding.World;
        brain.Frame = new PictureFrame(new Vector2(x, y), new Vector2(width, height));
        Play(2);
        var camera = Camera.Main!;
        camera.Aspect = 16 / 9f;
        Play(2);
        // The car's place on the screen must match the frame's middle, given in shares of the
        // screen, within 2 percent of its size.
        var middle = camera.ToScreen(car.Transform.Position);
        Assert.Equal((x * Screen.Width, y * Screen.Height), (middle.X, middle.Y), (a, b) => MathF.Abs(a.Item1 - b.Item1) < Screen.Width * 0.02f
            && MathF.Abs(a.Item2 - b.Item2) < Screen.Height * 0.02f);
        // A metre on the screen shrinks as much as the frame is smaller than the whole picture.
        var metre = camera.ToScreen(car.Transform.Position + Vector3.UnitY).Y - middle.Y;
        brain.Frame = null;
        Play(2);
        var whole = camera.ToScreen(car.Transform.Position + Vector3.UnitY).Y - camera.ToScreen(car.Transform.Position).Y;
        // The tighter side decides: a frame of 0.6 by 0.8 shows a metre at about 0.6 of its full
        // size.
        Assert.Equal(MathF.Min(width, height), metre / whole, 0.12f);
    }
}
