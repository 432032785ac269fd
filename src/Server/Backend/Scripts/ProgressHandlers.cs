using Orvo.Contract;
using Orvo.Server.Backend.Players;

namespace Orvo.Server.Backend.Scripts;

internal sealed class CareerHandler : Handler
{
    public CareerHandler() : base("sh/c")
    {
        Ask("getC", player => Reply.Of(player.RefreshCareer()));
        Ask("updateStatus", player => Reply.Of(player.RefreshCareer()));
        Table("getData", tables => tables.Career);
        Do<int>("addExp", (player, experience) => player.AddExperience(experience), "val");
        Do<Level>("getR", (player, level) => player.TakeCareerReward(level.lvl, level.free));
        Do<string>("setPromo", (player, friend) => player.UsePromotion(friend), "id");
    }

    private sealed record Level(int lvl, bool free);
}

internal sealed class VipHandler : Handler
{
    public VipHandler() : base("sh/vip")
    {
        Ask("getStatus", Status);
        Table("getData", tables => tables.Vip.Levels);
        Do<bool>("updateVIP", (player, forTask) =>
        {
            player.ExtendVip(forTask);
            return Status(player);
        }, "ft");
    }

    private static Reply Status(Player player) => Reply.Of(player.VipStatus, player.Tables.Vip.Price);
}

internal sealed class PopularityHandler : Handler
{
    public PopularityHandler() : base("sh/p")
    {
        Ask("getP", player => Reply.Of(player.PopularityLevels()));
        Do<Likes>("addP", (player, likes) => Reply.Of(player.GiveLikes(likes.id, likes.val)));
    }

    private sealed record Likes(string id, int val);
}

internal sealed class RacePassHandler : Handler
{
    public RacePassHandler() : base("sh/battlePass")
    {
        Ask("getStatus", player => Reply.Of(player.RacePass()));
        Ask("getSeasons", player => Reply.Of(player.Tables.RacePass.Around(player.Now)));
        Do<Award>("takeAward", (player, award) =>
        {
            var detail = player.TakePassAward(award.free, award.index);
            return new Reply(ContractJson.Write(player.RacePass()), detail);
        });
        Do<int>("earnEP", (player, points) => Reply.Of(player.EarnPassPoints(points)), "v");
        Do<float>("setProgress", (player, progress) => Reply.Of(player.SetPassTask(progress)), "val");
        Do("takeTaskAward", player => Reply.Of(player.TakePassTask()));
        Do("resetTask", player => Reply.Of(player.ResetPassTask()));
    }

    private sealed record Award(bool free, int index);
}

internal sealed class MembershipHandler : Handler
{
    public MembershipHandler() : base("sh/clubMembership")
    {
        Ask("getStatus", player => Reply.Of(player.MembershipStatus()));
        Ask("updateStatus", player => Reply.Of(player.UpdateMembership()));
        Do("getWeeklyAwards", player => Reply.Of(player.TakeWeeklyAwards()));
        Table("getAwardData", tables => tables.Rewards.Membership);
        Do<CarOf>("resetPremiumTuning", (player, car) => player.ResetMembersPaint(car.cid));
        AskAbout<Other>("checkPlayerStatus", other => other.id, player => player.IsMember ? Reply.Done : throw new Refusal("This player isn't a member."));
    }

    private sealed record CarOf(string cid);

    private sealed record Other(string id);
}

internal sealed class TaskHandler : Handler
{
    public TaskHandler() : base("sh/task")
    {
        Ask("getTasks", player => Reply.Of(player.DailyTasks()));
        Do<Progress>("setProgress", (player, progress) => Reply.Of(player.SetTask(progress.d, progress.v)));
        Do<int>("claimReward", (player, difficulty) => player.ClaimTask(difficulty), "d");
        Do<int>("reset", (player, difficulty) => Reply.Of(player.ReplaceTask(difficulty)), "d");
    }

    private sealed record Progress(int d, float v);
}

internal sealed class EventPassHandler : Handler
{
    public EventPassHandler() : base("sh/eventPass")
    {
        Ask("getEventPassTable", player => Reply.Of(new EventPassTable { EventPass = [.. player.Tables.Events.Select(season => season.At(player.Now))] }));
        Ask("getUserData", player => Reply.Of(player.EventState()));
        Do<Result>("addPoints", (player, result) => Reply.Of(player.EarnEventPoints(result.medal, result.place, result.time)));
        Do<int>("addPointsForActivity", (player, points) => Reply.Of(player.EarnEventPoints(points)), "points");
        Do("watchAdsReward", player => Reply.Of(player.WatchEventAdvert()));
        Do("buyPremium", player => Reply.Of(player.OpenEventPremium()));
        Do<int>("buyPoints", (player, points) => Reply.Of(player.BuyEventPoints(points)), "points");
        Do<int>("claimReward", (player, level) =>
        {
            var rewards = player.ClaimEventLevel(level);
            return Reply.Of(player.EventState(), rewards);
        }, "lvl");
        Do("grantRazaruSet", player => Reply.Of(player.Tables.Rewards.EventSet.Where(player.AddSkinPart).ToList()));
    }

    private sealed record Result(int medal, int place, int time);
}
