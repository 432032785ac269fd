/*
 * Builds a solid dog and animates it without end. DogDesign puts a collider and a DogController on
 * the map object; the controller builds the figure when it wakes and, on start, draws one row of
 * Cycles that the dog keeps for good. Live goes through that row, picks a mood for each entry and
 * repeats it until its time is up. Show poses the figure from the seconds since the round began,
 * so the moods keep no state of their own.
 */
using Orvo.Contract;
using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Commands;
using Orvo.Game.Match;

namespace Orvo.Game.World.Props;

/// <summary>A dog that stays at its place: it sits, sniffs, scratches and barks.</summary>
[OnMaps("dog", GameType.FreeRoam)]
public sealed class DogDesign : MapThing
{
    private const float Size = 0.5f;

    protected override void Build(SceneObject thing)
    {
        thing.Transform.LocalScale = new Vector3(Size);
        // Cars bounce off softly, and find room to drive around.
        thing.Add<BoxCollider>(static body => (body.Size, body.Center, body.Surface) = (new Vector3(1.1f, 1.8f, 2.6f), new Vector3(0, 0.9f, 0), Surface.Named("Tyres")));
        thing.Add<DogController>();
    }
}

/// <summary>Lets a dog go through its moods, again and again. Some dogs are lazy, others lively.</summary>
public sealed class DogController : Component
{
    /// <summary>
    /// The moods must stay above Cycles: static fields are set in the order of the text, and Cycles
    /// would otherwise be filled with null. A pose has to set the head, as Show does not straighten
    /// it.
    /// </summary>
    private static readonly Mood
        Stand = new(2.4f, static (dog, time) =>
        {
            // 1.3 * 2.4 s is 3.12, nearly pi, so the sideways turn is back near 0 when the round
            // starts over.
            dog.Head.LocalAngles = new Vector3(4 * MathF.Sin(time * 2), 35 * MathF.Sin(time * 1.3f), 0);
            Wag(dog, time, 18, 7);
        }),
        Sit = new(3, static (dog, time) =>
        {
            Sink(dog);
            dog.Head.LocalAngles = new Vector3(-14, 20 * MathF.Sin(time * 1.05f), 12 * MathF.Sin(time * 0.9f));
            Wag(dog, time, 26, 9);
        }),
        Sniff = new(2, static (dog, time) =>
        {
            dog.Body.LocalAngles = new Vector3(9, 0, 0);
            dog.Head.LocalAngles = new Vector3(38 + 6 * MathF.Sin(time * 14), 24 * MathF.Sin(time * MathF.PI), 0);
            Wag(dog, time, 10, 5);
        }),
        Scratch = new(1.6f, static (dog, time) =>
        {
            Sink(dog);
            dog.Head.LocalAngles = new Vector3(6, 30, 24 + 5 * MathF.Sin(time * 30));
            // Must follow Sink, which folds this leg to -78 degrees; here it swings between -117
            // and -73.
            dog.Legs[2].LocalAngles = new Vector3(-95 + 22 * MathF.Sin(time * 30), 0, 0);
        }),
        Bark = new(0.7f, static (dog, time) =>
        {
            // The sine's negative half is cut off. 18 * 0.7 s is 12.6, about two full turns, so
            // the dog jerks twice in a round.
            var jerk = MathF.Max(0, MathF.Sin(time * 18));
            dog.Body.LocalPosition = new Vector3(0, 0.1f * jerk, 0);
            dog.Head.LocalAngles = new Vector3(-10 - 22 * jerk, 0, 0);
            Wag(dog, time, 30, 12);
        })
        { Sound = "event:/Games/Bark" };

    /// <summary>What each kind of dog does in turn: one of the given moods, for so many seconds, or once where no seconds are given.</summary>
    private static readonly (Mood[] Moods, Spread? Seconds)[][] Cycles =
    [
        [([Sit], new(5, 12)), ([Scratch, Sniff], null), ([Sit, Stand], new(4, 9)), ([Bark], null)],
        [([Stand], new(2, 5)), ([Sniff], new(2, 6)), ([Bark], new(0.5f, 2)), ([Stand, Sit], new(3, 6)), ([Scratch, Bark], null)],
    ];

    private DogFigure figure = null!;

    protected override void OnWake()
    {
        figure = DogFigure.Build(Object);
        foreach (var part in Object.GetInChildren<MeshRenderer>()) part.Levels = [new DetailLevel(110, null)];
    }

    protected override void OnStart() => StartRoutine(Live(Draw.Of(Cycles)));

    private IEnumerator Live((Mood[] Moods, Spread? Seconds)[] cycle)
    {
        while (true)
            foreach (var (moods, seconds) in cycle)
            {
                var mood = Draw.Of(moods);
                // Without seconds this is 0, and the loop ends after one round. A round is not cut
                // short: if 2 s are drawn, Bark starts at about 0, 0.7 and 1.4 s and ends near
                // 2.1.
                var until = seconds is { } range ? Clock.Time + Draw.Float(range.From, range.To) : 0;
                do
                {
                    if (mood.Sound is { } sound) Sound.Play(sound, Object);
                    for (var time = 0f; time < mood.Length; time += Clock.FrameTime)
                    {
                        // An unseen dog is not posed, but its time runs on and its barks are still
                        // played.
                        if (figure.Body.Object.Get<MeshRenderer>()!.IsSeen) Show(mood, time);
                        yield return null;
                    }
                }
                while (Clock.Time < until);
            }
    }

    private void Show(Mood mood, float time)
    {
        (figure.Body.LocalPosition, figure.Body.LocalAngles) = (Vector3.Zero, Vector3.Zero);
        // Undoes what Sink and Scratch did to the legs. The tail is not reset, so it holds still
        // during Scratch, which does not set it.
        foreach (var leg in figure.Legs) leg.LocalAngles = Vector3.Zero;
        mood.Pose(figure, time);
    }

    private static void Wag(DogFigure dog, float time, float far, float speed) => dog.Tail.LocalAngles = new Vector3(0, 0, far * MathF.Sin(time * speed));

    /// <summary>Lowers the hind legs.</summary>
    private static void Sink(DogFigure dog)
    {
        (dog.Body.LocalPosition, dog.Body.LocalAngles) = (new Vector3(0, -0.28f, 0), new Vector3(-24, 0, 0));
        foreach (var leg in dog.Legs[2..]) leg.LocalAngles = new Vector3(-78, 0, 0);
    }

    /// <param name="Length">Seconds.</param>
    private sealed record Mood(float Length, Action<DogFigure, float> Pose)
    {
        /// <summary>Heard when it begins.</summary>
        public string? Sound { get; init; }
    }
}
