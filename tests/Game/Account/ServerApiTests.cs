using System.Reflection;
using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online;
using Orvo.Online.Backend;
using Task = System.Threading.Tasks.Task;

namespace Orvo.Tests.Game.Account;

/// <summary>All operations, against the server that the game starts inside itself.</summary>
public sealed class ServerApiTests : IDisposable
{
    private const string Model = "HALVREN_PIM";

    /// <summary>What these new players can't have yet.</summary>
    private static readonly string[] Refusals =
    [
        "User.ReportPlayer: Reports are taken from career level 3 on.",
        "User.CheckUserEmpty: This player has begun already.",
        "Cars.BuyCar: Not enough silver: it costs 48000, you have 27000.",
        "Cars.SellCar: This is your last car.",
        "Cars.CheckAvailablePacks: No car is waiting.",
        "Cars.RepairDetail: This card needs no repair.",
        "Cars.RepairDetailFromMechanic: You have no clan mechanic.",
        "Cars.SpeedUpDetailRepair: This card isn't under repair.",
        "Cars.CheckDetailRepair: This card isn't under repair.",
        "TotalDonateApi.TakeReward: There is no such level.",
        "BattlePass.TakeAward: This award isn't reached yet.",
        "ClubMembership.GetWeeklyAwards: The next weekly award isn't due yet.",
        "ClubMembership.CheckPlayerStatus: This player isn't a member.",
        "EventPass.BuyPremium: PREM_TOKEN_NOT_FOUND",
        "EventPass.ClaimReward: NOT_ENOUGH_POINTS",
        "Tasks.ClaimReward: This task isn't done yet.",
        "Tasks.ResetTask: This task can't be replaced.",
        "Gift.ReceiveGift: There is no such gift.",
    ];

    public void Dispose() => OnlineServices.Backend = null!;

    [Fact]
    public async Task Every_operation_reaches_its_script_and_brings_what_it_promises()
    {
        using var friend = new BackendClient(GameServer.Address);
        var friendId = (await friend.SignIn(new SignInRequest(Secret()))).PlayerId;
        var operations = Operations().ToArray();
        var players = await Task.WhenAll(operations.Select((_, number) => NewPlayer(friendId, number)));

        var refused = new List<string>();
        foreach (var ((name, api, operation), (client, known)) in operations.Zip(players))
        {
            OnlineServices.Backend = client;
            var arguments = operation.GetParameters().Select(wanted => known.GetValueOrDefault($"{name}.{wanted.Name}") ?? known[wanted.Name!]);
            dynamic asked = operation.Invoke(api, [.. arguments])!;
            Reply reply = await asked;
            if (!reply.Success) refused.Add($"{name}: {reply.Message}");
            client.Dispose();
        }
        Assert.Equal(Refusals, refused);
    }

    private static IEnumerable<(string Name, object Api, MethodInfo Operation)> Operations() =>
        from api in typeof(ServerApi).GetFields().Select(static field => (field.Name, It: field.GetValue(null)!)).Append(("Tuning", ServerApi.Cars.Tuning))
        from operation in api.It.GetType().GetMethods()
        where operation.ReturnType.IsAssignableTo(typeof(Task))
        select ($"{api.Name}.{operation.Name}", api.It, operation);

    /// <summary>Somebody with a car, a card, gold and a gift to send, and what he can name in his requests.</summary>
    private static async Task<(BackendClient Client, Dictionary<string, object?> Known)> NewPlayer(string friendId, int number)
    {
        var client = new BackendClient(GameServer.Address);
        await client.SignIn(new SignInRequest(Secret()));
        await client.BuyForTest(new TestPurchase("donategold_1"));
        await client.BuyForTest(new TestPurchase("donategold_0", AsGift: true));
        await client.Run(UserScripts.CheckEmpty);
        await client.Run(TaskScripts.Get);
        var car = (await client.Run(CarScripts.Buy, new Purchase(Model, Currency.SL))).Response!.d!;
        var chest = (await client.Run(ShopScripts.BuyChest, new ChestPurchase(ChestRarity.Rare, Currency.GL, Model))).Response!.d;
        var card = ContractJson.Read<ItemInstance[]>(chest)![0].ItemInstanceId;
        return (client, new()
        {
            ["carId"] = car,
            ["model"] = Model,
            ["models"] = new[] { Model },
            ["detailId"] = card,
            ["detailIds"] = new[] { card },
            ["forGold"] = true,
            ["level"] = 0.5f,
            ["distance"] = 3f,
            ["currency"] = Currency.SL,
            ["request"] = "1",

            ["part"] = null,
            ["Tuning.Buy.part"] = "Any_tires_0_1",
            ["price"] = 5200,
            ["plate"] = "ORVO77",
            ["paint"] = PaintType.Gloss,
            ["tint"] = 1,
            ["color"] = "FF0000",
            ["neon"] = new Neon(),
            ["cloud"] = new Cloud(),
            ["disks"] = new Disks(),
            ["tires"] = null,
            ["type"] = WheelType.AWD,

            ["version"] = "1.0",
            ["User.ReportPlayer.id"] = friendId,
            ["reason"] = ReportReason.Spam,
            ["nickName"] = $"Ann{number}",
            ["amount"] = 10,
            ["amounts"] = new CurrencyAmount[] { new(Currency.SL, 5), new(Currency.CP, 1) },
            ["User.UpdateStats.id"] = "totalraces",
            ["User.GetUserStats.id"] = friendId,
            ["User.SetSubscriptions.id"] = "Discord",
            ["free"] = true,
            ["tests"] = new List<TestGroup> { new("garage", 1) },
            ["areWanted"] = false,

            ["extension"] = GarageExtension.Lift,
            ["product"] = "donategold_0",
            ["isGift"] = true,
            ["rarity"] = ChestRarity.Legendary,
            ["Shop.BuyChest.currency"] = Currency.GL,
            ["TotalDonateApi.TakeReward.id"] = 99,
            ["Roulette.Spin.id"] = "night_drive",
            ["slotId"] = 0,
            ["sessionClickCount"] = 5,

            ["placement"] = "repair",
            ["value"] = 1,
            ["Tasks.UpdateProgress.value"] = 1f,
            ["Career.GetReward.level"] = 0,
            ["isFree"] = true,
            ["playerId"] = friendId,
            ["forTask"] = false,
            ["index"] = 1,
            ["place"] = 0,
            ["totalSeconds"] = 60,
            ["medal"] = Medal.Gold,
            ["points"] = 200,
            ["EventPass.ClaimReward.level"] = 1,
            ["difficulty"] = Contract.Tasks.TaskDifficulty.Easy,

            ["nickname"] = "Bob",
            ["giftId"] = "donategold_0",
            ["isInstanceId"] = false,
            ["instanceId"] = "unknown",
            ["ids"] = new[] { "SpeedCameras" },
            ["skin"] = SkinType.Male,
            ["Character.BuyCustomizationItem.id"] = "Cap_1",
            ["Character.BuyCustomizationItems.ids"] = new[] { "Cap_1", "Cap_3" },
            ["Character.BuyAnimation.id"] = "Dance_1",
            ["Character.IncreaseSamplesCount.id"] = 1,
        });
    }

    private static string Secret() => $"{Guid.NewGuid():N}{Guid.NewGuid():N}";
}

/// <summary>What callers can rely on, whatever the server does.</summary>
public sealed class ServerReplyTests : SignInWorld
{
    [Fact]
    public void A_call_that_fails_is_answered_once_with_the_reason_and_without_data()
    {
        Expect("There is no Orvo.Contract.Career in the answer.");
        Expect("an open JSON object");
        foreach (var (answer, reason) in new (object, string)[]
        {
            (Line.Failure(BackendErrorCode.ServiceUnavailable), "ServiceUnavailable"),
            (new ScriptResult { Error = new ScriptError("ScriptFailed", "It broke.") }, "It broke."),
            (new ScriptResult { Response = new ServerResponse { e = "Too dear." } }, "Too dear."),
            (new ScriptResult { Response = new ServerResponse { s = true, d = "{" } }, "The server's answer can't be read."),
            (new ScriptResult { Response = new ServerResponse { s = true } }, "The server's answer can't be read."),
        })
        {
            backend.Answer = _ => answer;
            var reply = Answered(ServerApi.Career.GetCareerStatus());
            Assert.Equal((false, reason, null), (reply.Success, reply.Message, reply.Data));
            Assert.Equal(reason, Assert.Throws<BackendException>(() => reply.Needed).Message);
        }
    }

    [Fact]
    public void Reasons_come_in_the_language_that_the_player_reads()
    {
        Assert.Equal("en", OnlineServices.Backend.Language);
        LocalizationService.Instance.Localization = "Russian";
        Assert.Equal("ru", OnlineServices.Backend.Language);
    }
}
