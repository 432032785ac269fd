using Orvo.Game.Data;

namespace Orvo.Game.Progression.Careers;

/// <summary>Experience that a match has brought, and what for.</summary>
/// <param name="Text">The key of its caption.</param>
public readonly record struct Bonus(string Text, int Experience);

/// <summary>What a match is worth for the career.</summary>
public static class MatchExperience
{
    /// <param name="place">From 0; below 0 for a player without a place, who gets experience only for his time.</param>
    /// <param name="seconds">How long he has played.</param>
    /// <param name="share">What a place is worth among this many players, as a share of its worth in a full room.</param>
    /// <param name="way">The length of the match's route, as a share of the usual length.</param>
    /// <param name="factor">Multiplies everything; VIP players have a higher one.</param>
    public static IReadOnlyList<Bonus> Of(int place, Medal medal, float seconds, float share, float way, float factor, OrvoSettings settings)
    {
        var bonuses = new List<Bonus>();
        if (place >= 0)
        {
            var places = settings.awardsEXPForRace;
            Add("experiencePlace", share * way * places[Math.Min(place, places.Length - 1)]);
            ReadOnlySpan<int> medals = [settings.goldMedalEXPReward, settings.silverMedalEXPReward, settings.bronzeMedalEXPReward];
            if (medal != Medal.None) Add("experienceMedal", way * medals[medal.FromGold]);
        }
        // The setting counts hundredths for a minute.
        Add("experienceTime", Math.Clamp((int)(seconds * (settings.timeAward / 60 / 100)), 0, settings.maxExpAwardForTime));
        return bonuses;

        void Add(string text, float experience) => bonuses.Add(new(text, (int)(factor * experience)));
    }
}
