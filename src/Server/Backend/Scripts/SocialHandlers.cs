using Orvo.Contract;
using Orvo.Server.Backend.Players;

namespace Orvo.Server.Backend.Scripts;

internal sealed class GiftHandler : Handler
{
    private const int MostGiftsPerDay = 30;

    public GiftHandler() : base("sh/gifts")
    {
        Ask("getData", player => Reply.Of(player.State.Gifts));
        Ask("checkReceivingGift", player => player.State.Gifts.Exists(gift => !gift.isReceive && gift.recipientId == player.Id)
            ? Reply.Of(player.State.Gifts)
            : throw new Refusal("There are no new gifts."));
        AskAbout<Friend>("getFriendData", friend => friend.friendId, player => Reply.Of(new FriendGiftData
        {
            common = [player.RacePass().premium, player.State.Career.premium, player.IsMember, player.EventState().HasPremium],
            cars = [.. player.State.Cars.Values.Select(car => car.Pack ?? car.Model)],
        }));
        Do<Parcel>("sendGift", Send);
        Do<Receipt>("receiveGift", (player, receipt) =>
        {
            var gift = player.State.Gifts.Find(entry => entry.instanceId == receipt.instanceId && entry.recipientId == player.Id)
                ?? throw new Refusal("There is no such gift.");
            if (gift.isReceive) throw new Refusal("This gift is unpacked.");
            gift.isReceive = true;
            player.Unpack(player.Tables.Product(gift.giftId) ?? throw new Refusal("There is no such gift."));
            return Reply.Of(gift);
        });
    }

    /// <summary>A gift was bought before it is sent: it lies in the list without a recipient.</summary>
    private static Reply Send(Player player, Parcel parcel)
    {
        var gift = player.State.Gifts.Find(entry => entry.senderId == player.Id && entry.recipientId.Length == 0
            && (parcel.isItemId ? entry.instanceId : entry.giftId) == parcel.giftId) ?? throw new Refusal("Buy the gift first.");
        if (parcel.friendId == player.Id) throw new Refusal("Gifts are for others.");
        if (player.State.Gifts.Count(entry => entry.senderId == player.Id && entry.recipientId.Length > 0 && player.IsToday(entry.receivingDate)) >= MostGiftsPerDay)
            throw new Refusal("That was today's last gift.");

        (gift.recipientId, gift.friendNickname) = (parcel.friendId, player.NameOf(parcel.friendId));
        gift.receivingDate = player.Now;
        player.Tell(parcel.friendId, NewsHandler.Gift, new GiftData
        {
            friendNickname = player.State.Name,
            senderId = player.Id,
            recipientId = parcel.friendId,
            giftId = gift.giftId,
            instanceId = gift.instanceId,
            receivingDate = player.Now,
        });
        return Reply.Of(player.State.Gifts);
    }

    private sealed record Friend(string friendId);

    private sealed record Parcel(string friendId, string? nickname, string giftId, bool isItemId);

    private sealed record Receipt(string giftId, string instanceId);
}

internal sealed class CollectionHandler : Handler
{
    private const int MostCollections = 200;

    public CollectionHandler() : base("sh/collection")
    {
        Ask("getCompletedCollections", player => Reply.Of(player.State.Collections));
        Do<string[]>("completeCollections", (player, ids) =>
        {
            if (ids.Any(id => id.Length is 0 or > 50)) throw new Refusal("There is no such collection.");
            var all = player.State.Collections.Union(ids).ToList();
            if (all.Count > MostCollections) throw new Refusal("There are no more collections.");
            return Reply.Of(player.State.Collections = all);
        }, "ids");
    }
}

internal sealed class CharacterHandler : Handler
{
    /// <summary>What a look leaves bare is in its list too, and nobody buys that.</summary>
    private const string Bare = nameof(SkinPartGroup.Default) + "_";

    public CharacterHandler() : base("sh/character")
    {
        Ask("getPlayerData", player => Reply.Of(player.State.Avatar));
        Do<Part>("buyItem", (player, part) =>
        {
            Buy(player, part.skin, part.id);
            return new Reply(part.id);
        });
        Do<Parts>("buyItems", (player, parts) =>
        {
            foreach (var id in parts.ids.Distinct()) Buy(player, parts.skin, id);
            return Reply.Of(parts.ids);
        });
        Do<string>("buyAnimation", (player, id) =>
        {
            player.Pay(Price(player.Tables.AvatarOffers.animations, id));
            if (!player.AddAnimation(id)) throw new Refusal("already owned");
            return new Reply(id);
        }, "id");
        Do<int>("increaseSamplesCount", (player, slot) =>
        {
            var slots = player.State.Avatar.samples;
            if (slots.Contains(slot)) throw new Refusal("already owned");
            if (slot < 0 || slot >= player.Tables.Avatar.MostSlots) throw new Refusal("There is no such place.");
            player.Pay(player.Tables.Avatar.SlotPrice);
            slots.Add(slot);
            return Reply.Of(player.State.Avatar);
        }, "id");
    }

    private static void Buy(Player player, SkinType skin, string id)
    {
        if (skin == SkinType.Default) throw new Refusal("There is no such avatar.");
        if (id.StartsWith(Bare, StringComparison.Ordinal)) return;
        var offers = player.Tables.AvatarOffers;
        player.Pay(Price(skin == SkinType.Male ? offers.maleItems : offers.femaleItems, id));
        if (!player.AddSkinPart($"{skin}_{id}")) throw new Refusal("already owned");
    }

    private static CurrencyAmount Price(List<CustomizationItem> items, string id) =>
        items.Find(item => item.id == id)?.price ?? throw new Refusal("This isn't for sale.");

    private sealed record Part(SkinType skin, string id);

    private sealed record Parts(SkinType skin, string[] ids);
}

internal sealed class ChallengeHandler : Handler
{
    public ChallengeHandler() : base("sh/challenge")
    {
        Ask("getChallenges", player => Reply.Of(player.Tables.Challenges.ToDictionary(group => group.Key, group => new ChallengeGroup
        {
            challenges = group.Value.challenges.ToDictionary(entry => entry.Key, entry => WithProgress(player, group.Key, entry.Key, entry.Value)),
        })));
        Do<Result>("saveChallenge", Save);
    }

    /// <summary>Keeps a better result, and pays for each stage that it reaches for the first time.</summary>
    private static Reply Save(Player player, Result result)
    {
        if (player.Tables.Challenges.GetValueOrDefault(result.g)?.challenges.GetValueOrDefault(result.c) is not { } challenge)
            throw new Refusal("There is no such challenge.");
        var key = $"{result.g}/{result.c}";
        var best = player.State.Challenges.GetValueOrDefault(key);
        if (result.p <= best) return Reply.Of(false);
        player.State.Challenges[key] = result.p;
        foreach (var stage in new[] { challenge.bronze, challenge.silver, challenge.gold })
            if (best < stage.points && stage.points <= result.p) player.Give(stage.reward);
        return Reply.Of(true);
    }

    private static Challenge WithProgress(Player player, string group, string name, Challenge challenge)
    {
        var points = player.State.Challenges.GetValueOrDefault($"{group}/{name}");
        return new Challenge
        {
            bronze = challenge.bronze,
            silver = challenge.silver,
            gold = challenge.gold,
            progress = new ChallengeProgress
            {
                points = points,
                bronze = points >= challenge.bronze.points,
                silver = points >= challenge.silver.points,
                gold = points >= challenge.gold.points,
            },
        };
    }

    private sealed record Result(string g, string c, int p);
}
