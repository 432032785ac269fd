/*
 * Brings two clients into one room and one voice channel, and checks that MatchVoice connects a
 * player of the room with the voice heard. Ann is the game's own RoomClient, while Bob has a
 * separate backend session, room client and chat client. Each step waits with PlayUntil, because
 * the next one needs what the server has answered: lobby, room, second player, channel. The
 * channel name also goes into the room's properties.
 */
using Orvo.Contract;
using Orvo.Contract.Hub;
using Orvo.Contract.Rooms;
using Orvo.Game.Match;
using Orvo.Online.Backend;
using Orvo.Online.Rooms;
using Orvo.Online.Voice;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Match;

/// <summary>Two players in a room of the real server, of whom one talks.</summary>
public sealed class MatchVoiceTests : SignInWorld
{
    private const string Channel = "vc.voices";

    [Fact]
    public void A_match_tells_who_talks()
    {
        SignIn();
        using var backendOfBob = new BackendClient(GameServer.Address);
        // Random text for each run, 64 hexadecimal digits, keeps Bob from meeting the account of
        // an earlier run.
        var idOfBob = Answered(backendOfBob.SignIn(new SignInRequest($"{Guid.NewGuid():N}{Guid.NewGuid():N}"))).PlayerId;
        using var bob = new RoomClient { Door = ServerDoor.At(GameServer.Address, () => backendOfBob.Session) };
        var ann = RoomClient.Current;
        foreach (var player in (RoomClient[])[ann, bob])
        {
            player.Connect("eu", "orvo", "1", "A DRIVER");
            PlayUntil(() => player.InLobby);
        }
        _ = ann.CreateRoom("VOICES", new RoomOptions(), new() { [RoomPropsKey.VOICE_KEY] = Channel });
        PlayUntil(() => ann.InRoom);
        _ = bob.JoinRoom("VOICES");
        PlayUntil(() => ann.Room!.PlayerCount == 2);
        var other = ann.Room!.Players.First(static player => !player.IsLocal);

        var voice = new SceneObject("Match").Add<MatchVoice>();
        voice.Join(Channel);
        PlayUntil(() => voice.Channel == Channel);
        // Bob is in the room but not yet in the channel. Without this check the later wait could
        // succeed on a voice that was reported too early.
        Assert.False(voice.TryGet(other, out _, out _));
        var voiceOfBob = new ChatClient(static _ => new Hum());
        var signingIn = voiceOfBob.LogIn(GameServer.Address, idOfBob, () => backendOfBob.Session);
        PlayUntil(() => signingIn.IsCompletedSuccessfully);
        _ = voiceOfBob.Join(Channel, ChatCapability.AudioOnly);
        PlayUntil(() => voice.TryGet(other, out var speaks, out _) && speaks);
        Assert.True(voice.IsAnySpeaking(Channel));
        voice.SetPlayerVolume(idOfBob, 0.5f);
        Assert.Equal([(idOfBob, idOfBob, 0.5f)], voice.Others);
        _ = voiceOfBob.DisposeAsync().AsTask();
    }

    private sealed class Hum : ISoundInput
    {
        /// <summary>
        /// Counts samples across calls, so the wave goes on where the last buffer ended.
        /// </summary>
        private int heard;

        public int Read(Span<float> samples)
        {
            // A tone of 220 Hz at 48,000 samples a second, about 218 samples to a wave, loud
            // enough at 0.4 to count as speech.
            for (var i = 0; i < samples.Length; i++) samples[i] = 0.4f * MathF.Sin(heard++ * 220 * MathF.Tau / 48_000);
            return samples.Length;
        }

        public void Dispose() { }
    }
}
