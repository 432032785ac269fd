/*
 * Checks when the lamps of a car can be seen, when its brakes light the road, and that rims appear
 * on a car under other control. Fit hangs four lamps and a lights controller on the car and places
 * an eye in front. A test then flips the car's switches, and Shines lets time pass and compares
 * the flares that are bright with those expected. The flares dictionary links the two, so Fit has
 * to run before Shines.
 */
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using static Orvo.Game.Car.Driving.Tarvo_Light;

namespace Orvo.Tests.Game.Car;

/// <summary>What a car shows of itself to others.</summary>
public sealed class LampTests : TestTrack
{
    private readonly Dictionary<LightType, LensFlare> flares = [];

    [Fact]
    public void Each_lamp_shines_when_its_switch_is_on_and_somebody_can_see_it()
    {
        Ground();
        var car = Car();
        var (lamps, eye) = Fit(car);
        // Put in place only after Fit has called Init, so the lamps must enter themselves during
        // play. As the list keeps duplicates, the check below also proves that they do so just
        // once.
        var register = new Register();
        Current<IMapLamps>.It = register;

        // Without arguments nothing may shine, not even the indicator, which is fitted but never
        // switched on here.
        Shines();
        Assert.Equal([lamps], register.Lamps);
        car.brakeInput = 1;
        Shines(LightType.BrakeLight);
        // Mask 2 lets the brake lights shine, mask 3 the headlights.
        Assert.Equal(1, lamps.CarTexturesMat!.GetFloat("_EmissMask2"));
        (car.brakeInput, car.gearDirection) = (0, -1);
        Shines(LightType.ReverseLight);
        (car.gearDirection, car.lowBeamHeadLightsOn) = (1, true);
        Shines(LightType.HeadLight);

        // A photographer may want none of them.
        lamps.SetActive(false);
        // The low beam is still switched on here. SetActive only overrides the switch, which is
        // why the headlight returns below without being set again.
        Shines();
        Assert.Equal(0, lamps.CarTexturesMat.GetFloat("_EmissMask3"));
        lamps.SetActive(true);
        Shines(LightType.HeadLight);

        // A wall between lamp and eye, then an eye behind the lamps.
        var wall = new SceneObject("Wall");
        // The lamps sit at z 3 on the car and the eye at z 12, so a wall at z 8 cuts the line
        // between them.
        wall.Transform.Position = new Vector3(0, 1, 8);
        wall.Add<BoxCollider>(box => box.Size = new Vector3(20, 6, 0.2f));
        Shines();
        wall.Destroy();
        Shines(LightType.HeadLight);
        eye.Position = new Vector3(0, 1, -12);
        Shines();

        lamps.Object.Destroy();
        Play();
        Assert.Empty(register.Lamps);
    }

    [Fact]
    public void The_players_brakes_redden_the_road_after_dark()
    {
        Ground();
        var car = Car();
        var (lamps, _) = Fit(car);
        var sky = new SceneObject("Sky").Add<Sky>();
        car.brakeInput = 1;
        // It is night and the brake is on, but the car is not yet registered as the player's, so
        // the road stays dark. Registering is the only change before the next check.
        Assert.False(Reddens(SkyLook.AtNight));
        Tarvo_SceneManager.Instance.RegisterPlayer(car);
        Assert.True(Reddens(SkyLook.AtNight));
        Assert.False(Reddens(SkyLook.Day));
        car.brakeInput = 0;
        Assert.False(Reddens(SkyLook.AtNight));

        bool Reddens(SkyLook look)
        {
            sky.Look = look;
            PlaySeconds(0.3);
            // The glow's light must exist even while it is weak, as it is looked up before the car
            // belongs to the player.
            return lamps.Object.Find("Brake glow")!.Get<Light>()!.Strength > 1;
        }
    }

    [Fact]
    public void The_rims_of_a_car_that_others_drive_are_always_there()
    {
        Ground();
        var car = Car();
        car.canControl = false;
        car.SetDisks();
        // ToList creates the rims at once. A lazy Select would make none before time passes, and
        // then fresh inactive ones during the check.
        var disks = car.wheelTransforms.Select(wheel => new SceneObject("Rim", wheel!.Object) { Active = false }).ToList();
        PlaySeconds(0.3);
        Assert.All(disks, disk => Assert.True(disk.Active));
    }

    private void Shines(params LightType[] expected)
    {
        // Brightness is read only after two seconds, so flares have time to fade in or out after a
        // switch changes.
        PlaySeconds(2);
        Assert.Equal(expected, flares.Where(flare => flare.Value.Brightness > 0.05f).Select(flare => flare.Key));
    }

    private (Tarvo_LightsController Lamps, Transform Eye) Fit(Tarvo_CarControllerV3 car)
    {
        var looks = new SceneObject("Looks", car.Object);
        foreach (var type in new[] { LightType.HeadLight, LightType.BrakeLight, LightType.ReverseLight, LightType.Indicator })
        {
            var lamp = new SceneObject(type.ToString(), looks);
            // All four lamps share one place and direction, brake and reverse lights too, so a
            // single eye in front can judge them all.
            lamp.Transform.LocalPosition = new Vector3(0, 0.8f, 3);
            flares[type] = lamp.Add<LensFlare>();
            lamp.Add<Tarvo_Light>().Type = type;
        }
        var eye = new SceneObject("Eye").Transform;
        eye.Position = new Vector3(0, 1, 12);
        var lamps = looks.Add<Tarvo_LightsController>();
        lamps.CarTexturesMat = new Material("Brenk/CarTexturesShader");
        lamps.Init(car, null, eye);
        return (lamps, eye);
    }

    private sealed class Register : IMapLamps
    {
        public List<Tarvo_LightsController> Lamps { get; } = [];
        public void Add(Tarvo_LightsController lamps) => Lamps.Add(lamps);
        public void Remove(Tarvo_LightsController lamps) => Lamps.Remove(lamps);
    }
}
