using Orvo.Engine.Graphics;
using Orvo.Places.Roads;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Tests.Workshop.Places;

/// <summary>The light of a map's lamps on cars. Nothing between them casts a shadow.</summary>
public sealed class LampTests : WholeGame
{
    [Theory]
    [InlineData(7, true)]
    // A lamp that hangs under a bridge doesn't light the cars on it.
    [InlineData(-1.3f, false)]
    public void A_lamp_shines_on_cars_below_it(float height, bool shines)
    {
        new SceneObject("Sky").Add<Sky>().Look = SkyLook.AtNight;
        new SceneObject("Camera").Add<Camera>().Transform.Position = new Vector3(0, 1.8f, -6);
        var lamps = new SceneObject("Map").Add<LampsOnCars>(lamps => lamps.Lamps = [new MapLamp(new Vector3(0, height, 2), 17)]);

        Loop.Advance(0.02);

        Assert.Equal(shines, lamps.Object.GetInChildren<Light>().Exists(static light => light.Strength > 0));
    }
}
