using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Server.Backend.Players;

namespace Orvo.Server.Backend.Scripts;

/// <summary>News from one player to another. No client can call these.</summary>
internal sealed class NewsHandler : Handler
{
    // These two tell the sender himself what has become of his news, by its id.
    public static readonly Operation<string> Delivered = new("news/delivered");
    public static readonly Operation<string> Refused = new("news/refused");

    public static readonly Operation<int> Likes = new("news/likes");
    public static readonly Operation<GiftData> Gift = new("news/gift");
    public static readonly Operation<PlayerReport> Report = new("news/report");

    /// <summary>Whether a method is one of these, by its path.</summary>
    public static bool Owns(string operation) => operation.StartsWith("news/", StringComparison.Ordinal);

    public NewsHandler()
    {
        Do(Delivered, (player, message) =>
        {
            player.State.Outbox.RemoveAll(entry => entry.Id == message);
            return Reply.Done;
        });
        Do(Refused, (player, message) =>
        {
            var news = player.State.Outbox.Find(entry => entry.Id == message);
            // If it is gone already, nothing happens.
            player.State.Outbox.Remove(news!);
            if (news?.Operation == Gift.Path) player.TakeBack(Read<GiftData>(news.Argument));
            return Reply.Done;
        });
        Do(Likes, (player, likes) =>
        {
            player.ReceiveLikes(likes);
            return Reply.Done;
        });
        Do(Gift, (player, gift) =>
        {
            if (player.State.Gifts.Exists(entry => entry.instanceId == gift.instanceId)) return Reply.Done;
            // A gift that is refused goes back to its sender.
            if (!player.HasRoomForGift(gift.giftId)) throw new Refusal("Too many gifts are open.");
            if (player.HasAlready(gift.giftId)) throw new Refusal("Your friend has this already.");
            player.AddGift(gift);
            return Reply.Done;
        });
        Do(Report, (player, report) =>
        {
            player.ReceiveReport(report);
            return Reply.Done;
        });
    }
}

internal sealed record PlayerReport(string From, string Reason, string? Origin = null);
