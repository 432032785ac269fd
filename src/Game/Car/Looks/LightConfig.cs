using Orvo.Game.Base;
using Orvo.Game.Car.Driving;

namespace Orvo.Game.Car.Looks;

/// <summary>One lamp of a car.</summary>
public class LightConfig
{
    public Tarvo_Light.LightType lightType;
    public TRS TRS = new();

    /// <summary>From how far aside it is seen, in degrees.</summary>
    public float angle = 45;

    public LightConfig()
    {
    }

    public LightConfig(Tarvo_Light.LightType lightType, TRS trs, float angle) => (this.lightType, TRS, this.angle) = (lightType, trs, angle);
}
