using Orvo.Game.Match.Bots;
using Orvo.Tests.Game.Car;

namespace Orvo.Tests.Game.Match;

/// <summary>Recorded drives: kept in a file, and driven once more.</summary>
public sealed class ReplayTests : TestTrack
{
    [Fact]
    public void A_car_repeats_what_another_one_has_driven_and_tells_once_that_it_is_done()
    {
        Ground();
        var first = Car(Power.Plain, 60);
        var recorder = first.Object.Add<BotInputRecorder>();
        first.steerInput = 0.4f;
        PlaySeconds(2);
        recorder.Enabled = false;
        var save = Save.Read(recorder.Recording.Write());
        var (from, to) = (save.Transforms[0], save.Transforms[^1]);

        var second = Car(at: new Vector3(500, 0, 0));
        second.RigidBody.Place(from.Position + new Vector3(500, 0, 0), from.Rotation);
        var (player, completed) = (second.Object.Add<BotInputPlayer>(), 0);
        player.ReplayCompleted += () => completed++;
        player.SetInputSave(save);
        player.Play();
        player.Play();
        PlaySeconds(2.2);
        Assert.Equal(1, completed);
        Assert.True(Vector3.Distance(to.Position + new Vector3(500, 0, 0), second.RigidBody.Position) < 8);
    }

    [Fact]
    public void A_file_that_is_cut_lengthened_or_senseless_is_refused()
    {
        var save = new Save();
        save.Inputs.Add(new(1, 0, 0, 0, 1, 1, 2, 0, 0));
        save.RigidBodies.Add(new(Vector3.UnitZ, default));
        var whole = save.Write();
        Assert.Equal(save.Inputs, Save.Read(whole).Inputs);
        save.RigidBodies[0] = new(new Vector3(float.NaN), default);
        foreach (var bad in new[] { [], whole[..^1], [.. whole, 0], [1, .. whole[1..]], save.Write() })
            Assert.Throws<InvalidDataException>(() => Save.Read(bad));
    }
}
