using Orvo.Game.Car.Driving;
using Orvo.Game.Match.Skills;

namespace Orvo.Game.Match;

// Cars call these when a drift has to end, or when drifts start or stop scoring.
public sealed partial class GameManager
{
    void IDrivingMatch.EndDrift(Tarvo_CarControllerV3 car) => car.Object.Get<DriftCalculator>()?.EndDrift(DriftCalculator.DriftEndReason.WrongGround);
    void IDrivingMatch.SetDriftScoring(Tarvo_CarControllerV3 car, bool active) => car.Object.Get<DriftCalculator>()?.SetActive(active);
}
