/*
 * Drives a caller's on/off callback from a routine, deriving each wait from the clock time already
 * passed.
 */
namespace Orvo.Game.Games.Toolbox;

/// <summary>Switches something on and off, ever faster, until its time is over: <c>StartRoutine(Flasher.Flash(...))</c>.</summary>
public static class Flasher
{
    private const float FlashInterval = 1, MinFlashInterval = 0.1f;

    public static IEnumerator Flash(float duration, Action<bool> setState)
    {
        var (began, isOn) = (Clock.Time, true);
        try
        {
            for (var passed = 0f; passed < duration; passed = (float)(Clock.Time - began))
            {
                setState(isOn);
                // Halfway through, the wait is 0.55 seconds; a duration of zero never gets here to
                // divide.
                yield return Wait.Seconds(Maths.Lerp(FlashInterval, MinFlashInterval, passed / duration));
                isOn = !isOn;
            }
        }
        finally
        {
            // Runs even if the loop never did, so the last state told is off.
            setState(false);
        }
    }
}
