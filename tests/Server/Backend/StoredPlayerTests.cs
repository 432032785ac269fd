/*
 * Checks that a player stored as JSON survives being read into the server's player object and
 * written out again, with no value lost, changed or added. The constant Stored goes through
 * PlayerStore.Unpack and ContractJson.Write, and Values flattens both the constant and the result
 * into sets of lines, each a path with its value. The test passes only if the two sets are equal,
 * so a failure names the paths that differ. No field is compared by hand: it is covered as soon as
 * Stored holds a value for it.
 */
using System.Text;
using System.Text.Json.Nodes;
using Orvo.Contract;
using Orvo.Server.Backend.Players;

namespace Orvo.Tests.Server.Backend;

/// <summary>
/// If a name in the player's classes no longer matches the one in Stored, its value vanishes on
/// reading and the test reports that path. Only leaves are compared, so a list or object in Stored
/// needs at least one element to be covered.
/// </summary>
public sealed class StoredPlayerTests
{
    /// <summary>
    /// A player as databases hold him, with a value in every field. Whoever changes a name in here takes the stored players along by a step in Upgrades;
    /// a new field gets a value here, too.
    /// </summary>
    private const string Stored =
        """
        {
            "Created": "2026-01-05T18:20:00Z", "Name": "Cömet", "Country": "DE",
            "Money": { "SL": 81000, "GL": 70, "CP": 5, "RK": 4, "LK": 3, "SP": 2, "RV": 6, "EP": 90, "CC": 12 },
            "Items": {
                "i1": {
                    "Id": "turbo", "Class": "detail", "Uses": 2, "Car": "c1", "Unpainted": true,
                    "Card": {
                        "Stats": 10, "A": 1, "C": 2, "O": 3, "M": 4, "Rarity": "Legendary", "Perk": "NitroPowerBoost", "Model": "TOKARI_SARN", "Collection": "7",
                        "Condition": 55, "Repair": "2026-02-01T10:00:00Z"
                    }
                }
            },
            "Cars": {
                "c1": {
                    "Model": "TOKARI_SARN", "Pack": "TOKARI_SARN_0", "Oil": 0.5, "Tires": 0.25, "Odometer": 812.5,
                    "Tuning": {
                        "plt": "A123BC", "p": { "t": 2, "c": "FF8800" }, "bFront": "t1", "bBack": "t2", "bSide": "t3", "fWing": "t4", "roof": "t5", "rWing": "t6",
                        "bKit": "t7", "acsry": "t8", "splr": "t9", "nn": { "t": 1, "c": "00FF00" }, "cl": { "t": 2, "c": "FF00FF" }, "hLights": "t10",
                        "rLights": "t11", "mirrors": "t12", "gls": { "a": 3, "c": "101010" }, "tex": { "id": "t13", "c": "111111" },
                        "vnl1": { "id": "t14", "c": "222222" }, "vnl2": { "id": "t15", "c": "333333" },
                        "discs": {
                            "f": { "id": "t16", "p": { "t": 1, "c": "444444" } }, "r": { "id": "t17", "p": { "t": 3, "c": "555555" } },
                            "frontTexture": { "id": "t18", "c": "666666" }, "rearTexture": { "id": "t19", "c": "777777" }
                        },
                        "tires": {
                            "f": { "id": "t20", "h": 0.25, "w": 0.75, "s": 2, "c": true, "lbl": { "id": "t21", "c": "888888" } },
                            "r": { "id": "t22", "h": 0.125, "w": 0.875, "s": 3, "c": true, "lbl": { "id": "t23", "c": "999999" } }
                        },
                        "bHood": { "id": "t24", "p": { "t": 4, "c": "AAAAAA" } }, "rdo": 0.25, "rsc": 0.125, "rsd": 0.75, "fdo": 0.375, "fsc": 0.625, "fsd": 0.875,
                        "castor": 0.5, "wType": "RWD", "vinylOneIsPaint": false, "vinylTwoIsPaint": false
                    },
                    "LeftPaint": { "Began": "2026-01-09T00:00:00Z", "Paints": [{ "t": 5, "c": "BBBBBB" }], "Smoke": { "t": 1, "c": "CCCCCC" } },
                    "Damages": [2], "Parameters": [0.25, 0.5], "Gears": [0.75],
                    "Pumps": {
                        "SpikeCD": 1, "BlockMax": 2, "TiresTime": 3, "Fuel": 4, "CrownTime": 5, "BoosterTime": 6, "TiresDamage": 7, "NitroConsumption": 8
                    }
                }
            },
            "Capacity": 6,
            "Extensions": [
                "Lift", "BalancingStand", "AlignmentStand", "AutomaticGearbox", "Weilder", "ColorChanger", "PaintCan", "SkeinOfNeon", "Babuino", "HairPaint",
                "WearPaint", "ShoesPaint"
            ],
            "Statistics": { "BUY_CAR": 3 }, "Data": { "learning": "9" }, "StartMoneyGiven": true,
            "Earned": { "Drift": { "Left": 0.5, "At": "2026-02-01T11:00:00Z", "Alone": 1.5 } }, "Friends": ["f1"],
            "Career": { "texp": 5200, "ar": [1, 2], "par": [3], "pr": true, "prem": true },
            "Vip": { "Experience": 40, "Ends": "2026-03-01T00:00:00Z", "Changed": "2026-02-01T00:00:00Z", "Gifts": 1 },
            "Membership": {
                "Ends": "2026-03-02T00:00:00Z", "Began": "2026-02-02T00:00:00Z", "Awarded": "2026-02-09T00:00:00Z", "CarGranted": true, "Weeks": 1, "Owed": 2
            },
            "RacePass": {
                "id": "s1", "prem": true, "far": [1], "par": [2], "fp": { "3": { "currency": "SL", "amount": 100 } }, "pp": { "4": { "currency": "GL", "amount": 5 } },
                "earnedEP": 30, "dateEP": "2026-02-01"
            },
            "LeftRacePass": {
                "Pass": {
                    "id": "s2", "prem": true, "far": [5], "par": [6], "fp": { "7": { "currency": "CP", "amount": 8 } }, "pp": { "9": { "currency": "CC", "amount": 1 } },
                    "earnedEP": 31, "dateEP": "2026-01-31"
                },
                "Points": 77
            },
            "RacePassTask": { "Id": 12, "Progress": 0.5, "Given": "2026-02-01T12:00:00Z", "Claimed": true },
            "Event": {
                "Event": 7, "points": 300, "prem": true, "r": [1], "paid": { "2": { "currency": "SL", "amount": 50 } }, "pDate": "2026-02-01T00:00:00Z", "dPoints": 20,
                "ads": 1
            },
            "EventStart": "2026-01-20T00:00:00Z",
            "LeftEvent": {
                "Pass": {
                    "Event": 3, "points": 200, "prem": true, "r": [4], "paid": { "5": { "currency": "GL", "amount": 2 } }, "pDate": "2026-01-02T00:00:00Z", "dPoints": 10,
                    "ads": 2
                },
                "Start": "2025-12-20T00:00:00Z"
            },
            "Tasks": [
                {
                    "id": "drift", "target": 1000, "val": 250, "gTime": "2026-02-01T06:00:00Z", "claim": true, "r": true, "chance": 10, "group": 2,
                    "rewards": [{ "currency": "SL", "amount": 900 }]
                }
            ],
            "LearningTasks": 4, "Popularity": { "Level": 2, "Progress": 11, "Bank": 3, "Refilled": "2026-02-01T07:00:00Z" },
            "Clicker": { "lvl": 2, "clicks": 40, "rClick": 5, "rTime": "2026-02-01T08:00:00Z", "lastClickTime": "2026-02-01T09:00:00Z" },
            "DailyRewardDay": 3, "DailyRewardTaken": "2026-02-01T05:00:00Z", "DailyRewardPaid": { "2": { "currency": "SL", "amount": 500 } },
            "FreeSpin": "2026-02-01T04:00:00Z", "AdvertSpin": "2026-02-01T03:00:00Z", "Advert": { "Placement": "chest", "Begun": "2026-02-01T02:00:00Z" },
            "FirstDamageFixed": true, "AdvertChest": "2026-02-01T01:00:00Z", "AdvertService": "2026-02-01T00:30:00Z", "AdvertServices": [1, 1],
            "Avatar": { "maleItems": ["cap"], "femaleItems": ["skirt"], "animations": ["wave"], "samples": [4] }, "Challenges": { "drift/first": 7 },
            "Collections": ["3"], "ProfileBackground": 5, "Subscriptions": ["video"], "Roulettes": { "rouletteInfos": [{ "rouletteId": "r1", "claimedIds": [6] }] },
            "Gifts": [
                {
                    "friendNickname": "Ann", "senderId": "f1", "recipientId": "p1", "giftId": "g1", "isReceive": true, "instanceId": "i2",
                    "receivingDate": "2026-02-01T13:00:00Z"
                }
            ],
            "Packs": ["HALVREN_PIM_1"], "Paid": 4.99, "PaidLevels": [1], "ReportsToday": ["f2"], "ReportsDay": "2026-02-01T00:00:00Z",
            "ReportedBy": { "chat": ["f3"] }, "Bans": { "chat": 1 }, "Outbox": [{ "Id": "m1", "To": "f1", "Operation": "gift", "Argument": "g2" }]
        }
        """;

    /// <summary>
    /// A lost value leaves one line in the result, a changed one leaves two. Were Money.SL to come
    /// back as 80000, both "player.Money.SL: 81000" and "player.Money.SL: 80000" would remain; were
    /// it dropped, only the first. A value that the writer adds on its own, with no counterpart in
    /// Stored, leaves one line too.
    /// </summary>
    [Fact]
    public void A_stored_player_is_read_back_whole()
    {
        // This set is changed in place by the next step: it starts as the expected values and ends
        // as the differences.
        var different = Values(Stored);
        // SymmetricExceptWith keeps what is in just one of the two sets, so losses and additions
        // both count; ExceptWith would show only the losses. Unpack takes bytes, so the text is
        // encoded as UTF-8 first, and the ö in the name, two bytes long there, would expose a
        // wrong decoding.
        different.SymmetricExceptWith(Values(ContractJson.Write(PlayerStore.Unpack(Encoding.UTF8.GetBytes(Stored)))));
        Assert.Empty(different);
    }

    /// <summary>Every value, behind the names that lead to it.</summary>
    private static HashSet<string> Values(string json)
    {
        // Ordinal comparison keeps case apart, so a name written back as "id" instead of "Id"
        // counts as a difference.
        var values = new HashSet<string>(StringComparer.Ordinal);
        // The root has no name of its own and is called "player" in the paths. Text that isn't
        // valid JSON makes Parse throw, which fails the test before anything is compared.
        Add("player", JsonNode.Parse(json));
        return values;

        // Walks down to the leaves and adds them to the captured set. The path grows by one name
        // or index per level, so the 2 in Damages becomes "player.Cars.c1.Damages.0: 2" and can't
        // be taken for an equal number elsewhere.
        void Add(string place, JsonNode? node)
        {
            // Properties are keyed by name, so the order in which they are written doesn't matter;
            // list items are keyed by position, so a reordered list fails. An empty object or list
            // adds no line. A JSON null arrives as a null node and gives a line with nothing after
            // the colon, unlike an empty string, which keeps its quotes. Numbers are compared as
            // text.
            if (node is JsonObject all) foreach (var (name, part) in all) Add($"{place}.{name}", part);
            else if (node is JsonArray list) foreach (var (i, part) in list.Index()) Add($"{place}.{i}", part);
            else values.Add($"{place}: {node?.ToJsonString()}");
        }
    }
}
