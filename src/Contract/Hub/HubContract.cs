namespace Orvo.Contract.Hub;

public static class HubRoutes
{
    /// <summary>Tells a signed-in player where the push hub is and what lets him in.</summary>
    public const string Negotiate = "/api/Negotiate_ver2";

    /// <summary>The player's id, which must be that of his session.</summary>
    public const string UserHeader = "x-user-id";
    public const string Push = "/push";
    public const string Chat = "/chat";

    /// <summary>The push message that only carries a number, from which a client goes on counting.</summary>
    public const string Mark = "mark";

    /// <summary>How often the server sends a sign of life when it has no news. After three silent pulses a client connects anew.</summary>
    public static readonly TimeSpan Pulse = TimeSpan.FromSeconds(3);
}

/// <summary>Travels packed by the <see cref="Compressor"/>.</summary>
public sealed record NegotiateReply(string Url, string AccessToken);

/// <summary>What a channel carries.</summary>
public enum ChatCapability { TextOnly, AudioOnly, TextAndAudio }

/// <param name="Voice">The number that his voice carries in this channel.</param>
public sealed record ChannelMember(string Player, int Voice);

/// <param name="Number">Stands for the channel in voice datagrams.</param>
public sealed record ChannelEntry(string Channel, int Number, ChatCapability Capability, IReadOnlyList<ChannelMember> Members);

public sealed record ChannelMessage(string Id, string Channel, string Sender, string Text, DateTimeOffset SentAt);

/// <summary>The way to the voice relay, on the host of the server.</summary>
public sealed record VoicePass(int Port, string Pass);

/// <summary>What clients call on the chat hub.</summary>
public interface IChatHub
{
    Task Join(string channel, ChatCapability capability);
    Task Leave(string channel);
    Task Send(string channel, string text);

    /// <summary>The last messages of a span of time, the oldest of them first.</summary>
    Task<IReadOnlyList<ChannelMessage>> History(string channel, int most, DateTimeOffset? from, DateTimeOffset? to);
    Task<VoicePass> AskVoice();
}

/// <summary>What the chat hub tells its clients.</summary>
public interface IChatClient
{
    Task Joined(ChannelEntry channel);
    Task Left(string channel);
    Task MemberJoined(string channel, ChannelMember member);
    Task MemberLeft(string channel, string player);
    Task Said(ChannelMessage message);
}

/// <summary>What clients call on the push hub.</summary>
public interface IPushHub
{
    /// <summary>
    /// Starts the flow of messages, each with its number after its text: first those that came after <paramref name="heard"/>, in order.
    /// </summary>
    /// <param name="heard">The last number that this client heard, 0 for a client who begins.</param>
    /// <returns>False when some of them are lost for good: the client should then load anew whatever messages tell it.</returns>
    Task<bool> Listen(long heard);
}

public static class ChatLimits
{
    /// <summary>The longest text of one message, in bytes of UTF-8.</summary>
    public const int Message = 320;
    public const int ChannelName = 200;

    /// <summary>The most channels that one client may be in.</summary>
    public const int Channels = 40;
    /// <summary>The most messages that one look into a channel's past gives.</summary>
    public const int History = 100;

    /// <summary>The longest voice datagram: 20 ms of speech take far less.</summary>
    public const int VoiceFrame = 600;
}
