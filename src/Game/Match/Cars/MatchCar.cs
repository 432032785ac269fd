using Orvo.Game.Base;
using Orvo.Game.Car;
using Orvo.Game.Car.Looks;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Game.Match.Skills;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Cars;

/// <summary>What a car of a match consists of, before it knows its looks and its stats.</summary>
public static class MatchCar
{
    /// <param name="viewId">The number under which everybody knows the car; 0 for a bot's, which only this client has.</param>
    /// <param name="data">The id of the car among its player's own, and its model.</param>
    /// <param name="bot">The driver of a car that only this client has. In a training race the player's own car has one, too: number 0.</param>
    public static LerpCar Create(Vector3 place, Quaternion heading, int viewId, object?[] data, BotDataInstance? bot = null)
    {
        var model = data is [_, string name, ..] && CarSpawner.ReadCarConfig(name) is not null ? name : CarList.All[0].Id;
        var config = CarSpawner.ReadCarConfig(model)!;
        var car = new SceneObject("Car");
        car.Transform.SetPose(place, heading);
        var view = car.Add<NetworkView>(view => view.Data = data);
        if (viewId != 0) view.Id = viewId;
        var controller = DrivenCar.BuildChassis(car, config);
        car.Add<CarSkin>();
        car.Add<NitroSound>(nitro => nitro._carController = controller);
        car.Add<CarTag>();
        car.Add<Tacom>();
        car.Add<DriftCalculator>();
        car.Add<DriveSkillsHandler>();
        if (bot is null) Current<IMatchPeople>.It?.AddSeats(car);
        var networked = car.Add<LerpCar>(networked => networked.BotDataInstance = bot);
        // Cars that others or bots drive have a layer of their own: the match decides whether they collide with the player's car.
        if (!networked.IsMine)
            foreach (var part in car.GetInChildren<Engine.Physics.MeshCollider>()) part.Object.Layer = GameLayers.CarOtherCollider;
        return networked;
    }
}
