/*
 * Holds the rules for gifts, completed collections, avatar parts and challenges, and registers the
 * scripts that use them. The methods look things up in player.Tables, compare them with
 * player.State, throw a Refusal where a rule is broken, and otherwise change the state and reply.
 * A gift stays one entry in its buyer's list: it has no recipient at first, and Send fills one in
 * and tells the friend. Receive then unpacks the entry that names the player as recipient. Avatar
 * parts are charged through Buy and Price, and challenge results are kept by Save and shown by
 * WithProgress.
 */
using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Server.Backend.Players;

namespace Orvo.Server.Backend.Scripts;

internal sealed class GiftHandler : Handler
{
    private const int MostGiftsPerDay = 30;

    public GiftHandler()
    {
        Ask(GiftScripts.GetData, player => Reply.Of(player.State.Gifts));
        // Gifts without a recipient count, too: the player has yet to send them, or they came back to him.
        Ask(GiftScripts.CheckReceiving, player => player.State.Gifts.Exists(gift => !gift.isReceive && (gift.recipientId == player.Id || gift.recipientId.Length == 0))
            ? Reply.Of(player.State.Gifts)
            : throw new Refusal("There are no new gifts."));
        // The entries of common have no names, so their order is what tells them apart: race pass,
        // career, membership, event pass.
        AskAbout(GiftScripts.GetFriendData, friend => friend.friendId, player => Reply.Of(new FriendGiftData
        {
            common = [player.HasPass(Tokens.RacePass), player.HasPass(Tokens.Career), player.HasPass(Tokens.Membership), player.HasPass(Tokens.EventPass)],
            cars = [.. player.OwnCars],
        }));
        Do(GiftScripts.Send, Send);
        Do(GiftScripts.Receive, (player, receipt) =>
        {
            // The recipient is compared as well as the instance, because the list also holds gifts
            // that the player has sent or has yet to send. Those are not his to unpack.
            var gift = player.State.Gifts.Find(entry => entry.instanceId == receipt.instanceId && entry.recipientId == player.Id)
                ?? throw new Refusal("There is no such gift.");
            // This mark is what keeps one instance from being unpacked twice.
            if (gift.isReceive) throw new Refusal("This gift is unpacked.");
            gift.isReceive = true;
            player.Unpack(player.Tables.Product(gift.giftId) ?? throw new Refusal("There is no such gift."));
            return Reply.Of(gift);
        });
    }

    /// <summary>Sends a gift that the player has bought before: until now it stood in his list without a recipient.</summary>
    private static async Task<Reply> Send(Player player, Parcel parcel)
    {
        // The parcel's giftId names one certain gift, or the kind of gift, as isItemId says.
        var gift = player.State.Gifts.Find(entry => entry.senderId == player.Id && entry.recipientId.Length == 0
            && (parcel.isItemId ? entry.instanceId : entry.giftId) == parcel.giftId) ?? throw new Refusal("Buy the gift first.");
        // This check and those below come before the gift is touched, so a refused parcel leaves
        // it without a recipient, ready to be sent to somebody else.
        if (parcel.friendId == player.Id) throw new Refusal("Gifts are for others.");
        var friend = await player.Other(parcel.friendId);
        if (friend.HasAlready(gift.giftId)) throw new Refusal("Your friend has this already.");
        if (!friend.HasRoomForGift(gift.giftId)) throw new Refusal("Your friend has to unpack other gifts first.");
        // Counts the entries that have a recipient and were sent today; for a sent gift,
        // receivingDate is set to the moment of sending. With 29 counted the 30th gift still goes,
        // with 30 the next is refused. The gift at hand has no recipient yet and so isn't counted.
        var today = player.State.Gifts.Count(entry =>
            entry.senderId == player.Id && entry.recipientId.Length > 0 && player.IsToday(entry.receivingDate));
        if (today >= MostGiftsPerDay) throw new Refusal("That was today's last gift.");

        (gift.recipientId, gift.friendNickname) = (parcel.friendId, await player.NameOf(parcel.friendId));
        // This date feeds the daily count above. The recipient and his name were assigned together
        // after NameOf had finished, so a failed lookup leaves the gift unsent.
        gift.receivingDate = player.Now;
        // The friend gets data of his own, in which friendNickname is the sender's name, while the
        // sender's entry has the friend's name there. The shared instanceId ties the two together.
        // A sender without a name appears by his id.
        await player.Tell(parcel.friendId, NewsHandler.Gift, new GiftData
        {
            friendNickname = player.State.Name ?? player.Id,
            senderId = player.Id,
            recipientId = parcel.friendId,
            giftId = gift.giftId,
            instanceId = gift.instanceId,
            receivingDate = player.Now,
        });
        return Reply.Of(player.State.Gifts);
    }
}

internal sealed class CollectionHandler : Handler
{
    public CollectionHandler()
    {
        Ask(CollectionScripts.GetCompleted, player => Reply.Of(player.State.Collections));
        Do(CollectionScripts.Complete, (player, completed) =>
        {
            // own is the list in the player's state and not a copy, so adding to it below is what
            // saves the collection.
            var (own, rewards) = (player.State.Collections, player.Tables.Collections);
            // One unknown id refuses the whole request before anything is given. It also ensures
            // that rewards[id] below finds its key.
            if (!completed.ids.All(rewards.ContainsKey)) throw new Refusal("There is no such collection.");
            // Except drops what the player has and also repeats within the request: with a owned,
            // the ids a, b, b leave just b. So no reward is given twice.
            var added = completed.ids.Except(own).ToArray();
            // More collections than play can have completed by now wait until the game reports them again.
            foreach (var id in added.Take(player.Allow("collections", added.Length)))
            {
                own.Add(id);
                player.Give(rewards[id]);
            }
            // The reply tells the game what was accepted. With three new ids and an allowance of
            // two, the first two are in it and the third is missing.
            return Reply.Of(own);
        });
    }
}

internal sealed class CharacterHandler : Handler
{
    /// <summary>Stands in a look's list for each place that the look leaves bare: there is nothing to buy.</summary>
    private const string Bare = nameof(SkinPartGroup.Default) + "_0";

    public CharacterHandler()
    {
        Ask(CharacterScripts.GetUserData, player => Reply.Of(player.State.Avatar));
        Do(CharacterScripts.BuyItem, (player, part) =>
        {
            Buy(player, part.skin, part.id);
            return new Reply(part.id);
        });
        Do(CharacterScripts.BuyItems, (player, parts) =>
        {
            // Without Distinct, an id listed twice would be refused as already owned on its second
            // turn.
            var ids = parts.ids.Distinct().ToList();
            foreach (var id in ids) Buy(player, parts.skin, id);
            return Reply.Of(ids);
        });
        Do(CharacterScripts.BuyAnimation, (player, animation) =>
        {
            player.NeedNoPresentOf(animation.id);
            player.Pay(Price(player.Tables.AvatarOffers.animations, animation.id));
            if (!player.AddAnimation(animation.id)) throw new Refusal("already owned");
            return new Reply(animation.id);
        });
        // Samples are places for saved outfits. Each comes with an outfit in it.
        Do(CharacterScripts.IncreaseSamplesCount, (player, place) =>
        {
            var slots = player.State.Avatar.samples;
            if (slots.Contains(place.id)) throw new Refusal("already owned");
            // The id serves as an index into Samples below, so it must run from 0 to MostSlots -
            // 1, and Samples needs an entry for each of these. The check comes before the payment.
            if (place.id < 0 || place.id >= player.Tables.Avatar.MostSlots) throw new Refusal("There is no such place.");
            player.Pay(player.Tables.Avatar.SlotPrice);
            slots.Add(place.id);
            var look = player.Tables.Avatar.Samples[place.id];
            // The result of AddSkinPart is ignored on purpose: owning a part of the outfit already
            // is no reason to refuse the place.
            foreach (var part in look.Parts) player.AddSkinPart($"{look.Skin}_{part}");
            return Reply.Of(player.State.Avatar);
        });
    }

    /// <summary>
    /// Checks, charges and adds one part. The offers are split by skin and list the short id, while
    /// the player's parts carry the skin in front: for a male avatar, id Hat_2 is priced as Hat_2
    /// and added as Male_Hat_2. The prefix has to stay the same here and where samples are added,
    /// or owned parts would not be recognised.
    /// </summary>
    private static void Buy(Player player, SkinType skin, string id)
    {
        if (skin == SkinType.Default) throw new Refusal("There is no such avatar.");
        // A bare place ends here without a charge, so a whole look can be sent to BuyItems as it
        // is.
        if (id == Bare) return;
        player.NeedCareerFor($"{skin}_{id}");
        player.NeedNoPresentOf($"{skin}_{id}");
        var offers = player.Tables.AvatarOffers;
        // Default was refused above, so a skin other than Male is looked up among the female
        // items.
        player.Pay(Price(skin == SkinType.Male ? offers.maleItems : offers.femaleItems, id));
        if (!player.AddSkinPart($"{skin}_{id}")) throw new Refusal("already owned");
    }

    /// <summary>
    /// The price comes from the server's offers; the request brings just the id. An item that is
    /// listed but received in another way than Default is refused like an unknown one.
    /// </summary>
    private static CurrencyAmount Price(List<CustomizationItem> items, string id) =>
        items.Find(item => item.id == id && item.receivingType == ReceivingType.Default)?.price ?? throw new Refusal("This isn't for sale.");
}

/// <summary>
/// The challenges of the server's own table. Today's game does not ask for them: street challenges keep their results on the player's computer.
/// </summary>
internal sealed class ChallengeHandler : Handler
{
    public ChallengeHandler()
    {
        // New groups are built for the reply, so that one player's progress isn't written into the
        // table.
        Ask(ChallengeScripts.Get, player => Reply.Of(player.Tables.Challenges.ToDictionary(group => group.Key, group => new ChallengeGroup
        {
            challenges = group.Value.challenges.ToDictionary(entry => entry.Key, entry => WithProgress(player, group.Key, entry.Key, entry.Value)),
        })));
        Do(ChallengeScripts.Save, Save);
    }

    /// <summary>Keeps a better result, and pays for each stage that it reaches for the first time.</summary>
    private static Reply Save(Player player, ChallengeResult result)
    {
        // An unknown group and an unknown challenge within a known group both end as null here,
        // and so in the same refusal.
        if (player.Tables.Challenges.GetValueOrDefault(result.g)?.challenges.GetValueOrDefault(result.c) is not { } challenge)
            throw new Refusal("There is no such challenge.");
        var key = $"{result.g}/{result.c}";
        // Read before the new result replaces it, because the stages below are paid by comparing
        // the two. Without an earlier result it is 0, so a first result has to be above 0 to be
        // kept.
        var best = player.State.Challenges.GetValueOrDefault(key);
        if (result.p <= best) return Reply.Of(false);
        player.State.Challenges[key] = result.p;
        // Pays the stages that lie above the old best and not above the new result. With stages at
        // 100, 200 and 300, going from 100 to 300 pays silver and gold but not bronze again.
        foreach (var stage in new[] { challenge.bronze, challenge.silver, challenge.gold })
            if (best < stage.points && stage.points <= result.p) player.GiveForDriving(stage.reward);
        return Reply.Of(true);
    }

    private static Challenge WithProgress(Player player, string group, string name, Challenge challenge)
    {
        // The key must be built just as Save builds it, or the progress would read as 0. Which
        // stages are reached is worked out from these points each time and not stored.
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
}
