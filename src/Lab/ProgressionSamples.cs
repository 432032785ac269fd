using Orvo.Contract;
using Orvo.Contract.Tasks;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Data;
using Orvo.Game.Progression;
using Orvo.Game.Progression.Careers;
using Orvo.Game.Progression.EventPasses;
using Orvo.Game.Progression.RacePasses;
using Orvo.Game.Widgets;
using Orvo.Online;
using static Orvo.Engine.Ui.Kit;
using DailyTask = Orvo.Contract.Tasks.Task;

namespace Orvo.Lab;

/// <summary>What matches earn in the long run: career, race pass and the pass of the event.</summary>
internal static class ProgressionSamples
{
    /// <summary>A match that brings the next level, one done task, one on its way and one whose reward was taken.</summary>
    [Sample("Career.AfterMatch")]
    private static Component AfterMatch()
    {
        Fill();
        Journal.Now.Tasks = new()
        {
            [TaskDifficulty.Easy] = Mission("task_19", 2, 2, new(Currency.SL, 4000)),
            [TaskDifficulty.Normal] = Mission("task_0", 1, 5, new(Currency.CP, 40)),
            [TaskDifficulty.Hard] = Mission("task_9", 30000, 30000, new(Currency.GL, 12), isTaken: true),
        };
        return Area(name: "Match").Fill().Holds(
            Assets.Load<Sprite>("PlacePictures/Desert") is { } road ? Picture(road).Fill().With(static back => back.KeepsShape = false) : null,
            CareerFinishPanel.Make().And<CareerFinishPanel, Once>(static once => once.Does = static thing =>
                thing.Get<CareerFinishPanel>()!.Open([new("experiencePlace", 450), new("experienceMedal", 200), new("experienceTime", 45)])));

        static DailyTask Mission(string id, float progress, float goal, CurrencyAmount reward, bool isTaken = false) => new()
        {
            Id = id,
            Goal = goal,
            Progress = progress,
            Given = IsoDate.Write(OnlineServices.Now.AddHours(-7)),
            Claimed = isTaken,
            Rewards = [reward],
        };
    }

    [Sample("Career.Levels")]
    private static Component Levels()
    {
        Fill();
        return Open(New<CareerPanel>("Career"));
    }

    [Sample("RacePass.Season")]
    private static Component Season()
    {
        Fill();
        return Open(New<BattlePassPanel>("Race pass"));
    }

    [Sample("EventPass.Levels")]
    private static Component Event()
    {
        Fill();
        return Open(New<EventPassPanel>("Event pass"));
    }

    [Sample("EventPass.Offer")]
    private static Component Offer()
    {
        Fill();
        return Open(New<BuyEventPassScreen>("Offer"));
    }

    [Sample("EventPass.Banner")]
    private static Component Banner()
    {
        Fill();
        return Area(name: "Garage").Fill().And<Component, Once>(static once => once.Does = static _ => EventBanner.Offer(SpecialEvent.TuningChristmas2026));
    }

    [Sample("Passes.Buttons")]
    private static Component Buttons()
    {
        Fill();
        return Area(name: "Main").Fill(48, 124, 48, 40).Holds(New<PassButtons>("Passes").Fill());
    }

    private static Component Open<T>(T screen) where T : Component, IScreenPart => Area(name: "Garage").Fill(48, 124, 48, 40).Holds(
        screen.Fill().And<T, Once>(static once => once.Does = static thing => thing.Get<T>()!.Open(default)));

    /// <summary>A player in the middle of everything, with the pass of the season.</summary>
    private static void Fill()
    {
        var (passes, economy, now) = (Passes.Now, OrvoSettings.Economy, OnlineServices.Now);
        (passes.CareerLevels, passes.Career) = (economy.Career, new Career { totalExperience = 8700, freeRewardsReceived = [0, 1, 2, 3, 4] });
        passes.RacePassSeasons = [.. economy.RacePass.Around(now)];
        passes.RacePass = new() { id = passes.RacePassSeason!.id, premium = true, dailyEarnedEP = 90, dailyEPDate = IsoDate.Write(now), freeAwardsRecieved = [0, 1, 2], premiumAwardsRecieved = [0] };
        Purse.Now.EventPoints = 560;
        passes.EventPasses = new() { EventPass = [.. economy.Events.Select(season => season.At(now))] };
        passes.EventPass = new() { Event = passes.RunningEvent!.Event, CurrentPoints = 900, ClaimedRewards = [1, 3], PointsDate = now };
    }
}
