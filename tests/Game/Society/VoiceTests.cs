/*
 * Tests voice and text channels with the player's game and, for voices, a second ChatClient that
 * plays Bob. Meet brings both into one channel and returns once the player's side has found Bob.
 * Hum serves as Bob's microphone, so there is real sound to detect and measure. The tests of long
 * texts check how a text is split into parts and what is handed back when sending breaks off.
 */
using System.Diagnostics;
using System.Text;
using Orvo.Contract;
using Orvo.Contract.Hub;
using Orvo.Contract.Social;
using Orvo.Engine.Audio;
using Orvo.Game.Base;
using Orvo.Game.Society.Conversation;
using Orvo.Game.Widgets.Sounds;
using Orvo.Online.Backend;
using Orvo.Online.Voice;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Society;

/// <summary>Two players at the real server, of whom one talks.</summary>
public sealed class VoiceTests : SignInWorld
{
    private const string Channel = "voices";

    [Fact]
    public void Players_hear_who_talks_and_only_in_the_channel_they_are_in()
    {
        var isPluggedIn = false;
        // The lambda reads isPluggedIn at each call, so Bob's client gets no microphone until the
        // variable is set.
        var (voices, voiceOfBob, idOfBob) = Meet(() => isPluggedIn ? new Hum() : null);
        PlaySeconds(0.5f);
        Assert.False(voiceOfBob.HasInput);
        // Bob plugs in his microphone. His game looks for it again when he switches it on.
        isPluggedIn = true;
        (voiceOfBob.IsInputMuted, voiceOfBob.IsInputMuted) = (true, false);
        PlayUntil(() => voices.Find(Channel, idOfBob) is { SpeechDetected: true });
        Assert.True(voices.IsAnySpeaking(Channel));
        voices.Find(Channel, idOfBob)!.IsMuted = true;
        // Bob is the only one talking, and a muted voice does not count as speaking.
        Assert.False(voices.IsAnySpeaking(Channel));

        // A channel that was still to be joined when the match ended is not joined any more.
        _ = voices.Join("voices.late");
        // Nothing is awaited, so this Leave overtakes a Join that is still under way.
        _ = (voices.Leave("voices.late"), voices.Leave(Channel));
        _ = voices.Join("voices.next");
        PlayUntil(() => voices.HasConnection("voices.next") && !voices.HasConnection(Channel));
        // Time for the unwanted join to turn up, if it were still going to.
        PlaySeconds(1);
        Assert.Equal(["voices.next"], voices.ConnectedChannels);
        _ = voiceOfBob.DisposeAsync().AsTask();
    }

    [Fact]
    public void A_voice_stays_as_loud_while_the_games_own_sounds_are_silenced()
    {
        Sound.Use(static () => new SoundBook { Mixer = DataFile.Read<MixerPlan>("sounds/mixer.json") });
        var (voices, voiceOfBob, idOfBob) = Meet(static () => new Hum());
        PlayUntil(() => voices.Find(Channel, idOfBob) is { SpeechDetected: true });
        var game = new SceneObject("Sounds").Add<AudioManager>();
        var before = 0.0;
        // The sound needs time to arrive, so up to 20 measurements are made, ending with the first
        // above 0.05.
        for (var tries = 0; tries < 20 && before <= 0.05; tries++) before = Loudness();
        game.SetMasterVolume(0);
        // On a busy computer some of the sound is late.
        var meanwhile = 0.0;
        // If the master volume reached the voice, the loudness would fall to nothing and not stay
        // above half.
        for (var tries = 0; tries < 20 && meanwhile <= before / 2; tries++) meanwhile = Loudness();
        Assert.True(before > 0.05 && meanwhile > before / 2, $"{before:0.000}, then {meanwhile:0.000}");
        _ = voiceOfBob.DisposeAsync().AsTask();

        // The root mean square of about a second of sound, drawn from the mixer in 50 pieces with
        // 20 milliseconds of sleep after each. Hum at full strength, with its amplitude of 0.4,
        // would give about 0.28.
        static double Loudness()
        {
            const int Pieces = 50;
            var (piece, power) = (new float[2 * SoundClip.Rate / Pieces], 0.0);
            for (var i = 0; i < Pieces; i++)
            {
                Sound.Mixer.Render(piece);
                foreach (var sample in piece) power += sample * sample;
                Thread.Sleep(1000 / Pieces);
            }
            return Math.Sqrt(power / Pieces / piece.Length);
        }
    }

    /// <summary>
    /// The limit counts the bytes of the finished JSON, not letters, so the pieces include some
    /// that grow. Quotation marks are escaped, "слово " has 6 characters but 11 bytes, and the
    /// astronaut is 5 chars in 11 bytes, which must stay together to remain one picture.
    /// </summary>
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
        string[] contents = [.. parts.Select(static part => ContractJson.Read<ChatMessageDetail>(part)!.Content)];
        Assert.Equal(text, string.Concat(contents));
        // Nothing is cut in the middle of a word or of a letter that can be kept whole.
        Assert.All(contents, part => Assert.Equal(0, part.Length % piece.Length));
    }

    [Fact]
    public void When_sending_a_long_text_breaks_off_only_the_rest_is_left_to_send_again()
    {
        SignIn();
        var texts = ChannelLine.Now.Text;
        _ = texts.Join(Channel);
        PlayUntil(() => texts.HasConnection(Channel));
        var said = "";
        texts.MessageReceived.Add(message => said += ContractJson.Read<ChatMessageDetail>(message.Text)!.Content);
        // The numbers 0 to 399 make 1490 characters in which a lost, doubled or swapped part would
        // show.
        var text = string.Concat(Enumerable.Range(0, 400).Select(static number => $"{number} "));
        var sending = texts.SendMessage(Channel, text, new ChatMessageMeta(null, ChatTarget.User));
        // Leaving any earlier could stop the very first part, and then nothing would have been
        // sent.
        PlayUntil(() => said.Length > 0);
        _ = texts.Leave(Channel);
        var rest = Answered(sending);
        // What was received and what was handed back must fit together without gap or overlap.
        // Trim takes off the space after the last number.
        PlayUntil(() => said + rest == text.Trim());
        Assert.NotEmpty(rest);
    }

    /// <summary>The player and Bob in one channel.</summary>
    private (VoiceChannels Voices, ChatClient VoiceOfBob, string IdOfBob) Meet(Func<ISoundInput?> microphone)
    {
        SignIn();
        var voices = ChannelLine.Now.Voice;
        _ = voices.Join(Channel);
        PlayUntil(() => voices.HasConnection(Channel));
        var backendOfBob = new BackendClient(GameServer.Address);
        var idOfBob = Answered(backendOfBob.SignIn(new SignInRequest($"{Guid.NewGuid():N}{Guid.NewGuid():N}"))).PlayerId;
        var voiceOfBob = new ChatClient(_ => microphone());
        // The session is passed as a function, so the client can ask for the current one.
        var signingIn = voiceOfBob.LogIn(GameServer.Address, idOfBob, () => backendOfBob.Session);
        PlayUntil(() => signingIn.IsCompletedSuccessfully);
        _ = voiceOfBob.Join(Channel, ChatCapability.AudioOnly);
        PlayUntil(() => voices.Find(Channel, idOfBob) is not null);
        return (voices, voiceOfBob, idOfBob);
    }

    /// <summary>
    /// One tone, at a microphone's pace. It pauses every few seconds: an unbroken tone would soon be taken for background noise.
    /// </summary>
    private sealed class Hum : ISoundInput
    {
        private const int Rate = 48_000;
        private readonly Stopwatch watch = Stopwatch.StartNew();
        private long heard;

        public int Read(Span<float> samples)
        {
            // Gives only what is due by the clock and not yet read. After half a second 24,000
            // samples are due; if 23,000 were read, at most 1,000 follow.
            var count = (int)Math.Min(samples.Length, (long)(watch.Elapsed.TotalSeconds * Rate) - heard);
            for (var i = 0; i < count; i++, heard++)
                samples[i] = heard % (5 * Rate) < Rate / 25 ? 0 : 0.4f * MathF.Sin(heard % Rate * 220 * MathF.Tau / Rate);
            return count;
        }

        public void Dispose() { }
    }
}
