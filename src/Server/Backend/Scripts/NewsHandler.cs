using Orvo.Contract;
using Orvo.Server.Backend.Players;

namespace Orvo.Server.Backend.Scripts;

/// <summary>News from one player to another. No client can call these.</summary>
internal sealed class NewsHandler : Handler
{
    public const string Delivered = "news/delivered";
    public const string Likes = "news/likes";
    public const string Gift = "news/gift";
    public const string Report = "news/report";

    public static bool Owns(string operation) => operation.StartsWith("news/", StringComparison.Ordinal);

    public NewsHandler() : base("news")
    {
        Do<string>("delivered", (player, message) =>
        {
            player.State.Outbox.RemoveAll(entry => entry.Id == message);
            return Reply.Done;
        });
        Do<int>("likes", (player, likes) =>
        {
            player.ReceiveLikes(likes);
            return Reply.Done;
        });
        Do<GiftData>("gift", (player, gift) =>
        {
            player.AddGift(gift);
            return Reply.Done;
        });
        Do<PlayerReport>("report", (player, report) =>
        {
            player.ReceiveReport(report);
            return Reply.Done;
        });
    }
}

internal sealed record PlayerReport(string From, string Reason);
