using System.Text.Json;
using System.Text.RegularExpressions;
using Orvo.Contract;
using Orvo.Server.Backend;

namespace Orvo.Tests.Server.Backend;

public class EconomyTests
{
    [Fact]
    public void Every_id_leads_somewhere_everything_has_a_price_and_every_reward_is_in_reach() =>
        Assert.Empty(EconomyCheck.Find(Bench.Tables));

    [Theory]
    [InlineData("cars.json", "\"id\": \"TOKARI_SARN\"", "\"id\": \"TOKARI_SERN\"", "TOKARI_SARN has no price")]
    [InlineData("racepass.json", "Any_vnl_2_7", "Any_vnl_2_77", "there is no Item Any_vnl_2_77")]
    [InlineData("racepass.json", "\"dailyPoints\": 150", "\"dailyPoints\": 15", "out of reach")]
    [InlineData("career.json", "wear-Male_Outwear_4", "wear-Male_Outwear_44", "there is no wear-Male_Outwear_44")]
    [InlineData("roulettes.json", "tokari_sarn_1", "tokari_sarn_9", "no pack tokari_sarn_9")]
    [InlineData("tasks.json", "\"task_72\": \"Kilometre\",", "", "task_72 has no goal or counts nothing")]
    public void A_slip_in_the_tables_is_found(string file, string text, string slip, string problem)
    {
        var copy = Directory.CreateTempSubdirectory("orvo-economy").FullName;
        try
        {
            foreach (var path in Directory.EnumerateFiles(new BackendOptions().Content, "*.json", SearchOption.AllDirectories))
            {
                if (Path.GetFileName(Path.GetDirectoryName(path)) is not ("economy" or "cars" or "OrvoDatabase")) continue;
                var target = Path.Combine(copy, Path.GetRelativePath(new BackendOptions().Content, path));
                Directory.CreateDirectory(Path.GetDirectoryName(target)!);
                var content = File.ReadAllText(path);
                var hasSlip = Path.GetRelativePath(copy, target) == Path.Combine("economy", file);
                File.WriteAllText(target, hasSlip ? content.Replace(text, slip) : content);
            }
            Assert.Contains(EconomyCheck.Find(EconomyTables.Load(copy)), found => found.Contains(problem, StringComparison.Ordinal));
        }
        finally
        {
            Directory.Delete(copy, recursive: true);
        }
    }

    /// <summary>When the server words a reason anew and its translations are not changed with it, other players read it in English.</summary>
    [Fact]
    public void Every_refusal_that_is_translated_is_one_that_the_server_gives()
    {
        var content = new BackendOptions().Content;
        var server = string.Concat(Directory.EnumerateFiles(Path.Combine(content, "..", "src", "Server"), "*.cs", SearchOption.AllDirectories).Select(File.ReadAllText));
        var phrases = EconomyTables.Read<Dictionary<string, Dictionary<string, string>>>(content, "economy/refusals.json").Values.SelectMany(static language => language.Keys);
        Assert.All(phrases, phrase => Assert.Matches('"' + Regex.Replace(Regex.Escape(phrase), @"\\\{\d}", @"\{[^""]+}") + '"', server));
    }

    [Fact]
    public void Drawn_cards_have_perks_and_sets_that_the_cars_know()
    {
        using var settings = JsonDocument.Parse(
            File.ReadAllText(Path.Combine(new BackendOptions().Content, "settings", "OrvoSettings", "cars.json")),
            new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip });
        var known = settings.RootElement.GetProperty("perks").EnumerateArray()
            .Select(perk => Enum.Parse<DetailPerk>(perk.GetProperty("perkType").GetString()!));
        var given = Bench.Tables.Packs.SelectMany(pack => pack.cardsData!).Select(card => (DetailPerk)card.perk)
            .Concat(Bench.Tables.Chests.Perks.SelectMany(perks => perks));
        Assert.Empty(given.Except(known).Except([DetailPerk.None]));
        Assert.Equal(Bench.Tables.Chests.Collections, settings.RootElement.GetProperty("collections").GetArrayLength());
    }

    [Fact]
    public void Records_keep_their_defaults_and_read_names_as_well_as_numbers()
    {
        var tuning = ContractJson.Read<CarInstanceTuning>("""{"p":{"t":2,"c":"FF0000"}}""")!;
        Assert.Equal((0.5f, WheelType.BIASED, 2), (tuning.frontWheelsDist, tuning.WheelType, tuning.paint!.type));
        Assert.Equal(Currency.GL, ContractJson.Read<CurrencyAmount>("""{"currency":1,"amount":5}""")!.currency);
        Assert.Contains("\"GL\"", ContractJson.Write(new CurrencyAmount(Currency.GL, 5)));

        var passes = ContractJson.Read<EventPassTable>("""{"EventPass":[{"Event":"BeachParty"},{"Event":8},{"Event":"beachparty"},{"Event":42},{"Event":null},null]}""")!;
        Assert.Equal([SpecialEvent.BeachParty, SpecialEvent.BeachParty], passes.EventPass.Select(pass => pass.Event));
        Assert.DoesNotContain("gTime", ContractJson.Write(new Contract.Tasks.Task()));
    }
}
