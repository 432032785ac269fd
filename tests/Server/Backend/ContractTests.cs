/*
 * Holds the server to the contract that it shares with the game. One test collects the paths of
 * the declared operations by reflection and looks each up in a full MethodTable; the other writes
 * sample arguments as JSON and reads them back.
 */
using System.Reflection;
using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Contract.Tasks;
using Orvo.Server.Backend;
using Orvo.Server.Backend.Scripts;
using Orvo.Server.Clans;
using Orvo.Server.Hub;

namespace Orvo.Tests.Server.Backend;

public class ContractTests
{
    [Fact]
    public void Every_script_that_the_game_can_call_is_answered()
    {
        var rules = new ClanRules(new BackendOptions(), Bench.Tables);
        // The null services do no harm, because the methods are only looked up and never run.
        var methods = new MethodTable(new BackendOptions(), [new ClanFunctions(rules, null!, null!), new ProfileFunctions(null!, null!),
            new BankFunctions(rules, null!, null!), new SeasonFunctions(rules, null!, null!, null!, null!), new VersusFunctions(rules, null!, null!, null!), new CompanyHandler(null!)]);
        // Path is read by name from whatever each public static field holds; a field whose value
        // has no such property gives null, which OfType drops.
        var paths = typeof(Operation).Assembly.GetTypes().SelectMany(type => type.GetFields(BindingFlags.Public | BindingFlags.Static))
            .Where(field => field.DeclaringType!.Namespace == typeof(Operation).Namespace)
            .Select(field => field.GetValue(null)).Select(operation => operation?.GetType().GetProperty("Path")?.GetValue(operation) as string)
            .OfType<string>().ToList();
        // Without this floor, a search that found nothing would let the next check pass on an
        // empty list.
        Assert.True(paths.Count > 130);
        Assert.DoesNotContain(paths, path => methods.Find(path) == null);
    }

    /// <summary>Enumerations travel by name, except where a number is agreed on.</summary>
    public static TheoryData<object, string> Arguments => new()
    {
        { new ChestPurchase(ChestRarity.Legendary, Currency.GL, "PIM"), """{"r":2,"c":"GL","id":"PIM"}""" },
        { new TaskProgress(TaskDifficulty.Hard, 1.5f), """{"d":2,"v":1.5}""" },
        { new PumpPurchase("7", PumpParameter.Fuel, Currency.SL), """{"cid":"7","pmp":"Fuel","c":"SL"}""" },
        { new BodyPart("7", null, "roof"), """{"cid":"7","tid":null,"sl":"roof"}""" },
        { new GameResult(place: 1, time: 90, medal: 2), """{"medal":2,"place":1,"time":90}""" },
    };

    [Theory, MemberData(nameof(Arguments))]
    public void An_argument_travels_in_its_agreed_form_and_is_read_again(object argument, string json)
    {
        Assert.Equal(json, ContractJson.Write(argument));
        var read = typeof(Argument).GetMethod(nameof(Argument.Read), [typeof(string)])!.MakeGenericMethod(argument.GetType()).Invoke(null, [json]);
        // Compares by value, so an argument type without value equality would fail here even if
        // its JSON were right.
        Assert.Equal(argument, read);
    }
}
