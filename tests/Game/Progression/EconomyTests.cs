using Orvo.Tests.Benchmarks.Economy;

namespace Orvo.Tests.Game.Progression;

/// <summary>How fast players of different skill earn, and what they can buy when.</summary>
public class EconomyTests
{
    [Fact]
    public void No_way_of_earning_is_three_times_better_than_another_and_playing_together_pays_more()
    {
        foreach (var driver in Driver.All)
        {
            // Free drifting only earns a little on the side.
            var kinds = Earning.AllFor(driver).Where(static earning => earning.Name != "FreeDrift").GroupBy(static earning => (earning.Name, IsAlone: earning.People == 1))
                .ToDictionary(static kind => kind.Key, static kind => kind.Sum(static earning => earning.Silver) / kind.Sum(static earning => earning.Minutes));
            Assert.True(kinds.Values.Max() < 3 * kinds.Values.Min(), $"{driver.Name}: {string.Join(", ", kinds.Select(static kind => $"{kind.Key.Name} {kind.Value:0}"))}");
            Assert.True(kinds.Where(static kind => kind.Key.IsAlone).Average(static kind => kind.Value)
                < kinds.Where(static kind => !kind.Key.IsAlone).Average(static kind => kind.Value), driver.Name);
        }
    }

    /// <summary>FirstWeeks.Play fails by itself if the server credits less than was earned.</summary>
    [Fact]
    public void The_best_driver_is_paid_in_full_when_he_drives_alone() => FirstWeeks.Play(Driver.Keen, isAlone: true);

    [Theory]
    [InlineData("beginner", true)]
    [InlineData("casual", true)]
    [InlineData("casual", false)]
    public void Something_is_always_in_reach(string driver, bool isAlone)
    {
        var (hours, _) = FirstWeeks.Play(Array.Find(Driver.All, known => known.Name == driver)!, isAlone);
        TestContext.Current.TestOutputHelper!.WriteLine(string.Join(", ", hours.Select(static goal => $"{goal.Key} {goal.Value:0.0} h")));
        Assert.InRange(hours[FirstWeeks.Card], 0, 1 / 3f);
        Assert.InRange(hours[FirstWeeks.SecondCar], 1 / 3f, 2);
        // The garage's fourth place takes most players a week. It costs gold, which also comes by luck.
        Assert.InRange(hours[FirstWeeks.Place], 1, 9);
        Assert.InRange(hours["car of class C"], 1.5, 5);
        Assert.InRange(hours["car of class B"], 5, 12);
        Assert.InRange(hours["car of class A"], 10, 24);
        // A driver who never improves takes half as long again.
        Assert.InRange(hours["car of class S"], 28, driver == "beginner" ? 70 : 45);
    }
}
