/*
 * Connects the scripts for career, VIP, popularity, race pass, club membership, daily tasks and
 * the event pass to the player. Each constructor registers its scripts with the Handler base
 * through Ask, Do, Table or AskAbout, and the lambda given there does the work for a request. The
 * lambdas pick values out of the request, call a method of Player and shape what it returns into a
 * Reply. The handlers have no fields of their own: state is reached through the player, and fixed
 * data through the Tables.
 */
using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Server.Backend.Players;

namespace Orvo.Server.Backend.Scripts;

internal sealed class CareerHandler : Handler
{
    public CareerHandler()
    {
        // Get and UpdateStatus both run RefreshCareer, so a change to that method shows in both
        // replies.
        Ask(CareerScripts.Get, player => Reply.Of(player.RefreshCareer()));
        Ask(CareerScripts.UpdateStatus, player => Reply.Of(player.RefreshCareer()));
        Table(CareerScripts.GetData, tables => tables.Career);
        Do(CareerScripts.AddExperience, (player, experience) => player.AddExperience(experience.val));
        Do(CareerScripts.GetReward, (player, level) => player.TakeCareerReward(level.lvl, level.free));
        Do(CareerScripts.SetPromotion, (player, friend) => player.UsePromotion(friend.id));
    }
}

internal sealed class VipHandler : Handler
{
    public VipHandler()
    {
        Ask(VipScripts.GetStatus, player =>
        {
            // The presents are taken before the status is read, so the reply shows the state after
            // them.
            player.TakeVipPresents();
            return Status(player);
        });
        Table(VipScripts.GetData, tables => tables.Vip.Levels);
        Do(VipScripts.Update, (player, update) =>
        {
            player.ExtendVip(update.ft);
            return Status(player);
        });
    }

    /// <summary>
    /// GetStatus and Update both answer through this, so that the game gets the VIP state and the
    /// price list in one shape from either.
    /// </summary>
    private static Reply Status(Player player) => Reply.Of(player.VipStatus, player.Tables.Vip.Price);
}

internal sealed class PopularityHandler : Handler
{
    public PopularityHandler()
    {
        Ask(PopularityScripts.Get, player => Reply.Of(player.PopularityLevels()));
        Do(PopularityScripts.Add, async (player, likes) => Reply.Of(await player.GiveLikes(likes.id, likes.val)));
    }
}

internal sealed class RacePassHandler : Handler
{
    public RacePassHandler()
    {
        Ask(BattlePassScripts.GetStatus, player => Reply.Of(player.RacePass()));
        // The seasons are chosen around player.Now, not around a time from the request.
        Ask(BattlePassScripts.GetSeasons, player => Reply.Of(player.Tables.RacePass.Around(player.Now)));
        Do(BattlePassScripts.TakeAward, (player, award) =>
        {
            // The award has to be taken before RacePass is written, or the reply would show the
            // pass without it. What TakePassAward returns goes along as the second part.
            var detail = player.TakePassAward(award.free, award.index);
            return new Reply(ContractJson.Write(player.RacePass()), detail);
        });
        Do(BattlePassScripts.EarnPoints, (player, points) => Reply.Of(player.EarnPassPoints(points.v)));
        Do(BattlePassScripts.SetProgress, (player, progress) => Reply.Of(player.SetPassTask(progress.val)));
        Do(BattlePassScripts.TakeTaskAward, player => Reply.Of(player.TakePassTask()));
        Do(BattlePassScripts.ResetTask, player => Reply.Of(player.ResetPassTask()));
    }
}

internal sealed class MembershipHandler : Handler
{
    public MembershipHandler()
    {
        Ask(ClubMembershipScripts.GetStatus, player => Reply.Of(player.MembershipStatus()));
        Ask(ClubMembershipScripts.UpdateStatus, player => Reply.Of(player.UpdateMembership()));
        Do(ClubMembershipScripts.GetWeeklyAwards, player => Reply.Of(player.TakeWeeklyAwards()));
        Table(ClubMembershipScripts.GetData, tables => tables.Rewards.Membership);
        Do(ClubMembershipScripts.ResetPremiumTuning, (player, car) => player.ResetMembersPaint(car.cid));
        // The first lambda picks whom the question is about, so player in the second is that other
        // player and not the one who asks. The outcome itself is the answer: Done for a member, a
        // Refusal otherwise.
        AskAbout(ClubMembershipScripts.CheckPlayerStatus, other => other.id, player =>
            player.IsMember ? Reply.Done : throw new Refusal("This player isn't a member."));
    }
}

internal sealed class TaskHandler : Handler
{
    public TaskHandler()
    {
        Ask(TaskScripts.Get, player => Reply.Of(player.DailyTasks()));
        // SetProgress, ClaimReward and Reset all name the task by d as an int, so SetTask,
        // ClaimTask and ReplaceTask must agree on what that number selects.
        Do(TaskScripts.SetProgress, (player, progress) => Reply.Of(player.SetTask((int)progress.d, progress.v)));
        Do(TaskScripts.ClaimReward, (player, task) => player.ClaimTask((int)task.d));
        Do(TaskScripts.Reset, (player, task) => Reply.Of(player.ReplaceTask((int)task.d)));
    }
}

internal sealed class EventPassHandler : Handler
{
    public EventPassHandler()
    {
        // This is an Ask and not a Table because At works out each season for player.Now: the
        // answer depends on the moment of the request.
        Ask(EventPassScripts.GetTable, player => Reply.Of(new EventPassTable
        {
            EventPass = [.. player.Tables.Events.Select(season => season.At(player.Now))],
        }));
        Ask(EventPassScripts.GetUserData, player => Reply.Of(player.EventState()));
        Do(EventPassScripts.AddPoints, (player, result) => Reply.Of(player.EarnEventPoints(result.medal, result.place, result.time)));
        Do(EventPassScripts.AddPointsForActivity, (player, points) => Reply.Of(player.EarnFoundPoints(points.points)));
        Do(EventPassScripts.WatchAdvert, player => Reply.Of(player.WatchEventAdvert()));
        Do(EventPassScripts.BuyPremium, player => Reply.Of(player.OpenEventPremium()));
        Do(EventPassScripts.BuyPoints, (player, points) => Reply.Of(player.BuyEventPoints(points.points)));
        Do(EventPassScripts.ClaimReward, (player, level) =>
        {
            // Claimed first, so that the EventState in the reply already includes this level.
            var rewards = player.ClaimEventLevel(level.lvl);
            return Reply.Of(player.EventState(), rewards);
        });
        // Where does the giving here, not just the filtering: AddSkinPart adds each part of the
        // set and is false for one that the player owns. So the reply lists just the new parts,
        // and it is empty once the set is complete. ToList runs this once and at once; a lazy
        // query would add parts only when somebody reads it.
        Do(EventPassScripts.GrantSet, player => Reply.Of(player.Tables.Rewards.EventSet.Where(player.AddSkinPart).ToList()));
    }
}
