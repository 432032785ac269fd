/*
 * Checks that a recorded drive survives being written to bytes and read back, and that playing it
 * leads a car along the same way. A Save holds lists of inputs, transforms and rigid body states;
 * a recorder or a PuppetMaster fills one while the game runs, and a player, a PuppetMaster or a
 * joint film plays it. The tests that drive lay the ground first and then advance the game step by
 * step, at 50 samples a second. The last test needs no track and works on the bytes alone.
 */
using Orvo.Contract;
using Orvo.Engine.Graphics;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match.Bots;
using Orvo.Game.People.Films;
using Orvo.Online;
using Orvo.Online.Backend;
using Orvo.Tests.Game.Car;
using Line = Orvo.Tests.Game.Account.Line;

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
        // The recording passes through its byte form here, so the second car can follow only what
        // Write and Read have kept.
        var save = Save.Read(recorder.Recording.Write());
        var (from, to) = (save.Transforms[0], save.Transforms[^1]);

        // The second car drives 500 away along X, clear of the first. The same offset is added to
        // its start here and to the expected end below.
        var second = Car(at: new Vector3(500, 0, 0));
        second.RigidBody.Place(from.Position + new Vector3(500, 0, 0), from.Rotation);
        var (player, completed) = (second.Object.Add<BotInputPlayer>(), 0);
        player.ReplayCompleted += () => completed++;
        player.SetInputSave(save);
        player.Play();
        // Begins anew, so that only one replay comes to its end.
        player.Play();
        // The drive took 2 seconds; the extra 0.2 lets the replay run past its last sample and
        // raise ReplayCompleted.
        PlaySeconds(2.2);
        Assert.Equal(1, completed);
        Assert.True(Vector3.Distance(to.Position + new Vector3(500, 0, 0), second.RigidBody.Position) < 8);
    }

    [Fact]
    public void A_film_leads_the_car_along_its_way_and_ends_when_a_new_one_begins()
    {
        Ground();
        var car = Car(Power.Plain, 60);
        var (master, told) = (car.Object.Add<PuppetMaster>(), new List<string>());
        master.Told += told.Add;
        master.Record();
        // Four stretches of 5 seconds give about 1000 samples with bends to both sides, long
        // enough for small errors to add up before the end is compared.
        foreach (var steer in new[] { 0.5f, -0.7f, 0.3f, 0 })
        {
            car.steerInput = steer;
            PlaySeconds(5);
        }
        master.Stop();
        var end = master.save.Transforms[^1].Position;
        var file = Path.GetTempFileName();
        try
        {
            File.WriteAllBytes(file, master.save.Write());
            PlaySeconds(3);
            // Loading also starts the film: the loop below only waits for the mode to leave Play,
            // and has no time limit of its own.
            master.LoadGamePlay(file);
            while (master.mode == PuppetMaster.Mode.Play) Play();
            Assert.InRange(Vector3.Distance(end, car.RigidBody.Position), 0, 1);
            Assert.Single(told);

            // A new recording does not continue the film that was played, and a damaged file does not end the recording.
            master.Play();
            PlaySeconds(1);
            // Record is called while the film still runs, so it has to leave Play and begin with
            // an empty save.
            master.Record();
            PlaySeconds(1);
            File.WriteAllBytes(file, [1, 2, 3]);
            master.LoadGamePlay(file);
            master.LoadGamePlay(file + ".none");
            Assert.Equal((3, PuppetMaster.Mode.Record), (told.Distinct().Count(), master.mode));
            // Only the one second since Record counts, which is 50 samples give or take one.
            // Appended to the old film there would be about 1000 more.
            Assert.InRange(master.save.Inputs.Count, 49, 51);
        }
        finally
        {
            File.Delete(file);
        }
    }

    [Fact]
    public void A_film_of_several_cars_lasts_until_the_last_has_ended_and_leads_its_camera_past_them()
    {
        Ground();
        var film = MovieMaking.Begin();
        // The films have 50 and 100 samples, so they last 1 and 2 seconds. At 1.2 seconds one car
        // is done while the other still drives.
        var (shorter, longer) = (film.Add(Car(), Straight(1)), film.Add(Car(at: new Vector3(20, 0, 0)), Straight(2)));
        var (ends, shown, gate) = (0, new List<float>(), new SceneObject("Gate"));
        film.Ended += () => ends++;
        film.PlayTimeLainTrack.Add("Gate", (_, time) => shown.Add(time));
        film.PlayTimeLainTrack.Add("Nobody", static (_, _) => Assert.Fail("Nothing is bound to it."));
        film.PlayTimeLainTrack.Bind("Gate", gate);
        film.AddCameraPlace(new Vector3(0, 3, 0));
        film.AddCameraPlace(new Vector3(0, 3, 40));
        var camera = film.Object.GetInChildren<TrackCamera>(hidden: true).Single();

        // What a car did alone before is no part of the film.
        shorter.Play();
        PlaySeconds(0.5);
        shorter.Stop();
        Assert.Equal(0, ends);

        Assert.True(film.JointPlay(isShown: true));
        PlaySeconds(1.2);
        Assert.Equal((PuppetMaster.Mode.Neutral, PuppetMaster.Mode.Play, true, 0), (shorter.mode, longer.mode, camera.Object.Active, ends));
        // After 1.2 of 2 seconds, an even run over the 40 between the two camera places gives 40 *
        // 1.2 / 2 = 24, the middle of this range.
        Assert.InRange(camera.Position, 20, 28);
        PlaySeconds(1);
        Assert.Equal((false, false, 1), (film.IsPlaying, camera.Object.Active, ends));
        Assert.InRange(shown[^1], 1.9f, 2);

        // The cars stand still afterwards, and a film that is cut ends them all.
        PlaySeconds(3);
        Assert.InRange(longer.Object.Get<Tarvo_CarControllerV3>()!.Speed, 0, 1);
        film.JointPlay(isShown: false);
        PlaySeconds(0.5);
        Assert.False(camera.Object.Active);
        film.JointStop();
        Assert.Equal((PuppetMaster.Mode.Neutral, PuppetMaster.Mode.Neutral, 2), (shorter.mode, longer.mode, ends));

        // Nobody waits for ever for a car whose tuning does not come.
        using var silent = new BackendClient(Task.FromResult(new Uri("https://nobody")), new Line { Answer = static _ => Line.Failure(BackendErrorCode.Refused) });
        OnlineServices.Backend = silent;
        var asked = film.CreateCar(new CarInfo { carId = "unknown" }, Straight(1));
        // The task needs both real time and game steps, so each round sleeps and then plays.
        // 10,000 rounds of 10 milliseconds bound the wait at roughly 100 seconds; a task still
        // open then has no exception, and the check below fails.
        for (var i = 0; i < 10_000 && !asked.IsCompleted; i++)
        {
            Thread.Sleep(10);
            Play();
        }
        // The backend is static and would outlive this test, so it is taken away before the
        // assertion can throw.
        OnlineServices.Backend = null!;
        Assert.IsType<BackendException>(asked.Exception?.InnerException);

        static Save Straight(int seconds)
        {
            var run = new Save();
            for (var i = 0; i < seconds * 50; i++)
            {
                // Full gas, forwards.
                run.Inputs.Add(new(1, 0, 0, 0, 1, 1, 0, 0, 0));
                // Z grows by 0.2 a sample, which at 50 samples a second matches the speed of 10
                // stored below. X is 10 for the short film and 20 for the long one, which keeps
                // the cars apart.
                run.Transforms.Add(new(new Vector3(seconds * 10, 0.5f, i * 0.2f), Quaternion.Identity));
                run.RigidBodies.Add(new(new Vector3(0, 0, 10), default));
            }
            return run;
        }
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
        // The first four are made from the valid bytes: nothing at all, one byte short, one byte
        // too many, and another first byte. The last is complete in form but holds NaN, which
        // Write lets through and Read must refuse.
        foreach (var bad in new[] { [], whole[..^1], [.. whole, 0], [1, .. whole[1..]], save.Write() })
            Assert.Throws<InvalidDataException>(() => Save.Read(bad));
    }
}
