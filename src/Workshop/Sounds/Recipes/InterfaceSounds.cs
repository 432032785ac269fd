/*
 * Synthesizes the sounds of menus, purchases, chests and race results, each stored in a table as a
 * function that runs only when called. Two kinds of helper work together: some return an
 * unfinished Wave, such as Chord, Clunk, Ratchet and ImpactGun, and others finish a clip with
 * Peak, Close and ToClip. Recipes mix the unfinished parts at chosen times and finish the sum
 * themselves, or hand it to Coins, which does both. Pitches given as steps come from Scale, where
 * five steps make an octave.
 */
using Orvo.Engine.Audio;
using static Orvo.Workshop.Sounds.Recipes.Scale;

namespace Orvo.Workshop.Sounds.Recipes;

/// <summary>Short, dry sounds of buttons, purchases and rewards, all in one key. Each note is a time in seconds and a step of <see cref="Scale"/>.</summary>
internal static class InterfaceSounds
{
    /// <summary>
    /// A pair in these lists is a start in seconds, then a step of the scale, so (0.06f, 8) is A5
    /// after 60 ms. Names are set through the indexer: a repeated name replaces the earlier recipe
    /// without an error.
    /// </summary>
    public static readonly Dictionary<string, Func<SoundClip>> Recipes = new()
    {
        ["Interface/Click"] = () => Tap(8, 0.03f),
        ["Interface/Choose"] = () => Tap(10, 0.022f),
        ["Interface/Back"] = () => Notes(0.22f, 0.05f, (0, 6), (0.045f, 4)),
        ["Interface/Cancel"] = () => Notes(0.26f, 0.05f, (0, 5), (0.06f, 3)),
        ["Interface/Confirm"] = () => Notes(0.3f, 0.07f, (0, 5), (0.06f, 8)),
        ["Interface/Error"] = Error,
        ["Interface/Notification"] = () => Bells(0.9f, (0, 8), (0.09f, 10)),
        ["Interface/CurrencyUp"] = () => Notes(0.4f, 0.04f, (0, 5), (0.04f, 6), (0.08f, 8), (0.12f, 9), (0.16f, 10)),
        ["Interface/CurrencyDown"] = () => Notes(0.35f, 0.035f, (0, 10), (0.04f, 9), (0.08f, 8), (0.12f, 6), (0.16f, 5)),
        ["Interface/Buy"] = () => Coins(Chord(0.9f, (0, 5), (0.05f, 7), (0.1f, 10)), 0.14f, 5),
        ["Interface/BuyCar"] = () => Coins(Chord(1.8f, (0, 0), (0.07f, 3), (0.14f, 5), (0.21f, 7), (0.3f, 10)), 0.4f, 9),
        ["Interface/SellCar"] = () => Coins(Chord(1.2f, (0, 10), (0.07f, 7), (0.14f, 5)), 0.2f, 12),
        ["Interface/SwitchCar"] = SwitchCar,
        ["Interface/Install"] = () =>
            Wave.Silence(0.5f).Add(Clunk(2, 0.6f)).Add(Ratchet(4, 0.035f), 0.1f, 0.5f).Add(Bar(5), 0.27f, 0.5f).Peak(-7).Close().ToClip(),
        ["Interface/InstallTuning"] = () =>
            Wave.Silence(0.95f).Add(ImpactGun(0.42f), 0, 0.7f).Add(Clunk(5, 1), 0.48f).Add(Bar(8, 0.09f), 0.56f, 0.35f).Peak(-6).Close().ToClip(),
        ["Interface/ChangeTires"] = () =>
            Wave.Silence(1.3f).Add(ImpactGun(0.3f), 0, 0.7f).Add(ImpactGun(0.34f), 0.42f, 0.75f).Add(Clunk(1, 1.2f), 0.86f).Peak(-6).Close().ToClip(),
        ["Interface/ChangeOil"] = ChangeOil,
        ["Interface/Repair"] = () =>
            Wave.Silence(0.9f).Add(Ratchet(9, 0.042f), 0, 0.6f).Add(Clunk(3, 0.8f), 0.44f).Add(Bar(8, 0.09f), 0.52f, 0.4f).Peak(-7).Close().ToClip(),
        ["Interface/Paint"] = Paint,
        ["Interface/UpgradeGarage"] = () =>
            Chord(1.8f, (0, -5), (0.02f, 0), (0.12f, 3), (0.22f, 5), (0.34f, 8)).Add(Clunk(7, 1.6f), 0, 0.5f).Peak(-6).Close(0.2f).ToClip(),
        ["Interface/CompleteTask"] = () => Bells(1.5f, (0, 5), (0.1f, 7), (0.2f, 8), (0.32f, 10)),
        ["Interface/SimpleChest"] = () => Chest(3, 1.2f),
        ["Interface/RareChest"] = () => Chest(5, 1.7f),
        ["Interface/LegendaryChest"] = () => Chest(9, 2.6f),
        // The mirror of a camera, which goes up and comes down.
        ["Interface/Photo"] = static () => Clunk(3, 0.12f).Add(Clunk(9, 0.2f), 0.09f, 0.8f).Peak(-8).Close(0.05f).ToClip(),
        ["Interface/RouletteTick"] = () => Tap(7, 0.012f),
        ["Interface/Countdown"] = () => Chord(0.5f, (0, 5), (0, 0)).Peak(-7).Close(0.1f).ToClip(),
        ["Interface/Go"] = () => Chord(1.2f, (0, 5), (0, 7), (0, 10), (0, 0)).Peak(-5).Close(0.2f).ToClip(),

        ["Result/Gold"] = () => Fanfare(0.11f, 0, 5, 7, 10, 12, 15),
        ["Result/Silver"] = () => Fanfare(0.11f, 0, 5, 7, 10),
        ["Result/Bronze"] = () => Fanfare(0.12f, 0, 3, 5),
        ["Result/None"] = () => Fanfare(0.16f, 3, 1, 0),
    };

    /// <summary>
    /// The bar is cut to 0.12 s, about half its default length, as a tap fades within a few
    /// hundredths of a second.
    /// </summary>
    private static SampledClip Tap(int step, float fade) => Bar(step, fade, 0.12f).Peak(-9).Close().ToClip();

    private static SampledClip Notes(float seconds, float fade, params ReadOnlySpan<(float At, int Step)> notes)
    {
        var wave = Wave.Silence(seconds);
        // Each note carries its own start, so the order of the list doesn't matter and close notes
        // overlap and add up.
        foreach (var (at, step) in notes) wave.Add(Bar(step, fade), at);
        // Peak has to follow the loop: the level depends on the sum of the overlapping notes, not
        // on a single one.
        return wave.Peak(-9).Close(0.02f).ToClip();
    }

    /// <summary>
    /// Returns the wave without setting its level, because callers still add coins, a clunk or an
    /// echo before they finish it.
    /// </summary>
    private static Wave Chord(float seconds, params ReadOnlySpan<(float At, int Step)> notes)
    {
        var wave = Wave.Silence(seconds);
        // Every note sounds twice at the same moment: a long struck tone gives the body, and a
        // short wooden bar gives the attack that ties it to the taps.
        foreach (var (at, step) in notes)
            wave.Add(Wave.Struck(seconds, Step(step), (1, 1, 0.3f), (2, 0.4f, 0.2f), (3, 0.2f, 0.13f), (4.02f, 0.1f, 0.08f)).Decay(0.5f, 0.002f), at, 0.5f)
                .Add(Bar(step, 0.08f), at, 0.5f);
        return wave;
    }

    private static SampledClip Bells(float seconds, params ReadOnlySpan<(float At, int Step)> notes)
    {
        var wave = Wave.Silence(seconds);
        // The overtones at 2.756 and 5.4 are no whole multiples of the note, which makes it ring
        // like metal. The one at 0.5 lies an octave below and fades last.
        foreach (var (at, step) in notes)
            wave.Add(Wave.Struck(seconds, Step(step), (1, 1, 0.22f), (2.756f, 0.3f, 0.1f), (5.4f, 0.14f, 0.05f), (0.5f, 0.2f, 0.25f)), at);
        return wave.Peak(-8).Close(0.1f).ToClip();
    }

    private static SampledClip Fanfare(float pace, params ReadOnlySpan<int> steps)
    {
        // Six steps at a pace of 0.11 s give 2.26 s. The last chord starts at 0.55 s and lasts 1.5
        // s, so 0.21 s remain for the echo.
        var wave = Wave.Silence(steps.Length * pace + 1.6f);
        // Subtracting 5 steps doubles the note exactly one octave lower, as the scale has five
        // notes. Only the last chord has full strength, so the fanfare leads up to it.
        for (var i = 0; i < steps.Length; i++)
            wave.Add(Chord(1.5f, (0, steps[i]), (0, steps[i] - 5)), i * pace, i == steps.Length - 1 ? 1 : 0.7f);
        return wave.Room(0.8f, 0.12f).Peak(-6).Close(0.3f).ToClip();
    }

    private static SampledClip Error()
    {
        // Step -2 is A3, 220 Hz, since steps below zero continue the scale downwards. One thud is
        // built and mixed in twice, 95 ms apart.
        var thud = Wave.Struck(0.12f, Step(-2), (1, 1, 0.035f), (2, 0.7f, 0.03f), (3, 0.5f, 0.02f), (5, 0.25f, 0.012f)).LowPass(1400);
        return Wave.Silence(0.28f).Add(thud).Add(thud, 0.095f).Peak(-7).Close(0.02f).ToClip();
    }

    /// <summary>
    /// The coins are mixed straight into the wave that is passed in, so a caller should hand over a
    /// fresh one and not use it again. The table passes a new Chord each time.
    /// </summary>
    private static SampledClip Coins(Wave under, float at, int count)
    {
        // The seed is the number of coins, so changing the count also changes how all of them are
        // scattered.
        var noise = new Noise(count);
        for (var i = 0; i < count; i++)
        {
            // 7 leaves a remainder of 1 when divided by 6, so the pitch climbs one step per coin
            // and wraps within steps 17 to 22. Five coins take 22, 17, 18, 19 and 20.
            var hertz = Step(17 + (i * 7 + count) % 6);
            var coin = Wave.Struck(0.3f, hertz, (1, 1, 0.05f), (1.47f, 0.7f, 0.04f), (2.09f, 0.5f, 0.03f), (2.56f, 0.3f, 0.02f));
            // The first random number shifts the time and the second the loudness. Arguments are
            // evaluated from left to right, so swapping these draws changes the sound.
            under.Add(coin, at + i * 0.045f + noise.Next() * 0.012f, 0.12f + 0.04f * noise.Next());
        }
        return under.Peak(-7).Close(0.1f).ToClip();
    }

    private static SampledClip Chest(int notes, float seconds)
    {
        // The number of notes is also the seed of the clunk, so a richer chest has a slightly
        // higher thud: about 177 Hz for 3 notes, 190 Hz for 9.
        var wave = Wave.Silence(seconds).Add(Clunk(notes, 1), 0, 0.5f);
        // The hiss climbs from 500 to 5500 Hz while its loudness grows from zero. Placed at 0.05
        // s, it ends at 0.4 s, just when the first note strikes.
        var rise = Wave.Noise(0.35f, 3).Band(time => 500 + 5000 * time / 0.35f, 1.2f).Change((sample, time) => sample * time / 0.35f);
        wave.Add(rise, 0.05f, 0.5f);
        // Steps go up by two, but by one between the fifth and sixth note: 5, 7, 9, 11, 13, 14,
        // 16, 18, 20.
        for (var i = 0; i < notes; i++) wave.Add(Chord(1.2f, (0, 5 + i * 2 - (i > 4 ? 1 : 0))), 0.4f + i * 0.085f, 0.5f);
        return wave.Room(0.9f, 0.14f).Peak(-6).Close(0.3f).ToClip();
    }

    /// <summary>
    /// The whoosh rises from 500 to 3100 Hz at 0.17 s and is back at 0.34 s, where Min holds it so
    /// that the sine can't go below zero. The thump starts at the top of that arc.
    /// </summary>
    private static SampledClip SwitchCar() =>
        Wave.Noise(0.4f, 8).Band(time => 500 + 2600 * MathF.Sin(MathF.PI * Math.Min(1, time / 0.34f)), 1.1f)
            .Follow((0, 0), (0.13f, 1), (0.38f, 0))
            .Add(Wave.Tone(0.2f, time => 110 - 160 * time).Decay(0.05f), 0.17f, 0.7f).Peak(-10).Close().ToClip();

    /// <summary>
    /// The curve swells at 0.05 s and again at 0.45 s, like two strokes of a spray can, with two
    /// clicks of the ratchet at the start.
    /// </summary>
    private static SampledClip Paint() =>
        Wave.Noise(0.85f, 21).HighPass(2400).Band(5200, 0.7f)
            .Follow((0, 0), (0.05f, 1), (0.3f, 0.55f), (0.45f, 0.95f), (0.7f, 0.6f), (0.84f, 0))
            .Add(Ratchet(2, 0.05f), 0, 0.25f).Peak(-12).Close(0.03f).ToClip();

    private static SampledClip ChangeOil()
    {
        var wave = Wave.Silence(1.3f);
        var noise = new Noise(4);
        // Bubbles start about every 0.095 s, from 0.05 to 1 s. Each draws its pitch, time and
        // loudness in that order from one sequence, so an added draw alters all that follow.
        for (var i = 0; i < 11; i++)
        {
            // The sound of a filling bottle gets higher towards its neck.
            var hertz = 240 + i * 22 + noise.Next() * 25;
            // Within its 0.11 s each bubble rises by about half of its own pitch, which makes it
            // sound like a drop of liquid and not a note.
            var bubble = Wave.Tone(0.11f, time => hertz * (1 + 4.5f * time)).Decay(0.026f, 0.006f);
            wave.Add(bubble, 0.05f + i * 0.095f + noise.Next() * 0.015f, 0.7f + 0.3f * noise.Next());
        }
        return wave.Add(Wave.Noise(1.2f, 6).Band(900, 0.8f).Follow((0, 0), (0.1f, 1), (1, 0.8f), (1.18f, 0)), 0, 0.12f).Peak(-8).Close(0.05f).ToClip();
    }

    /// <summary>A heavy metal part that falls into place.</summary>
    private static Wave Clunk(int seed, float weight)
    {
        // Four times the weight halves the pitch: weight 1 starts from 170 Hz, and 0.12, used for
        // the camera, from about 491 Hz. The weight must be above zero. The seed raises the pitch
        // by 1.3 percent per unit and also picks the noise.
        var hertz = 170 / MathF.Sqrt(weight) * (1 + seed * 0.013f);
        return Wave.Struck(0.35f, hertz, (1, 1, 0.035f), (2.3f, 0.6f, 0.03f), (4.1f, 0.45f, 0.025f), (6.7f, 0.35f, 0.02f), (10.3f, 0.2f, 0.012f))
            .Add(Wave.Noise(0.05f, seed).LowPass(3800).Decay(0.006f, 0.0003f), gain: 1.2f);
    }

    private static Wave Ratchet(int teeth, float pace)
    {
        // Nine teeth at 0.042 s need 0.428 s. The last one starts at 0.336 s and is over 0.03 s
        // later, so the clicks end before the clunk that Repair places at 0.44 s.
        var wave = Wave.Silence(teeth * pace + 0.05f);
        for (var i = 0; i < teeth; i++)
            wave.Add(Wave.Noise(0.03f, i + 60).Band(3100, 3).Decay(0.004f, 0.0002f), i * pace, 2.4f)
                .Add(Wave.Struck(0.03f, 1450, (1, 0.5f, 0.005f), (2.7f, 0.4f, 0.004f)), i * pace);
        return wave;
    }

    private static Wave ImpactGun(float seconds)
    {
        // The motor noise keeps its level until 0.05 s before the end and then falls evenly to
        // zero, so that it doesn't break off.
        var wave = Wave.Noise(seconds, 33).Band(2100, 0.9f).Change((sample, time) => sample * 0.3f * Math.Min(1, (seconds - time) / 0.05f));
        // Blows follow every 0.026 s, about 38 a second, and stop before the noise fades. A burst
        // of 0.3 s has nine of them.
        for (var time = 0.03f; time < seconds - 0.05f; time += 0.026f)
            wave.Add(Wave.Struck(0.06f, 390, (1, 0.8f, 0.008f), (3.3f, 0.7f, 0.007f), (7.1f, 0.5f, 0.005f), (11.9f, 0.3f, 0.003f)), time);
        return wave;
    }
}
