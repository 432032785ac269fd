using Orvo.Contract.Hub;

namespace Orvo.Online.Voice;

/// <summary>Somebody in a joined channel. Muting and volume count for this listener only.</summary>
public sealed class ChatParticipant
{
    private readonly ChannelMember member;
    private readonly Taste taste;

    internal ChatParticipant(string channel, ChannelMember member, bool isLocal, Taste taste)
    {
        this.member = member;
        this.taste = taste;
        Channel = channel;
        IsLocal = isLocal;
    }

    public string Channel { get; }
    public string PlayerId => member.Player;

    /// <summary>The same as <see cref="PlayerId"/>: voice channels know no other name.</summary>
    public string DisplayName => member.Player;
    public bool IsLocal { get; }
    public bool IsMuted { get => taste.IsMuted; set => taste.IsMuted = value; }

    /// <summary>From -50, silence, to 0, as loud as he speaks.</summary>
    public int Volume
    {
        get => taste.Volume;
        set => taste.Volume = Math.Clamp(value, VoiceVolume.Silent, VoiceVolume.Full);
    }

    /// <summary>Whether he is talking now.</summary>
    public bool SpeechDetected => Speech?.IsHeard ?? false;

    internal int Voice => member.Voice;
    internal ISpeech? Speech { get; set; }
}

/// <summary>How this listener wants to hear a player. It outlasts the player's comings and goings.</summary>
internal sealed class Taste
{
    public volatile bool IsMuted;
    public volatile int Volume = VoiceVolume.Full;
}

/// <summary>Whether somebody talks at the moment.</summary>
internal interface ISpeech
{
    bool IsHeard { get; }
}

public static class VoiceVolume
{
    public const int Silent = -50;
    public const int Full = 0;

    /// <summary>What samples are multiplied by. Half way is heard as half as loud.</summary>
    public static float Gain(int volume)
    {
        var share = Math.Clamp((volume - Silent) / (float)(Full - Silent), 0, 1);
        return share * share;
    }
}
