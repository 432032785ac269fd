/*
 * Follows a car through one story at a place where light colours are picked: it drives in,
 * previews and cancels a colour, keeps another, and loses its driver during a third preview. The
 * steps build on each other, since the lamps and the stored text left by one are what the next
 * compares with. The local Open function opens the panel, moves its slider to a hue and plays a
 * frame so that the car shows the colour.
 */
using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;

namespace Orvo.Tests.Game.Car;

/// <summary>The place where a driver picks the colour of his car's light.</summary>
public sealed class LightColorTests : TestTrack
{
    [Fact]
    public void The_car_shows_each_colour_and_keeps_the_one_that_was_saved()
    {
        Ground();
        var panel = LightningPanel.Make();
        panel.Transform.SetParent(new SceneObject("Screen").Transform);
        var place = new SceneObject("Light colour");
        place.Transform.Position = new Vector3(0, 1, 30);
        // The box reaches from z 27 to z 33, so the car, built at the origin, is outside it and
        // the panel stays hidden until the car is placed at z 30.
        place.Add<BoxCollider>(static box => (box.IsTrigger, box.Size) = (true, new Vector3(6, 3, 6)));
        var camera = new SceneObject("Shot").Add<VirtualCamera>();
        place.Add<LightUIManager>(manager => manager.cameraLight = camera);
        var car = Car(static car => car.Object.Add<RoomCarStandIn>());
        var looks = car.Object.Add<CarSkin>();
        looks.CarID = "7";
        Tarvo_SceneManager.Instance.activePlayerVehicle = car;
        Assert.False(panel.Object.Active);

        car.RigidBody.Place(new Vector3(0, 0, 30), Quaternion.Identity);
        PlaySeconds(0.2);
        Assert.True(panel.Object.Active);

        Open(0.5f);
        Assert.Equal((Color.FromHsv(0.5f, 1, 1), true, false), (looks.LightColor, camera.Enabled, car.canControl));
        panel.CancelTuning();
        Assert.Equal((new Color(1, 1, 1), false, true), (looks.LightColor, camera.Enabled, car.canControl));
        Assert.Equal("", Store.Main.GetText("LightColor_Id7"));
        // White could be picked as well. Here nothing is picked any more, so the lamps have their own light again.
        Assert.Null(looks.PickedLight);

        // Hue 1 comes round to red, so the lamps get (1, 0, 0) and the text kept for car 7 is
        // FF0000.
        Open(1);
        panel.SetNewColor();
        Play();
        Assert.Equal((new Color(1, 0, 0), "FF0000"), (looks.LightColor, Store.Main.GetText("LightColor_Id7")));
        Assert.True(Scenes.Find("open", hidden: false) is not null, "Who has picked a colour cannot pick another one.");

        // With nobody in it the car is not driven, whatever the player presses beside it.
        Open(0.5f);
        // Hue 0.5 was only previewed when the driver left, so the saved red must return.
        Tarvo_SceneManager.Instance.activePlayerVehicle = null;
        car.SetCharacterControllable(false);
        Play(2);
        Assert.Equal((false, false, false, 1), (panel.Object.Active, camera.Enabled, car.canControl, car.handbrakeInput));
        Assert.Equal(new Color(1, 0, 0), looks.LightColor);
        Tarvo_SceneManager.Instance.activePlayerVehicle = car;
        Play(2);
        Assert.True(panel.Object.Active);

        void Open(float hue)
        {
            panel.OpenLightPanel();
            panel.Object.FirstInChildren<Slider>(hidden: true)!.Value = hue;
            Play();
        }
    }
}
