using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Tasks;
using Orvo.Game.Tasks.Panels;

namespace Orvo.Tests.Game.Tasks;

public class MedalPanelTests : FreshGame
{
    [Fact]
    public void A_medal_names_what_it_brings_to_this_player()
    {
        // At this VIP level silver and experience count one and a half times. A reward without a currency is experience.
        Passes.Now.Vip = new VIP { status = true };
        Passes.Now.VipLevels = [new VIPLevel { currencyCoef = 1.5f }];
        var row = new RewardTableElement { rewards = [new(Currency.SL, 1000), new(Currency.SP, 100), new(Currency.GL, 0), new(Currency.EP, 10), new(null, 50)] };
        var medal = MedalElement.Make(Medal.Silver);
        Canvas.Create("canvas").Holds(medal);

        // The medal shows no more race pass points than the pass still accepts today.
        var pass = new RunningPass { PointsLeft = 4 };
        Current<IRacePass>.It = pass;
        medal.UpdateElement(row.Today, count: 2);
        Assert.Equal(["1 500", "100", "4", "75 XP", "×2"], Shown());
        pass.PointsLeft = 0;
        medal.UpdateElement(row.Today, count: 0, isCompleteMedal: false);
        Assert.Equal(["1 500", "100", "75 XP"], Shown());

        IEnumerable<string> Shown() => new[] { "Rewards", "Counter" }.Select(static name => Scenes.Find(name, hidden: false)?.FirstInChildren<Label>()?.Text)
            .OfType<string>().SelectMany(static text => text.Split('\n'))
            .Select(static line => System.Text.RegularExpressions.Regex.Replace(line, "<[^>]*>", "").Trim());
    }
}

/// <summary>A race pass that accepts only PointsLeft more points today.</summary>
internal sealed class RunningPass : IRacePass
{
    public bool IsActive => true;
    public int Level => 1;
    public int PointsLeft { get; set; }
    public Task<bool> EarnEP(int points, string request) => Task.FromResult(true);
}
