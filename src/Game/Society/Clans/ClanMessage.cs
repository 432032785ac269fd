using System.Globalization;
using Orvo.Contract;
using Orvo.Contract.Hub;
using Orvo.Contract.Social;
using Orvo.Game.Base;
using Orvo.Game.Data;
using R3;

namespace Orvo.Game.Society.Clans;

/// <summary>Something in the clan's chat: a text, an emoji, or news of the clan.</summary>
public abstract record ClanMessage(string Id, string SenderId, DateTime CreatedDate)
{
    public bool IsLocal => SenderId == Identity.Now.Id;
    public ReactiveProperty<bool> IsRead { get; } = new();

    /// <summary>Null for a message that can't be read, and for news of the clan that does not come from the server.</summary>
    internal static ClanMessage? Read(ChannelMessage message)
    {
        try
        {
            if (ContractJson.Read<ChatMessageDetail>(message.Text) is not { Meta: not null, Content: not null } detail) return null;
            var (id, sender, date) = (message.Id, message.Sender, message.SentAt.UtcDateTime);
            return (detail.Meta.Target, sender) switch
            {
                (ChatTarget.System, ClanChannel.System) when ContractJson.Read<ChatSystemMessageDetail>(detail.Content) is { Payload: not null } news =>
                    new ChatSystemMessage(id, date, news.Type, news.Payload),
                (ChatTarget.Smile, _) when int.TryParse(detail.Content, CultureInfo.InvariantCulture, out var smile) => new SmileChatMessage(id, sender, date, smile),
                (ChatTarget.User, _) => new UserChatMessage(id, sender, date, ObsceneWordsFilter.GetFilteredString(detail.Content)),
                _ => null,
            };
        }
        catch (System.Text.Json.JsonException)
        {
            return null;
        }
    }
}

public sealed record UserChatMessage(string Id, string SenderId, DateTime CreatedDate, string Text) : ClanMessage(Id, SenderId, CreatedDate);

public sealed record SmileChatMessage(string Id, string SenderId, DateTime CreatedDate, int SmileId) : ClanMessage(Id, SenderId, CreatedDate);

/// <param name="Payload">The words that fill the gaps in this kind's text.</param>
public sealed record ChatSystemMessage(string Id, DateTime CreatedDate, SystemType Type, string[] Payload) : ClanMessage(Id, ClanChannel.System, CreatedDate);
