using Orvo.Game.Match.Cars;

namespace Orvo.Game.Match.Bots;

// Meeting another car excites its driver: he may use his nitro, and show what he feels. Now and then his mind wanders.
public sealed partial class Tarvo_AICarController
{
    /// <summary>The driver's <see cref="boostInput"/> while he burns nitro; without it, that is 1.</summary>
    private const float NitroPower = 2.5f;
    private const float LargestSlip = 0.3f;
    private static readonly int[] Emoji = [6, 2, 34, 41, 9];

    private Routine? timerEnterNitro, timerEnterEmoji;
    private bool specialNitro;
    /// <summary>By how much the driver steers wrongly at the moment.</summary>
    private float slip;

    /// <summary>From time to time the driver steers a little too much or too little for a moment, and lifts his foot when he notices.</summary>
    private IEnumerator MakeMistakes()
    {
        while (true)
        {
            yield return Wait.Seconds(Draw.Float(8, 20));
            slip = Draw.Float(-LargestSlip, LargestSlip);
            yield return Wait.Seconds(Draw.Float(0.4f, 0.8f));
            slip = 0;
        }
    }

    private void UseNitroAgainstCars()
    {
        if (touchingMachine && carController.NoS > 0) StartNitro(isReal: Draw.Chance(5f / 9));
        touchingMachine = false;
    }

    // Even when the driver only pretends to use nitro, the next real use has to wait.
    private void StartNitro(bool isReal) => timerEnterNitro ??= StartRoutine(Burn(isReal));

    private IEnumerator Burn(bool isReal)
    {
        boostInput = isReal ? NitroPower : 1;
        yield return Wait.Seconds(Draw.Int(4, 8));
        timerEnterNitro = null;
        boostInput = 1;
        touchingMachine = false;
    }

    private void StopNitro()
    {
        if (specialNitro || timerEnterNitro is null) return;
        timerEnterNitro.Stop();
        timerEnterNitro = null;
        boostInput = 1;
    }

    /// <summary>
    /// Burns nitro for a few seconds to reach a point together with the player. <see cref="StopNitro"/> does not end it. At present no bot does so:
    /// nothing switches <see cref="specialRoute"/> on.
    /// </summary>
    private void StartSpecialNitro()
    {
        const float Seconds = 4;
        if (specialNitro) return;
        specialNitro = true;
        boostInput = NitroPower;
        After(Seconds, () =>
        {
            specialNitro = false;
            boostInput = 1;
        });
    }

    private void ShowFeelings()
    {
        if (touchedPlayer) timerEnterEmoji ??= StartRoutine(Feeling(isShown: Draw.Chance(2f / 9)));
    }

    private IEnumerator Feeling(bool isShown)
    {
        yield return Wait.Seconds(Draw.Int(0, 2));
        if (isShown && Object.Get<LerpCar>() is { IsInitialized: true } car) car.CarUI.EmojiUIPanel.Enqueue(Draw.Of(Emoji));
        yield return Wait.Seconds(Draw.Int(5, 15));
        timerEnterEmoji = null;
        touchedPlayer = false;
    }
}
