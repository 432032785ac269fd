using Orvo.Game.Data;

namespace Orvo.Game.Car.Looks;

/// <summary>A tuning item that the garage shall show as if it had been clicked.</summary>
/// <param name="tuningDetail">The item's button.</param>
public class OverrideTuningData(TunningType tuningType, int groupId, int id, Component? tuningDetail)
{
    public TunningType TuningType => tuningType;
    public int GroupId => groupId;
    public int Id => id;
    public Component? TuningDetail => tuningDetail;
}
