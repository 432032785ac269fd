namespace Orvo.Game.Car.Driving;

public partial class Tarvo_Light
{
    /// <summary>What a lamp is for; car configurations hold the numbers.</summary>
    public enum LightType { HeadLight, BrakeLight, ReverseLight, Indicator, ParkLight, HighBeamHeadLight, External }
}
