using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Game.Widgets;

/// <summary>
/// The one dialog that asks before something happens: buying for one of several currencies, selling, leaving, a password. The caller runs
/// <see cref="Confrimator"/> on a component of its own and gets one answer.
/// </summary>
public partial class ConfirmationController : Component
{
    private const string TimerMark = "{TIMER}";
    private const int None = -1;

    // The number of the currency in which the player wants to pay, or None.
    private int choosedCurrency = None;
    private int choosedAmount;
    private Question? asked;
    private Routine? timerRoutine;

    public static ConfirmationController? instance => Current<ConfirmationController>.It ??= Scenes.First<ConfirmationController>(hidden: true);

    /// <summary>What the player typed; read it in the callback.</summary>
    public string TypedText => inputField.Text;

    private bool YesPressed { get; set; }
    private bool NoPressed { get; set; }

    /// <summary>
    /// Asks, and calls back once: with the chosen price and true, or with none and false. If another question still waits, it is first answered with no.
    /// </summary>
    /// <param name="sell">The prices only inform, and yes is always offered.</param>
    /// <param name="message">None leaves the text as it is.</param>
    /// <param name="adsReward">What an advert among the prices pays for.</param>
    /// <param name="isAside">What is asked about stays in sight.</param>
    /// <param name="needBack">The dialog comes and goes by itself; otherwise the caller shows and hides it.</param>
    /// <param name="isGrave">A yes loses something: keys and gamepads begin at the no, and the yes doesn't shine.</param>
    public IEnumerator Confrimator(Price[]? prices, Action<Price?, bool>? callback, bool sell = false, string? message = null,
        bool inputFieldNeeded = false, AdsReward adsReward = AdsReward.Nothing, bool needBack = true, bool isAside = false, bool isGrave = false)
    {
        var wasShown = Object.Active;
        RefuseWaiting();
        var question = asked = new Question(callback);
        // A press from before this question doesn't answer it.
        YesPressed = NoPressed = false;
        inputField.SetSilently("");
        // The caller of the question before may have closed the dialog when that was refused.
        if (needBack || (wasShown && !Object.Active)) Object.Active = true;
        if (isAside) StandAside(true);
        // The focus begins anew: it must not stand on the no that answered the last question.
        Focus.Renew(Transform);
        if (message is not null) (text.Text, text.Object.Active) = (message, true);
        foreach (var button in buttons.Values) button.Object.Active = false;
        SetCurrency(null);
        // Prices that cannot be chosen yet count down, which they only do while their row is shown.
        priceRow.Object.Active = true;
        var offered = Offer(prices ?? [], adsReward);
        if (sell) Inform(prices ?? []);
        priceRow.Object.Active = buttons.Values.Any(static button => button.Object.Active);
        yesButton.Object.Active = sell || offered;
        inputField.Object.Active = inputFieldNeeded;
        yesButton.Says(inputFieldNeeded ? "enter" : "yes");
        noButton.Says(inputFieldNeeded ? "cancel" : "no");
        (yesButton.IsMain, noButton.IsMain) = (!isGrave, isGrave);
        yesButton.Shines(!isGrave);
        if (inputFieldNeeded) inputField.StartTyping();

        var agreed = false;
        try
        {
            while (asked == question && !YesPressed && !NoPressed && !IsDestroyed) yield return null;
            if (asked != question || IsDestroyed)
            {
                question.Refuse();
                yield break;
            }
            // A player who has pressed both has not agreed.
            agreed = YesPressed && !NoPressed;
        }
        finally
        {
            // The caller may have ended before the player answered: the question goes with him.
            if (asked == question) EndQuestion(needBack);
        }
        Play(agreed ? OrvoSettings.Instance.confrimClickClip : OrvoSettings.Instance.cancelClickClip);
        callback?.Invoke(agreed ? new Price((Currency)choosedCurrency, choosedAmount) : null, agreed);
        inputField.SetSilently("");
    }

    /// <summary>Takes the question off the screen, answered with no, because it makes no sense any more.</summary>
    public void Withdraw()
    {
        if (asked is null) return;
        RefuseWaiting();
        Object.Active = false;
    }

    /// <summary>Counts down in the text and then answers by itself. Start the question right after it.</summary>
    /// <param name="text">{TIMER} stands for the seconds left.</param>
    /// <param name="value">The answer: true for yes.</param>
    public void StartTimer(string text, float duration, bool value = false)
    {
        RefuseWaiting();
        Object.Active = true;
        StandAside(true);
        timerRoutine?.Stop();
        timerRoutine = StartRoutine(CountDown(text, duration, value));
    }

    /// <summary>Chooses a price, or none.</summary>
    public void SetCurrency(Price? price)
    {
        if (buttons.TryGetValue((Currency)choosedCurrency, out var old)) old.Choose(false);
        choosedCurrency = None;
        if (price is null) return;
        (choosedCurrency, choosedAmount) = ((int)price.currency, price.amount);
        if (buttons.TryGetValue(price.currency, out var button)) button.Choose(true);
        yesButton.Object.Active = true;
    }

    protected override void OnWake() => Current<ConfirmationController>.It ??= this;

    // A later yes must not answer a question that the player no longer sees.
    private void RefuseWaiting()
    {
        if (asked is not { } waiting) return;
        EndQuestion(needBack: false);
        try
        {
            waiting.Refuse();
        }
        catch (Exception fault)
        {
            Log.Fault(fault, this);
        }
    }

    private void EndQuestion(bool needBack)
    {
        YesPressed = NoPressed = false;
        timerRoutine?.Stop();
        timerRoutine = null;
        asked = null;
        if (IsDestroyed) return;
        StandAside(false);
        text.Object.Active = false;
        if (needBack) Object.Active = false;
    }

    // Shows what the player can pay and chooses the last price that he can pay at once. An advert that pays for nothing certain goes after all other
    // prices. False when he can pay none now.
    private bool Offer(Price[] prices, AdsReward adsReward)
    {
        Price? choice = null;
        foreach (var price in prices)
        {
            if (price.amount == 0 || !CanPay(price) || !buttons.TryGetValue(price.currency, out var button)) continue;
            var chosen = price;
            button.Show(price, choose: () =>
            {
                SetCurrency(chosen);
                SoundManager.instance?.Button_click();
            });
            if (price.currency == Currency.RV && !AdvertPause.IsOver(adsReward)) button.Await(AdvertPause.EndFor(adsReward));
            else if (choice is null || price.currency != Currency.RV || adsReward != AdsReward.Nothing) choice = price;
        }
        // Every yes comes with a price. Where there is none, it is zero silver.
        SetCurrency(choice ?? new Price(Currency.SL, 0));
        return choice is not null;
    }

    private void Inform(Price[] prices)
    {
        foreach (var price in prices)
            if (price.amount != 0 && buttons.TryGetValue(price.currency, out var button)) button.Show(price, choose: null);
    }

    /// <summary>An advert is a price that can be paid while there is one.</summary>
    internal static bool CanPay(Price price) => price.currency == Currency.RV ? Current<IAdverts>.It is { IsRewardedLoaded: true } : Purse.Now.CanPay(price);

    private IEnumerator CountDown(string message, float duration, bool value)
    {
        var start = Clock.RealTime;
        text.Object.Active = true;
        while (true)
        {
            var passed = (float)(Clock.RealTime - start);
            text.Text = message.Replace(TimerMark, $"{Math.Max(0, MathF.Round(duration - passed)):0}");
            if (passed >= duration - 1e-3f) break;
            yield return Wait.RealSeconds(1);
        }
        if (value) YesPressed = true;
        else NoPressed = true;
    }

    private static void Play(string clip)
    {
        if (SoundManager.instance is { } sounds) sounds.PlayQueued(clip);
        else Current<IMatch>.It?.PlayQueued(clip);
    }

    private sealed class Question(Action<Price?, bool>? callback)
    {
        private bool isRefused;

        public void Refuse()
        {
            if (isRefused) return;
            isRefused = true;
            callback?.Invoke(null, false);
        }
    }
}
