using Orvo.Engine.Audio;
using Orvo.Game.Base;

namespace Orvo.Workshop.Sounds.Songs;

/// <summary>
/// Plays a song note by note, so that minutes of music need almost no memory. Notes ring on over the loop point, and melodies
/// differ each time the song repeats.
/// </summary>
internal sealed class SongClip : SoundClip
{
    private readonly Song song;
    private readonly Bar[] bars;
    private readonly Player[] players;

    public SongClip(Song song)
    {
        this.song = song;
        var names = song.Parts.Keys.ToList();
        players = [.. song.Parts.Values.Select(part => new Player(part, Instrument.Named(part.Instrument)))];
        bars = [.. song.Form.SelectMany((name, place) => song.Sections[name].Chords.Select((chord, bar) =>
            new Bar(Chord.Read(chord), [.. song.Sections[name].Parts.Select(part => names.IndexOf(part))], bar, Tune(name, place))))];
    }

    public override float Length => bars.Length * Song.StepsInBar * FramesInStep / Rate;
    public override bool IsStereo => true;

    // A step is a sixteenth, and the tempo counts quarters.
    private float FramesInStep => 15 / song.Tempo * Rate;

    // The seed of a section's melody: the section keeps it the second time, then gets a new one.
    private int Tune(string section, int place) =>
        section.Sum(letter => letter) + song.Form.Take(place).Count(name => name == section) / 2 * 97;

    public override SoundReader Open(bool loop = false) => new Reader(this, loop);

    private readonly record struct Bar(int[] Chord, int[] Players, int InSection, int Seed);

    private readonly record struct Player(Song.Part Part, Instrument Instrument);

    private sealed class Reader(SongClip clip, bool loop) : SoundReader
    {
        private const int Polyphony = 64;
        private const int LongestPiece = 1024;

        /// <summary>The five notes of <see cref="Scale"/>, here as distances from C, like chords.</summary>
        private static readonly int[] FiveNotes = [2, 4, 6, 9, 11];

        /// <summary>Which bars of a section share their melody: a phrase, an answer, the phrase again, another answer.</summary>
        private static readonly int[] Phrases = [0, 1, 0, 2];

        private readonly Note[] notes = new Note[Polyphony];
        /// <summary>For each player, where on the scale his melody is.</summary>
        private readonly int[] melodies = new int[clip.players.Length];
        private readonly Reverb room = new(clip.song.Echo, 0.5f);
        private readonly float[] echoLeft = new float[LongestPiece], echoRight = new float[LongestPiece];
        private readonly float gain = Loudness.ToGain(clip.song.Decibels);
        private readonly int steps = clip.bars.Length * Song.StepsInBar;
        private double frame;
        private int nextStep;

        public override double Position
        {
            get => frame / Rate % clip.Length;
            set
            {
                frame = Math.Max(0, value) * Rate;
                nextStep = (int)Math.Ceiling(frame / clip.FramesInStep);
                Array.Clear(notes);
            }
        }

        public override int Read(Span<float> left, Span<float> right, float speed, float endSpeed)
        {
            var count = left.Length;
            left.Clear();
            right.Clear();
            var sendLeft = echoLeft.AsSpan(0, count);
            var sendRight = echoRight.AsSpan(0, count);
            sendLeft.Clear();
            sendRight.Clear();

            var end = frame + count * speed;
            for (; Time(nextStep) < end && (loop || nextStep < steps); nextStep++)
                Play(nextStep, Math.Max(0, (int)((Time(nextStep) - frame) / speed)));
            frame = end;
            var playing = false;
            for (var i = 0; i < notes.Length; i++)
            {
                if (notes[i].Sample is null) continue;
                playing = true;
                notes[i].Add(left, right, sendLeft, sendRight, speed);
            }
            room.Add(sendLeft, sendRight, left, right);
            return loop || playing || nextStep < steps ? count : 0;
        }

        public override bool Skip(int frames, float speed)
        {
            Position = frame / Rate + frames * speed / Rate;
            return loop || nextStep < steps;
        }

        private double Time(int step) => (step + ((step & 1) == 1 ? clip.song.Swing : 0)) * (double)clip.FramesInStep;

        private void Play(int step, int offset)
        {
            var round = step / steps;
            var bar = clip.bars[step % steps / Song.StepsInBar];
            var inBar = step % Song.StepsInBar;
            foreach (var index in bar.Players)
            {
                var part = clip.players[index].Part;
                var sign = part.Rhythm[(bar.InSection * Song.StepsInBar + inBar) % part.Rhythm.Length];
                if (sign != '.') Play(index, bar, inBar, sign, round, offset);
            }
        }

        /// <param name="sign">What the player does at this step; <see cref="Song.Part.Rhythm"/> explains the signs of each style.</param>
        private void Play(int index, Bar bar, int inBar, char sign, int round, int offset)
        {
            var part = clip.players[index].Part;
            // The same place of a phrase gets the same random numbers, but other ones the next time the song repeats.
            var luck = new Noise(1 + bar.Seed * 7 + index * 131 + Phrases[bar.InSection % Phrases.Length] * 1009 + inBar * 31 + round * 7919);
            luck.Next();
            var touch = 1 + 0.1f * luck.Next();
            switch (part.Style)
            {
                case Style.Drum:
                    Strike(index, 0, (sign == 'o' ? 0.45f : 1) * touch, offset);
                    break;
                case Style.Chords:
                    var chord = Chord.Spread(bar.Chord, part.Lowest);
                    // The notes of a chord begin a little apart, as with real fingers.
                    for (var i = 0; i < chord.Length; i++)
                        Strike(index, chord[i], (sign == 'o' ? 0.55f : 1) * touch, offset + i * 430, (i - (chord.Length - 1) / 2f) * 0.16f);
                    break;
                case Style.Arpeggio:
                    var spread = Chord.Spread(bar.Chord, part.Lowest);
                    var place = sign - '0';
                    Strike(index, spread[place % spread.Length] + place / spread.Length * 12, touch, offset);
                    break;
                case Style.Bass:
                    var root = part.Lowest + ((bar.Chord[0] - part.Lowest) % 12 + 12) % 12;
                    Strike(index, sign switch { '5' => root + 7 - (root - part.Lowest > 5 ? 12 : 0), '8' => root + 12, _ => root }, touch, offset);
                    break;
                case Style.Melody:
                    if (inBar == 0) melodies[index] = 3 + (int)(luck.Next() * 3.5f);
                    if ((luck.Next() + 1) * 5 > sign - '0') break;
                    melodies[index] = Move(melodies[index], luck.Next());
                    Strike(index, Melody(bar, part.Lowest, melodies[index], inBar % 8 == 0), touch * (0.8f + 0.2f * luck.Next()), offset);
                    break;
            }
        }

        // The next note of a melody: mostly a neighbour, now and then further away, and from the edges back to the middle.
        private static int Move(int from, float luck)
        {
            var way = from > 5 ? -1 : from < 2 ? 1 : MathF.Sign(luck);
            return from + way * (MathF.Abs(luck) > 0.7f ? 2 : 1);
        }

        // On strong beats the note belongs to the chord; on others it is one of the five notes that fit everything.
        private static int Melody(Bar bar, int lowest, int step, bool strong)
        {
            int[] scale = [.. FiveNotes.Select(five => lowest + ((five - lowest) % 12 + 12) % 12).Order()];
            var note = scale[step % scale.Length] + step / scale.Length * 12;
            for (var away = 0; strong && away < 3; away++)
            {
                if (bar.Chord.Contains((note - away) % 12)) return note - away;
                if (bar.Chord.Contains((note + away) % 12)) return note + away;
            }
            return note;
        }

        private void Strike(int index, int note, float strength, int offset, float pan = 0)
        {
            var (part, instrument) = clip.players[index];
            var (sample, speed) = instrument.For(note);
            var free = 0;
            for (var i = 0; i < notes.Length; i++)
            {
                if (notes[i].Sample is null)
                {
                    free = i;
                    break;
                }
                if (notes[i].Age > notes[free].Age) free = i;
            }
            var angle = (Math.Clamp(part.Pan + pan, -1, 1) + 1) * MathF.PI / 4;
            var loudness = Loudness.ToGain(part.Decibels) * strength * gain * MathF.Sqrt(2);
            notes[free] = new Note
            {
                Sample = sample,
                Speed = speed,
                Loops = instrument.Loops,
                // Looped notes start at different places of their sample, or the strings would sound like a single one.
                At = instrument.Loops ? (note * 7919 + offset) % sample.Length : 0,
                Wait = offset,
                Left = MathF.Cos(angle) * loudness,
                Right = MathF.Sin(angle) * loudness,
                Echo = part.Echo,
                Held = (int)(part.Hold * clip.FramesInStep),
                Level = instrument.Rise > 0 ? 0 : 1,
                Rise = instrument.Rise > 0 ? 1 - MathF.Exp(-1 / (instrument.Rise * 0.4f * Rate)) : 1,
                Fade = 1 - MathF.Exp(-1 / (instrument.Fade * 0.5f * Rate)),
            };
        }
    }

    private struct Note
    {
        public float[]? Sample;
        public double At;
        public float Speed, Left, Right, Echo, Level;
        /// <summary>The share of the way to its full level that a held note goes in each sample, and to silence one that is let go.</summary>
        public float Rise, Fade;

        /// <summary>Samples until the note begins.</summary>
        public int Wait;
        /// <summary>Samples for which it is held.</summary>
        public int Held;
        /// <summary>Samples since it began.</summary>
        public int Age;
        public bool Loops;

        public void Add(Span<float> left, Span<float> right, Span<float> echoLeft, Span<float> echoRight, float speed)
        {
            var sample = Sample!;
            var start = Math.Min(Wait, left.Length);
            Wait -= start;
            for (var i = start; i < left.Length; i++)
            {
                var index = (int)At;
                if (index + 1 >= sample.Length)
                {
                    if (!Loops)
                    {
                        Sample = null;
                        return;
                    }
                    At -= sample.Length - 1;
                    index = (int)At;
                }
                Level += Age < Held ? (1 - Level) * Rise : -Level * Fade;
                var value = (sample[index] + (sample[index + 1] - sample[index]) * (float)(At - index)) * Level;
                left[i] += value * Left;
                right[i] += value * Right;
                echoLeft[i] += value * Left * Echo;
                echoRight[i] += value * Right * Echo;
                At += Speed * speed;
                Age++;
            }
            if (Age > Held && Level < 0.0005f) Sample = null;
        }
    }
}
