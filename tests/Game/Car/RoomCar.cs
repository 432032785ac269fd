using Orvo.Game.Car;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Car.Panels;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Game.Car;

/// <summary>A car of a match, as the effects round it and the panels over it know it. There is no match, and nothing that drives.</summary>
internal sealed class RoomCar : Component, IRoomCar, ICarBot
{
    public string Name { get; set; } = "Mira";
    public int PopularityLv { get; set; }
    public int CareerLevel { get; set; }
    public int CareerMedalLevel { get; set; }

    public Tarvo_CarControllerV3 Controller { get; set; } = null!;
    public RoomPlayer? Owner => null;
    public ICarBot Bot => this;
    public bool IsInitialized { get; set; } = true;
    public float UntouchableTime { get; set; }
    public CarVFX? CarVFX { get; set; }
    public CarUIController CarUI => field ??= CarUIController.Create(Object);
    public bool HasView => true;
    public bool IsMine { get; set; }
    public bool IsSceneView => false;
    public bool IsHighQuality => true;
    public string CarName => "WREN";
}
