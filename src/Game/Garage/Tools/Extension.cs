using Orvo.Contract;

namespace Orvo.Game.Garage.Tools;

/// <summary>A tool of the garage. It stands there once it is the player's, and while he looks at it to buy it.</summary>
public sealed class Extension : Component
{
    public GarageExtension extType { get; set; }

    /// <summary>Metres that the picture of it shows from left to right, from where one looks at it, and at which height.</summary>
    public (float Width, float Heading, float Height) View { get; set; } = (3, 0, 0.9f);

    public bool IsOwned => Data.CarPark.Now.Extensions.Contains(extType);
}
