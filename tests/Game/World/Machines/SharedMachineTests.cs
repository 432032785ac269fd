using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match.Cars;
using Orvo.Game.World.Machines;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Game.World.Machines;

/// <summary>One machine for all players of a room. Each player sees the cars a little earlier or later.</summary>
public sealed class SharedMachineTests : RoomOfMany
{
    /// <summary>Metres from Ann's copy of the machine to Bob's, which stands in the same scene, and to a place where cars touch neither.</summary>
    private const float Bobs = 50, Away = 90;

    [Fact]
    public void A_switch_is_the_same_for_everybody_whoever_sees_the_car_first()
    {
        var (ann, bob) = (Switch(Enter("ann"), 0), Switch(Enter("bob"), Bobs));
        var (atAnns, atBobs) = (Car(), Car());
        PlaySeconds(0.1);
        Stand(atAnns, 0);
        Until(() => bob.IsActive);
        Stand(atBobs, Bobs);
        PlaySeconds(0.3);
        Assert.Equal((true, true), (ann.IsActive, bob.IsActive));

        Stand(atAnns, Away);
        Stand(atBobs, Away);
        PlaySeconds(0.1);
        Stand(atBobs, Bobs);
        PlaySeconds(0.3);
        Stand(atAnns, 0);
        Until(() => !bob.IsActive);
        Assert.False(ann.IsActive);
    }

    private static Trigger Switch(RoomClient client, float x) => As(client, () =>
    {
        var machine = new SceneObject("Machine");
        machine.Transform.Position = new Vector3(x, 0, 0);
        machine.Add<NetworkView>(static view => view.Id = 40);
        machine.Add<BoxCollider>(static zone => (zone.IsTrigger, zone.Size) = (true, new Vector3(4)));
        var plate = machine.Add<Trigger>(static plate => plate.operationMode = Trigger.OperationMode.Toggle);
        machine.Add<ActivatableSynchronizer>();
        return plate;
    });

    private static Body Car()
    {
        var car = new SceneObject("Car") { Layer = GameLayers.CarOtherCollider };
        car.Transform.Position = new Vector3(Away, 0, 0);
        car.Add<BoxCollider>();
        car.Add<CarTag>();
        return car.Add<Body>(static body => body.Kinematic = true);
    }

    private static void Stand(Body car, float x) => car.Place(new Vector3(x, 0, 0), Quaternion.Identity);
}
