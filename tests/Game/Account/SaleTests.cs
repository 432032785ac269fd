using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Data;

namespace Orvo.Tests.Game.Account;

/// <summary>A player sells many cards at once.</summary>
public sealed class SaleTests : SignInWorld
{
    private static readonly ServerResponse Taken = new() { s = true };

    [Fact]
    public void Sixty_cards_go_in_groups_and_their_silver_comes_with_the_servers_yes()
    {
        backend.Answer = static name => name.StartsWith("car/sell") ? new ScriptResult { Response = Taken } : null;
        var sale = SellSixty();
        Assert.Equal([25, 25, 10], backend.Asked.Select(static name => name.Count(static sign => sign == ',') + 1));
        Assert.Equal((true, 60, 60 * 400), (sale.Success, sale.Sold.Count, Purse.Now.Silver));
    }

    [Fact]
    public void A_refused_group_ends_the_sale_and_changes_no_silver()
    {
        var groups = 0;
        backend.Answer = name => name.StartsWith("car/sell") ? new ScriptResult { Response = ++groups == 2 ? new ServerResponse { e = "no" } : Taken } : null;
        var sale = SellSixty();
        Assert.Equal((false, 25, 25 * 400, 2), (sale.Success, sale.Sold.Count, Purse.Now.Silver, groups));
    }

    private (bool Success, List<ItemSettings> Sold) SellSixty()
    {
        var sale = Client.SellDetails(Enumerable.Range(0, 60).Select(static number => Broken($"{number}")));
        PlayUntil(() => sale.IsCompleted);
        return sale.Result;
    }

    /// <summary>A worn-out card that brings 400 silver.</summary>
    private static ItemSettings Broken(string id) =>
        new("card", id, "", "", CarDetailClass.Piston, DetailPerk.None, 0, 1, 1, 1, 1, condition: 0, false, default, 1);
}
