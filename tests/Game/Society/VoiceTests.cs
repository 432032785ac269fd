using System.Text;
using Orvo.Contract;
using Orvo.Contract.Hub;
using Orvo.Contract.Social;
using Orvo.Game.Base;
using Orvo.Game.Society.Conversation;
using Orvo.Online.Backend;
using Orvo.Online.Voice;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Society;

/// <summary>Two players at the real server, of whom one talks.</summary>
public sealed class VoiceTests : SignInWorld
{
    private const string Channel = "voices";

    [Fact]
    public void One_hears_who_talks_and_only_in_the_room_where_one_is()
    {
        SignIn();
        var voices = ChannelLine.Now.Voice;
        _ = voices.Join(Channel);
        PlayUntil(() => voices.HasConnection(Channel));
        using var backendOfBob = new BackendClient(GameServer.Address);
        var idOfBob = Answered(backendOfBob.SignIn(new SignInRequest($"{Guid.NewGuid():N}{Guid.NewGuid():N}"))).PlayerId;
        var isPluggedIn = false;
        var voiceOfBob = new ChatClient(_ => isPluggedIn ? new Hum() : null);
        var signingIn = voiceOfBob.LogIn(GameServer.Address, idOfBob, () => backendOfBob.Session);
        PlayUntil(() => signingIn.IsCompletedSuccessfully);
        _ = voiceOfBob.Join(Channel, ChatCapability.AudioOnly);
        PlayUntil(() => voices.Find(Channel, idOfBob) is not null);
        PlaySeconds(0.5f);
        Assert.False(voiceOfBob.HasInput);
        // He notices that his microphone is missing, and speaks again.
        isPluggedIn = true;
        (voiceOfBob.IsInputMuted, voiceOfBob.IsInputMuted) = (true, false);
        PlayUntil(() => voices.Find(Channel, idOfBob) is { SpeechDetected: true });
        Assert.True(voices.IsAnySpeaking(Channel));
        voices.Find(Channel, idOfBob)!.IsMuted = true;
        Assert.False(voices.IsAnySpeaking(Channel));

        // What was still to be joined when a match ended is not.
        _ = voices.Join("voices.late");
        _ = voices.LeaveAll();
        _ = voices.Join("voices.next");
        PlayUntil(() => voices.HasConnection("voices.next") && !voices.HasConnection(Channel));
        PlaySeconds(1);
        Assert.Equal(["voices.next"], voices.ConnectedChannels);
        _ = voiceOfBob.DisposeAsync().AsTask();
    }

    [Theory]
    [InlineData("short", 1)]
    [InlineData("\"\"\"\"\"", 60)]
    [InlineData("слово ", 60)]
    [InlineData("👩‍🚀", 60)]
    [InlineData("word ", 200)]
    public void A_long_text_goes_in_parts_that_the_server_takes_and_nothing_of_it_is_lost(string piece, int times)
    {
        var text = string.Concat(Enumerable.Repeat(piece, times));
        string[] parts = [.. TextChannels.Split(text, new ChatMessageMeta(null, ChatTarget.User)).Select(static part => JsonMediator.SerializeObject(part))];
        Assert.All(parts, static part => Assert.InRange(Encoding.UTF8.GetByteCount(part), 1, ChatLimits.Message));
        string[] contents = [.. parts.Select(static part => JsonMediator.DeserializeObject<ChatMessageDetail>(part)!.Content)];
        Assert.Equal(text, string.Concat(contents));
        // Nothing is cut in the middle of a word or of a letter that can be kept whole.
        Assert.All(contents, part => Assert.Equal(0, part.Length % piece.Length));
    }

    [Fact]
    public void Of_a_long_text_that_breaks_off_only_the_rest_is_left_to_be_sent_again()
    {
        SignIn();
        var texts = ChannelLine.Now.Text;
        _ = texts.Join(Channel);
        PlayUntil(() => texts.HasConnection(Channel));
        var said = "";
        texts.MessageReceived.Add(message => said += JsonMediator.DeserializeObject<ChatMessageDetail>(message.Text)!.Content);
        var text = string.Concat(Enumerable.Range(0, 400).Select(static number => $"{number} "));
        var sending = texts.SendMessage(Channel, text, new ChatMessageMeta(null, ChatTarget.User));
        PlayUntil(() => said.Length > 0);
        _ = texts.Leave(Channel);
        var rest = Answered(sending);
        PlayUntil(() => said + rest == text.Trim());
        Assert.NotEmpty(rest);
    }

    private sealed class Hum : ISoundInput
    {
        private int heard;

        public int Read(Span<float> samples)
        {
            for (var i = 0; i < samples.Length; i++) samples[i] = 0.4f * MathF.Sin(heard++ * 220 * MathF.Tau / 48_000);
            return samples.Length;
        }

        public void Dispose() { }
    }
}
