/*
 * Synthesizes the signals of a party game, from brass calls for the crown to blasts, a siren and
 * the well. The table holds one function per name, and a clip is computed when its function is
 * called. Horn and Sweep return unfinished waves that Brass or a recipe mixes at chosen times; the
 * remaining helpers finish their clip themselves. Notes use the steps of Scale, while blasts,
 * metal and sirens use plain frequencies.
 */
using Orvo.Engine.Audio;
using static Orvo.Workshop.Sounds.Recipes.Scale;

namespace Orvo.Workshop.Sounds.Recipes;

/// <summary>Sounds of crown, bombs, gears and their well, each recognised before the thing itself is seen.</summary>
internal static class PartySounds
{
    public static readonly Dictionary<string, Func<SoundClip>> Recipes = new()
    {
        ["Party/Crown"] = () => Brass(1.6f, (0, 5), (0.09f, 8), (0.18f, 10), (0.32f, 13)),
        ["Party/CrownLost"] = () => Brass(1.2f, (0, 10), (0.13f, 8), (0.26f, 4)),
        ["Party/CrownStolen"] = () => Sweep(0.5f, 2600, 700).Add(Horn(6, 0.7f), 0.12f, 0.5f).Add(Horn(3, 0.8f), 0.27f, 0.6f).Peak(-6).Close(0.1f).ToClip(),
        ["Party/Bomb"] = Bomb,
        ["Party/Siren"] = Siren,
        ["Party/BombFalls"] = BombFalls,
        ["Party/Blast1"] = () => Blast(1, 70),
        ["Party/Blast2"] = () => Blast(2, 56),
        ["Party/WellOpens"] = WellOpens,
        ["Party/WellThrows"] = WellThrows,
        ["Party/Gear1"] = () => Gear(8, 3),
        ["Party/Gear2"] = () => Gear(9, 7),
        ["Party/Pumpkin"] = Pumpkin,
    };

    private static SampledClip Brass(float seconds, params ReadOnlySpan<(float At, int Step)> notes)
    {
        var wave = Wave.Silence(seconds);
        // Every horn note is held until the end of the clip, so the notes pile up into a chord.
        // The bar five steps higher doubles each start an octave above. A start must lie before
        // the total length.
        foreach (var (at, step) in notes) wave.Add(Horn(step, seconds - at), at, 0.6f).Add(Bar(step + 5, 0.12f), at, 0.35f);
        return wave.Room(0.7f, 0.1f).Peak(-6).Close(0.15f).ToClip();
    }

    // In a horn's note, the high overtones begin a moment later and end earlier than the low ones.
    private static Wave Horn(int step, float seconds) =>
        Wave.Struck(seconds, Step(step), (1, 1, 0.34f), (2, 0.8f, 0.28f), (3, 0.62f, 0.2f), (4, 0.4f, 0.14f), (5, 0.26f, 0.1f), (6, 0.14f, 0.07f))
            .Follow((0, 0), (0.025f, 1), (seconds, 0.7f));

    /// <summary>
    /// The buffer is 0.7 s longer than the sweep to leave space for notes on top: for CrownStolen
    /// it lasts 1.2 s, and its last horn ends at 1.07 s. Min holds the band at its final frequency
    /// during that silent rest.
    /// </summary>
    private static Wave Sweep(float seconds, float from, float to) =>
        Wave.Noise(seconds + 0.7f, 17).Band(time => Maths.Lerp(from, to, Math.Min(time / seconds, 1)), 1.4f).Follow((0, 0), (0.08f, 1), (seconds, 0));

    // A heavy bomb that is handed over, with its fuse burning.
    private static SampledClip Bomb()
    {
        var wave = Wave.Struck(0.3f, 150, (1, 1, 0.05f), (2.7f, 0.6f, 0.03f), (5.2f, 0.3f, 0.02f));
        var whole = Wave.Silence(1.5f).Add(wave, 0, 0.9f).Add(Wave.Grains(1.4f, 320, 5).HighPass(2600).Follow((0, 0), (0.06f, 1), (1.35f, 0)), 0.05f, 2.2f);
        // Three beeps at 0.2, 0.44 and 0.68 s. Each joins the neighbouring steps 3 and 2, A4 and F
        // sharp 4, with the upper one louder.
        for (var i = 0; i < 3; i++) whole.Add(Bar(3, 0.05f), 0.2f + i * 0.24f, 0.9f).Add(Bar(2, 0.05f), 0.2f + i * 0.24f, 0.5f);
        return whole.Peak(-6).Close(0.1f).ToClip();
    }

    // A hand-cranked siren, twice up and down.
    private static SampledClip Siren() =>
        Wave.Tone(2.8f, static time => 320 + 380 * MathF.Abs(MathF.Sin(time / 1.4f * MathF.PI))).Drive(2.5f)
            .Follow((0, 0), (0.25f, 1), (2.2f, 1), (2.75f, 0)).Room(0.8f, 0.15f).Peak(-9).Close(0.1f).ToClip();

    /// <summary>
    /// The whistle falls by 330 Hz a second, to about 545 Hz when it goes silent at 3.35 s. A much
    /// longer clip would need a gentler slope, since the pitch would reach zero at 5 s. It grows
    /// louder until 3 s, as if coming nearer.
    /// </summary>
    private static SampledClip BombFalls() =>
        Wave.Tone(3.4f, static time => 1650 - 330 * time + 9 * MathF.Sin(time * 34)).Follow((0, 0), (0.4f, 0.35f), (3, 1), (3.35f, 0))
            .Add(Wave.Noise(3.4f, 12).Band(static time => 2400 - 420 * time, 2.5f).Follow((0, 0), (3, 1), (3.35f, 0)), 0, 0.5f).Peak(-10).Close(0.05f).ToClip();

    // A crack, then a deep boom, then falling debris.
    private static SampledClip Blast(int seed, float hertz) =>
        Wave.Noise(2.6f, seed).LowPass(static time => 300 + 7000 * MathF.Exp(-time / 0.09f)).Decay(0.42f, 0.001f).Gain(2.2f)
            .Add(Wave.Tone(1.4f, time => hertz * (0.55f + MathF.Exp(-time / 0.12f))).Decay(0.38f, 0.003f), 0, 1.5f).Drive(1.8f)
            .Add(Wave.Grains(2.4f, 160, seed + 9).Band(900, 0.8f).Follow((0, 0), (0.3f, 1), (2.3f, 0)), 0.1f, 2.5f)
            .Room(0.9f, 0.12f).Peak(-3).Close(0.3f).ToClip();

    // Bolts draw back, a heavy wheel turns ever faster.
    private static SampledClip WellOpens()
    {
        // Three bolts sound at 0, 0.13 and 0.26 s, each 25 Hz higher, before the wheel begins at
        // 0.45 s.
        var wave = Wave.Silence(2.7f);
        for (var i = 0; i < 3; i++)
            wave.Add(Wave.Struck(0.3f, 180 + 25 * i, (1, 1, 0.05f), (2.4f, 0.6f, 0.035f), (4.6f, 0.4f, 0.02f)), i * 0.13f, 0.8f);
        // The pause is added first and shortened afterwards, so clicks come at 0.45, 0.62 and
        // about 0.78 s. Each pause is 7 percent shorter until it stays at 0.045 s, which keeps the
        // clicks apart. Their gain grows from 0.44 to nearly 0.85.
        for (var (time, pause) = (0.45f, 0.17f); time < 2.5f; time += pause, pause = Math.Max(pause * 0.93f, 0.045f))
            wave.Add(Wave.Struck(0.06f, 620, (1, 0.8f, 0.012f), (2.7f, 0.5f, 0.008f)), time, 0.35f + 0.2f * time);
        // The low tone starts with the first click and rises from 62 to about 137 Hz; it ends at
        // 2.65 s, just inside the buffer.
        return wave.Add(Wave.Tone(2.2f, static time => 62 + 34 * time).Follow((0, 0), (0.5f, 0.7f), (2.1f, 1), (2.2f, 0)), 0.45f, 0.5f)
            .Peak(-5).Close(0.05f).ToClip();
    }

    /// <summary>
    /// Air and a low tone rise together from the start, and the two high notes come at 0.1 and 0.17
    /// s, while the rush is already fading.
    /// </summary>
    private static SampledClip WellThrows() =>
        Wave.Noise(0.7f, 44).Band(static time => 500 + 3400 * time, 0.9f).Decay(0.14f, 0.004f).Gain(2)
            .Add(Wave.Tone(0.5f, static time => 95 + 260 * time).Decay(0.12f, 0.003f), 0, 0.9f)
            .Add(Bar(10, 0.12f), 0.1f, 0.6f).Add(Bar(12, 0.14f), 0.17f, 0.6f).Peak(-5).Close(0.08f).ToClip();

    /// <summary>A coin of steel that drops into a box of others.</summary>
    private static SampledClip Gear(int step, int seed)
    {
        var wave = Wave.Struck(0.6f, Step(step), (1, 1, 0.1f), (2.76f, 0.7f, 0.08f), (5.4f, 0.45f, 0.05f), (8.9f, 0.2f, 0.03f));
        // Counting starts at 1 because the gain is divided by i: 0.4, 0.2, then 0.13. The seed
        // only delays the rattle: 3 gives 0.071, 0.121 and 0.171 s, and 7 comes 0.028 s later.
        for (var i = 1; i < 4; i++)
            wave.Add(Wave.Struck(0.2f, Step(step + i) * 1.5f, (1, 1, 0.03f), (2.76f, 0.6f, 0.02f)), 0.05f * i + 0.007f * seed, 0.4f / i);
        return wave.Peak(-7).Close(0.05f).ToClip();
    }

    /// <summary>
    /// The square of the time makes the pitch rise slowly at first and then faster, from 240
    /// towards 465 Hz, under three climbing notes.
    /// </summary>
    private static SampledClip Pumpkin() =>
        Wave.Tone(0.5f, static time => 240 + 900 * time * time).Decay(0.12f, 0.006f)
            .Add(Bar(5, 0.1f), 0.08f, 0.8f).Add(Bar(6, 0.1f), 0.16f, 0.8f).Add(Bar(9, 0.14f), 0.24f, 0.9f).Peak(-7).Close(0.08f).ToClip();
}
