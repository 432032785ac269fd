/*
 * Checks that the sound events refer only to things that exist, that sampled clips start, end and
 * loop without a click, and that music plays on across its loop point. The first two tests walk
 * through the events in Sound.Banks, and the music tests open looping readers and measure them
 * with Ear. The constructor registers the sounds before each test, since xUnit builds a new
 * instance for each.
 */
using Orvo.Engine.Audio;
using Orvo.Game.Base;
using Orvo.Workshop.Sounds;

namespace Orvo.Tests.Workshop.Sounds;

public sealed class SoundContentTests
{
    public SoundContentTests() => AllSounds.Register();

    [Fact]
    public void Every_event_finds_its_clips_its_bus_and_its_mood()
    {
        var plan = DataFile.Read<MixerPlan>("sounds/mixer.json");
        foreach (var sound in Sound.Banks.Values.SelectMany(bank => bank.Events.Values))
        {
            Assert.True(Sound.Bus(sound.Bus) is not null, $"{sound.Name} has no bus {sound.Bus}.");
            Assert.True(sound.Snapshot is null || plan.Snapshots.ContainsKey(sound.Snapshot), $"{sound.Name} has no mood {sound.Snapshot}.");
            // An event may consist of a mood alone, without layers.
            Assert.True(sound.Snapshot is not null || sound.Layers.Length > 0, $"{sound.Name} is empty.");
            // The result is not needed: Ear.Clip throws when a clip is missing, and that fails the
            // test.
            foreach (var clip in sound.Layers.SelectMany(layer => layer.Sounds)) Ear.Clip(clip);
            // A curve over anything else would never move.
            SoundShape[] shapes = [sound, .. sound.Layers];
            // Collects the parameter names used by curves and layer conditions, then takes away
            // those of the event and of the mixer plan. Names that are left over fail the test.
            Assert.Empty(shapes.SelectMany(shape => shape.Volume.Keys.Concat(shape.Pitch.Keys).Concat(shape.LowPass.Keys).Concat(shape.HighPass.Keys))
                .Concat(sound.Layers.SelectMany(layer => layer.When.Keys)).Except(sound.Parameters.Keys).Except(plan.Parameters.Keys));
        }
    }

    [Fact]
    public void Clips_are_clean_and_loops_close()
    {
        var layers = Sound.Banks.Values.SelectMany(bank => bank.Events.Values).SelectMany(sound => sound.Layers).ToLookup(layer => layer.Loop);
        var looped = layers[true].SelectMany(layer => layer.Sounds).ToHashSet();
        var single = layers[false].SelectMany(layer => layer.Sounds).ToHashSet();
        foreach (var clip in Assets.LoadAll<SoundClip>("Sounds").OfType<SampledClip>())
        {
            var samples = clip.Left.ToArray();
            Assert.True(samples.All(sample => MathF.Abs(sample) < 1), $"{clip} is too loud.");
            // The largest step between neighbours is the yardstick for the seam: if it is 0.05, a
            // loop may jump by 0.05 from its last sample to its first. A clip needs at least two
            // samples, or Max throws.
            var steepest = samples.Zip(samples.Skip(1), (a, b) => MathF.Abs(b - a)).Max();
            var closes = MathF.Abs(samples[0] - samples[^1]) <= steepest;
            var beginsAndEndsQuietly = MathF.Abs(samples[0]) < 0.02f && MathF.Abs(samples[^1]) < 0.002f;
            // A clip used in a loop is judged as a loop, even if it is also played singly. One
            // that no layer uses may pass either way.
            Assert.True(looped.Contains(clip.Name) ? closes : beginsAndEndsQuietly || (closes && !single.Contains(clip.Name)), $"{clip} clicks.");
        }
    }

    [Fact]
    public void All_music_is_found_in_its_folder() =>
        Assert.Equal(["Music/Chase", "Music/Driving", "Music/Garage", "Music/Loading", "Music/Neon", "Music/Slide"], Assets.LoadAll<SoundClip>("Sounds/Music").Select(clip => clip.Name));

    [Theory]
    [InlineData("Loading")]
    [InlineData("Garage")]
    [InlineData("Driving")]
    [InlineData("Chase")]
    [InlineData("Slide")]
    [InlineData("Neon")]
    public void Music_flows_over_its_loop_point_and_is_not_the_same_each_time(string song)
    {
        var clip = Ear.Clip("Music/" + song);
        var reader = clip.Open(loop: true);
        // Starts 12 s before the end, so the loop point falls in the middle of the 24 s.
        reader.Position = clip.Length - 12;
        var heard = Ear.Listen(reader, 24, stereo: true);
        var seconds = heard.Chunk(Ear.Rate).Where(piece => piece.Length == Ear.Rate).Select(piece => Ear.Level(piece)).ToList();
        Assert.True(seconds.Skip(1).Min() > seconds.Skip(1).Average() - 10, "There is a gap.");
        Assert.True(heard.Max(MathF.Abs) < 1);

        // The same stretch sounds the same again only while it is the same round.
        Assert.Equal(Stretch(20), Stretch(20));
        // Adding the clip's length gives the same place one round later.
        Assert.NotEqual(Stretch(20), Stretch(20 + clip.Length));

        float[] Stretch(double from)
        {
            var player = clip.Open(loop: true);
            player.Position = from;
            return Ear.Listen(player, 12, stereo: true);
        }
    }
}
