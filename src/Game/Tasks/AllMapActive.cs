using Orvo.Game.Base;

namespace Orvo.Game.Tasks;

/// <summary>A place of the map that offers an activity.</summary>
public interface IMapPoint
{
    void SetActive(bool value);

    /// <summary>Hides the place's panel, whatever the value. The place shows it again by itself.</summary>
    void SetActiveUI(bool value);
}

/// <summary>All places of the map that offer an activity. While the player is busy with one, or with a task of the street, the others are hidden.</summary>
public sealed class AllMapActive : Component
{
    private readonly List<IMapPoint> _points = [];

    public void AddPoint(IMapPoint point) => _points.Add(point);
    public void RemovePoint(IMapPoint point) => _points.Remove(point);

    public void SetActive(bool value) => _points.ForEach(point => point.SetActive(value));
    public void SetActiveUI(bool value) => _points.ForEach(point => point.SetActiveUI(value));

    protected override void OnWake() => Current<AllMapActive>.It = this;
}
