using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Game.Roulettes;

/// <summary>The wheel of the open roulette, with all that one can do there: look at the prizes, turn it, take what it gives, go to another one.</summary>
public sealed partial class RouletteScreen : Component
{
    /// <summary>Turns a second of a wheel that was hardly wound, and of one that was wound to the end.</summary>
    private const float Slowest = 1.3f, Fastest = 3.1f;

    /// <summary>Seconds for which a key winds the wheel.</summary>
    private const float SecondsByKey = 0.55f;

    /// <summary>The middle of the wheel, as seen from the middle of the screen.</summary>
    private static readonly Vector2 OverWheel = new(506, 0);

    // The slot whose prize the player looks at.
    private int? selected;
    private bool isPulling;
    // Done when the wheel stands still at the prize.
    private TaskCompletionSource? landing;

    private static RouletteConfig? Roulette => RouletteService.SelectedRoulette;

    protected override void OnWake()
    {
        this.Holds(Layout());
        wheel.SlotClicked.Add(slot => Select(selected == slot ? null : slot));
        wheel.Thrown.Add(Throw);
        others.Chosen.Add(static id => RouletteService.OpenRoulette(id).ByItself());
        wheel.SpinCompleted.Add(() => landing?.TrySetResult());
        RouletteService.Changed.Add(this, ShowRoulette);
        Identity.Loaded.RefreshWhileShown(this, ShowRoulette);
        Probes.Add("roulette.turns", () => RouletteService.IsSpinning);
        Probes.Add("roulette.speed", () => IsDestroyed ? 0 : wheel.CurrentSpeed);
        Probes.Add("roulette.won", static () => Roulette is { } open ? RouletteService.ClaimedOf(open).Count : 0);
    }

    protected override void OnDestroyed() => RouletteService.IsSpinning = false;

    private static string Texts(string key) => LocalizationService.Instance.GetTextByKey(key);

    private void ShowRoulette()
    {
        if (Roulette is null && RoulettesList.Offered is [var first, ..]) RouletteService.OpenRoulette(first.id).ByItself();
        if (Roulette is not { } open) return;
        if (shownRoulette != open.id || !wheel.IsSpinning) wheel.Show(open);
        if (shownRoulette != open.id)
        {
            celebration.Alive()?.Object.Destroy();
            sparks.Clear();
        }
        shownRoulette = open.id;
        Select(null);
        preview?.Open(open);
        ShowState();
    }

    private void Select(int? slot)
    {
        if (Roulette is not { } open || result.Object.Active) return;
        selected = slot;
        if (!RouletteService.IsSpinning) wheel.Select(slot);
        preview?.Focus(slot is { } one ? (Reward?)open.slots[one].reward : null);
        ShowCaption();
    }

    /// <summary>The player presses the wheel's button and holds it.</summary>
    private void StartPull()
    {
        if (isPulling || !MaySpin()) return;
        isPulling = true;
        wheel.StartPull();
    }

    /// <param name="spins">False if the player does not want to spin after all.</param>
    private void StopPull(bool spins)
    {
        if (!isPulling) return;
        isPulling = false;
        var tension = wheel.StopPull();
        if (spins) Spin(Slowest + (Fastest - Slowest) * tension).ByItself();
    }

    private Task Leave()
    {
        // A spin that was just begun by key would be paid for and never seen.
        StopPull(spins: false);
        return RouletteService.Leave();
    }

    // A key winds the wheel for a fixed time, and then lets it go.
    private IEnumerator PullByKey()
    {
        StartPull();
        yield return Wait.RealSeconds(SecondsByKey);
        StopPull(spins: true);
    }

    private void Throw(float speed)
    {
        if (MaySpin()) Spin(MathF.CopySign(Math.Clamp(MathF.Abs(speed), Slowest, Fastest), speed)).ByItself();
    }

    /// <summary>Whether the wheel stands free, has something left to win, and the player can pay for it. If he lacks gold, he is offered some.</summary>
    private bool MaySpin()
    {
        if (RouletteService.IsSpinning || result.Object.Active || Roulette is not { } open || RouletteService.PriceOf(open) is not { } price) return false;
        var gold = new Price(Currency.GL, price);
        // A spin that got no answer is asked for again, and may be paid already.
        if (RouletteService.IsUnanswered(open.id) || Purse.Now.CanPay(gold)) return true;
        SoundManager.instance?.PlayClip(OrvoSettings.Instance.errorClip);
        offers.Show([gold], null, Texts("rouletteSpinFor"));
        return false;
    }

    private async Task Spin(float speed)
    {
        if (RouletteService.IsSpinning || Roulette is not { } open) return;
        RouletteService.IsSpinning = true;
        // The counters would tell what is won before the wheel does.
        purse.IsHeld = true;
        Select(null);
        wheel.StartSpin(speed);
        ShowState();
        try
        {
            var reply = await RouletteService.TrySpin(open);
            if (IsDestroyed) return;
            if (!reply)
            {
                wheel.StopSpin();
                Deal.TellFailure(reply);
                return;
            }
            var won = reply.Data;
            var slot = open.slots.FindIndex(entry => entry.id == won.slotId);
            if (slot >= 0)
            {
                landing = new TaskCompletionSource();
                wheel.LandOn(slot);
                skip.Object.Active = true;
                Focus.Lead(skip);
                await landing.Task;
            }
            if (!IsDestroyed) ShowResult(open, won);
        }
        finally
        {
            RouletteService.IsSpinning = false;
            if (!IsDestroyed)
            {
                purse.IsHeld = false;
                wheel.Refresh(open);
                ShowState();
            }
        }
    }

    private void ShowResult(RouletteConfig open, SpinResponse won)
    {
        var isCar = Array.Exists(won.receivedRewards, static reward => reward.Type == RewardType.CarPack);
        SoundManager.instance?.PlayClip(isCar ? OrvoSettings.Instance.rouletteDropoutCar : OrvoSettings.Instance.rouletteDropoutDefault);
        rewards = [.. won.receivedRewards.Select(static reward => (Reward)reward)];
        var slot = open.slots.Find(entry => entry.id == won.slotId);
        wheel.Select(slot is null ? null : open.slots.IndexOf(slot));
        ShowPrize(isReplaced: slot is not null && rewards is [var given] && given != slot.reward);
        preview?.Focus(rewards is [var first, ..] ? (Reward?)first : null);
        sparks.Burst(isCar ? 220 : 90, OverWheel);
    }

    private void Collect()
    {
        RewardFlight.Start(result, rewards);
        rewards = [];
        result.FadeOut();
        ShowState();
        Select(null);
        preview?.Focus(null);
        Focus.Lead(spin);
        if (Roulette is not { } open || !RoulettesList.IsCompleted(open)) return;
        SoundManager.instance?.PlayQueued(OrvoSettings.Instance.rouletteDropoutCar);
        Celebrate();
    }
}
