using Orvo.Contract;
using Orvo.Game.Base;

namespace Orvo.Game.Progression.Careers;

/// <summary>The career as its bar shows it after a match: it grows bonus by bonus, even if the server has already credited them all.</summary>
internal sealed class CareerBar(long experience, IReadOnlyList<CareerLevel>? levels) : ICareer
{
    public CareerStanding Now { get; private set; } = CareerStanding.Of(experience, levels);
    public long TotalExperience { get; private set; } = experience;

    int ICareer.Level => Now.Level;
    int ICareer.Experience => (int)Now.Experience;
    int ICareer.ExperienceOfLevel => Now.Price;
    long ICareer.TotalOfNextLevel => Now.TotalOfNext;

    public void AccrualOfBonuses(float value) => Now = CareerStanding.Of(TotalExperience += (int)value, levels);
}
