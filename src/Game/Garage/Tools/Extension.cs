using Orvo.Contract;
using Orvo.Engine.Animation;

namespace Orvo.Game.Garage.Tools;

/// <summary>A tool of the garage. It stands there once it is the player's, and while he looks at it to buy it.</summary>
public sealed class Extension : Component
{
    /// <summary>How much brighter it is while the player looks at it.</summary>
    private const float Glow = 0.25f;
    /// <summary>How much brighter it is at the moment when he turns to it.</summary>
    private const float Flash = 1.2f;
    private const float FlashSeconds = 0.9f;

    private List<MeshRenderer>? parts;
    private Tween? flash;

    public GarageExtension extType { get; set; }

    /// <summary>How the camera shows it: metres across the picture, the heading it looks from in degrees, the height it aims at.</summary>
    public (float Width, float Heading, float Height) View { get; set; } = (3, 0, 0.9f);

    public bool IsOwned => Data.CarPark.Now.Extensions.Contains(extType);

    /// <summary>Lets it glow, or stand there like everything else.</summary>
    public void Highlight(bool isLit)
    {
        flash?.Stop();
        Shine(0);
        if (isLit) flash = Tween.Run(FlashSeconds, t => Shine(Maths.Lerp(Flash, Glow, t)), this).With(Ease.OutCubic);
    }

    private void Shine(float more)
    {
        var light = 1 + more;
        parts ??= Object.GetInChildren<MeshRenderer>(hidden: true);
        foreach (var part in parts) part.Tint = new Color(light, light, light);
    }
}
