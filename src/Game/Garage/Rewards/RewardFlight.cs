/*
 * Start picks the currencies among the rewards and looks up the counter of each; a reward of
 * another kind, or one without a counter on the scene, is passed over. Fly then makes the coins,
 * moves each with a tween of its own and destroys it on arrival.
 */
using Orvo.Contract;
using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Rewards;

/// <summary>Coins that were just won fly from their card to where they are counted.</summary>
public static class RewardFlight
{
    private const int MostCoins = 9;
    private const float Seconds = 0.75f, SecondsBetween = 0.05f, BurstRadius = 110;

    public static void Start(Component from, params IEnumerable<Reward> rewards)
    {
        // The amount only sets how many coins fly, from 1 to 9: 500 still sends 9.
        foreach (var reward in rewards)
            if (reward.Kind == RewardKind.Currency && Scenes.First<VirtualCurrencyController>()?.PlaceOf(Enum.Parse<Currency>(reward.Id)) is { } counter)
                Fly(from.RectOf(), counter.RectOf(), RewardLook.Of(reward).Coin, Math.Clamp(reward.Amount, 1, MostCoins));
    }

    private static void Fly(Rect from, Rect to, string coin, int count)
    {
        var screen = to.Transform.Root;
        var (start, end) = (MiddleOf(from), MiddleOf(to));
        for (var i = 0; i < count; i++)
        {
            // Spreads the coins evenly on a circle; four of them leave at 0, 90, 180 and 270
            // degrees.
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / count);
            var (flying, wide) = (Text(coin, 56, name: "Flying coin").Pin(Place.Middle), start + new Vector3(cos, sin, 0) * BurstRadius);
            flying.Transform.SetParent(screen, keepWorld: false);
            flying.Transform.Position = start;
            var isLast = i == count - 1;
            // Each coin flies 0.05 seconds longer than the one before, so the last made also lands
            // last: the ninth after 1.15 seconds.
            Tween.Run(Seconds + i * SecondsBetween, t =>
            {
                // Out of the card first, then in an arc to the counter.
                var eased = t * t * (3 - 2 * t);
                flying.Transform.Position = Vector3.Lerp(Vector3.Lerp(start, wide, MathF.Min(1, t * 3)), Vector3.Lerp(wide, end, eased), eased);
            }, flying).InRealTime().Then(() =>
            {
                flying.Object.Destroy();
                // The counter may have gone during the flight.
                if (isLast && !to.IsDestroyed) to.Pulse(1.25f);
            });
        }
    }

    private static Vector3 MiddleOf(Rect rect) => rect.Transform.PointToWorld(new Vector3(rect.Middle, 0));
}
