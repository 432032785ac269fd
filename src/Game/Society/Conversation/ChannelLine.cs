using Orvo.Contract.Hub;
using Orvo.Game.Data;
using Orvo.Online;
using Orvo.Online.Voice;

namespace Orvo.Game.Society.Conversation;

/// <summary>
/// The player's one line to all channels: voices of rooms and texts of clans. It connects with the first channel and lasts until the game ends or another
/// player signs in.
/// </summary>
public sealed class ChannelLine : PlayerState<ChannelLine>
{
    private ChatClient? client;
    private Task? login;

    public ChannelLine() => (Voice, Text) = (new VoiceChannels(this), new TextChannels(this));

    public VoiceChannels Voice { get; }
    public TextChannels Text { get; }

    internal ChatClient Client => client ??= Open();

    /// <summary>All callers wait for the same log-in. After a failed one, the next call begins a new one.</summary>
    internal Task LogIn()
    {
        if (login is null or { IsFaulted: true } or { IsCanceled: true })
            login = Client.LogIn(OnlineServices.Address, Identity.Now.Id ?? throw new InvalidOperationException("Nobody is signed in."),
                static () => OnlineServices.Backend.Session);
        return login;
    }

    protected override void End() => client?.DisposeAsync().AsTask().ByItself("The line of the last player");

    // Events of the line name only the channel: they go to the service that has joined it.
    private ChatClient Open()
    {
        // No microphone opens before the player wants to speak.
        var line = new ChatClient { ActiveInput = ChatClient.NoDevice };
        line.ChannelJoined += name => For(name)?.OnJoined(name);
        line.ChannelLeft += name => For(name)?.OnLeft(name);
        line.ParticipantAdded += one => For(one.Channel)?.ParticipantAdded.Raise(one);
        line.ParticipantRemoved += one => For(one.Channel)?.ParticipantRemoved.Raise(one);
        line.MessageReceived += message => Text.MessageReceived.Raise(message);
        line.Returned += Text.Returned.Raise;
        return line;
    }

    private ChannelService? For(string channel) => Voice.Knows(channel) ? Voice : Text.Knows(channel) ? Text : null;
}
