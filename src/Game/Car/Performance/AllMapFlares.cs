using Orvo.Game.Base;
using Orvo.Game.Car.Driving;

namespace Orvo.Game.Car.Performance;

/// <summary>The lamps of all cars on a map, for photographers who want them all on or all off.</summary>
public class AllMapFlares : Component, IMapLamps
{
    private readonly List<Tarvo_LightsController> _flares = [];
    private bool areOff;

    public void Add(Tarvo_LightsController lamps)
    {
        _flares.Add(lamps);
        if (areOff) lamps.SetActive(false);
    }

    public void Remove(Tarvo_LightsController lamps) => _flares.Remove(lamps);

    public void SetState(bool value)
    {
        areOff = !value;
        foreach (var flare in _flares) flare.SetActive(value);
    }

    protected override void OnWake() => Current<IMapLamps>.It = this;

    protected override void OnDestroyed() => _flares.Clear();
}
