/*
 * Checks the lesser fittings of a car one by one: bonnet rules, the cat, neon projectors, mesh
 * merging and a swinging ornament. The tests share no state of their own; each builds the scene
 * objects it needs, sets the component's fields or calls its Init, and reads the outcome from the
 * objects. The merging test is the most involved, as it compares bones with the pose in which they
 * were merged.
 */
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;

namespace Orvo.Tests.Game.Car;

/// <summary>The small things on cars and round them.</summary>
public sealed class FittingTests : FreshGame
{
    [Fact]
    public void A_bonnet_opens_below_everything_that_leaves_it_room()
    {
        // Accessory 3 forbids an open bonnet, 4 keeps the default and 1 is not listed at all. The
        // last two both count as allowed.
        var rules = new AccessoriesManager(new Dictionary<int, AccessoriesManager.AccessoryData> { [3] = new(false), [4] = new() });
        Assert.Equal([true, false, true], new[] { 1, 3, 4 }.Select(rules.IsOpenHoodAllowed));
    }

    /// <summary>
    /// Chances of 0 and 1 take the luck out of the test: the cat surely stays away or surely comes.
    /// </summary>
    [Theory]
    [InlineData(0, false), InlineData(1, true)]
    public void A_cat_may_come_when_the_player_looks_from_the_seat_and_goes_when_he_has_looked_away_often(float chance, bool comes)
    {
        var cat = new SceneObject("Cat");
        var behaviour = new SceneObject("Car")
            .Add<CatBehaviour>(made => (made._parent, made.AppearProbability, made.Body) = (cat, chance, cat.Add<MeshRenderer>()));
        Play();
        behaviour.CheckForDestroy(Tarvo_Camera.CameraMode.TPS);
        Assert.False(cat.Active);
        behaviour.CheckForDestroy(Tarvo_Camera.CameraMode.FPS);
        Assert.Equal(comes, cat.Active);
        // The check stands before the call, so the cat must outlive the first two times it goes
        // out of sight and be destroyed by the third. With chance 0 it never came, and the same
        // three calls must leave it alone.
        for (var i = 0; i < 3; i++)
        {
            Assert.False(cat.IsDestroyed);
            behaviour.OnBecameInvisible();
        }
        Assert.Equal(comes, cat.IsDestroyed);
    }

    [Fact]
    public void Only_projectors_near_and_ahead_of_the_camera_shine()
    {
        StartCam.Create().thisCam.Transform.Position = default;
        CommonParts.Register();
        var neon = Template.Create<ProjectorInstance>("Neon/Projector")!;
        // Neon of type 2 takes its colours from a gradient, so it stays white whatever colour is asked for.
        neon.Init(projectorType: 2, new Color(1, 0, 0), new TRS(default, Quaternion.Identity, new(2, 1, 4)));
        Assert.Equal((2, 0.8f, Color.White), (neon.Projector.HalfHeight, neon.Projector.Aspect, neon.Projector.Material!.GetColor("_Color")));
        // The camera is at the origin, so z is the distance ahead. The limit is exclusive: 99.9
        // shines and 100 does not. A projector level with the camera still shines, one 50 behind
        // does not.
        foreach (var (place, shines) in new[] { (99.9f, true), (100, false), (0, true), (-50, false) })
        {
            neon.Transform.Position = new Vector3(0, 0, place);
            Play();
            Assert.Equal(shines, neon.IsEnable);
        }
        Assert.Throws<ArgumentNullException>(static () => ProjectorsManager.Init(null!));
    }

    [Fact]
    public void A_merged_car_keeps_its_bonnet_and_its_paint()
    {
        // The two materials are treated differently: the paint must turn up in the result as the
        // very same object, while the lamps' material is replaced by another one.
        var (paint, lamps) = (new Material("Lit") { Name = "Body_Brenk/CarShaders/CarPaint" }, new Material("Lit") { Name = "Car_Textures" });
        var (root, result) = (new SceneObject("Tuning"), new SceneObject("Car"));
        // Roof, Hood and Lamp are there to be merged. The rim and the plate must keep renderers of
        // their own, and Hidden is inactive.
        Part("Roof", paint);
        var bonnet = Part("Hood", paint);
        var lamp = Part("Lamp", lamps);
        var rim = Part("Rim_01", lamps);
        var plate = Part("Plate", lamps);
        Part("Hidden", paint).Active = false;

        var merged = new CarMeshesCombineProviderV1().CombineCarMeshes(root.Transform, result.Transform);
        Assert.Equal([true, true], new[] { rim, plate }.Select(static loose => loose.Get<MeshRenderer>() is not null));
        Assert.Null(lamp.Get<MeshRenderer>());
        Assert.Equal(2, result.Transform.ChildCount);
        Assert.Contains(paint, merged.Materials);
        Assert.NotSame(lamps, merged.TexturesMaterial);

        // Single also demands that just one merged mesh hangs on two bones. One of them is the
        // bonnet, which can therefore still open after merging.
        var body = result.GetInChildren<SkinnedRenderer>().Single(static made => made.Bones.Length == 2);
        Assert.All(body.Bones, bone => Assert.True(Moved(bone) < 0.001f));
        bonnet.Transform.LocalAngles = new Vector3(-40, 0, 0);
        Assert.Equal([bonnet], body.Bones.Where(bone => Moved(bone) > 0.01f));

        // How far a corner that hangs on a bone has come from where it was merged.
        float Moved(SceneObject bone) => Vector3.Distance(Vector3.One,
            Vector3.Transform(Vector3.One, body.Mesh!.BindPoses[Array.IndexOf(body.Bones, bone)] * bone.Transform.World * body.Transform.WorldInverse));

        SceneObject Part(string name, Material material)
        {
            var part = new SceneObject(name, root);
            // The number of children grows with each part, so the parts stand one behind another
            // along z.
            part.Transform.LocalPosition = new Vector3(0, 1, root.Transform.ChildCount);
            part.Add<MeshRenderer>(shown => (shown.Mesh, shown.Material) = (Shapes.Box(Vector3.One), material));
            return part;
        }
    }

    [Fact]
    public void A_dangling_ornament_swings_behind_its_car_and_goes_with_it()
    {
        var car = new SceneObject("Car");
        var (target, mass, piece) = (new SceneObject("Target", car), new SceneObject("Mass", car), new SceneObject("Piece", car));
        target.Transform.LocalPosition = Vector3.UnitY;
        mass.Add<Body>(static body => (body.Mass, body.UsesGravity) = (0.5f, false));
        car.Add<Springy>(spring => (spring._springTarget, spring._springObj, spring._visualTransforms, spring._startRotationOffset) =
            (target.Transform, mass.Transform, [piece.Transform], 0));
        // Gives the spring time to come to rest, so that the lean measured later comes from the
        // car's movement alone.
        PlaySeconds(4);
        Assert.True(piece.Transform.Up.Y > 0.99f);
        // Ten steps of 0.1 carry the car 1 unit forward. The ornament lags, so its top must lean
        // back, towards negative z.
        for (var i = 0; i < 10; i++)
        {
            car.Transform.Position += new Vector3(0, 0, 0.1f);
            Play();
        }
        Assert.True(piece.Transform.Up.Z < -0.1f);
        car.Destroy();
        Play();
        Assert.True(mass.IsDestroyed);
    }
}
