using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Contract.Social;
using Orvo.Server.Backend;
using Orvo.Server.Backend.Players;
using Orvo.Server.Backend.Scripts;

namespace Orvo.Server.Clans;

/// <summary>The clan's bank, and what it has bought for its members' garages.</summary>
internal sealed class BankFunctions : ClanHandler
{
    public BankFunctions(ClanRules rules, ClanViews views, ClanNews news) : base(rules, views, news)
    {
        Do(SocialFunctions.TransferClanBalance, player =>
        {
            var points = player.Balance(Currency.CC);
            player.Pay(Currency.CC, points);
            AddDeed(player, deed => deed.PayIn(points));
            return Task.CompletedTask;
        }, OwnClan);
        Act(SocialFunctions.BuyLevel, static (deed, wish) => deed.BuyLevel(wish.Level), OwnClan);
        Act(SocialFunctions.BuyLevelAccess, static (deed, wish) => deed.BuyAccess(wish), OwnClan);
        Act(SocialFunctions.ExtendMechanicAccess, static (deed, wish) => deed.ExtendMechanic(wish.Ends), OwnClan);

        // Takes the place of the script in CarHandler, which knows no clans.
        Do(CarScripts.CheckPacks, async player =>
        {
            if (player.WaitingPack == null && await views.ClanOf(player.Id) is { } clan)
            {
                var cars = (await views.Clan(clan, ClanConstraints.Default)).ClanEntity.Accesses.Values.Where(access => access.Type == AccessType.Car);
                // A player who has sold such a car does not get it again.
                if (cars.Select(access => access.Value!).Except(player.TakenPacks).FirstOrDefault() is { } pack) player.GivePack(pack, withPlace: true);
            }
            return player.TakePack();
        });
        Do(CarScripts.RepairDetailsByMechanic, async (player, request) =>
        {
            var clan = await views.ClanOf(player.Id);
            if (clan == null || (await views.Clan(clan, ClanConstraints.Default)).ClanEntity.Mechanic is not { } mechanic || !mechanic.IsActive(player.Now))
                throw new Refusal("You have no clan mechanic.");
            var worn = player.Installed(request.cid).Where(entry => request.ids.Contains(entry.Key)
                && entry.Value.Card is { Repair: null } card && card.Condition <= rules.Data.MechanicConfig.RepairCondition).ToArray();
            if (worn.Length == 0) throw new Refusal("These cards need no repair.");
            foreach (var (_, item) in worn)
            {
                // The clan's mechanic is quicker than others: the repair is stored as if it had begun earlier.
                var seconds = player.RepairSeconds(item.Card!);
                item.Card!.Repair = player.Now.AddSeconds(seconds * (mechanic.TimeFactor - 1));
            }
            return Reply.Of(worn.Select(entry => player.Show(entry.Key)));
        });
    }
}
