/*
 * Ties the names of things on maps to the methods that build them; the methods are only handed
 * over here, and RouteGates registers its own.
 */
using Orvo.Game.Match.Bots;
using Orvo.Game.Match.Pickups;
using Orvo.Game.Match.Routes;
using Orvo.Game.Match.SkillsTests;

namespace Orvo.Game.Match;

/// <summary>What matches put on their maps.</summary>
public static class MatchTemplates
{
    public static void Register()
    {
        Template.Register("NewBoosters/Booster", PickupLooks.Build);
        RouteGates.Register();
        Template.Register(nameof(SkillAchievementZone), SkillAchievementZone.Build);
        Template.Register("DemoRacePoint", TrainingRaceTrigger.Build);
    }
}
