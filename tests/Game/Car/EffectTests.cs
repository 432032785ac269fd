/*
 * Checks the effects shown round a car through one CarVFX, which turns effects on and off by type.
 * The constructor builds a car and its effects anew for each test, since xUnit makes a new
 * instance of the class per test. A test then enables or disables effects, lets game time pass
 * where timing matters, and reads through IsOn whether the effect's object is active. The shield
 * test also puts in its own Hud, which records whether a sound loop is running.
 */
using Orvo.Game.Base;
using Orvo.Game.Car;
using Orvo.Game.Car.Looks;
using Orvo.Game.Car.VFXControllers;

namespace Orvo.Tests.Game.Car;

/// <summary>What plays round a car, and who ends it.</summary>
public sealed class EffectTests : FreshGame
{
    private readonly RoomCar car;
    private readonly CarVFX effects;

    /// <summary>
    /// The common parts are registered first because the template is looked up among them by path.
    /// The car is handed over last, so a test begins with effects that already belong to a car.
    /// </summary>
    public EffectTests()
    {
        car = new SceneObject("Car").Add<RoomCar>();
        CommonParts.Register();
        effects = Template.Create<CarVFX>("CommonParts/CarVFX")!;
        effects.Init(Shapes.Box(new Vector3(2, 1, 4)));
        effects.SetLerpCar(car);
    }

    [Fact]
    public void A_car_in_no_match_shows_no_effects()
    {
        // Takes back the car that the constructor set, so the EnableVFX below has no car to work
        // for and must leave the shield off.
        effects.SetLerpCar(null);
        effects.EnableVFX<Shield>();
        Assert.False(IsOn<Shield>());
    }

    [Fact]
    public void A_new_effect_ends_those_that_give_way_to_it()
    {
        // Two flags are tried here, one on each side. OutlineFill refuses to be ended by others,
        // so it outlives Slowdown at the end. SilverDuration ends no others, so Shield is still on
        // after it starts.
        effects.GetVFX<OutlineFill>()!.CanBeDisableByOthers = false;
        effects.EnableVFX<OutlineFill>();
        effects.GetVFX<SilverDuration>()!.DisableOtherVFX = false;
        effects.EnableVFX<Shield>();
        effects.EnableVFX<SilverDuration>();
        Assert.True(IsOn<Shield>() && IsOn<SilverDuration>());
        // Effects that are over in a moment end no others.
        effects.EnableVFX<Nitro>();
        effects.EnableVFX<GetCoin>();
        Assert.True(IsOn<Shield>() && IsOn<SilverDuration>());
        // Slowdown keeps its default flags and so clears Shield and SilverDuration together, while
        // OutlineFill stays on.
        effects.EnableVFX<Slowdown>();
        Assert.True(IsOn<Slowdown>() && IsOn<OutlineFill>());
        Assert.False(IsOn<Shield>() || IsOn<SilverDuration>());
    }

    [Fact]
    public void The_last_call_counts_when_an_effect_is_to_end()
    {
        effects.EnableVFX<Slowdown>();
        effects.DisableVFX<Slowdown>(2);
        PlaySeconds(1);
        // The first call would end the effect 2 s after the start. This one comes at 1 s and moves
        // the end to 3 s, so the effect is still on at 2.9 s and gone at 3.1 s.
        effects.DisableVFX<Slowdown>(2);
        PlaySeconds(1.9);
        Assert.True(IsOn<Slowdown>());
        PlaySeconds(0.2);
        Assert.False(IsOn<Slowdown>());
    }

    [Fact]
    public void A_shield_stays_as_long_as_the_car_is_safe()
    {
        // Must be current before the shield starts, as IsLooping turns true only when PlayLoop
        // reaches this object.
        var hud = new Hud();
        Current<ICarHud>.It = hud;
        (car.IsMine, car.UntouchableTime) = (true, 3);
        effects.EnableVFX<Shield>();
        // The end of another effect does not silence the shield.
        effects.DisableVFX<Nitro>();
        Assert.True(hud.IsLooping);
        // The request comes while the car still has untouchable time left, so the shield stays on.
        // It is not forgotten: once the time runs down below, the shield ends without a second
        // call.
        effects.DisableVFX<Shield>();
        PlaySeconds(1);
        Assert.True(IsOn<Shield>());
        car.UntouchableTime = 0.1f;
        Play(2);
        Assert.False(IsOn<Shield>());
        Assert.False(hud.IsLooping);
    }

    [Fact]
    public void Ice_grows_in_its_time_and_melts_before_it_goes()
    {
        effects.EnableVFX<Freeze>();
        PlaySeconds(1.1);
        Assert.Equal(1, effects.GetVFX<Freeze>()!.Hull!.Material!.GetFloat("_Cutout"));
        effects.DisableVFX<Freeze>();
        // Melting takes longer than 0.5 s but is over by 1.2 s, so the object has to stay active
        // for a while after DisableVFX.
        PlaySeconds(0.5);
        Assert.True(IsOn<Freeze>());
        PlaySeconds(0.7);
        Assert.False(IsOn<Freeze>());
    }

    [Fact]
    public void A_car_hides_outlines_by_one_shape_of_its_own()
    {
        new SceneObject("Camera").Add<Camera>();
        effects.SetOccluderActive(true);
        effects.SetOccluderActive(false);
        // Showing, hiding and showing again must reuse the first shape; a second one would make
        // Assert.Single fail.
        effects.SetOccluderActive(true);
        // The shape is called after its layer.
        var shapes = effects.Transform.Children.Where(static child => child.Object.Name == "OutlineOccluder_26").ToArray();
        Assert.True(Assert.Single(shapes).Object is { Active: true, Layer: GameLayers.OutlineOccluder });
        // The mask of the outlines has half the window's width and height.
        Assert.Equal((960, 540), CarOutlineMaskRenderer.SizeFor(1920, 1080));
        // Halves are rounded down to whole pixels: 5 / 2 gives 2.
        Assert.Equal((2, 2), CarOutlineMaskRenderer.SizeFor(5, 4));
    }

    private bool IsOn<T>() where T : VFXController => effects.GetVFX<T>()!.Object.Active;

    private sealed class Hud : ICarHud
    {
        public bool IsLooping { get; private set; }

        public void PlayLoop(string clip) => IsLooping = true;
        public void StopLoop() => IsLooping = false;
        public void ShowMoney() { }
        public void ShowBooster(Orvo.Game.Data.Booster.BoosterType booster, float seconds) { }
        public void HideBooster() { }
        public void Notify(Orvo.Contract.Currency currency, int amount) { }
        public void ShowOverheat() { }
    }
}
