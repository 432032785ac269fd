/*
 * Checks how reports of other players are sent, remembered and limited. The first test clicks
 * through the real widgets against a scripted backend and reads the result from the messages on
 * screen and from the local store, where only accepted reports may appear. The second works on the
 * local record alone and passes the time in, so it needs neither widgets nor a clock.
 */
using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using Orvo.Game.Widgets;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Match;

/// <summary>Players who report others of their room.</summary>
public sealed class ReportTests : SignInWorld
{
    private static readonly ReportSystemData Rules = new() { dailyReportsLimit = 3 };

    [Fact]
    public void A_report_counts_only_when_the_server_accepts_it()
    {
        SignIn();
        // Beginners may not report anybody yet.
        Passes.Now.Career = new Career { totalExperience = 1_000_000 };
        var hud = UIObject.Create();
        ConfirmationController.Create();
        AnimationManager.Create();
        hud.reportSystemManager.Object.Active = true;
        hud.reportSystemManager.Add("<b>Rival</b>", "rival", isNew: true);
        ScriptResult? answer = null;
        // The lambda reads the variable at each call, so setting answer later changes the reply
        // without installing a new one. Other requests get null.
        backend.Answer = name => name.StartsWith("user/reportPlayer") ? answer : null;

        answer = new() { Response = new ServerResponse { s = false, e = "You haven't met this player lately." } };
        Report();
        PlayUntil(static () => Eyes.See("You haven't met this player lately."));
        Assert.Null(Store.Main.Get<ReportSystemLocalData>(ReportSystemLocalData.Key));

        answer = new() { Response = new ServerResponse { s = true } };
        Report();
        PlayUntil(static () => Eyes.See("Your report was sent."));
        Assert.Equal(1, Store.Main.Get<ReportSystemLocalData>(ReportSystemLocalData.Key)!.ReportCount);

        // Once is enough.
        backend.Asked.Clear();
        Click("Bullying");
        PlayUntil(static () => Eyes.See("You have already reported this player."));
        // The list was emptied after the two sent reports, so a match here could only come from
        // the third click. The refusal must come from the local record.
        Assert.DoesNotContain(backend.Asked, static name => name.StartsWith("user/reportPlayer"));

        void Report()
        {
            Click("PlayerReportLabel");
            Play(2);
            Click("Bullying");
            PlayUntil(static () => Eyes.See("\u2039b>Rival\u2039/b>?"));
            Click("yesButton");
        }

        static void Click(string name) => Scenes.Find(name, hidden: false)!.Get<Button>()!.Click();
    }

    [Fact]
    public void Reports_end_with_the_days_limit_and_begin_again_after_midnight()
    {
        var day = new DateTime(2030, 5, 4, 23, 59, 0, DateTimeKind.Utc);
        var known = new ReportSystemLocalData { ReportLimitDate = day.Date };
        known.Add("a", ReportReason.Bullying);
        known.Add("a", ReportReason.Cheating);
        known.Add("b", ReportReason.Spam);
        // Reports are counted by entry, not by player: two for "a" and one for "b" reach the limit
        // of 3. "b" was added for Spam only, yet counts as known for Cheating too, though not for
        // Bullying.
        Assert.Equal((true, true, true), (known.IsLimitReached(day, Rules), known.Knows("a", ReportReason.Cheating), known.Knows("b", ReportReason.Cheating)));
        Assert.False(known.Knows("b", ReportReason.Bullying));
        // Two minutes after 23:59 it is 00:01 of the next day, so the same three entries no longer
        // count.
        Assert.False(known.IsLimitReached(day.AddMinutes(2), Rules));
    }
}
