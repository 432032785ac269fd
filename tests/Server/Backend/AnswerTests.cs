/*
 * Sends an Answer through Orleans' serializer and back, and checks that its data and its costs
 * survive.
 */
using Microsoft.Extensions.DependencyInjection;
using Orleans.Serialization;
using Orvo.Contract;
using Orvo.Server.Backend.Players;

namespace Orvo.Tests.Server.Backend;

public class AnswerTests
{
    /// <summary>A request may reach one server while another one looks after its player.</summary>
    [Fact]
    public void What_a_request_has_cost_travels_between_servers()
    {
        using var services = new ServiceCollection().AddSerializer().BuildServiceProvider();
        var serializer = services.GetRequiredService<Serializer>();
        // The two currencies have different amounts, so a lost entry or a mixed-up key would show
        // in the comparison.
        var told = serializer.Deserialize<Answer>(serializer.SerializeToArray(new Answer("car", Paid: new() { [Currency.SL] = 48_000, [Currency.GL] = 5 })));
        Assert.Equal(("car", 48_000, 5), (told!.Data, told.Paid![Currency.SL], told.Paid[Currency.GL]));
    }
}
